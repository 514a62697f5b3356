import { StageLine } from "#protocol/requests/stages";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { show } from "../../game/show";
import { landLesson } from "../../own/land-lesson";
import { missedOf } from "../../own/missed";
import { DIE_TIME, diceOf } from "../../own/patrol";
import { supplyLimit } from "../../own/record";
import { lastStage } from "../../own/stages";

/** Values that travel alone, by their number. */
const values = (player: Player): Record<number, string> => ({
  1: String(lastStage(player, StageLine.Normal)),
  // discount packs seen
  2: "0",
  3: missedOf(player).length ? "1" : "0",
  // most action power
  6: String(supplyLimit(player, "action_power")),
  // dice of the town patrol, and the seconds that one takes to come back
  8: String(diceOf(player)),
  9: String(DIE_TIME),
  // the world map's next change, a reminder, and its guide
  10: String(player.world.midnight(1)),
  11: "0",
  12: landLesson(player).isDone ? "1" : "0",
});

export default {
  shows: [
    show<Record<number, string>>((player, known) => {
      const now = values(player);
      for (const [type, param] of Object.entries(now)) {
        if (known?.[Number(type)] !== param) player.send("DseUserSingleData", { type: Number(type), param });
      }
      return now;
    }),
  ],
} satisfies Feature;
