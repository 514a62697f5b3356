/*
 * Builds all tables once and checks them against each other, against the game's code and against
 * its texts. The tests share the built `tables` and must leave them unchanged. Most checks collect
 * the offending rows and expect an empty list, so that a failure names the culprits. Progress
 * along the road is simulated from the stages' experience, and the levels found that way are
 * compared with what scenes and guide tasks ask for.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { describe, expect, test } from "vitest";
import { ItemId, ItemType } from "#protocol/requests/bag";
import { DropType } from "#rules/drop-type";
import { panelNames, registeredClasses } from "../classes";
import { filesBelow } from "../resources/files";
import { buildTables } from "./build";
import { danglingNames, missingFiles } from "./relations";
import type { Row, Tables } from "./sheet";

const root = join(import.meta.dirname, "../..");
const tables = buildTables();
/**
 * `Object.values` gives whole-number keys in ascending order, so stages come out by id. The checks
 * that follow the road rely on this.
 */
const rows = (name: string) => Object.values(tables[name]);
const number = (row: Row, column: string) => Number(row[column]);

/**
 * The stage's number without its last two digits is the scene: 10101 belongs to row 101.
 */
const sceneLimit = (stage: number) => number(tables.campaign_data[Math.floor(stage / 100)], "levelLimit");

/** The player's level before and after each stage. */
function levelsOnTheRoad(gained: (stage: Row) => number): Map<number, { before: number; after: number }> {
  let level = 1;
  let exp = 0;
  return new Map(
    rows("stage_data").map((stage) => {
      const before = level;
      exp += gained(stage);
      // `exp` holds only what is left over within the current level. Each turn pays the price of
      // the level being left and then moves up, so one stage can bring several levels. If levels 1
      // and 2 cost 100 and 150, a gain of 260 ends at level 3 with 10 left.
      while (exp >= number(tables.level_data[level], "exp")) exp -= number(tables.level_data[level++], "exp");
      return [number(stage, "id"), { before, after: level }];
    }),
  );
}

describe("the tables", () => {
  test("name only what exists", () => {
    expect(danglingNames(tables)).toEqual([]);
  });

  test("let every opponent of the road lose a life of its own", () => {
    const met = [...rows("stage_data"), ...rows("stage_special_data")].flatMap(({ npcList }) => npcList as number[]);
    // Zeros in `npcList` are empty places. They have to be ruled out before the opponent's row is
    // looked up.
    expect(met.filter((npc) => npc > 0 && tables.npc_data[npc].Hptype === 4)).toEqual([]);
  });

  test("lead to panels that are there", async () => {
    const known = await panelNames();
    // Searching the tables as JSON finds panel names at any depth. The quotes in the pattern let
    // only whole strings count, not names inside longer texts.
    const named = JSON.stringify(tables).matchAll(/"(game\.(?:ui|scene)\.[\w.]+)"/g);
    expect([...named].map(([, name]) => name).filter((name) => !known.has(name))).toEqual([]);
  });

  test("say why a request was refused", async () => {
    const kinds = import.meta.glob<Record<string, object>>("../../src/protocol/requests/*.ts", { eager: true });
    const refusals = Object.values(kinds).flatMap((enums) =>
      Object.entries(enums).filter(([name]) => name.endsWith("Refusal")),
    );
    // Numeric enums also map their numbers back to names, so their values contain strings that
    // have to be dropped.
    const codes = refusals.flatMap(([, codes]) => Object.values(codes).filter((code) => typeof code === "number"));
    expect(codes.filter((code) => !(code in tables.err_code))).toEqual([]);
  });

  test("with a broken name are found out", () => {
    // The other tests use the same tables, so the names are broken in a deep copy.
    const broken: Tables = structuredClone(tables);
    broken.stage_data[10101].npcList = [0, 0, 100_001, 0, 0];
    broken.shop_data[1].itemId = 999;
    broken.spirits_data[30900].Talent = "1031|9999";
    // One finding is expected for each of the three cells: opponent 100001, item 999 and talent
    // 9999.
    expect(danglingNames(broken)).toHaveLength(3);
  });

  const manifest = join(root, "node_modules/.cache/resources/files.json");
  // The list of files exists only after a resource build; without it this test is skipped instead
  // of failing.
  test.runIf(existsSync(manifest))("name only pictures, figures and sounds that the resource build makes", () => {
    const files: { path: string; subkeys?: string[] }[] = JSON.parse(readFileSync(manifest, "utf8"));
    const names = files.flatMap(({ path, subkeys = [] }) => [path, ...subkeys]);
    expect(missingFiles(tables, new Set(names))).toEqual([]);
  });
});

