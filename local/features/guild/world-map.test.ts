/*
 * Checks the guilds' map without a server, by calling the request handlers directly on a small
 * world. Two players share a guild there, one as its leader and one as a plain member. The clock
 * is a fake one that the tests move by hand, so the length of a march can be checked exactly.
 * Results are read from the last message sent and from the land itself.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { DceGuildBigEarthOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildEdit, GuildRefusal } from "#protocol/requests/guild";
import { EarthOpt } from "#protocol/requests/world-map";
import { DropType } from "#rules/drop-type";
import { Player } from "../../game/player";
import { Saves } from "../../game/saves";
import { refreshTables, row } from "../../game/tables";
import { World } from "../../game/world";
import { landOf } from "../../land";
import { hallOf } from "../../land/halls";
import type { Land } from "../../land/land";
import { marchList, setOut } from "../../land/marches";
import { gain, owned, thing } from "../../own/things";
import { admit, type Guild, openGuild } from "../../people/guilds";
import administration from "./administration";
import worldMap from "./world-map";

const MOVE = 1023;
const RECALL = 1158;
let land: Land;
let guild: Guild;
let leader: Player;
let member: Player;

beforeAll(refreshTables);

beforeEach(() => {
  // Set before the world is made, so that all its times come from the fake clock. The function
  // returned at the end gives the real clock back after each test.
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  const saves = new Saves("");
  // Keeps the world from writing any save while the tests run.
  vi.spyOn(saves, "write").mockReturnValue();
  const world = new World([], saves);
  [leader, member] = ["oldleader", "oldmember"].map((name, i) => new Player(world, name, String(i + 1)));
  guild = openGuild(leader, { name: "灯下", badge: "1|11", declaration: "" });
  admit(world, guild, member.uid);
  land = landOf(world);
  for (const player of [leader, member]) {
    land.watchers.add(player);
    // One of each item per player: enough for one move and one recall, and easy to count
    // afterwards.
    gain(player, [thing(DropType.Item, MOVE), thing(DropType.Item, RECALL)]);
  }
  return () => vi.useRealTimers();
});

/**
 * The message is caught instead of sent. The handler's answer has to be the last one, because
 * anything sent before it is passed over.
 */
function ask(player: Player, request: Partial<DceGuildBigEarthOpt>): number | undefined {
  const send = vi.spyOn(player, "send").mockReturnValue();
  worldMap.on.DceGuildBigEarthOpt(player, request as DceGuildBigEarthOpt);
  const answer = send.mock.lastCall?.[1] as { res: number } | undefined;
  return answer?.res;
}

test("a hall moves to free ground, and the marches know their new home", () => {
  const before = hallOf(land, guild);
  const goal = land.room(2, 500);
  // The member is on the way before the hall moves, so there is a march whose home has to change.
  setOut(land, member, [...land.beasts.keys()][0]);
  expect(ask(member, { type: EarthOpt.MoveBuilding, param: goal })).toBe(GuildRefusal.NotAllowed);
  expect(ask(leader, { type: EarthOpt.MoveBuilding, param: before + 1 })).toBe(Refusal.ConditionMissing);
  // Neither refusal may have cost anything: the hall stands where it was and the leader still has
  // his item.
  expect([hallOf(land, guild), owned(leader, thing(DropType.Item, MOVE))]).toEqual([before, 1]);

  expect(ask(leader, { type: EarthOpt.MoveBuilding, param: goal })).toBe(0);
  // The march belongs to the member although the leader moved the hall, so this shows that the
  // others' marches are changed as well.
  expect([hallOf(land, guild), land.marches.get(member.uid)?.homecity]).toEqual([goal, goal]);
  // Which refusal it is doesn't matter here, just that the hall stays where the first move put it.
  expect(ask(leader, { type: EarthOpt.MoveBuilding, param: before })).toBeGreaterThan(0);
  expect(hallOf(land, guild)).toBe(goal);
});

test("a hall bears its guild's new name", () => {
  const tell = vi.spyOn(land, "tell");
  vi.spyOn(leader, "send").mockReturnValue();
  // The new name is set by another feature, so this test holds the two together: whoever edits the
  // guild must also tell the land. Further fields in the message are allowed.
  administration.on.DceGuildEdit(leader, { type: GuildEdit.Name, content: "新灯" });
  const updateguild = expect.objectContaining({ guildid: guild.id, name: "新灯" });
  expect(tell).toHaveBeenCalledWith("DseGuildBigEarthUpdateGuild", { updateguild });
});

test("a march is called back once, and whoever comes later sees it where it is", () => {
  const home = hallOf(land, guild);
  const goal = home + 10;
  // Seconds for the ten steps from home to goal, at the time per step in the table. If a step took
  // 10 seconds, the whole way would take 100.
  const way = 10 * (row("guild_world_base", 1)?.time ?? 0);
  setOut(land, leader, goal);
  vi.advanceTimersByTime(0.3 * way * 1000);
  expect(ask(leader, { type: EarthOpt.Recall })).toBe(0);
  expect(ask(leader, { type: EarthOpt.Recall })).toBe(Refusal.ConditionMissing);
  const [seen] = marchList(land);
  const sinceArrival = land.world.now() - Number(seen.attacktime);
  // Called back after 30 of 100 seconds, the march needs 30 to get home. It is shown as a full way
  // of 100 seconds with 70 behind it, so somebody who looks now draws it at the right spot.
  expect(sinceArrival / (Number(seen.finishtime) - Number(seen.attacktime))).toBeCloseTo(0.7);
  // The way back is as long as the way already gone, and after it the march has to be off the
  // land.
  vi.advanceTimersByTime(0.3 * way * 1000);
  expect(land.marches.size).toBe(0);
});
