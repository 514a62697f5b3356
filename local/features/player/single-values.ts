/*
 * Sends the client a handful of numbered values as strings. The whole set is worked out from the
 * player's current state and compared with the set already known, and what differs goes out as one
 * message per value. The fresh set is returned to take part in the next comparison.
 */
import { SingleValue } from "#protocol/requests/player";
import { StageLine } from "#protocol/requests/stages";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { show } from "../../game/show";
import { landLesson } from "../../own/land-lesson";
import { missedOf } from "../../own/missed";
import { DIE_TIME, diceOf } from "../../own/patrol";
import { supplyLimit } from "../../own/record";
import { lastStage } from "../../own/stages";

const values = (player: Player): Record<number, string> => ({
  [SingleValue.LastStage]: String(lastStage(player, StageLine.Normal)),
  [SingleValue.DiscountSeen]: "0",
  [SingleValue.MissedRewards]: missedOf(player).length ? "1" : "0",
  [SingleValue.MostActionPower]: String(supplyLimit(player, "action_power")),
  [SingleValue.PatrolDice]: String(diceOf(player)),
  [SingleValue.PatrolDieTime]: String(DIE_TIME),
  [SingleValue.NextMapChange]: String(player.world.midnight(1)),
  [SingleValue.MapReminder]: "0",
  [SingleValue.MapLesson]: landLesson(player).isDone ? "1" : "0",
});

export default {
  shows: [
    show<Record<number, string>>((player, known) => {
      const now = values(player);
      for (const [type, param] of Object.entries(now)) {
        // With nothing known yet, every value differs and is sent. Object.entries turns the
        // numeric keys into strings, hence the Number around the type.
        if (known?.[Number(type)] !== param) player.send("DseUserSingleData", { type: Number(type), param });
      }
      return now;
    }),
  ],
} satisfies Feature;
