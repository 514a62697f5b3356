/*
 * Gives gifts for what is recharged while the event runs: each row of `day_day_equipment` sets a
 * score to reach and the gift for it.
 */
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import { answer } from "../../own/answers";
import { during, EventGifts } from "../../own/events";

const gifts = new EventGifts(EventGroup.EquipmentGifts, "day_day_equipment", {
  count: (player) => during(player, EventGroup.EquipmentGifts, "recharged"),
  goal: ({ score }) => score,
  gift: ({ gift }) => gift,
});

export default {
  fills: {
    DseDayDayEquipment: { rewardlist: "always", droplist: [2] },
  },
  on: {
    DceDayDayEquipment(player, { type, param }) {
      // Other types claim nothing and just get the current tasks.
      const act = () => (type === EventOpt.Claim ? gifts.claim(player, param) : []);
      answer(player, "DseDayDayEquipment", { type, param }, act, (droplist) => ({
        rewardlist: gifts.tasks(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
