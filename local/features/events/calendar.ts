/*
 * Tells the player which events are on and counts the days of visiting. `running` picks the events
 * for two messages, split by the `pushed` flag, and adds the times of the player's own run. `pass`
 * begins events and then counts today. The two commands order an event or set the tallies by hand.
 */
import type { TableRow } from "#protocol";
import { Gate } from "#protocol/requests/options";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { showWhole } from "../../game/show";
import { rows } from "../../game/tables";
import { beginEvents, groupOf, orderEvent, runOf } from "../../own/events";
import { mayUse, recordOf } from "../../own/record";
import { type Deed, did, tallyOf } from "../../own/tally";

/**
 * A fresh record each day, so that the first pass of a day counts it and later ones don't.
 */
const seenToday = keptToday("seen", () => ({ isCounted: false }));

/** Newcomers hear only of their own events, and then of one race after the other. */
const hearsOf = (player: Player, { from, level = 0 }: TableRow<"event_calendar">) =>
  !!from || (mayUse(player, Gate.Events) && recordOf(player).level >= level);

/** The events that are on now, of those that travel in either message. */
const running = (player: Player, isPushed: boolean) =>
  rows("event_calendar").flatMap((event) => {
    if (!hearsOf(player, event)) return [];
    // Events share groups, and an event is told only if it is the one its group is running for
    // this player.
    const run = runOf(player, groupOf(event.id));
    return run?.id === event.id && !!event.pushed === isPushed ? [{ ...event, start: run.start, end: run.end }] : [];
  });

/** Which events are on, by the table `event_calendar`. */
export default {
  commands: {
    setevent: (player, id, days = 7) => orderEvent(player, id, days),
    settally(player, count) {
      // Goes through `did` with the difference, as a deed would: a tally of 3 set to 500 adds 497.
      for (const deed in tallyOf(player)) did(player, deed as Deed, count - tallyOf(player)[deed as Deed]);
    },
  },
  shows: [
    showWhole("DseFuncSwitch", (player) => ({
      funcswitch: running(player, false).map(({ id, param = [], gifts = [], start, end }) => {
        // The gift ids follow the parameters in one list of strings.
        const told = [...param, ...gifts.map(String)];
        return { id, starttime: String(start), endtime: String(end), param: told, showposition: 1 };
      }),
    })),
    showWhole("DsePushTblOpt", (player) => ({
      datalist: running(player, true).map(({ id, eve, start, end }) => ({
        id,
        startTime: String(eve ? end + 1 : start),
        endTime: String(end),
      })),
    })),
  ],
  pass(player) {
    // Comes before the day is counted, so that an event beginning now is already there for it.
    beginEvents(player);
    const today = seenToday(player);
    if (!today.isCounted) did(player, "days");
    today.isCounted = true;
  },
} satisfies Feature;
