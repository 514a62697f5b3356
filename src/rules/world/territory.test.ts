/*
 * Drives the shared territory as the game does: server messages fill its maps, advance moves the
 * marches to a given time, and the queries are read afterwards. Who attacks a boss is only worked
 * out in advance, so sides and places are asked for after it has run. Time is passed in as an
 * offset from now, so no test has to wait.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group } from "#engine";
import { Config, Dates } from "#framework";
import { type EarthPlayerData, MsgHead } from "#protocol";
import { receive, useTables } from "../testing";
import { Grid } from "./grid";
import { MarchState } from "./march";
import { Attacker, Territory, territory } from "./territory";

useTables({ guild_world_base: { 1: { newline: 3, line_spacing: 70, same_line_spacing: 44, time: 3 } } });

const grid = new Grid(20, 20, 2, 2);
const at = (x: number, y: number) => grid.cityAt({ x, y });
const BOSS = at(10, 10);
const [OWN_HALL, OTHER_HALL] = [at(4, 4), at(16, 10)];
const { None, Stranger, Guild, Own } = Attacker;
const now = Dates.GetServerAccurateTime();

/**
 * At now such a march is halfway to the boss, with ten seconds behind it and ten ahead. Fields in
 * more come last and replace the defaults.
 */
const march = (uid: string, homecity: number, more: Partial<EarthPlayerData> = {}) => {
  const times = { starttime: String(now - 10), attacktime: String(now + 10), finishtime: String(now + 40) };
  receive(MsgHead.DseGuildBigEarthUpdatePlayer, { playerdata: { uid, homecity, targetcity: BOSS, ...times, ...more } });
};

beforeEach(() => {
  territory.grid = grid;
  receive(MsgHead.DseUserInfo, { info: { uid: "me" } });
  receive(MsgHead.DseGuildData, { id: "7" });
  // The whole map replaces what the territory held, so marches of an earlier test are gone too.
  receive(MsgHead.DseGuildBigEarthData, {
    bosslist: [{ bossid: "1", tblid: 1, cityno: BOSS }],
    guildlist: [
      { guildid: "7", cityno: OWN_HALL },
      { guildid: "8", cityno: OTHER_HALL },
    ],
  });
});

// A hall covers two by two cells, with its own city as the upper left one: from (4, 4) it reaches
// (5, 5), but not (6, 5).
test.each([
  [at(4, 4), "7"],
  [at(5, 5), "7"],
  [at(6, 5), undefined],
  [at(3, 4), undefined],
])("whose hall covers city %i", (city, guildid) => {
  expect(territory.hallOn(city)?.guildid).toBe(guildid);
});

test("a hall at the right edge doesn't reach round it", () => {
  // With 20 cells to a row this hall is city 60, and (0, 3) is city 61. Looking one city back from
  // there would find the hall if the first cell of a row weren't excepted.
  receive(MsgHead.DseGuildBigEarthUpdateGuild, { updateguild: { guildid: "9", cityno: at(19, 2) } });
  expect([at(19, 3), at(0, 3), at(0, 4)].map((city) => territory.hallOn(city)?.guildid)).toEqual([
    "9",
    undefined,
    undefined,
  ]);
});

test("who has no home on the map is nowhere on it, and stays there once he has lost it", () => {
  march("me", 0);
  march("friend", OWN_HALL);
  territory.advance(now);
  const before = territory.marches.get("friend")?.moment;
  // Home 0 lies off the grid, so advance skips this march from now on and its last moment stays.
  march("friend", 0);
  territory.advance(now + 5);
  const moments = ["me", "friend"].map((uid) => territory.marches.get(uid)?.moment);
  expect(moments).toEqual([expect.objectContaining({ state: MarchState.None }), before]);
});

test("a boss is told from where attackers come, and of whom", () => {
  march("me", OWN_HALL);
  // Both come from one side, where the higher Attacker value wins: Own hides Guild until the own
  // march is deleted.
  march("friend", OWN_HALL);
  march("rival", OTHER_HALL);
  territory.advance(now);
  // from the top, clockwise
  expect(territory.sidesOf(BOSS)).toEqual([Own, None, None, Stranger, None, None, None, None]);
  receive(MsgHead.DseGuildBigEarthDelPlayer, { uid: "me" });
  // This turns the rival homewards, but he leaves the attackers only with the next advance; a
  // deleted march leaves them at once.
  march("rival", OTHER_HALL, { starttime: String(now), attacktime: String(now), isattack: true });
  territory.advance(now + 1);
  expect(territory.sidesOf(BOSS)).toEqual([Guild, None, None, None, None, None, None, None]);
});

test("who fights stands beside those who came before, and moves up when they leave", () => {
  for (let i = 0; i < 5; i++) march(`m${i}`, OTHER_HALL);
  territory.advance(now + 11);
  // The first place yields -0 for y, which toEqual tells from 0; adding 0 evens that out.
  const places = () =>
    [...territory.marches.values()].map((one) => territory.stepAside(one)).map(({ x, y }) => [x, y + 0]);
  expect(places()).toEqual([
    [0, 0],
    [0, 44],
    [0, -44],
    [70, 0],
    [70, 44],
  ]);
  receive(MsgHead.DseGuildBigEarthDelPlayer, { uid: "m0" });
  expect(places()[0]).toEqual([0, 0]);
});

test.each([true, false])("a point of the map is marked while the game is developed: %s", (isDebug) => {
  vi.spyOn(Config, "IsDebug", "get").mockReturnValue(isDebug);
  const view = new Group();
  Territory.DrawFocus(view, 12, 7);
  expect(view.children.map(({ x, y, width, height }) => [x, y, width, height])).toEqual(isDebug ? [[10, 5, 4, 4]] : []);
});

test("the lesson isn't disturbed by the server", () => {
  territory.isLesson = true;
  march("rival", OTHER_HALL);
  receive(MsgHead.DseGuildBigEarthDelBuilding, { type: 2, cityno: BOSS });
  // The flag sits on the shared territory: left on, it would also shut out the map that beforeEach
  // sends.
  territory.isLesson = false;
  expect([territory.marches.size, territory.bosses.size]).toEqual([0, 1]);
});
