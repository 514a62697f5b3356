/*
 * Checks the balance of the stage road by playing it without a server. Lone players are made in
 * memory, the handlers of other features are called directly, and the fights are computed on the
 * spot. Fixed seeds make the results repeatable, so a failure points to changed tables or rules
 * rather than to luck. The bounds in the expectations are the balance that is wanted.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { TableRow } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { StageLine } from "#protocol/requests/stages";
import { DropType } from "#rules/drop-type";
import { stageChallenge } from "../../fight/challenges";
import { Fight } from "../../fight/fight";
import { randomFrom } from "../../fight/random";
import { opponents, teamOf } from "../../fight/teams";
import type { Player } from "../../game/player";
import { refreshTables, row } from "../../game/tables";
import { bagOf } from "../../own/bag";
import { outfit } from "../../own/equipment";
import { recordOf } from "../../own/record";
import { FROM_THE_FRONT, lineUpOf, newSpirit, spiritsOf } from "../../own/spirits";
import { nextStage } from "../../own/stages";
import { lonePlayer } from "../../testing/player";
import bag from "../bag";
import equipment from "../equipment";
import summon from "../summon";
import sweep from "./sweep";

const SCROLL = 1014;
const BOOKS = [1002, 1003, 1004, 1005];
/**
 * Place 3 has its level in row 13 of the options; a place without a row is open from the start.
 */
const FIRST_PLACE_LEVEL = 10;

/** Invites whom the scrolls call, fills the open places, dresses everybody, and reads what there is to read. */
function grow(player: Player): void {
  const things = bagOf(player).stacks[DropType.Item];
  // Relies on the summon using up a scroll each time, or the loop would not end.
  while (things[SCROLL] > 0) summon.on.DceSummon(player, { id: 1, mode: 1 } as never);
  const { level } = recordOf(player);
  const open = FROM_THE_FRONT.slice(0, 5).filter(
    (place) => level >= (row("global_options", FIRST_PLACE_LEVEL + place)?.Num ?? 0),
  );
  const team = spiritsOf(player).list.slice(0, open.length);
  // The first spirits of the list go to the open places in order. It has to happen before the
  // equipment is put on, so that the places are taken by then.
  lineUpOf(player).places = Object.fromEntries(team.map(({ tid }, i) => [open[i], tid]));
  for (const pos of open) equipment.on.DceOnekeyEquipmentOpt(player, { type: 1, pos } as never);
  for (const tid of BOOKS) {
    // Sorted again for each kind of book, so that the lowest level reads first after the books
    // before it.
    for (const spirit of team.toSorted((a, b) => a.level - b.level)) {
      // Rounded up, so that a single book among four spirits is still read by the first. The stack
      // is looked at again for each reader, and an amount of 0 is skipped.
      const amount = Math.ceil((things[tid] ?? 0) / team.length);
      if (amount) bag.on.DceUseItem(player, { tid, amount, param: spirit.tid, msgType: 1 } as never);
    }
  }
}

beforeAll(refreshTables);

test("what the road brings on the first evening is enough for its fights, and the stamina lasts for a chapter", () => {
  // Seeded randomness makes the summons and drops the same in each run.
  vi.spyOn(Math, "random").mockImplementation(randomFrom(5));
  const player = lonePlayer("newcomer");
  const lost: number[] = [];
  // Ends after 40 fights or when less than 6 stamina is left, whichever comes first.
  for (let seed = 1; seed <= 40 && recordOf(player).purse.vitality >= 6; seed++) {
    const stage = nextStage(player, StageLine.Normal);
    const challenge = stageChallenge(player, stage);
    const fight = new Fight(teamOf(player), challenge.team, seed, challenge.limits);
    fight.finish();
    if (!fight.score) lost.push(stage);
    // Settled before growing, so that what the fight brought can be used for the next one.
    challenge.settle?.(fight);
    grow(player);
  }
  // Defeats are allowed from stage 20100 on, but not before, and the player has to get past that
  // point.
  expect(lost.filter((stage) => stage < 20100)).toEqual([]);
  expect(nextStage(player, StageLine.Normal)).toBeGreaterThan(20100);
});

