import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { during, EventGifts, tryToGain } from "../../own/events";

const EQUIPMENT_GIFTS = 34;

const gifts = new EventGifts(EQUIPMENT_GIFTS, "day_day_equipment", {
  count: (player) => during(player, EQUIPMENT_GIFTS, "recharged"),
  goal: ({ score }) => score,
  gift: ({ gift }) => gift,
});

export default {
  on: {
    DceDayDayEquipment(player, { type, param }) {
      const { res, drops } = tryToGain(player, () => (type === EventOpt.Claim ? gifts.claim(player, param) : []));
      player.send("DseDayDayEquipment", { res, type, param, rewardlist: gifts.tasks(player), droplist: { drops } });
    },
  },
} satisfies Feature;