describe("the road", () => {
  test("brings the levels that it asks for, when each stage is played twice", () => {
    const levels = levelsOnTheRoad((stage) => number(stage, "exp") + number(stage, "expSweep"));
    for (const [stage, { before }] of levels) {
      // `before` is the level on arrival, so what the stage itself brings can't help to open its
      // own scene.
      expect(before, `level at stage ${stage}`).toBeGreaterThanOrEqual(sceneLimit(stage));
    }
    expect([...levels.values()].at(-1)?.after).toBeLessThan(80);
  });

  test("opens one stage after another", () => {
    const stages = rows("stage_data");
    // The first stage asks for 0, each later one for the id of the row before it.
    expect(stages.map(({ reqStage }) => reqStage)).toEqual([0, ...stages.slice(0, -1).map(({ id }) => id)]);
  });

  type Worth = (row: Row, column: string) => number;
  // Makes a measure for columns that hold the number of a gift or drop: it adds up count times
  // worth over all rows of that list. Two books of 100 and one of 500 make 700. Numbers are
  // compared strictly, so a list that isn't found is worth 0.
  const inList = (table: string, list: string, each: Worth) => (row: Row, column: string) =>
    rows(table)
      .filter((thing) => thing[list] === row[column])
      .reduce((sum, thing) => sum + number(thing, "Count") * each(thing, "Item"), 0);
  /** What spirits learn from a thing, if it is a book. */
  const lessons: Worth = ({ Type, Item }) => {
    const item = tables.item[Number(Item)];
    // `Item` is an item's number only for this type. For others the lookup may find nothing, so
    // the type must be tested before `item.Type` is read.
    return Type === DropType.Item && item.Type === ItemType.SpiritExp ? number(item, "RandomID") : 0;
  };
  const gear: Worth = ({ Type }) => (Type === DropType.Equipment ? 1 : 0);
  // Measured per point of stamina, a dearer stage has to bring more: 120 for 6 points and 160 for
  // 8 are both worth 20.
  const forStamina = (worth: Worth) => (row: Row, column: string) => worth(row, column) / number(row, "vitality");

  test.each([
    ["stage_data", "exp expSweep gold", forStamina(number)],
    ["stage_data", "dropId", forStamina(inList("drop_data", "DropID", lessons))],
    ["stage_data", "dropId", forStamina(inList("drop_data", "DropID", gear))],
    ["stage_data", "FirstGift", inList("gift_data", "GiftID", lessons)],
    ["stage_data", "exploreGold exploreExp", number],
    ["stage_special_data", "exp gold", forStamina(number)],
    ["tower_stage_data", "gold", number],
  ])("never brings less than the stage before: %s, %s", (table, columns, worth) => {
    for (const column of columns.split(" ")) {
      const values = rows(table).map((row) => worth(row, column));
      // Together with the ascending order below, a first value above 0 means that no later stage
      // brings nothing.
      expect(values[0]).toBeGreaterThan(0);
      // Equal neighbours pass, since sorting leaves them as they are; only a drop changes the
      // order.
      expect(values, column).toEqual(values.toSorted((a, b) => a - b));
    }
  });
});

