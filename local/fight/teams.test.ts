/*
 * Builds teams from small line-ups and checks where each spirit ends up, then plays single turns
 * to compare the damage of a reformed spirit with that of an unreformed one.
 */
import { beforeAll, expect, test } from "vitest";
import { refreshTables } from "../game/tables";
import { lineUpOf, newSpirit } from "../own/spirits";
import { lonePlayer } from "../testing/player";
import { Fighter, type Strength } from "./fighter";
import { teamOf } from "./teams";
import { Turn } from "./turn";

beforeAll(refreshTables);

test("everybody fights in the place that the player chose, and the last two wait", () => {
  const spirits = [31000, 30100, 31300, 31400];
  const player = lonePlayer("newcomer", {
    spirits: { list: spirits.map(newSpirit) },
  });
  lineUpOf(player).places = { 1: 31000, 3: 30100, 5: 31300, 7: 31400 };
  const { front, reserves } = teamOf(player);
  // Places 2 and 4 are empty and stay as gaps in the front, whereas the empty place 6 is dropped
  // from the reserves.
  expect(front.map((one) => one?.look.spiritsid)).toEqual([31000, undefined, 30100, undefined, 31300]);
  expect(reserves.map(({ look }) => look.spiritsid)).toEqual([31400]);
});

test("reforms sharpen the usual skill, but not the one of fury", () => {
  const [young, reformed] = [0, 2].map((reformed) => {
    const player = lonePlayer("newcomer", { spirits: { list: [{ ...newSpirit(31000), reformed }] } });
    lineUpOf(player).places = { 1: 31000 };
    return teamOf(player).front[0] as Strength;
  });
  const blow = (practice: number | undefined, fury: number) => {
    // Both fighters take the unreformed stats, so `practice` alone can make the damage differ.
    const [fighter, enemy] = ["1", "6"].map((id) => new Fighter(id, { ...young, practice, maxhp: 1_000_000 }));
    fighter.fury = fury;
    // A constant 0.5 makes the spread factor exactly 1, so the ratios below don't depend on luck.
    new Turn(fighter, [fighter], [enemy], () => 0.5, 1, 1).play();
    return enemy.strength.maxhp - enemy.hp;
  };
  const gains = [0, 100].map((fury) => blow(reformed.practice, fury) / blow(young.practice, fury));
  expect(gains[0]).toBeCloseTo(1.1, 2);
  expect(gains[1]).toBe(1);
});
