import type { Feature } from "../../game/feature";
import { keptToday } from "../../game/player";
import { showWhole } from "../../game/show";
import { rows } from "../../game/tables";
import { beginEvents, groupOf, timesOf } from "../../own/events";
import { tallyOf } from "../../own/tally";

const seenToday = keptToday("seen", () => ({ isCounted: false }));

/** Which events are on, by the table `event_calendar`. */
export default {
  commands: {
    settally(player, count) {
      const tally = tallyOf(player);
      for (const what in tally) tally[what as keyof typeof tally] = count;
    },
  },
  shows: [
    showWhole("DseFuncSwitch", ({ world }) => ({
      funcswitch: rows("event_calendar").map(({ id, param }) => {
        const { start, end } = timesOf(world, groupOf(id));
        return { id, starttime: String(start), endtime: String(end), param, showposition: 1 };
      }),
    })),
  ],
  pass(player) {
    beginEvents(player);
    const today = seenToday(player);
    if (!today.isCounted) tallyOf(player).days++;
    today.isCounted = true;
  },
} satisfies Feature;