/** Where events send their players. */
const eventWays: Record<string, Row[string][]> = {
  TowerTargets: [["game.ui.challengeTower.ChallengeTower"]],
  TonightTasks: rows("tonight_task_data").map(({ Jumpto }) => Jumpto),
  Holiday: rows("integration_challenge").map(({ jump }) => jump),
  DiceBoard: rows("monopoly_task_data").map(({ Jumpto }) => Jumpto),
  HuntingTime: rows("hunting_time_task").map(({ Jumpto }) => Jumpto),
};

describe("nobody is asked for what isn't open yet", () => {
  const gates = rows("level_function").filter(({ Panel }) => Panel);
  /** The level at which the way to a panel opens. */
  const gateOf = (way: unknown) => {
    const [panel, tab] = way as unknown[];
    const own = gates.filter(({ Panel }) => {
      // A gate that names no tab takes over the tab of the way, and so holds for the whole panel.
      // A gate with a tab holds for that tab only.
      const [gated, gatedTab = tab] = Panel as unknown[];
      return gated === panel && gatedTab === tab;
    });
    // With several matching gates the highest level counts. A panel without a gate is open from
    // level 1.
    return Math.max(1, ...own.map((gate) => number(gate, "Level")));
  };

  test("by the guide, for whoever only follows the road", () => {
    // Here each stage counts once, without the sweep, so levels rise more slowly than in the test
    // of the road above.
    const levels = levelsOnTheRoad((stage) => number(stage, "exp"));
    // The levels at which places open, sorted so that a task asking for n places finds its level
    // at index n - 1: three places need `places[2]`.
    const places = [11, 12, 13, 14, 15, 16, 17]
      .map((id) => Number(tables.global_options[id].Num))
      .sort((a, b) => a - b);
    let level = 1;
    const tooEarly = rows("modul_guide_task").filter((task) => {
      const stage = number(task, "stage");
      // The level carries over from task to task and never falls, so the rows have to be in the
      // order of the guide. A stage also vouches for its scene's limit, because nobody plays it
      // below that level.
      if (stage) level = Math.max(level, levels.get(stage)?.after ?? 0, sceneLimit(stage));
      const needed = [number(tables.modul_guide_chapter[number(task, "chapter")], "Level"), gateOf(task.Jumpto)];
      if (task.Task_type === 2) needed.push(places[number(task, "Task_goalN") - 1]);
      // For this type the goal itself is a level that the player must have reached.
      if (task.Task_type === 5) needed.push(number(task, "Task_goalX"));
      // A task's own `Level` can make up for what the road hasn't brought yet; without one only
      // the road counts.
      return Math.max(...needed) > Math.max(level, Number(task.Level ?? 0));
    });
    expect(tooEarly.map(({ Remarks_l }) => Remarks_l)).toEqual([]);
  });

  test("by the tasks of the day, the races and the events", () => {
    const asked = rows("everyday_task_reward").map((task) => [task.Task_l, task.Levellimit, task.Jumpto]);
    for (const { funGroup, go, goText } of rows("start_rank_base")) {
      // An event's number begins with its group: 30012 would belong to group 3.
      const events = rows("event_calendar").filter(({ id }) => Math.floor(Number(id) / 10000) === funGroup);
      asked.push(...events.map(({ level }) => [goText, level ?? 1, go]));
    }
    // the hub with the events opens at level 5
    for (const { event, level = 5 } of rows("event_calendar"))
      for (const way of eventWays[String(event)] ?? []) if (way) asked.push([event, level, way]);
    expect(asked.filter(([, level, way]) => Number(level) < gateOf(way))).toEqual([]);
  });
});

test("a new level's hand points at what its guide is about, not at the place in the line-up that comes with it", () => {
  const introduced = rows("newplayer_levelup").flatMap(({ Level }) =>
    Level ? [tables.level_data[Number(Level)]] : [],
  );
  expect(introduced.filter(({ desc_img }) => (desc_img as string[])[0] === "lineup")).toEqual([]);
});

