/*
 * Hands out the first gifts of a newcomer, one for each day tallied. The state of a gift is worked
 * out from the claimed days and the tally, and the claim, the dot at home and the answer all use
 * that same state. So the dot is lit exactly while some gift can be claimed.
 */
import { GiftState, Refusal } from "#protocol/requests/common";
import { NewplayerSevenday } from "#protocol/requests/welfare";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { giftState } from "../../own/states";
import { tallyOf } from "../../own/tally";
import { gift, type Thing } from "../../own/things";

/** Of the icon at home. */
const HOME_DOT = 21001;

/** Those who have been here for long have had theirs. */
const takenOf = kept("first-gifts", ({ isBeginner }) => ({ days: isBeginner ? [] : [1, 2, 3, 4, 5, 6, 7] }));

/** Whoever stays away for a day finds the same gift on the next one. */
const stateOf = (player: Player, day: number) =>
  giftState(takenOf(player).days.includes(day), day <= tallyOf(player).days);

/**
 * With 3 days tallied and gift 1 taken, gifts 2 and 3 can be claimed in either order and gift 4 is
 * too soon. An id that the table lacks is invalid.
 */
function claim(player: Player, day: number): Thing[] {
  const { giftId } = row("newplayer_sevenday_data", day) ?? refuse(Refusal.Invalid);
  const state = stateOf(player, day);
  if (state !== GiftState.Waiting) refuse(state === GiftState.Taken ? Refusal.AlreadyTaken : Refusal.TooSoon);
  // Must follow the check of the state, which reads this same list.
  takenOf(player).days.push(day);
  return gift(giftId);
}

export default {
  dots: {
    [HOME_DOT]: (player) => rows("newplayer_sevenday_data").some(({ id }) => stateOf(player, id) === GiftState.Waiting),
  },
  fills: {
    DseNewplayerSevendayOpt: { tasklist: "always", complete: "always", reward: [NewplayerSevenday.Claim] },
  },
  on: {
    DceNewplayerSevendayOpt(player, { optype, param }) {
      const act = () => (optype === NewplayerSevenday.Claim ? claim(player, param) : []);
      answer(player, "DseNewplayerSevendayOpt", { optype, param }, act, (reward) => {
        // Built after the claim, whose reward is handed in here, so a gift just taken already
        // shows as taken.
        const tasklist = rows("newplayer_sevenday_data").map(({ id }) => ({ taskid: id, state: stateOf(player, id) }));
        return { tasklist, complete: tasklist.every(({ state }) => state === GiftState.Taken), reward };
      });
    },
  },
} satisfies Feature;
