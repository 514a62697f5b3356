/*
 * Gives gifts for the player's best result in the tower, measured against the targets of
 * `tower_target_data`.
 */
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { answer } from "../../own/answers";
import { EventGifts } from "../../own/events";
import { towerOf } from "../../own/tower";

const gifts = new EventGifts(EventGroup.TowerTargets, "tower_target_data", {
  // Read straight from the tower and not through `during`, so the count isn't limited to what was
  // done while the event runs.
  count: (player) => towerOf(player).best,
  goal: ({ TowerTargets }) => TowerTargets,
  gift: ({ GiftID }) => GiftID,
});

export default {
  fills: {
    DseDevilTowerTarget: { growuplist: "always", droplist: [EventOpt.Claim] },
  },
  on: {
    DceDevilTowerTarget(player, { type, param }) {
      const act = () => (type === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseDevilTowerTarget", { type, param }, act, (droplist) => ({
        growuplist: gifts.tasks(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
