import { beforeAll, expect, test } from "vitest";
import { Player } from "../game/player";
import { Saves } from "../game/saves";
import { refreshTables } from "../game/tables";
import { World } from "../game/world";
import { lineUpOf, newSpirit } from "../own/spirits";
import { teamOf } from "./teams";

beforeAll(refreshTables);

test("everybody fights in the place that the player chose, and the last two wait", () => {
  const spirits = [31000, 30100, 31300, 31400];
  const player = new Player(new World([], new Saves("")), "newcomer", "1", {
    spirits: { list: spirits.map(newSpirit) },
  });
  lineUpOf(player).places = { 1: 31000, 3: 30100, 5: 31300, 7: 31400 };
  const { front, reserves } = teamOf(player);
  expect(front.map((one) => one?.look.spiritsid)).toEqual([31000, undefined, 30100, undefined, 31300]);
  expect(reserves.map(({ look }) => look.spiritsid)).toEqual([31400]);
});