test("every page of the torn book lies somewhere in its chapter", () => {
  const pages = rows("stage_data").flatMap(({ id, PreviewType, PreviewItem }) =>
    (PreviewItem as number[])
      .filter((_, i) => (PreviewType as number[])[i] === 18)
      .map((page) => [page, Math.floor(Number(id) / 10000)]),
  );
  // The comparison includes order and repetition, so a page that lies in two stages fails as well
  // as one that is missing. The chapter is the stage's number without its last four digits: 10101
  // is in chapter 1.
  expect(pages).toEqual(rows("all_demon_set_debris").map(({ id, chapter }) => [id, chapter]));
});

describe("the tutorial", () => {
  const steps = (chapter: unknown) => rows("newplayer_guide").filter(({ Step }) => Step === chapter);

  test("leads from its first chapter to its end", () => {
    const walked: number[] = [];
    // `PostStep` names the chapter that follows; 0 ends the walk.
    for (let chapter = 1; chapter > 0; chapter = number(tables.newplayer_guide_step[chapter], "PostStep")) {
      walked.push(chapter);
      const subSteps = steps(chapter).map(({ Sub_step }) => Sub_step);
      // Sub-steps must count 1, 2, 3 without gaps in the order of their rows. An empty chapter
      // would pass here, but fails at the key step below.
      expect(subSteps, `chapter ${chapter}`).toEqual(subSteps.map((_, i) => i + 1));
      expect(subSteps).toContain(tables.newplayer_guide_step[chapter].KeyStep);
    }
    expect(walked).toEqual(Array.from({ length: 19 }, (_, i) => i + 1));
  });

  test("finds a conversation's step by its story", () => {
    const stories = rows("newplayer_guide").flatMap(({ StoryID }) => StoryID ?? []);
    // A story used by two steps would make the set smaller than the list, and the step could no
    // longer be told from its story.
    expect(new Set(stories).size).toBe(stories.length);
  });
});

test("whatever spirits and guardians grow by, guilds ask for, and each page of the book, can be found by now", async () => {
  const panels = await registeredClasses();
  const wanted = new Map<string, unknown>();
  // Wanted things are collected under type and id, then struck off when a way to them is found;
  // what remains can't be had. Ids of 0 or less stand for no cost and are passed over.
  const want = (type: unknown, id: unknown) => Number(id) > 0 && wanted.set(`${type}_${id}`, id);
  for (const { AdvanceCostItemID } of rows("break_rate")) want(1, AdvanceCostItemID);
  for (const { costType, costId } of rows("spirit_star_data")) {
    for (const [i, type] of (costType as number[]).entries()) want(type, (costId as number[])[i]);
  }
  for (const { type_1, item_1, type_2, item_2 } of rows("guardian_consumption")) {
    want(type_1, item_1);
    want(type_2, item_2);
  }
  for (const { type, Item } of rows("guild_donation_material")) want(type, Item);
  for (const { id } of rows("all_demon_set_debris")) want(18, id);
  for (const row of rows("general_get")) {
    // A way counts only if the row marks it with 1 and its panel is among the registered classes.
    const leads = (way: Row) => row[`GetWays_${way.id}`] === 1 && panels.has((way.Panel as string[])[0]);
    const stages = row.GetWays_8 as number[];
    // Way 8 holds a list of stages instead of a mark, with -1 first when there are none, so it is
    // tested separately.
    if (stages[0] !== -1 || rows("general_ways").some(leads)) wanted.delete(`${row.type}_${row.item}`);
  }
  expect([...wanted.keys()]).toEqual([]);
});

