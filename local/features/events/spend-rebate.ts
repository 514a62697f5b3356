/*
 * Gives gifts for what is spent while the event runs, with the tiers of `consumption_gift`. The
 * answer has the amount spent and a state for each tier, one higher than the task holds it.
 */
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { answer } from "../../own/answers";
import { during, EventGifts } from "../../own/events";

/**
 * One function for goals and score, so both show the same amount.
 */
const spent = (player: Player) => during(player, EventGroup.SpendRebate, "spent");
const gifts = new EventGifts(EventGroup.SpendRebate, "consumption_gift", {
  count: spent,
  goal: ({ money }) => money,
  gift: ({ gift }) => gift,
});

export default {
  fills: {
    DseConsumptionGift: { state: "always", score: "always", reward: [2] },
  },
  on: {
    DceConsumptionGift(player, { optype, param }) {
      const act = () => (optype === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseConsumptionGift", { optype, param }, act, (reward) => ({
        score: spent(player),
        state: gifts.tasks(player).map((task) => task.state + 1),
        reward,
      }));
    },
  },
} satisfies Feature;
