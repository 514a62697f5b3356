/*
 * Checks the arithmetic under the guild map: city numbers against cells and points, and the state
 * and position of a march at a given time. A march is built from a server record and a grid alone,
 * without a territory. Its state follows from the time asked for, the record's times and whether
 * the attack was reported.
 */
import { expect, test } from "vitest";
import { messageType } from "#protocol";
import { Grid } from "./grid";
import { March, MarchState } from "./march";

const grid = new Grid(40, 30, 288, 144);

// Cities count from 1 along the rows, so (0, 1) is 1 * 40 + 0 + 1 = 41.
test.each([
  [1, 0, 0],
  [40, 39, 0],
  [41, 0, 1],
  [1200, 39, 29],
])("city %i is the cell %i, %i", (city, x, y) => {
  expect(grid.placeOfCity(city)).toEqual({ x, y });
  expect(grid.cityAt({ x, y })).toBe(city);
  // Fractions must survive the way there and back, since the view's centre follows marches between
  // cells.
  expect(grid.placeOf(grid.pointOf({ x: x + 0.25, y }))).toEqual({ x: x + 0.25, y });
});

const record = (fields: object) =>
  messageType("EarthPlayerData").fromObject({ uid: "7", homecity: 1, targetcity: 6, ...fields });
const times = { starttime: "100", attacktime: "130", finishtime: "163" };
const { Waiting, Marching, Fighting, Returning, Home } = MarchState;

test("a march sets out, fights until the server tells of the attack, and comes home", () => {
  const march = new March(record(times), { grid });
  // At 400 the finish time is long past, yet without the report of the attack the march still
  // fights.
  expect([100, 115, 131, 400].map((now) => march.at(now).state)).toEqual([Waiting, Marching, Fighting, Fighting]);
  march.hasAttacked = true;
  expect([133, 134, 163, 164].map((now) => march.at(now).state)).toEqual([Fighting, Returning, Returning, Home]);
  expect([march.at(115).facing, march.at(150).facing]).toEqual(["br", "tl"]);
});

test("a recalled march turns round where it is", () => {
  const march = new March(record(times), { grid });
  // Taken before the update, which replaces the times this point was worked out from.
  const { point } = march.at(115);
  march.update(record({ starttime: "115", attacktime: "115", finishtime: "130", isattack: true }), 115);
  expect(march.at(115.001)).toMatchObject({ state: Returning, point: { x: expect.closeTo(point.x, 0) } });
  expect(march.at(131).state).toBe(Home);
});

test("whoever comes later sees a recalled march on its way too", () => {
  const recalled = { starttime: "115", attacktime: "115", finishtime: "135", isattack: true };
  const march = new March(record(recalled), { grid });
  // 125 is the middle of the way back from 115 to 135.
  const [goal, halfway, home] = [115, 125, 136].map((now) => march.at(now).point.x);
  expect(halfway).toBeCloseTo((goal + home) / 2);
});
