import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { answer, during, EventGifts } from "../../own/events";

const EQUIPMENT_GIFTS = 34;

const gifts = new EventGifts(EQUIPMENT_GIFTS, "day_day_equipment", {
  count: (player) => during(player, EQUIPMENT_GIFTS, "recharged"),
  goal: ({ score }) => score,
  gift: ({ gift }) => gift,
});

export default {
  on: {
    DceDayDayEquipment(player, { type, param }) {
      const act = () => (type === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseDayDayEquipment", { type, param }, act, (droplist) => ({
        rewardlist: gifts.tasks(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
