/*
 * Reads the sheets, lets the makers turn them into the finished tables, and adds what can be known
 * only at the end. Sheets start out as tables under their own names; a maker then replaces one,
 * adds new ones, or uses one up as material. Reward texts met on the way become ids through two
 * shared lists, gifts and drops, so those lists are written out after the makers have run.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { bookTables } from "./books";
import { featureTables } from "./features";
import { gearTables } from "./gear";
import { growthTables } from "./growth";
import { modeTables } from "./modes";
import { RewardList } from "./rewards";
import { rivalTables } from "./rivals";
import { byId, type Kinds, parseSheets, type Row, readSheets, type Tables, type Value } from "./sheet";
import { shopTables } from "./shops";
import type { Maker, Source } from "./source";
import { spiritTables } from "./spirits";
import { stageTables } from "./stages";
import { statTables } from "./stats";
import { parseStories } from "./stories";
import { wayTable } from "./ways";
import { welfareTables } from "./welfare";

const folder = join(import.meta.dirname, "../../resource/tables");
const read = (file: string) => readFileSync(join(folder, file), "utf8");

const isNumber = (text: string) => /^-?\d+$/.test(text.trim());

const MAKERS: Maker[] = [
  statTables,
  spiritTables,
  growthTables,
  gearTables,
  stageTables,
  featureTables,
  shopTables,
  bookTables,
  modeTables,
  welfareTables,
  rivalTables,
];

/** All tables of the game, from the sheets under resource/tables and the curves in formulas.ts. */
export function buildTables(): Tables {
  const gifts = new RewardList("GiftID", 10001);
  const drops = new RewardList("DropID", 20001);
  // Panels are read first and without kinds, because the kind "panel" below needs them to read the
  // other sheets.
  const panels = new Map(
    parseSheets(read("panels.md"), {})
      .get("panels")
      ?.map((row) => [row.name, row.class]),
  );
  // "spirits/11" becomes the class of "spirits" followed by "11". A name that starts with "game."
  // is taken as the class itself.
  const panel = (text: string): Value[] => {
    const [name, ...more] = text.split("/");
    const panelClass = name.startsWith("game.") ? name : panels.get(name);
    if (!panelClass) throw new Error(`there is no panel "${name}"`);
    return [panelClass, ...more];
  };
  const kinds: Kinds = {
    panel,
    gift: (text) => gifts.id(text),
    gifts: (text) => text.split(",").map((gift) => gifts.id(gift)),
    // what an event tells its panel: numbers, and rewards of which it draws some
    params: (text) => text.split(",").map((one) => String(isNumber(one) ? one : drops.id(one))),
    // Only whole numbers count as numbers; other text is taken for a reward.
    numberOrGift: (text) => (isNumber(text) ? Number(text) : gifts.id(text)),
  };
  const sheets = readSheets(folder, kinds);
  sheets.set("story_data", parseStories(read("stories.txt")));

  const sheet = (name: string): Row[] => {
    const rows = sheets.get(name);
    if (!rows) throw new Error(`resource/tables has no sheet "${name}"`);
    return rows;
  };
  const tables: Tables = Object.fromEntries([...sheets].map(([name, rows]) => [name, byId(rows)]));
  delete tables.panels;
  // Takes the sheet out of the tables but not out of sheets, so its rows can be asked for again.
  const material = (name: string) => {
    delete tables[name];
    return sheet(name);
  };
  const source: Source = { sheet, material, panel, gifts, drops };
  for (const make of MAKERS) {
    // Notes which sheets this maker reads, since it may replace a table only if it has read the
    // sheet of that name. The add returns the set, which is truthy, so the expression below yields
    // the name.
    const read = new Set<string>();
    const made = make({ ...source, sheet: (name) => sheet(read.add(name) && name) });
    for (const [name, table] of Object.entries(made)) {
      if (name in tables && !read.has(name))
        throw new Error(
          `${make.name} makes the table ${name}, which is there already: in a sheet, or by another maker`,
        );
      tables[name] = table;
    }
  }
  // Makers still ask for ids while they run; rows taken earlier would lack those rewards.
  tables.gift_data = byId(gifts.rows());
  tables.drop_data = byId(drops.rows());
  // Comes last because it is given the finished tables.
  tables.general_get = wayTable(source, tables);
  return tables;
}