test("each way to pieces leads to some", () => {
  const found = (table: string, type: string, id: string) => rows(table).map((row) => `${row[type]}_${row[id]}`);
  const shelf = (shop: number) =>
    rows("shop_data").flatMap((row) => (row.shopType === shop ? `${row.itemType}_${row.itemId}` : []));
  const previews = new Map(
    [...rows("stage_data"), ...rows("stage_special_data")].map(({ id, PreviewType, PreviewItem }) => [
      id,
      (PreviewItem as number[]).map((item, i) => `${(PreviewType as number[])[i]}_${item}`),
    ]),
  );
  const places: [table: string, type: DropType, way: string, things: unknown[]][] = [
    ["guardian_data", DropType.GuardianPiece, "GetWays_1", [...previews.values()].flat()],
    ["guardian_data", DropType.GuardianPiece, "GetWays_3", found("guild_world_boss_exchange", "totype", "toid")],
    ["guardian_data", DropType.GuardianPiece, "GetWays_4", shelf(3)],
    ["spirits_piece_data", DropType.SpiritPiece, "GetWays_5", found("decree_shop_new", "type", "id")],
    ["spirits_piece_data", DropType.SpiritPiece, "GetWays_7", shelf(2)],
  ];
  // Both sides are yes or no, so this catches errors in both directions: a way that is marked but
  // doesn't bring the piece, and one that brings it but isn't marked.
  const wrong = places.flatMap(([table, type, way, things]) =>
    rows(table).flatMap((row) =>
      (row[way] !== -1) === things.includes(`${type}_${row.id}`) ? [] : [[table, way, row.id]],
    ),
  );
  // For spirits this column lists single stages, so each has to show the piece in its own preview.
  // A stage without a preview counts as wrong too.
  for (const { id, GetWays_1 } of rows("spirits_piece_data"))
    for (const stage of GetWays_1 as number[])
      if (stage !== -1 && !previews.get(stage)?.includes(`${DropType.SpiritPiece}_${id}`))
        wrong.push(["stage", `${stage}`, id]);
  expect(wrong).toEqual([]);
});

test("everything that can be owned has a use", () => {
  /** Columns that name what is taken. */
  const prices: Record<string, string[]> = {
    break_rate: ["AdvanceCostItemID"],
    explore_base_data: ["hurryCostItem"],
    guardian_consumption: ["item_2"],
    guild_donation_material: ["Item"],
    guild_world_base: ["cost", "tiem_id"],
    guild_world_boss_exchange: ["fromid"],
    spirit_star_data: ["costId"],
    spirit_star_item: ["id"],
    suit_exchange: ["costitemid"],
    summon_expend_data: ["onceConsumeIdFirst", "onceConsumeIdSecond"],
  };
  // `flatMap` also opens cells that hold lists, so `includes` below can compare single ids.
  const taken = Object.entries(prices).flatMap(([table, columns]) =>
    rows(table).flatMap((row) => columns.flatMap((column) => row[column])),
  );
  // what brings something when it is used has its effect in `RandomID`
  const useless = rows("item").filter(
    ({ id, RandomID }) => !RandomID && !(Number(id) in ItemId) && !taken.includes(id),
  );
  expect(useless.map(({ Name_l }) => Name_l)).toEqual([]);
});

test("a task of the day gives the one thing that its row shows", () => {
  const things = (gift: unknown) => rows("gift_data").filter(({ GiftID }) => GiftID === gift);
  // The expected list fixes the number of tasks too: a fifteenth needs a change here even if its
  // gift is right.
  expect(rows("everyday_task_reward").map(({ Giftid }) => things(Giftid).length)).toEqual(Array(14).fill(1));
});

test("every display text that the code names is there", async () => {
  const texts = new Set<string>();
  for (const file of await filesBelow(join(root, "resource/texts"), /\.json$/)) {
    for (const [section, keys] of Object.entries(JSON.parse(readFileSync(file, "utf8")) as Record<string, object>)) {
      for (const key of Object.keys(keys)) texts.add(`${section}.${key}`);
    }
  }
  const missing = new Set<string>();
  for (const file of await filesBelow(join(root, "src"), /(?<!\.test)\.ts$/)) {
    // Finds only names written out in double quotes as the first argument, even on the next line.
    // A name put together at run time isn't checked.
    for (const [, name] of readFileSync(file, "utf8").matchAll(/\btext\(\s*"(\w+\.[\w-]+)"/g)) {
      if (!texts.has(name)) missing.add(name);
    }
  }
  expect([...missing]).toEqual([]);
});
