import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { EventGifts, tryToGain } from "../../own/events";
import { towerOf } from "../../own/tower";

const gifts = new EventGifts(42, "tower_target_data", {
  count: (player) => towerOf(player).best,
  goal: ({ TowerTargets }) => TowerTargets,
  gift: ({ GiftID }) => GiftID,
});

export default {
  on: {
    DceDevilTowerTarget(player, { type, param }) {
      const { res, drops } = tryToGain(player, () => (type === EventOpt.Claim ? gifts.claim(player, param) : []));
      player.send("DseDevilTowerTarget", { res, type, param, growuplist: gifts.tasks(player), droplist: { drops } });
    },
  },
} satisfies Feature;
