/*
 * Checks which city Territory.nearest picks among a few beasts. Each case refills the shared
 * territory through server messages, so guild, beatable levels and map are set before the question
 * is put. An expected null stands for the fallback to the own hall.
 */
import { expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { receive, useTables } from "../testing";
import { Grid } from "./grid";
import { territory } from "./territory";

useTables({
  guild_world_boss: {
    1: { type: 1, level: 1 },
    2: { type: 1, level: 2 },
    3: { type: 1, level: 3 },
    11: { type: 2, level: 1 },
  },
});

const grid = new Grid(20, 20, 2, 2);
const HOME = grid.cityAt({ x: 0, y: 0 });

// On the ring of radius 2 steps run clockwise from the upper left: (9, 8) is step 1, (12, 12) step
// 8, (8, 12) step 12.
test.each<[string, [tblid: number, x: number, y: number][], expected: [x: number, y: number] | null]>([
  [
    "the nearer of two",
    [
      [2, 10, 5],
      [2, 10, 8],
    ],
    [10, 8],
  ],
  [
    "a far one of a higher level",
    [
      [1, 10, 9],
      [2, 1, 19],
    ],
    [1, 19],
  ],
  [
    "none that is too strong",
    [
      [3, 10, 9],
      [1, 19, 19],
    ],
    [19, 19],
  ],
  [
    "on one ring the first from its upper corner",
    [
      [2, 8, 12],
      [2, 12, 12],
      [2, 9, 8],
    ],
    [9, 8],
  ],
  ["no other kind, and not the one asked from", [[11, 10, 9]], null],
])("the next beast to attack: %s", (_case, beasts, expected) => {
  const from = grid.cityAt({ x: 10, y: 10 });
  receive(MsgHead.DseGuildData, { id: "7" });
  receive(MsgHead.DseGuildBigEarthBossTypeData, { bosstypelevelinfo: [{ bosstype: 1, canbeatlevel: 2 }] });
  // A beast also stands on the city asked from: at radius 0 and level 2 it would win if nearest
  // didn't skip that city.
  const all: typeof beasts = [[2, 10, 10], ...beasts];
  receive(MsgHead.DseGuildBigEarthData, {
    guildlist: [{ guildid: "7", cityno: HOME }],
    bosslist: all.map(([tblid, x, y]) => ({ tblid, cityno: grid.cityAt({ x, y }) })),
  });
  territory.grid = grid;
  expect(territory.nearest(from, 1)).toBe(expected ? grid.cityAt({ x: expected[0], y: expected[1] }) : HOME);
});
