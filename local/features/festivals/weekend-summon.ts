/*
 * Rewards the number of summons made during the weekend event. EventGifts holds the goals and the
 * claims; the handler claims first and then tells the count and what has been claimed.
 */
import { TaskState } from "#protocol/requests/common";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { answer } from "../../own/answers";
import { during, EventGifts } from "../../own/events";

const summoned = (player: Player) => during(player, EventGroup.WeekendSummon, "summoned");
/**
 * The same count decides the claims and is shown in the reply, so the two cannot differ.
 */
const gifts = new EventGifts(EventGroup.WeekendSummon, "weekend_summon_reward", {
  count: summoned,
  goal: ({ Summon_times }) => Summon_times,
  gift: ({ Reward }) => Reward,
});

export default {
  fills: {
    DseWeekEndSummon: { counts: "always", rewardlist: "always", droplist: [EventOpt.Claim] },
  },
  on: {
    DceWeekEndSummon(player, { type, param }) {
      const act = () => (type === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseWeekEndSummon", { type, param }, act, (droplist) => ({
        counts: summoned(player),
        rewardlist: gifts.tasks(player).flatMap(({ taskid, state }) => (state === TaskState.Claimed ? [taskid] : [])),
        droplist,
      }));
    },
  },
} satisfies Feature;
