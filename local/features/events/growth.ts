/*
 * Gives gifts for growing: some tasks count days of visiting, the others activeness, both while
 * the event runs. The gift also depends on which edition the player has.
 */
import { EventGroup, GrowUpOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { answer } from "../../own/answers";
import { during, EventGifts, runOf } from "../../own/events";

const LOGIN = 1;

/** The event comes in two, with gifts of their own. */
const edition = (player: Player) => (runOf(player, EventGroup.Growth)?.id ?? 1) % 10;

const gifts = new EventGifts(EventGroup.Growth, "growup_data", {
  count: (player, { type }) => during(player, EventGroup.Growth, type === LOGIN ? "days" : "activeness"),
  goal: ({ liveness }) => liveness,
  // Editions start at 1 and the list at 0, so edition 2 takes `giftid[1]`.
  gift: ({ giftid }, player) => giftid[edition(player) - 1],
});

export default {
  fills: {
    DseGrowUpOpt: { growuplist: "always", droplist: [GrowUpOpt.Claim] },
  },
  on: {
    DceGrowUpOpt(player, { type, param }) {
      const act = () => (type === GrowUpOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseGrowUpOpt", { type, param }, act, (droplist) => ({
        growuplist: gifts.tasks(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
