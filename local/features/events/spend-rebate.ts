import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { during, EventGifts, tryToGain } from "../../own/events";

const SPEND_REBATE = 33;

const spent = (player: Player) => during(player, SPEND_REBATE, "spent");
const gifts = new EventGifts(SPEND_REBATE, "consumption_gift", {
  count: spent,
  goal: ({ money }) => money,
  gift: ({ gift }) => gift,
});

export default {
  on: {
    DceConsumptionGift(player, { optype, param }) {
      const { res, drops } = tryToGain(player, () => (optype === EventOpt.Claim ? gifts.claim(player, param) : []));
      const state = gifts.tasks(player).map((task) => task.state + 1);
      player.send("DseConsumptionGift", { res, optype, param, score: spent(player), state, reward: { drops } });
    },
  },
} satisfies Feature;
