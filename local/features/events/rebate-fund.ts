/*
 * Sells a fund that pays back day by day. `sells` notes what was bought and on which day, `days`
 * works out from that which rewards are due, and `claim` hands out one of them and marks it taken.
 * Each answer is built after the action, so it shows the new state.
 */
import { GiftState, Refusal } from "#protocol/requests/common";
import { RebateFund } from "#protocol/requests/events";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { giftState } from "../../own/states";
import { type Thing, thing } from "../../own/things";

/**
 * `bought` is 0 until a fund is bought, `since` is the day of purchase, and `taken` holds the ids
 * of rows already paid out.
 */
const fundOf = kept("rebate-fund", () => ({ bought: 0, since: 0, taken: [] as number[] }));

/** The first day's reward is there at once. */
function days(player: Player) {
  const { bought, since, taken } = fundOf(player);
  // Bought on day 100, the fund is at 1 on day 100 and at 2 on day 101.
  const today = player.world.day() - since + 1;
  return rows("rebate_fund")
    .filter(({ cashID }) => cashID === bought)
    .map(({ id, days, gogok }) => ({ taskid: id, gogok, state: giftState(taken.includes(id), days <= today) }));
}

function claim(player: Player, id: number): Thing[] {
  const day = days(player).find(({ taskid }) => taskid === id) ?? refuse(Refusal.Invalid);
  if (day.state !== GiftState.Waiting) refuse(day.state === GiftState.Taken ? Refusal.AlreadyTaken : Refusal.TooSoon);
  // Marked only after both checks, so a refused claim can be repeated later.
  fundOf(player).taken.push(id);
  return [thing(DropType.Cash, 0, day.gogok)];
}

function tell(player: Player, optype: number, param = 0): void {
  const act = () => (optype === RebateFund.Claim ? claim(player, param) : []);
  answer(player, "DseRebateFund", { optype, param }, act, (reward) => {
    const state = days(player);
    // Shown while there is nothing bought yet, and then until the last reward is taken.
    const ifshow = state.length === 0 || state.some((day) => day.state !== GiftState.Taken);
    return { rechargeid: fundOf(player).bought, state, reward, ifshow };
  });
}

export default {
  sells(player, { id }) {
    const payments = rows("rebate_fund").filter(({ cashID }) => cashID === id);
    // An offer that isn't a fund is none of this feature's business.
    if (payments.length === 0) return [];
    // two may have been on their way at once: the later one pays back at once, and the first goes on
    if (fundOf(player).bought) return payments.map(({ gogok }) => thing(DropType.Cash, 0, gogok));
    Object.assign(fundOf(player), { bought: id, since: player.world.day(), taken: [] });
    // The client hasn't asked, so it is told of its new fund here.
    tell(player, RebateFund.State);
    return [];
  },
  fills: {
    DseRebateFund: { rechargeid: "always", state: "always", ifshow: "always", reward: [2] },
  },
  on: {
    DceRebateFund: (player, { optype, param }) => tell(player, optype, param),
  },
} satisfies Feature;
