import { Refusal } from "#protocol/requests/common";
import type { Feature } from "../../game/feature";

/** Offers and events that the main face asks about. None of them runs. */
export default {
  start(player) {
    player.send("DseTimeLimitGiftData", { res: 0, timegiftid: 0, endtime: "0" });
    player.send("DseRechargeBonusOpt", { res: 0, type: 1, bonusinfo: {} });
  },
  on: {
    DceChamptionShipsOpt: (player, { type }) => player.send("DseChamptionShipsOpt", { type, res: Refusal.NotOpen }),
    DceNewplayerSevendayOpt: (player, { optype }) =>
      player.send("DseNewplayerSevendayOpt", { res: Refusal.NotOpen, optype, complete: true }),
    DceRechargeBonusOpt: (player, { type }) => player.send("DseRechargeBonusOpt", { res: 0, type, bonusinfo: {} }),
    DceTimeLimitGiftData: (player, { type }) => player.send("DseTimeLimitGiftData", { res: 21, type, timegiftid: 0 }),
  },
} satisfies Feature;
