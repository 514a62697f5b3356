import type { DceBuyVitalityRepayOpt } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { tryToGain } from "../../own/answers";
import { during, EventGifts } from "../../own/events";

const rules = { goal: ({ Target }: { Target: number }) => Target, gift: ({ GiftId }: { GiftId: number }) => GiftId };
const bought = (player: Player) => during(player, EventGroup.BoughtStamina, "staminaBought");
const swept = (player: Player) => during(player, EventGroup.SweptStages, "swept");
const gifts = {
  buying: new EventGifts(EventGroup.BoughtStamina, "buy_vitality_repay", { count: bought, ...rules }),
  sweeping: new EventGifts(EventGroup.SweptStages, "sweep_repay", { count: swept, ...rules }),
};

function answer(player: Player, event: keyof typeof gifts, { optype, taskid }: DceBuyVitalityRepayOpt) {
  const { res, gained } = tryToGain(player, () =>
    optype === EventOpt.Claim ? gifts[event].claim(player, taskid) : [],
  );
  const state = gifts[event].tasks(player).map((task) => task.state + 1);
  return { res, optype, taskid, state, droplist: gained };
}

export default {
  on: {
    DceBuyVitalityRepayOpt(player, request) {
      player.send("DseBuyVitalityRepayOpt", { ...answer(player, "buying", request), score: bought(player) });
    },
    DceSweepRepayOpt(player, request) {
      player.send("DseSweepRepayOpt", { ...answer(player, "sweeping", request), score: swept(player) });
    },
  },
} satisfies Feature;
