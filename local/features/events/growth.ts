import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { tryToGain } from "../../own/answers";
import { during, EventGifts, runOf } from "../../own/events";

const LOGIN = 1;

/** The event comes in two, with gifts of their own. */
const edition = (player: Player) => (runOf(player, EventGroup.Growth)?.id ?? 1) % 10;

const gifts = new EventGifts(EventGroup.Growth, "growup_data", {
  count: (player, { type }) => during(player, EventGroup.Growth, type === LOGIN ? "days" : "activeness"),
  goal: ({ liveness }) => liveness,
  gift: ({ giftid }, player) => giftid[edition(player) - 1],
});

export default {
  on: {
    DceGrowUpOpt(player, { type, param }) {
      const { res, gained } = tryToGain(player, () => (type === EventOpt.Claim ? gifts.claim(player, param) : []));
      player.send("DseGrowUpOpt", { res, type, param, growuplist: gifts.tasks(player), droplist: gained });
    },
  },
} satisfies Feature;
