import { valueKey } from "#framework";
import { openPanel } from "#runtime";

/** The value of the panel that reveals spirits: their ids. */
const SpiritsIds = valueKey<number[]>(21);

/** Shows new spirits, one after the other. */
export function revealSpirits(ids: number[]): void {
  openPanel("game.ui.summon.SummonSpiritGetNormal", {}, (panel) => panel.SetValue(SpiritsIds, ids));
}
