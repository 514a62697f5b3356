/*
 * Holds the numbers that spirits get on the server against those that the shared growth rules work
 * out, and checks what growth opens. Two stores of tables have to be filled first: the one that
 * `row` reads, and `Game.ConfigData`, from which the tests take a spirit's initial values. The
 * tests change a player's kept state in place and then ask again, so each makes players of its
 * own.
 */
import { beforeAll, expect, test } from "vitest";
import { CfgHead, type TableRow } from "#protocol";
import { getCommonSpiritInfo } from "#rules/spirit-growth/preview";
import { getBaseProperty } from "#rules/spirit-growth/stats";
import { Game } from "#runtime";
import { buildTables } from "../../tools/tables/build";
import spirits from "../features/spirits";
import { refreshTables, row } from "../game/tables";
import { lonePlayer } from "../testing/player";
import { equipmentOf, equipmentShares } from "./equipment";
import { openSlots } from "./incanters";
import { recordOf } from "./record";
import { newSpirit, reformOf, spiritInfo, spiritsOf } from "./spirits";

const player = () => lonePlayer("newcomer");

beforeAll(() => {
  refreshTables();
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
  // What a case doesn't name stays as `newSpirit` sets it: "grown" has level 37 and breakthrough
  // 4, but still 0 reforms.
  const spirit = { ...newSpirit(31000), ...growth };
  // The talent comes from `spiritInfo` itself and goes into the rules below, so this compares the
  // three stats for a given talent and doesn't check the talent.
  const { attack, defence, maxhp, talent } = spiritInfo(player(), spirit);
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

test("what a level or a refinement opens is open from then on", () => {
  const smith = lonePlayer("oldsmith");
  const [piece] = equipmentOf(smith).pieces;
  const shares = [2, 3].map((refineLevle) => {
    // Both rounds change the same piece in place, so its shares must be summed before the next
    // round sets refinement 3.
    Object.assign(piece, { pos: 1, refineLevle });
    return equipmentShares(smith, 1).reduce((sum, share) => sum + share);
  });
  expect(shares[1]).toBeGreaterThan(shares[0]);
  // `openlevel[4]` is the fifth entry, so a player of just this level must have at least five
  // slots.
  recordOf(smith).level = row("incanter_base", 1)?.openlevel[4] ?? 0;
  expect(openSlots(smith)).toBeGreaterThan(4);
});

test("a reformed spirit begins with what it has read beyond its last level", () => {
  const reader = lonePlayer("old reader");
  const [spirit] = spiritsOf(reader).list;
  // Row 0 holds the highest level before the first reform. The spirit stands right at it, with
  // 3500 experience that it couldn't use there.
  Object.assign(spirit, { level: row("spirits_reform", 0)?.Level, exp: 3500 });
  // An end at second 1 is long past, so the next `pass` finishes the reform.
  Object.assign(reformOf(reader), { tid: spirit.tid, endsAt: 1 });
  spirits.pass(reader);
  expect(spirit.reformed).toBe(1);
  // Needs are looked up by 1000 times the reforms plus the level. Less than the next need must be
  // left, or a level would still be owed; a missing row counts as 0 and fails the test.
  expect(spirit.exp).toBeLessThan(row("spirits_exp", 1000 + spirit.level)?.Exp ?? 0);
});
