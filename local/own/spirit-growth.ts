import { Refusal } from "#protocol/requests/common";
import { Currency, DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { recordOf } from "./record";
import { type ratesOf, type Spirit, spiritOf } from "./spirits";
import { type Thing, thing } from "./things";

/** What the step after a stage of growth costs. The table says -1 where nothing is to be paid. */
export const stepPrice = (tid: number, rates: ReturnType<typeof ratesOf>): Thing[] =>
  [
    thing(DropType.SpiritPiece, tid, rates.BreakCostPiece),
    thing(DropType.Item, rates.AdvanceCostItemID, rates.AdvanceCostItemCount),
    thing(DropType.Currency, Currency.Decree, rates.AdvanceCostTokenCount),
    thing(DropType.Gold, 0, rates.AdvanceCostGoldCount),
  ].filter(({ amount }) => amount > 0);

/** The level that a spirit can reach now, without its next reform. */
function highestLevel(player: Player, { reformed }: Spirit): number {
  return Math.min(row("spirits_reform", reformed)?.Level ?? 0, recordOf(player).level);
}

/** @param take takes what gives the experience, once it is clear that the spirit can use it */
export function feedSpirit(player: Player, tid: number, exp: number, take: () => void): void {
  const spirit = spiritOf(player, tid);
  if (spirit.level >= highestLevel(player, spirit)) refuse(Refusal.ConditionMissing);
  take();
  spirit.exp += exp;
  spirit.totalexp += exp;
  rise(player, spirit);
}

/** As many levels as the spirit has read for, and may reach. */
export function rise(player: Player, spirit: Spirit): void {
  while (spirit.level < highestLevel(player, spirit)) {
    const needed = row("spirits_exp", 1000 * spirit.reformed + spirit.level)?.Exp ?? Infinity;
    if (spirit.exp < needed) return;
    spirit.exp -= needed;
    spirit.level++;
  }
}
