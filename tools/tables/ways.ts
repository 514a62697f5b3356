import { parseReward } from "./rewards";
import { byId, type Row, type Table, type Tables, type Value } from "./sheet";
import { range, type Source, words } from "./source";

const WAYS = range(1, 15);
/** The column with single stages, and how many of them it names at most. */
const STAGES = 8;
const MOST_STAGES = 6;

/** What a panel of ways shows for "all equipment". */
const ALL_EQUIPMENT = { type: 1000, item: 0, title: "各式装备", picture: "weapon_4", content: "好兵器认主，也认路。" };
const EQUIPMENT = 7;

/** For each thing that a player may look for: the ways to it, -1 where there is none. */
export function wayTable({ sheet }: Source, tables: Tables): Table {
  const told = new Map(
    sheet("things_from").flatMap(({ things, ways }) =>
      words(things).map((thing): [string, number[]] => [keyOf(parseReward(thing)), words(ways).map(Number)]),
    ),
  );
  const finds = stagesByThing(tables);
  const rowOf = (type: number, item: number, ways: number[]): Row => ({
    type,
    item,
    title: "-1",
    picture: "-1",
    content: "-1",
    ...columns(ways, finds.get(keyOf([type, item])) ?? []),
  });
  const equipment = [...finds].filter(([thing]) => thing.startsWith(`${EQUIPMENT}_`)).flatMap(([, stages]) => stages);
  const rows = [
    { ...ALL_EQUIPMENT, ...columns([1, 4, 9], equipment) },
    ...[...told].map(([thing, ways]) => rowOf(...partsOf(thing), ways)),
    ...Object.keys(tables.guardian_data).map((id) => rowOf(13, Number(id), [15, 5])),
    ...Object.keys(tables.all_demon_set_debris).map((id) => rowOf(18, Number(id), [1, 2, 6])),
  ];
  return byId(rows.map((row, i) => ({ id: i + 1, ...row })));
}

const keyOf = ([type, id]: number[]) => `${type}_${id}`;
const partsOf = (key: string) => key.split("_").map(Number) as [type: number, id: number];

const columns = (ways: number[], stages: number[]) =>
  Object.fromEntries(
    WAYS.map((way): [string, Value] => {
      const value = way === STAGES ? spread(stages) : ways.includes(way) ? 1 : -1;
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
