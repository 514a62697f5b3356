import { parseReward } from "./rewards";
import { byId, type Row, type Table, type Tables, type Value } from "./sheet";
import { range, type Source, words } from "./source";

const WAYS = range(1, 16);
/** The column with single stages, and how many of them it names at most. */
const STAGES = 8;
const MOST_STAGES = 6;

/** The gifts and drops that a way leads to. */
const GIFTS: [way: number, table: string, columns: string][] = [
  [2, "stage_special_data", "starReward firstRewardGift dropId"],
  [3, "stage_data", "starReward"],
  [4, "tower_stage_data", "firstGift fiveFirst gift"],
  [5, "guild_world_boss_refresh", "struck felled"],
  [5, "guild_world_boss_mission", "giftid"],
  [6, "patrol_base", "GiftID"],
  [6, "patrol_event_level", "Finds MorraGift Landmice_gift"],
  [6, "patrol_achievement", "AchieveGift"],
  [11, "stage_data", "dropId"],
  [12, "awaken_new_data", "giftid"],
  [13, "all_demon_set_chapter", "gift"],
  [14, "awaken_star_data", "freeReward buyReward"],
  [15, "three_boss_rank", "giftone gifttwo giftthree"],
  [15, "three_boss_task", "Reward"],
];
/** The shelves of the shops that ways lead to: `shopType` of their goods. */
const SHELVES: Record<number, number> = { 1: 16, 7: 9 };

/** The guilds' land, where trophies are exchanged, and the practice grounds. */
const TROPHIES = 5;
const GROUNDS = 10;

/** What a panel of ways shows for "all equipment". */
const ALL_EQUIPMENT = { type: 1000, item: 0, title: "各式装备", picture: "weapon_4", content: "好兵器认主，也认路。" };
const EQUIPMENT = 7;
/** Spirits, their pieces and equipment have panels of their own for this. */
const TOLD_HERE = [1, 4, 9, 13, 18];

/** For each thing that a player may look for: the ways to it, -1 where there is none. */
export function wayTable({ material }: Source, tables: Tables): Table {
  const ways = new Map<string, Set<number>>();
  const add = (thing: string, way: number) => ways.set(thing, (ways.get(thing) ?? new Set()).add(way));
  for (const { things, ways: told } of material("things_from")) {
    for (const thing of words(things)) for (const way of words(told)) add(keyOf(parseReward(thing)), Number(way));
  }
  const gifts = contents(tables);
  for (const [way, table, columns] of GIFTS) {
    const lists = Object.values(tables[table]).flatMap((row) => words(columns).flatMap((column) => row[column]));
    for (const list of lists) for (const thing of gifts.get(Number(list)) ?? []) add(thing, way);
  }
  for (const { shopType, itemType, itemId } of Object.values(tables.shop_data)) {
    const way = SHELVES[Number(shopType)];
    if (way) add(keyOf([Number(itemType), Number(itemId)]), way);
  }
  for (const { totype, toid } of Object.values(tables.guild_world_boss_exchange))
    add(keyOf([Number(totype), Number(toid)]), TROPHIES);
  for (const { PreviewType, PreviewItem } of Object.values(tables.dungeons_data))
    for (const [i, id] of (PreviewItem as number[]).entries()) add(keyOf([(PreviewType as number[])[i], id]), GROUNDS);
  const finds = stagesByThing(tables);
  const equipment = [...finds].filter(([thing]) => thing.startsWith(`${EQUIPMENT}_`)).flatMap(([, stages]) => stages);
  const things = [...new Set([...ways.keys(), ...finds.keys()])].map(partsOf);
  const rows = [
    { ...ALL_EQUIPMENT, ...columns(new Set([1, 4, 9]), equipment) },
    ...things
      .filter(([type]) => TOLD_HERE.includes(type))
      .map(([type, item]): Row => {
        const thing = keyOf([type, item]);
        const look = { title: "-1", picture: "-1", content: "-1" };
        return { type, item, ...look, ...columns(ways.get(thing) ?? new Set(), finds.get(thing) ?? []) };
      }),
  ];
  return byId(rows.map((row, i) => ({ id: i + 1, ...row })));
}

/** The things of each gift and drop; their numbers don't overlap. */
function contents({ gift_data, drop_data }: Tables): Map<number, string[]> {
  const found = new Map<number, string[]>();
  for (const { GiftID, DropID, Type, Item } of [...Object.values(gift_data), ...Object.values(drop_data)]) {
    const list = Number(GiftID ?? DropID);
    found.set(list, [...(found.get(list) ?? []), keyOf([Number(Type), Number(Item)])]);
  }
  return found;
}

const keyOf = ([type, id]: number[]) => `${type}_${id}`;
const partsOf = (key: string) => key.split("_").map(Number) as [type: number, id: number];

const columns = (ways: Set<number>, stages: number[]) =>
  Object.fromEntries(
    WAYS.map((way): [string, Value] => {
      const value = way === STAGES ? spread(stages) : ways.has(way) ? 1 : -1;
      return [`GetWays_${way}`, value];
    }),
  );

/** A few of the stages from the whole length of the road. */
function spread(stages: number[]): number[] {
  const sorted = [...new Set(stages)].sort((a, b) => a - b);
  if (sorted.length <= MOST_STAGES) return sorted.length ? sorted : [-1];
  return range(0, MOST_STAGES - 1).map((i) => sorted[Math.floor((i * sorted.length) / MOST_STAGES)]);
}

function stagesByThing({ stage_data, stage_special_data }: Tables): Map<string, number[]> {
  const found = new Map<string, number[]>();
  for (const { id, PreviewType, PreviewItem } of [...Object.values(stage_data), ...Object.values(stage_special_data)]) {
    (PreviewType as number[]).forEach((type, i) => {
      const key = keyOf([type, (PreviewItem as number[])[i]]);
      found.set(key, [...(found.get(key) ?? []), Number(id)]);
    });
  }
  return found;
}
