import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { during, EventGifts, tryToGain } from "../../own/events";

const GROWTH = 22;
const LOGIN = 1;

const gifts = new EventGifts(GROWTH, "growup_data", {
  count: (player, { type }) => during(player, GROWTH, type === LOGIN ? "days" : "activeness"),
  goal: ({ liveness }) => liveness,
  gift: ({ giftid }) => giftid[0],
});

export default {
  on: {
    DceGrowUpOpt(player, { type, param }) {
      const { res, drops } = tryToGain(player, () => (type === EventOpt.Claim ? gifts.claim(player, param) : []));
      player.send("DseGrowUpOpt", { res, type, param, growuplist: gifts.tasks(player), droplist: { drops } });
    },
  },
} satisfies Feature;
