/*
 * Checks that a spirit's values agree with the shared growth rules, and that what a player owns
 * raises them by exact amounts. The growth tests compare single spirits with what the rules work
 * out. The table of gains builds two teams that differ in one stored part and compares the stats
 * in the fight and the team's power. The last tests cover slots that open by level and experience
 * that is left after a reform.
 */
import { beforeAll, expect, test } from "vitest";
import { CfgHead, type TableRow } from "#protocol";
import { getCommonSpiritInfo } from "#rules/spirit-growth/preview";
import { getBaseProperty } from "#rules/spirit-growth/stats";
import { Game } from "#runtime";
import { buildTables } from "../../tools/tables/build";
import spirits from "../features/spirits";
import type { Strength } from "../fight/fighter";
import { teamOf } from "../fight/teams";
import type { Player } from "../game/player";
import { refreshTables, row } from "../game/tables";
import { lonePlayer } from "../testing/player";
import { openSlots } from "./incanters";
import { recordOf } from "./record";
import { newSpirit, reformOf, spiritsOf } from "./spirits";
import { grownValues, spiritInfo } from "./strength";

const player = () => lonePlayer("newcomer");

// Runs while the file loads and not in `beforeAll`, because `newSpirit` below already looks up its
// row before any test starts.
refreshTables();

beforeAll(() => {
  for (const [name, table] of Object.entries(buildTables())) Game.ConfigData.addConfig(name, table);
});

test("a spirit joins with the strength that it was shown with", () => {
  for (const tid of [30600, 31000, 32700]) {
    const { attack, defence, maxhp, power } = getCommonSpiritInfo(tid);
    expect(spiritInfo(player(), newSpirit(tid))).toMatchObject({ attack, defence, maxhp, power });
  }
});

test.each([
  ["new", {}],
  ["grown", { level: 37, breakthrough: 4 }],
  ["reformed", { level: 12, reformed: 2, breakthrough: 5 }],
  ["advanced and awakened", { level: 60, reformed: 3, breakthrough: 2, upgraded: 1, awakened: 1 }],
])("a spirit that is %s has the stats that the client expects", (_, growth) => {
  const spirit = { ...newSpirit(31000), ...growth };
  // `grownValues` sees nothing but the spirit, so nothing that the player owns can get into the
  // comparison.
  const [attack, defence, maxhp] = grownValues(spirit);
  const { talent } = spiritInfo(player(), spirit);
  const { InitialATK, InitialDEF, InitialHP } = Game.ConfigData.getValue(
    CfgHead.spirits_data,
    31000,
  ) as TableRow<"spirits_data">;
  const { level, reformed, breakthrough, upgraded, awakened } = spirit;
  const growthSteps = [reformed, level, breakthrough, upgraded, awakened] as const;
  expect(getBaseProperty(...growthSteps, talent, InitialATK, InitialDEF, InitialHP)).toMatchObject({
    attNum: attack,
    defNum: defence,
    hpNum: maxhp,
  });
});

/**
 * Equipment and incanters sit at `pos` 2, the same place in which the wolf stands in the line-up
 * below.
 */
const worn = (tid: number, refineLevle = 0) => ({ oid: String(tid), tid, pos: 2, enhanceLevel: 1, refineLevle });
const incanter = (tid: number, level = 1) => ({ oid: String(tid), tid, level, remouldlevel: 0, pos: 2, part: 0 });
const wolf = newSpirit(31000);

// Each case names the stored parts and the exact gains. Parts go by the names under which they are
// kept, such as `institute` for research. Gains with a number for a name are chances.
test.each<[string, Player["stored"], Partial<Record<string, number>>]>([
  ["a page of the codex", { codex: { active: [310000] } }, { attack: 20 }],
  ["a page for luck", { codex: { active: [312001] } }, { 8: 60 }],
  ["research", { institute: { levels: { 1001: 3 } } }, { attack: 70 }],
  ["a bond", { spirits: { list: [{ ...wolf, fate: [30200] }] } }, { attack: 15 }],
  [
    "a friend's fifth breakthrough",
    { spirits: { list: [wolf, { ...newSpirit(31300), breakthrough: 5 }] } },
    { attack: 12 },
  ],
  ["a refined weapon", { equipment: { pieces: [worn(50401, 6)] } }, { attack: 128, 10: 400 }],
  ["two pieces of a set", { equipment: { pieces: [worn(50501), worn(50502)] } }, { attack: 134, maxhp: 806, 10: 500 }],
  [
    "a guardian",
    { guardians: { owned: { 10100: 0 }, fighting: 10100 } },
    { attack: 110, defence: 40, maxhp: 700, 10: 300 },
  ],
  ["an incanter", { incanters: { list: [incanter(501)] } }, { attack: 77 }],
])("%s gives what it promises, in fights and in the power", (_, stored, gains) => {
  const [before, after] = [{}, stored].map((parts) => {
    // The case's parts come last, so one with `spirits` replaces the whole list. It must therefore
    // hold the wolf again, or the line-up would name a spirit that the player doesn't own.
    const own = { spirits: { list: [wolf] }, "line-up": { places: { 2: wolf.tid } }, ...parts };
    const { power, front } = teamOf(lonePlayer("newcomer", own));
    // The list counts from 0, so place 2 of the line-up is looked up at 1.
    const { attack, defence, maxhp, speed, chances } = front[1] as Strength;
    // Chances are laid beside the other stats, so that one comparison covers both.
    return { power, stats: { attack, defence, maxhp, speed, ...chances } as Record<string, number> };
  });
  const gained = Object.entries(after.stats).map(([stat, value]) => [stat, value - before.stats[stat]]);
  // Stats that didn't change drop out, and the rest must match exactly. For the refined weapon
  // that is attack 128 and chance 10 by 400; a gain in defence as well would fail.
  expect(Object.fromEntries(gained.filter(([, value]) => value))).toEqual(gains);
  expect(after.power).toBeGreaterThan(before.power);
});

test("the slots for incanters open with the level", () => {
  const bearer = player();
  // The fifth entry is the level for the fifth slot. Having just reached it must open exactly
  // five, so a limit that is off by one shows.
  recordOf(bearer).level = row("incanter_base", 1)?.openlevel[4] ?? 0;
  expect(openSlots(bearer)).toBe(5);
});

test("a reformed spirit begins with what it has read beyond its last level", () => {
  const reader = lonePlayer("old reader");
  const [spirit] = spiritsOf(reader).list;
  // The spirit stands at the highest level that it can have without a reform, with experience left
  // over.
  Object.assign(spirit, { level: row("spirits_reform", 0)?.Level, exp: 3500 });
  // The end lies long in the past, so `pass` completes the reform at once.
  Object.assign(reformOf(reader), { tid: spirit.tid, endsAt: 1 });
  spirits.pass(reader);
  expect(spirit.reformed).toBe(1);
  // The leftover must have been spent on levels until it no longer pays for the next, whose need
  // stands in row 1000 plus the level after one reform.
  expect(spirit.exp).toBeLessThan(row("spirits_exp", 1000 + spirit.level)?.Exp ?? 0);
});
