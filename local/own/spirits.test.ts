import { expect, test } from "vitest";
import { getBaseProperty } from "#rules/spirit-growth/stats";
import { Game } from "#runtime";
import { buildTables } from "../../tools/tables/build";
import { Player } from "../game/player";
import { Saves } from "../game/saves";
import { refreshTables } from "../game/tables";
import { World } from "../game/world";
import { newSpirit, spiritInfo } from "./spirits";

test.each([
  ["new", {}],
  ["grown", { level: 37, breakthrough: 4 }],
  ["reformed", { level: 12, reformed: 2, breakthrough: 5 }],
  ["advanced and awakened", { level: 60, reformed: 3, breakthrough: 2, upgraded: 1, awakened: 1 }],
])("a spirit that is %s has the stats that the client expects", (_, growth) => {
  refreshTables();
  const tables = buildTables();
  for (const [name, table] of Object.entries(tables)) Game.ConfigData.addConfig(name, table);
  const player = new Player(new World([], new Saves("")), "newcomer", "1");
  const spirit = { ...newSpirit(31000), ...growth };
  const { attack, defence, maxhp, talent } = spiritInfo(player, spirit);
  const { InitialATK, InitialDEF, InitialHP } = tables.spirits_data[31000] as Record<string, number>;
  const { level, reformed, breakthrough, upgraded, awakened } = spirit;
  const growthSteps = [reformed, level, breakthrough, upgraded, awakened] as const;
  expect(getBaseProperty(...growthSteps, talent, InitialATK, InitialDEF, InitialHP)).toMatchObject({
    attNum: attack,
    defNum: defence,
    hpNum: maxhp,
  });
});
