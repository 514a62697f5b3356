import { beforeAll, expect, test } from "vitest";
import { refreshTables } from "../game/tables";
import { lineUpOf, newSpirit } from "../own/spirits";
import { lonePlayer } from "../testing/player";
import { teamOf } from "./teams";

beforeAll(refreshTables);

test("everybody fights in the place that the player chose, and the last two wait", () => {
  const spirits = [31000, 30100, 31300, 31400];
  const player = lonePlayer("newcomer", {
    spirits: { list: spirits.map(newSpirit) },
  });
  lineUpOf(player).places = { 1: 31000, 3: 30100, 5: 31300, 7: 31400 };
  const { front, reserves } = teamOf(player);
  expect(front.map((one) => one?.look.spiritsid)).toEqual([31000, undefined, 30100, undefined, 31300]);
  expect(reserves.map(({ look }) => look.spiritsid)).toEqual([31400]);
});
