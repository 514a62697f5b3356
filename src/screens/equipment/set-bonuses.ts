import type { SkinParts } from "#engine/skin/format";
import { Equip } from "#rules";

/** The lines for two, three and four pieces of a set. */
const LINES = [
  ["labelMessage49", "labelMessage50"],
  ["labelMessage51", "labelMessage52", "labelMessage53"],
  ["labelMessage54", "labelMessage55", "labelMessage56", "labelMessage57"],
] as const;

/** Fills the piece `set_bonuses`, as far as so many worn pieces bring them. */
export function showSetBonuses(panel: SkinParts["set_bonuses"], setId: number, worn = 4): void {
  const bonuses = Equip.getSetBonuses(setId);
  for (const [tier, names] of LINES.entries()) {
    for (const [place, name] of names.entries()) panel[name].text = bonuses[tier]?.[place] ?? "";
  }
  panel.tier2.visible = worn >= 2;
  panel.tier3.visible = worn >= 3;
  panel.tier4.visible = worn >= 4;
}
