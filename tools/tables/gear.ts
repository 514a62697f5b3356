/*
 * Makes the tables of equipment, its sets, incanters and guardians. Short sheets are multiplied
 * out: a series gives a piece for each place, a suit one for each incanter type, and growth comes
 * from formulas by quality, group, level or star. Guardians join the cast with their sheet by id.
 * The four main sheets are taken as material, and along the way pools and gifts are turned into
 * ids by the shared lists, which must happen before those lists are written out.
 */
import { cast } from "./cast";
import { byQuality, tidy } from "./formulas";
import { byId, type Row, type Tables, type Value } from "./sheet";
import { GUILD_SHOP, soldAt } from "./shops";
import { range, type Source, words } from "./source";
import { lairs } from "./stages";

/** The four slots in the order of `EquipPos`: their word in the series, their picture, the stat and what a level adds. */
const PLACES: [column: string, icon: string, stat: number, start: number, step: number][] = [
  ["weapon", "weapon", 1, 40, 6],
  ["helmet", "helmet", 5, 320, 46],
  ["armour", "armor", 3, 18, 2.6],
  ["charm", "charm", 1, 24, 4],
];

/**
 * "5*200 1*3" becomes [[5, 200], [1, 3]].
 */
const pairs = (cell: unknown) => words(cell).map((pair) => pair.split("*").map(Number));

function equipmentRows(series: Row[]): Row[] {
  // Series 12 gives the ids 1201 to 1204, in the order of PLACES. That order also sets Type, so
  // moving an entry changes the ids of existing pieces.
  return series.flatMap((one) =>
    PLACES.map(([column, icon, stat, start, step], i): Row => {
      const quality = Number(one.quality);
      // Quality 1 is worth 1 and quality 4 is worth 2, so a weapon of quality 4 starts at 80 and
      // gains 12 a level.
      const worth = byQuality(quality);
      // The lists by quality start at 1, and ResolveReturn has values up to 6. The synthetic count
      // is 0 below quality 4, then 20, 40 and 60.
      return {
        id: Number(one.id) * 100 + i + 1,
        Type: i + 1,
        Quality: quality,
        Name_l: one[column],
        Name_2_l: `${one[column]}残片`,
        icon: `${icon}_${quality}`,
        rate: `rate_${quality}.png`,
        desc_l: one.text,
        desc_shop_l: one.text,
        basicValue: Math.round(start * worth),
        upgradeValue: Math.round(step * worth),
        upgradeType: stat,
        additiveType: [stat + 1, 10, stat + 1, 9],
        additiveValue: [200, 100, 400, 50].map((value) => value * quality),
        equipsets: one.set ?? 0,
        synthetic: quality >= 4 ? 20 * (quality - 3) : 0,
        ResolveReturn: [5, 15, 40, 120, 400, 1200][quality - 1],
      };
    }),
  );
}

function setRows(sets: Row[]): Row[] {
  return sets.map(({ id, name, two, three, four }): Row => {
    const row: Row = { id, name_l: name };
    // Columns count from 0 here: two fills setseffect0, three setseffect1, four setseffect2.
    [two, three, four].forEach((bonus, i) => {
      // Stat and value stand flat, one after the other: [5, 200, 1, 3]. The column effecttg gets
      // one 0 for each pair, so it is half as long.
      row[`setseffect${i}`] = pairs(bonus).flat();
      row[`effecttg${i}`] = pairs(bonus).map(() => 0);
    });
    return row;
  });
}

/**
 * The place in this list, plus one, is the type's number. The three lists of stats and values
 * below are read with the same index, so all four must keep the same order and length.
 */
const INCANTER_TYPES = ["天", "地", "风", "雷", "水", "火", "山", "泽"];
/** The stat of each type's level, and of its refinement. */
const INCANTER_STATS = [1, 3, 5, 7, 8, 9, 10, 11];
const REFINED_STATS = [2, 4, 6, 7, 8, 9, 10, 11];
/**
 * What one step of refinement adds; it is multiplied by the step, so the fourth type goes 3, 6, 9
 * up to 30.
 */
