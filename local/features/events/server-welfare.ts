/*
 * Rewards the player for how many have recharged on the server, a number made up from the time
 * since the event began. Two sets of gifts share one table and its goals: one is free, the other
 * asks that the player has recharged too. The answer lists what was taken from each.
 */
import { HOUR } from "#framework/time/seconds";
import { TaskState } from "#protocol/requests/common";
import { AllWelfare, EventGroup } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { answer } from "../../own/answers";
import { during, EventGifts, runOf } from "../../own/events";

const CHANNEL = 1;
/** The neighbours recharge as well: so many of them in an hour. */
const NEIGHBOURS = 4;

const hasRecharged = (player: Player) => during(player, EventGroup.ServerWelfare, "recharged") > 0;

function recharges(player: Player): number {
  const hours = (player.world.now() - (runOf(player, EventGroup.ServerWelfare)?.start ?? 0)) / HOUR;
  // After 2.6 hours there are 10 recharges, as 10.4 is rounded down, and 11 if the player is among
  // them.
  return Math.floor(hours * NEIGHBOURS) + Number(hasRecharged(player));
}

const goal = ({ neednum }: { neednum: number }) => neednum;
const free = new EventGifts(EventGroup.ServerWelfare, "all_welfare", {
  count: recharges,
  goal,
  gift: ({ Giftid1 }) => Giftid1,
});
/**
 * Without a recharge of one's own the count is -1, below even a goal of 0. The last argument names
 * this set, which otherwise has the same group and table as `free`.
 */
const forRecharge = new EventGifts(
  EventGroup.ServerWelfare,
  "all_welfare",
  { count: (player) => (hasRecharged(player) ? recharges(player) : -1), goal, gift: ({ Giftid2 }) => Giftid2 },
  "recharge-welfare",
);

/**
 * The answer carries ids of claimed tiers and no states, so the rest are left out.
 */
const taken = (gifts: typeof free, player: Player) =>
  gifts
    .tasks(player)
    .filter(({ state }) => state === TaskState.Claimed)
    .map(({ taskid }) => taskid);

export default {
  fills: {
    DseAllWelfare: {
      droplist: [2, 3],
      freelist: "always",
      rechargelist: "always",
      rechargenum: "always",
      channel: "always",
    },
  },
  on: {
    DceAllWelfare(player, { type, param }) {
      const act = () => {
        // Asking for the state claims nothing; any type other than `ClaimFree` goes to the gifts
        // for those who recharged.
        if (type === AllWelfare.State) return [];
        return (type === AllWelfare.ClaimFree ? free : forRecharge).claim(player, param);
      };
      answer(player, "DseAllWelfare", { type, param }, act, (droplist) => ({
        droplist,
        channel: CHANNEL,
        hasrecharge: hasRecharged(player),
        rechargenum: recharges(player),
        freelist: taken(free, player),
        rechargelist: taken(forRecharge, player),
      }));
    },
  },
} satisfies Feature;
