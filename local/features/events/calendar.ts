import type { Feature } from "../../game/feature";
import { keptToday } from "../../game/player";
import { showWhole } from "../../game/show";
import { rows } from "../../game/tables";
import { beginEvents, eventDots, groupOf, runOf } from "../../own/events";
import { type Deed, did, tallyOf } from "../../own/tally";

/** The red dot of the hub. */
const EVENTS = 38;

const seenToday = keptToday("seen", () => ({ isCounted: false }));

/** Which events are on, by the table `event_calendar`. */
export default {
  commands: {
    settally(player, count) {
      for (const deed in tallyOf(player)) did(player, deed as Deed, count - tallyOf(player)[deed as Deed]);
    },
  },
  shows: [
    showWhole("DseFuncSwitch", (player) => ({
      funcswitch: rows("event_calendar").flatMap(({ id, param = [], gifts = [] }) => {
        const run = runOf(player, groupOf(id));
        if (run?.id !== id) return [];
        const { start, end } = run;
        const told = [...param, ...gifts.map(String)];
        return [{ id, starttime: String(start), endtime: String(end), param: told, showposition: 1 }];
      }),
    })),
  ],
  dots: { [EVENTS]: (player) => eventDots(player).some(({ state }) => state) },
  pass(player) {
    beginEvents(player);
    const today = seenToday(player);
    if (!today.isCounted) did(player, "days");
    today.isCounted = true;
  },
} satisfies Feature;