const REFINED_VALUES = [150, 150, 150, 3, 60, 60, 60, 60];
const INCANTER_LEVELS = 50;

function incanters(suits: Row[], { drops }: Source): Tables {
  // Suit 3 gives the pieces 301 to 308.
  const pieces = suits.flatMap(({ id, name, quality }) =>
    INCANTER_TYPES.map(
      (type, i): Row => ({
        id: Number(id) * 100 + i + 1,
        name_l: `${name}·${type}`,
        quality,
        incanterType: i + 1,
        suit: id,
        levelBuffId: INCANTER_STATS[i],
        exp: Number(quality) - 1,
      }),
    ),
  );
  // Lists the pieces of one quality over all suits, as "incanter:301 incanter:302", the text that
  // drops.id takes. The comparison is strict, so the quality in the sheet has to be read as a
  // number.
  const poolOf = (quality: number) =>
    pieces
      .filter((piece) => piece.quality === quality)
      .map(({ id }) => `incanter:${id}`)
      .join(" ");
  // The id joins group and level: group 2 at level 5 is 2005. The startGroup of incanter_color
  // names these groups.
  const grown = range(1, 6).flatMap((group) =>
    range(1, INCANTER_LEVELS).map((level): Row => {
      const values = INCANTER_STATS.map((stat, i) => {
        // Stats that are not listed here start from 8.
        const first = ({ 1: 12, 3: 6, 5: 90, 7: 1 } as Record<number, number>)[stat] ?? 8;
        // For stat 1, group 2 and level 5 this is 12 * 2 * (1 + 3) = 96.
        return [`startBuff_${i + 1}`, Math.round(first * group * (1 + level * 0.6))];
      });
      return { id: group * 1000 + level, ...Object.fromEntries(values) };
    }),
  );
  // In incanter_get_data the first two draws share the pool of quality 2, and draws 3 to 5 each
  // use the pool of their own number.
  return {
    incanter_data: byId(pieces),
    incanter_suit_data: byId(
      suits.map(({ id, quality, name, icon, four, text, event, eight }) => {
        // The cell must hold at least one pair; further pairs are not used.
        const [[fourBuffType, fourBuffNumber]] = pairs(four);
        return {
          id,
          quality,
          icon,
          suitName_l: name,
          showLabel_l: text,
          fourBuffType,
          fourBuffNumber,
          event,
          eightBuffDes_l: eight,
        };
      }),
    ),
    incanter_type: byId(
      INCANTER_TYPES.map((name, i) => ({
        id: i + 1,
        name_l: name,
        levelMax: -1,
        remouldType: REFINED_STATS[i],
        remouldValue: range(1, 10).map((step) => step * REFINED_VALUES[i]),
        remouldCostPoint: range(0, 9).map((step) => 20 + step * 20),
      })),
    ),
    incanter_color: byId(range(1, 6).map((id) => ({ id, limitLevel: Math.min(10, id * 2), startGroup: id }))),
    incanter_growup: byId(grown),
    incanter_exp_data: byId(
      range(1, INCANTER_LEVELS).map((id) => ({ id, exp: range(1, 5).map((group) => tidy(40 * group * id ** 1.3)) })),
    ),
    incanter_base: byId([
      {
        id: 1,
        openlevel: [40, 40, 45, 50, 55, 60, 70, 80],
        costMoney: 60,
        costGold: [20000, 80000, 200000],
        dropId: [drops.id(poolOf(4)), drops.id(poolOf(5))],
      },
    ]),
    incanter_get_data: byId(
      range(1, 5).map((id) => ({
        id,
        cost: tidy(4000 * 1.8 ** id),
        dropId: drops.id(poolOf(Math.min(5, id < 3 ? 2 : id))),
      })),
    ),
  };
}

