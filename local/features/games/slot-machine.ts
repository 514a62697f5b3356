/*
 * Runs the spins of a slot machine event, its goals by points and its ranking. A spin first takes
 * a free turn or cash, then adds points and pays the goals, and only then draws and hands out the
 * prizes. The record kept for the event holds the free turns and points, and both the ranking and
 * the reply read it.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { SlotMachine, SlotSpin } from "#protocol/requests/games";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { isRunning, keptDuring } from "../../own/events";
import { slotSpin } from "../../own/game-luck";
import { payGoals } from "../../own/gifts-by-letter";
import { gain, pay, type Thing, thing, times } from "../../own/things";
import { effort, Race } from "../../people/race";

const MOST_POINTS = 100;
/**
 * The free spins start from the table, or at 0 when it has no such row.
 */
const slotsOf = keptDuring(EventGroup.SlotMachine, "slots", () => ({
  free: row("luck_double_base", 1)?.freetime ?? 0,
  points: 0,
}));

const race = new Race({
  group: EventGroup.SlotMachine,
  places: () => rows("luck_double_rank").map(({ id, giftid }) => ({ rank: id, rank_1: id, gift: giftid })),
  value: (player) => slotsOf(player).points,
  // The same ceiling of 100 goes into the effort of each rival, while the points of players aren't
  // capped here.
  rival: (person, gone) => effort(person, gone, MOST_POINTS),
});

function spin(player: Player, param: number): { drops: Thing[]; doubletimes: number[] } {
  if (!isRunning(player, EventGroup.SlotMachine)) refuse(Refusal.ActivityOver);
  const slots = slotsOf(player);
  const { normalcost, luxarycost } = row("luck_double_base", 1) ?? refuse(Refusal.Invalid);
  // Whatever isn't Ten counts as one spin, and so earns one point.
  const count = param === SlotSpin.Ten ? 10 : 1;
  // Only a normal single spin can use a free turn. Ten spins cost ten times the normal price even
  // while free turns are left.
  if (param === SlotSpin.Normal && slots.free > 0) slots.free--;
  else pay(player, [thing(DropType.Cash, 0, param === SlotSpin.Luxury ? luxarycost : normalcost * count)]);
  // The goals need the points from both sides of the spin, as ten at once can pass a goal in
  // between: from 95 to 105 it goes by 100.
  const before = slots.points;
  slots.points += count;
  const goals = rows("limit_activity_points").filter(({ activitygroup }) => activitygroup === EventGroup.SlotMachine);
  payGoals(
    player,
    "好运积分",
    [before, slots.points],
    goals.map(({ points, giftId }) => ({ goal: points, giftId })),
  );
  const spins = Array.from({ length: count }, () => slotSpin(param === SlotSpin.Luxury ? 2 : 1));
  // The player gains the multiplied things, while the reply lists them as drawn with the
  // multipliers beside them.
  for (const { things, times: many } of spins) gain(player, times(things, many));
  return { drops: spins.flatMap(({ things }) => things), doubletimes: spins.map(({ times }) => times) };
}

export default {
  pass: (player) => race.pass(player),
  fills: {
    DseSlotMachine: { score: "always", freetimes: "always", droplist: [2], doubletimes: [2], ranklist: "always" },
  },
  on: {
    DceSlotMachine(player, { optype, param }) {
      // Stays undefined when no spin was asked for, which leaves the drops null and the
      // multipliers empty below.
      let won: ReturnType<typeof spin> | undefined;
      const res = attempt(() => {
        if (optype === SlotMachine.Spin) won = spin(player, param);
      });
      if (res) {
        player.send("DseSlotMachine", { res, optype, param });
        return;
      }
      // Read only after the spin, so that the reply has the new points and free turns.
      const { free, points } = slotsOf(player);
      player.send("DseSlotMachine", {
        optype,
        param,
        score: points,
        freetimes: free,
        droplist: won ? { drops: won.drops } : null,
        doubletimes: won?.doubletimes ?? [],
        ranklist: race.ranking(player),
      });
    },
  },
} satisfies Feature;
