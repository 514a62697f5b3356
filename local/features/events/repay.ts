import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { answer } from "../../own/answers";
import { during, EventGifts } from "../../own/events";

const rules = { goal: ({ Target }: { Target: number }) => Target, gift: ({ GiftId }: { GiftId: number }) => GiftId };
const bought = (player: Player) => during(player, EventGroup.BoughtStamina, "staminaBought");
const swept = (player: Player) => during(player, EventGroup.SweptStages, "swept");
const buying = new EventGifts(EventGroup.BoughtStamina, "buy_vitality_repay", { count: bought, ...rules });
const sweeping = new EventGifts(EventGroup.SweptStages, "sweep_repay", { count: swept, ...rules });

const filled = { state: "always", score: "always", droplist: [EventOpt.Claim] } as const;

export default {
  fills: { DseBuyVitalityRepayOpt: filled, DseSweepRepayOpt: filled },
  on: {
    DceBuyVitalityRepayOpt(player, { optype, taskid }) {
      const act = () => (optype === EventOpt.Claim ? buying.claim(player, taskid) : []);
      answer(player, "DseBuyVitalityRepayOpt", { optype, taskid }, act, (droplist) => ({
        state: buying.tasks(player).map(({ state }) => state + 1),
        score: bought(player),
        droplist,
      }));
    },
    DceSweepRepayOpt(player, { optype, taskid }) {
      const act = () => (optype === EventOpt.Claim ? sweeping.claim(player, taskid) : []);
      answer(player, "DseSweepRepayOpt", { optype, taskid }, act, (droplist) => ({
        state: sweeping.tasks(player).map(({ state }) => state + 1),
        score: swept(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
