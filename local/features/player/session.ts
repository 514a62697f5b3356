import { HOUR } from "#framework/time/seconds";
import type { Feature } from "../../game/feature";

const REVIEW_OFF_RECHARGE_ON = [false, true];

/** What every session needs, whatever the player does in it. */
export default {
  start(player) {
    player.ahead = 0;
    player.send("DseExamineState", {
      ios: REVIEW_OFF_RECHARGE_ON,
      android: REVIEW_OFF_RECHARGE_ON,
      windows: REVIEW_OFF_RECHARGE_ON,
    });
    player.send("DseUseFreeTimes");
    player.send("DseRedDotInfo");
  },
  commands: {
    /** It is that hour of today, until the next login. */
    sethour(player, hour) {
      player.ahead = player.world.midnight() + hour * HOUR - player.world.now();
      player.send("DseHeartbeat", { time: player.now() });
    },
  },
  on: {
    DceHeartbeat: (player) => player.send("DseHeartbeat", { time: player.now() }),
    DceSystemType() {},
    DceRedDotInfo: (player) => player.send("DseRedDotInfo"),
  },
} satisfies Feature;