/** "0:2*800": the kind of spirit, the stat and its value. */
function bonus(cell: unknown): [kind: number, stat: number, value: number] {
  // Both signs split alike, so the order of the three numbers alone tells what they are.
  const [kind, stat, value] = String(cell).split(/[:*]/).map(Number);
  return [kind, stat, value];
}

function guardians(sheet: Row[], source: Source): Tables {
  const { gifts } = source;
  // Read by position below: the place at index i belongs to the i-th guardian of the cast.
  const places = lairs(source);
  const trophies = source.sheet("guild_world_boss_exchange").map(({ toid }) => toid);
  const sold = soldAt(source, GUILD_SHOP);
  const rows = new Map(sheet.map((row) => [row.id, row]));
  // The cast leads: a guardian without a row stops the build, while a row without a guardian is
  // not used.
  const data = cast.guardians.map(({ id, name, quality, element, head, model }, i): Row => {
    const row = rows.get(id);
    if (!row) throw new Error(`${name} is missing in gear.md`);
    const [five, fiveStat, fiveValue] = bonus(row.five);
    const [ten, tenStat, tenValue] = bonus(row.ten);
    const halo = pairs(row.halo);
    // Ten values, one for each star: 100 grows to 135 at the first and 450 at the tenth.
    const grow = (value: Value) => range(1, 10).map((star) => Math.round(Number(value) * (1 + star * 0.35)));
    // PieceNum covers the qualities 1 to 5. The last two GetWays are 1 if the guild boss exchange
    // or the guild shop offers the guardian, and -1 otherwise.
    return {
      id,
      Name_l: name,
      pieceName_l: String(row.piece),
      Quality: quality,
      PieceNum: [0, 0, 30, 50, 80][quality - 1],
      guardianHeadId: `head_${head}`,
      guardianModelId: `model_${id}`,
      guardianBg: `bg_${element}`,
      showNext: model,
      datumModel: `datum_${id}`,
      guardianDescribe_l: String(row.text),
      pieceDescribe_l: `落在“${places[i]}”一带。集齐后，${name}会循着气味找来。`,
      BasicValue_1: row.atk,
      BasicValue_2: row.def,
      BasicValue_3: row.hp,
      Attribute_Growth_1: grow(row.atk),
      Attribute_Growth_2: grow(row.def),
      Attribute_Growth_3: grow(row.hp),
      targetType: five,
      BuffType_1: fiveStat,
      BuffValue_1: fiveValue,
      targetTenType: ten,
      BuffType_2: tenStat,
      BuffValue_2: tenValue,
      HaloType: halo.map(([stat]) => stat),
      HaloValue: halo.map(([, value]) => value),
      GetWays_1: 1,
      GetWays_2: -1,
      GetWays_3: trophies.includes(id) ? 1 : -1,
      GetWays_4: sold.includes(`beastpiece:${id}`) ? 1 : -1,
    };
  });
  // Pieces of the guardian itself and a second item are both asked for. At quality 3 the first
  // star takes 11 and 4 of them, the tenth 56 and 40.
  const costs = cast.guardians.map(
    ({ id, quality }): Row => ({
      id,
      type_1: 13,
      item_1: id,
      number_1: range(1, 10).map((star) => star * 5 + quality * 2),
      type_2: 1,
      item_2: 1242,
      number_2: range(1, 10).map((star) => star * 4),
    }),
  );
  const master = { id: 1, keepDays: 7, openLevel: 20, giftId: gifts.id("beastpiece:10100*30 1242*50") };
  return { guardian_data: byId(data), guardian_consumption: byId(costs), guardian_master_base_data: byId([master]) };
}

/**
 * The makers for incanters and guardians also get source, because they need the reward lists and,
 * for guardians, other sheets.
 */
export function gearTables(source: Source): Tables {
  return {
    equipment: byId(equipmentRows(source.material("equip_series"))),
    equip_suit_attribute: byId(setRows(source.material("equip_sets"))),
    ...incanters(source.material("incanter_suits"), source),
    ...guardians(source.material("guardians"), source),
  };
}
