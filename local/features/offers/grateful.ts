/*
 * Gives gifts in return for the running total that a player has recharged. The handler wraps a
 * claim as the action of its answer, and the fields of the reply are then read from the same
 * state, so a gift that was just taken is already in the list of ids.
 */
import { Refusal } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { answer } from "../../own/answers";
import { tallyOf } from "../../own/tally";
import { gift, type Thing } from "../../own/things";

const takenOf = kept("grateful-feedback", () => ({ ids: [] as number[] }));

function claim(player: Player, id: number): Thing[] {
  const { ids } = takenOf(player);
  const { Cashcount, Reward } = row("grateful_feedback", id) ?? refuse(Refusal.Invalid);
  if (ids.includes(id)) refuse(Refusal.AlreadyTaken);
  // Gifts go strictly in the order 1, 2, 3: with two taken, ids.length + 1 is 3 and no other id
  // passes, even if the total would be enough for it.
  if (id !== ids.length + 1 || tallyOf(player).recharged < Cashcount) refuse(Refusal.ConditionMissing);
  ids.push(id);
  return gift(Reward);
}

/** Gifts for all that was ever recharged, one after the other. */
export default {
  fills: {
    DseGratefulFeedback: { progress: "always", hasgetid: "always", droplist: [2] },
  },
  on: {
    DceGratefulFeedback(player, { type, id }) {
      const act = () => (type === EventOpt.Claim ? claim(player, id) : []);
      answer(player, "DseGratefulFeedback", { type, id }, act, (droplist) => ({
        progress: tallyOf(player).recharged,
        hasgetid: takenOf(player).ids,
        droplist,
      }));
    },
  },
} satisfies Feature;