test("who walks on learns far more than who sweeps the first stages all evening", () => {
  /** The level once the stamina is used up, for somebody who walks that far. */
  const levelAfter = (last: number) => {
    const player = lonePlayer("newcomer");
    const record = recordOf(player);
    while (record.purse.vitality >= 6) {
      const stage = nextStage(player, StageLine.Normal);
      // Walking is settled with three stars and no fight, because only the experience matters
      // here. Once the next stage lies beyond the last one, the rest of the stamina goes into
      // sweeping that last stage.
      if (stage <= last) stageChallenge(player, stage).settle?.({ score: 3 } as Fight);
      else sweep.on.DceBattleSweep(player, { targetID: `${last}`, type: FightType.Stage, times: 1 } as never);
    }
    return record.level;
  };
  // If the walker reaches level 30, the sweeper may have 18 at most.
  expect(levelAfter(10103)).toBeLessThanOrEqual(levelAfter(100606) * 0.6);
});

test("a peak of the road is won by those who grow with it, and lost by those who stay at half the level", () => {
  const spirits = [31400, 32700, 30600, 32800, 30500];
  const front = FROM_THE_FRONT.slice(0, 5);
  const places = Object.fromEntries(spirits.map((tid, i) => [front[i], tid]));
  /** Victories out of twenty, with spirits and gear as a player of that level can have them. */
  const victories = (stage: TableRow<"stage_data">, level: number) => {
    // One breakthrough for each eight full levels: level 20 gives 2.
    const list = spirits.map((tid) => ({ ...newSpirit(tid), level, breakthrough: Math.floor(level / 8) }));
    const parts = { spirits: { list }, "line-up": { places }, equipment: outfit(front, 2, (3 * level) / 60) };
    const team = teamOf(lonePlayer("newcomer", parts));
    // The same twenty seeds for both levels, so only the level makes the difference.
    const fights = Array.from({ length: 20 }, (_, seed) => new Fight(team, opponents(stage), seed));
    for (const fight of fights) fight.finish();
    return fights.filter(({ score }) => score > 0).length;
  };
  for (const id of [20606, 30606, 40606]) {
    const stage = row("stage_data", id) as TableRow<"stage_data">;
    expect(victories(stage, stage.npcLevel), `${id}`).toBeGreaterThanOrEqual(18);
    // Half the level may win two fights out of twenty by luck, while the full level has to win 18.
    expect(victories(stage, Math.floor(stage.npcLevel / 2)), `${id}`).toBeLessThanOrEqual(2);
  }
});

test("the first fights last until a newcomer has a fury skill to time, and a spirit alone wins the first two", () => {
  // Counts fights in which no caster ever came up, out of 90: thirty seeds with three stages each.
  let untimed = 0;
  let lostAlone = 0;
  for (let seed = 1; seed <= 30; seed++) {
    vi.spyOn(Math, "random").mockImplementation(randomFrom(seed));
    const player = lonePlayer("newcomer");
    summon.on.DceSummon(player, { id: 3, mode: 1 } as never);
    const [first, second] = spiritsOf(player).list;
    for (let stage = 1; stage <= 3; stage++) {
      const challenge = stageChallenge(player, nextStage(player, StageLine.Normal));
      // The lone fight is a trial and is never settled, so the player stays at the same stage for
      // the fight with both spirits.
      lineUpOf(player).places = { 2: first.tid };
      const alone = new Fight(teamOf(player), challenge.team, seed, challenge.limits);
      alone.finish();
      if (stage < 3 && !alone.score) lostAlone++;
      // The team is built from the line-up as it stands, so the places must be set before each
      // fight is made.
      lineUpOf(player).places = { 3: second.tid, 2: first.tid };
      const fight = new Fight(teamOf(player), challenge.team, seed, challenge.limits);
      let casts = 0;
      // The caster is looked at before each act, so the fight is stepped by hand here instead of
      // being finished in one go.
      for (; !fight.isOver; fight.act()) if (fight.caster) casts++;
      if (!casts) untimed++;
      expect(fight.score).toBeGreaterThan(0);
      challenge.settle?.(fight);
    }
  }
  // strong friends may be quicker now and then
  expect(untimed).toBeLessThan(5);
  expect(lostAlone).toBe(0);
});
