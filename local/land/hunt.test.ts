/*
 * Plays whole hunts on a fake clock, with saves in a temporary folder. An order sends a march off,
 * advancing the timers lets it arrive, and records, letters and tallies show what it brought.
 * World, land and hunter are shared variables that are set anew before each test; `restart`
 * replaces them halfway, so beasts fetched earlier then belong to the old world.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { DceGuildBigEarthOpt } from "#protocol";
import { EarthRefusal, HuntRecord } from "#protocol/requests/world-map";
import huntingTime from "../features/guild/hunting-time";
import { recordsOf } from "../fight/records";
import type { Player } from "../game/player";
import { attempt } from "../game/refusal";
import { Saves } from "../game/saves";
import { refreshTables, row } from "../game/tables";
import { World } from "../game/world";
import { huntsOf } from "../own/hunting";
import { recordOf } from "../own/record";
import { researchOf } from "../own/research";
import { tallyOf } from "../own/tally";
import { admit, allGuilds, dropMember } from "../people/guilds";
import { mailboxOf } from "../people/mailbox";
import { knownLand, landOf } from ".";
import { renewBeasts } from "./beasts";
import { attack } from "./hunt";
import type { Beast, Land } from "./land";

let folder: string;
const HOUR = 3_600_000;
let world: World;
let land: Land;
let hunter: Player;

beforeEach(() => {
  // Nine in the morning local time, so the first beasts expire 15 hours later; the midnight test
  // counts on that.
  vi.useFakeTimers({ now: new Date(2027, 0, 5, 9) });
  refreshTables();
  folder = mkdtempSync(join(tmpdir(), "hunt-"));
  world = new World([], new Saves(folder));
  hunter = world.byAccount("oldhunter");
  admit(world, allGuilds(world)[0], hunter.uid);
  land = landOf(world);
});
afterEach(() => {
  // Closing may still write saves, which would create the folder again if it were removed first.
  world.close();
  rmSync(folder, { recursive: true });
  vi.useRealTimers();
});

/** The server stops, and starts again. */
function restart(): void {
  // Closing writes at once what still waits for its delay, so the new world reads the latest
  // state.
  world.close();
  world = new World([], new Saves(folder));
  hunter = world.byAccount("oldhunter");
  land = knownLand(world) as Land;
}

const beastOf = (tblid: number) => [...land.beasts.values()].find((beast) => beast.tblid === tblid) as Beast;
/**
 * Gives 0 for an accepted order and the refusal's code otherwise; each test overrides only the
 * fields it is about.
 */
const order = (fields: Partial<DceGuildBigEarthOpt>) =>
  attempt(() => attack(land, hunter, { type: 1, strparam: "", times: 1, param: 0, ...fields }));
/**
 * Counts only letters that bring thing 1161, so other mail doesn't disturb the numbers.
 */
const letters = () => mailboxOf(hunter).mails.filter(({ reward }) => reward.some(({ index }) => index === 1161));

test("an attack costs power, hurts the beast as often as it was paid for, and can be seen again", () => {
  const { cityno, nowhp } = beastOf(1);
  const { purse } = recordOf(hunter);
  const power = purse.action_power;
  expect(order({ param: cityno, times: 3 })).toBe(0);
  expect(power - purse.action_power).toBe(3 * (row("guild_world_boss", 1)?.power ?? 0));
  expect(order({ param: cityno }), "while on the way").not.toBe(0);
  expect(huntsOf(hunter).records).toEqual([]);
  vi.advanceTimersByTime(HOUR);
  expect(land.marches.size).toBe(0);
  const { records } = huntsOf(hunter);
  const hurt = records.reduce((sum, { dmgrate }) => sum + (dmgrate ?? 0), 0);
  expect(tallyOf(hunter).hunted).toBe(records.length);
  const left = Number(land.beasts.get(cityno)?.nowhp ?? 0);
  // Each `dmgrate` is in ten-thousandths of the full hit points: a sum of 2,500 means that 0.75 is
  // left. Each blow is rounded, so the match is only approximate.
  expect(left / Number(nowhp)).toBeCloseTo(1 - hurt / 10_000, 2);
  for (const { battleid } of records) expect(recordsOf(world).get(battleid ?? "")?.battletype).toBe(8);
  // One letter for the trip, and a second from `shareOut` if the beast fell.
  expect(letters()).toHaveLength(left > 0 ? 1 : 2);
});

