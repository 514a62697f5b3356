/*
 * Tests guilds against a real world whose saves lie in a temporary folder: what is left of a guild
 * after a restart, how often members can donate, and how many can help with a research. Each test
 * starts with a leader, a second player who is not yet a member, and a new guild led by the first.
 * The variables are shared and set anew before each test, and a restart replaces `world`.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { Refusal } from "#protocol/requests/common";
import { Donation, MOST_HELPERS } from "#protocol/requests/guild";
import { DropType } from "#rules/drop-type";
import { donate } from "../features/guild/donations";
import { helpAll } from "../features/guild/help";
import type { Player } from "../game/player";
import { attempt } from "../game/refusal";
import { Saves } from "../game/saves";
import { refreshTables } from "../game/tables";
import { World } from "../game/world";
import { recordOf } from "../own/record";
import { researchOf } from "../own/research";
import { gain, thing } from "../own/things";
import { admit, allGuilds, expOf, type Guild, leaderOf, openGuild } from "./guilds";

let folder: string;
let world: World;
let leader: Player;
let member: Player;
let guild: Guild;

beforeAll(refreshTables);
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "guilds-"));
  world = new World([], new Saves(folder));
  [leader, member] = ["leader", "member"].map((name) => world.byAccount(name));
  // Both need a save of their own: a restart drops members who have none, and `restartWithout`
  // deletes the file by its name, which fails if there is none.
  for (const player of [leader, member]) world.keep(player);
  guild = openGuild(leader, { name: "灯下", badge: "1|11", declaration: "" });
});
afterEach(() => {
  world.close();
  rmSync(folder, { recursive: true });
});

/**
 * Starts a second world on the same folder after one player's save is gone. The guild comes back
 * as a new object, so it is found by its id, and objects from before the restart belong to the
 * closed world.
 */
function restartWithout(player: Player): Guild | undefined {
  world.close();
  rmSync(join(folder, `${player.uid}.json`));
  world = new World([], new Saves(folder));
  return allGuilds(world).find(({ id }) => id === guild.id);
}

test("a guild is there after a restart, and led by the next one when its leader's save is gone", () => {
  admit(world, guild, member.uid);
  const left = restartWithout(leader) as Guild;
  expect([leaderOf(world, left).uid, Object.keys(left.members)]).toEqual([member.uid, [member.uid]]);
});

test("a guild ends with the save of its only member", () => {
  expect(restartWithout(leader)).toBeUndefined();
});

test.each([
  ["copper", Donation.Money, 1, 5, 10, 20],
  ["cash", Donation.Money, 3, 1, 100, 200],
  ["materials", Donation.Material, 1, 10, 5, 10],
])(
  "%s can be given as often as the day allows, for the guild and for its giver",
  (_case, kind, id, most, exp, points) => {
    // More than enough of each, so that the refusal at the end comes from the day's limit and not
    // from an empty purse.
    gain(leader, [thing(DropType.Gold, 0, 1e6), thing(DropType.Cash, 0, 1e6), thing(DropType.Item, 1331, 1000)]);
    const { purse } = recordOf(leader);
    const before = purse.guild_point;
    const give = () => attempt(() => donate(leader, guild, kind, id));
    for (let i = 0; i < most; i++) expect(give()).toBe(0);
    expect(give()).toBe(Refusal.NoneLeftToday);
    // For materials that is 10 * 5 = 50 experience for the guild and 10 * 10 = 100 points for the
    // giver.
    expect([expOf(guild), purse.guild_point - before]).toEqual([most * exp, most * points]);
  },
);

test("members help with a research until so many have", () => {
  const research = researchOf(leader);
  Object.assign(research, { running: 1001, endsAt: world.now() + 9000, helpers: [] });
  // Taken as a number beforehand, since helping moves `endsAt` on the same object.
  const end = research.endsAt;
  // Two friends more than may help, and each tries twice: neither the repeats nor the last two may
  // count. Each help that counts takes 60 seconds off.
  for (let i = 0; i < MOST_HELPERS + 2; i++) {
    const friend = world.byAccount(`friend${i}`);
    admit(world, guild, friend.uid);
    helpAll(friend);
    helpAll(friend);
  }
  expect([research.helpers?.length, end - research.endsAt]).toEqual([MOST_HELPERS, 60 * MOST_HELPERS]);
});
