import type { Feature } from "../../game/feature";

const REVIEW_OFF_RECHARGE_ON = [false, true];

/** What every session needs, whatever the player does in it. */
export default {
  start(player) {
    player.send("DseExamineState", {
      ios: REVIEW_OFF_RECHARGE_ON,
      android: REVIEW_OFF_RECHARGE_ON,
      windows: REVIEW_OFF_RECHARGE_ON,
    });
    player.send("DseUseFreeTimes");
    player.send("DseRedDotInfo");
  },
  on: {
    DceHeartbeat: (player) => player.send("DseHeartbeat", { time: player.world.now() }),
    DceSystemType() {},
    DceRedDotInfo: (player) => player.send("DseRedDotInfo"),
  },
} satisfies Feature;