test("a felled beast leaves something for everybody who fought it, and another one comes", () => {
  const beast = beastOf(1);
  const count = land.beasts.size;
  // With one hit point left the first blow fells it, and `strike` stops there although five were
  // ordered.
  beast.nowhp = "1";
  order({ param: beast.cityno, times: 5 });
  // no more than it needs
  vi.advanceTimersByTime(HOUR);
  expect(huntsOf(hunter).records.map(({ recordtype }) => recordtype)).toEqual([HuntRecord.Felled]);
  expect(tallyOf(hunter)).toMatchObject({ hunted: 1, felled: 1 });
  expect(letters()).toHaveLength(2);
  // The hour also covers the 45 seconds after which `fell` lets another beast in.
  expect(land.beasts.size).toBe(count);
  // the first one of a day leaves twice as much
  const next = beastOf(1);
  next.nowhp = "1";
  order({ param: next.cityno });
  vi.advanceTimersByTime(HOUR);
  const left = letters().flatMap(({ reward }) => reward.filter(({ index }) => index === 1161));
  // Two letters for each hunt, the trip's first: 2 and then 5 doubled to 10 for the first kill,
  // later 2 and a plain 5.
  expect(left.map(({ amount }) => amount)).toEqual([2, 10, 2, 5]);
});

test("a march is still on its way after a restart, and its beast as weak as before", () => {
  const beast = beastOf(1);
  beast.nowhp = "1";
  order({ param: beast.cityno });
  // The old world's timers end with it, so the march can only arrive if its arrival is set up
  // again from the save.
  restart();
  expect(land.marches.has(hunter.uid)).toBe(true);
  vi.advanceTimersByTime(HOUR);
  expect(huntsOf(hunter).records.map(({ recordtype }) => recordtype)).toEqual([HuntRecord.Felled]);
  expect(land.marches.size).toBe(0);
});

test("whoever has left the guild pays nothing for an attack that is refused", () => {
  const { purse } = recordOf(hunter);
  const power = purse.action_power;
  dropMember(world, allGuilds(world)[0], hunter.uid);
  // The array is filled from left to right, so the power is read after the refused order.
  expect([order({ param: beastOf(1).cityno }), purse.action_power]).toEqual([EarthRefusal.LeftGuild, power]);
});

test("who comes too late is told so and gains nothing", () => {
  const { cityno } = beastOf(1);
  order({ param: cityno });
  // Does by hand what `remove` does while the march is under way. `strike` takes `tblid` for the
  // record from here, and the entry must be made before the beast is deleted, or `beastOf` could
  // not find it.
  land.gone.set(cityno, beastOf(1));
  land.beasts.delete(cityno);
  vi.advanceTimersByTime(HOUR);
  expect(huntsOf(hunter).records).toMatchObject([{ recordtype: HuntRecord.Gone, tblid: 1, cityno }]);
  expect(letters()).toEqual([]);
});

test("higher beasts ask for research, and nobody attacks more often than is allowed", () => {
  const [high, low] = [beastOf(3), beastOf(1)];
  expect(order({ param: high.cityno })).not.toBe(0);
  expect(order({ param: low.cityno, times: 6 })).not.toBe(0);
  researchOf(hunter).levels[3002] = 2;
  // Also shows that the two refused orders left no march behind, since a hunter whose march is on
  // the way is refused.
  expect(order({ param: high.cityno })).toBe(0);
});

test("when the hunting week ends, each member of the guild gets what its place has brought", () => {
  const places = () => mailboxOf(hunter).mails.filter(({ title }) => title === "公会狩猎时间");
  // Moves on day by day and calls `pass` after each one, rather than jumping over the whole week.
  const days = (count: number) => {
    for (let i = 0; i < count; i++) {
      vi.advanceTimersByTime(24 * HOUR);
      huntingTime.pass(hunter);
    }
  };
  huntingTime.pass(hunter);
  // A whole beast counts 10,000 in `strike`, so this equals a thousand of them.
  tallyOf(hunter).hurt += 10_000_000;
  days(7);
  expect(places()).toHaveLength(1);
  expect(places()[0].content).toContain("第1名");
  expect(places()[0].reward.length).toBeGreaterThan(0);
  days(7);
  expect(places()).toHaveLength(2);
});

test("at midnight other beasts come, as many as before", () => {
  const old = [...land.beasts.values()].map(({ bossid }) => bossid);
  // Nothing has expired yet, so this call must leave the same beasts standing.
  renewBeasts(land);
  expect([...land.beasts.values()].map(({ bossid }) => bossid)).toEqual(old);
  // Lands exactly on midnight, which is enough because `renewBeasts` also takes beasts whose
  // `expiretime` equals now.
  vi.advanceTimersByTime(15 * HOUR);
  renewBeasts(land);
  expect(land.beasts.size).toBe(old.length);
  // `nextBeast` only counts up, so newcomers never share a `bossid` with those that went.
  expect([...land.beasts.values()].some(({ bossid }) => old.includes(bossid))).toBe(false);
});
