import { valueKey } from "#framework";
import { CfgHead } from "#protocol";
import * as Buff from "#rules/buff";
import { type DropDescriptor, DropType } from "#rules/drop";
import { floatText, Game, openPanel } from "#runtime";

/** Spirits above this grade are revealed one by one. */
const PLAIN_GRADE = 2;

/** The value of the panel that reveals spirits: their ids. */
const SpiritsIds = valueKey<number[]>(21);

/** Shows new spirits, one after the other. */
export function revealSpirits(ids: number[]): void {
  openPanel("game.ui.summon.SummonSpiritGetNormal", {}, (panel) => panel.SetValue(SpiritsIds, ids));
}

/** Reveals the great spirits among rewards; of the others only their bonus is told. */
export function welcomeSpirits(rewards: readonly DropDescriptor[]): void {
  const toReveal: number[] = [];
  for (const { type, id } of rewards) {
    if (type !== DropType.Spirit) continue;
    const grade = Game.ConfigData.getValue(CfgHead.spirits_data, id)?.Grade ?? 0;
    if (grade > PLAIN_GRADE) toReveal.push(id);
    else {
      const bonus = Buff.getNewSpiritBuffInfo(id);
      if (bonus) floatText(bonus);
    }
  }
  if (toReveal.length) revealSpirits(toReveal);
}
