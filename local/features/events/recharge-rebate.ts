/*
 * Gives gifts for what is recharged while the event runs, with the tiers of `recharge_rebate`. The
 * answer joins each task with its row, since the client can't look it up.
 */
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { row } from "../../game/tables";
import { answer } from "../../own/answers";
import { during, EventGifts } from "../../own/events";

const gifts = new EventGifts(EventGroup.RechargeRebate, "recharge_rebate", {
  // Compared with the `score` of each tier.
  count: (player) => during(player, EventGroup.RechargeRebate, "recharged"),
  goal: ({ score }) => score,
  gift: ({ gift }) => gift,
});

/** The client has no table for it: each record says what its tier asks for and gives. */
export default {
  fills: {
    DseRechargeReward: { rewardlist: "always", droplist: [2] },
  },
  on: {
    DceRechargeReward(player, { type, param }) {
      const act = () => (type === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseRechargeReward", { type, param }, act, (droplist) => ({
        rewardlist: gifts.tasks(player).map((task) => {
          // The task's id is that of its row; without a row, score and reward stay undefined.
          const { score, gift: reward } = row("recharge_rebate", task.taskid) ?? {};
          return { ...task, score, reward };
        }),
        droplist,
      }));
    },
  },
} satisfies Feature;
