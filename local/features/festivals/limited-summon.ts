/*
 * Gives one gift for each day of the limited summon event, to be claimed on that same day after a
 * summon. The day is worked out from the start of the event's run, and claimed days are remembered
 * until the event's record ends. stateOf is the one judge of a day: the claim, the light and the
 * list in the reply all ask it.
 */
import { DAY } from "#framework/time/seconds";
import { GiftState, Refusal } from "#protocol/requests/common";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { keptDuring, lightWhen, runOf } from "../../own/events";
import { doneToday } from "../../own/tally";
import { gift, type Thing } from "../../own/things";

const takenOf = keptDuring(EventGroup.LimitedSummon, "limited-summon", () => ({ days: [] as number[] }));

/** The event's day, from 1; 0 while it is away. */
function today(player: Player): number {
  // Days begin at the hour the run started, not at midnight: one and a half days in, the quotient
  // rounds down to 1 and the day is 2.
  const run = runOf(player, EventGroup.LimitedSummon);
  return run ? Math.floor((player.world.now() - run.start) / DAY) + 1 : 0;
}

/** A day's gift is for those who summon on that day. */
function stateOf(player: Player, day: number): number {
  if (takenOf(player).days.includes(day)) return GiftState.Taken;
  // A day that passed unclaimed falls back to 0, so its gift cannot be fetched later.
  return day === today(player) && doneToday(player, "summoned") ? GiftState.Waiting : 0;
}

function claim(player: Player): Thing[] {
  const day = today(player);
  // When the table has no row for the day, the event counts as over.
  const { gift: dayGift } = row("limit_summon_day", day) ?? refuse(Refusal.ActivityOver);
  const state = stateOf(player, day);
  if (state !== GiftState.Waiting) refuse(state === GiftState.Taken ? Refusal.AlreadyTaken : Refusal.ConditionMissing);
  takenOf(player).days.push(day);
  return gift(dayGift);
}

lightWhen(EventGroup.LimitedSummon, (player) => stateOf(player, today(player)) === GiftState.Waiting);

export default {
  fills: {
    DseLimitSummonOpt: { state: "always", index: "always", droplist: [EventOpt.Claim] },
  },
  on: {
    DceLimitSummonOpt(player, { optype }) {
      const act = () => (optype === EventOpt.Claim ? claim(player) : []);
      answer(player, "DseLimitSummonOpt", { optype }, act, (droplist) => ({
        state: rows("limit_summon_day").map(({ id }) => stateOf(player, id)),
        index: today(player),
        droplist,
      }));
    },
  },
} satisfies Feature;
