/*
 * Works out the tables of progress: what a player level opens, and what spirits and equipment gain
 * and pay as they grow. `growthTables` is the way in; it runs the builders and keys their rows by
 * id. Only `levels` reads the source, while the others calculate from row numbers and the curves
 * of `formulas`. Many ids are built from the state they describe, so changing a range or an id
 * rule changes which row belongs to a state.
 */
import { enhanceCost, MAX_LEVEL, playerExp, REFORM_LEVELS, spiritExp, tidy } from "./formulas";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source } from "./source";

/** The rows of `global_options` that open the places of the line-up. */
const PLACES = { first: 11, last: 17 };
const newPlace = { name: "阵容新位置", picture: "lineup", use: "多带一位灵怪出战" };

/** What a level opens: the pictures of the level-up window, where they lead, and what comes next. */
function levels({ sheet, panel }: Source): Row[] {
  const places = sheet("global_options").filter(({ id }) => Number(id) >= PLACES.first && Number(id) <= PLACES.last);
  const opening = [
    // first what the level's guide leads to
    ...sheet("level_function").filter(({ picture }) => picture),
    ...places.map(({ Num }): Row => ({ ...newPlace, Level: Num, Panel: panel("lineup") })),
  ];
  // Strict equality: a Level kept as text would match no level at all.
  const at = (level: number) => opening.filter(({ Level }) => Level === level);
  return range(1, MAX_LEVEL).map((id): Row => {
    const opened = at(id);
    // Looks only past this level, so a level that opens something still announces a later one.
    // When nothing follows, `nextFunction` is -1.
    const next = range(id + 1, MAX_LEVEL).find((level) => at(level).length);
    // Numbered from 1 in the order of `opened`; `through` wins over `Panel`.
    const views = opened.map(({ Panel, through }, i) => [`jumpView${i + 1}`, through ?? Panel]);
    return {
      id,
      exp: id === MAX_LEVEL ? -1 : playerExp(id),
      vitalityLimit: 100 + id,
      desc_img: opened.map(({ picture }) => picture),
      ...Object.fromEntries(views),
      nextFunction: next ?? -1,
      desc_l: opened.map(({ name }) => name).join("、"),
      uses_l: opened.map(({ name, use }) => `${name}：${use}`).join("\n"),
    };
  });
}

/** A key holds the awakening (100), the advance (10) and the breakthroughs done (1). */
function breakRates(): Row[] {
  const keys = [0, 1].flatMap((awakened) =>
    [0, 1].flatMap((advanced) => range(0, 5).map((done) => [awakened, advanced, done])),
  );
  return keys.map(([awakened, advanced, done]): Row => {
    // The advance itself is a step after five breakthroughs, so steps run from 0 to 11. Key 1013
    // has 1 * 6 + 3 = 9 of them: growth 2.08, ATKRate 1872, NeedLevel 62.
    const steps = advanced * 6 + done;
    const growth = (1 + steps * 0.12) * (1 + awakened * 0.08);
    const last = done === 5 && advanced === 1;
    // After the last breakthrough nothing is left to buy, so the cost columns turn to -1, while
    // rates and NeedLevel are still worked out.
    const cost = (value: number) => (last ? -1 : value);
    return {
      id: 1000 + 100 * awakened + 10 * advanced + done,
      ATKRate: Math.round(900 * growth),
      DEFRate: Math.round(380 * growth),
      HPRate: Math.round(7200 * growth),
      InitialRate: steps * 800 + awakened * 500,
      SpeedRate: steps * 3 + awakened * 5,
      NeedLevel: [8 + steps * 6, 8 + steps * 6],
      BreakCostPiece: cost(steps < 2 ? -1 : 5 + steps * 5),
      AdvanceCostItemID: cost(advanced ? 1026 : steps < 3 ? 1029 : 1025),
      AdvanceCostItemCount: cost(10 + steps * 5),
      AdvanceCostTokenType: cost(advanced ? 9 : -1),
      AdvanceCostTokenID: cost(advanced ? 3 : -1),
      AdvanceCostTokenCount: cost(advanced ? 50 * done + 100 : -1),
      AdvanceCostGoldCount: cost(tidy(5000 * 1.7 ** steps)),
    };
  });
}

function reforms(): Row[] {
  return REFORM_LEVELS.map((Level, id) => ({ id, Level, Power: 1 + id * 0.1, ReformTime: 3600 * (id + 1) }));
}

function spiritExps(): Row[] {
  // Levels start again at 1 for each reform. The factor 1000 keeps ids apart while `top` stays
  // below it: reform 2, level 5 is row 2005.
  return REFORM_LEVELS.flatMap((top, reform) =>
    range(1, top).map((level) => ({ id: reform * 1000 + level, Exp: spiritExp(reform, level) })),
  );
}

/** The first one can be had when the panel opens, by everybody who has grown a little. */
function stars(): Row[] {
  // The three cost lists belong together by position. Row 2 needs level 10 + 2 * 5 = 20 and asks
  // for 3 of item 1030 and 10 of item 1027.
  return range(0, 15).map(
    (id): Row => ({
      id,
      needLevel: [1, 10][id] ?? 10 + id * 5,
      costType: [1, 1],
      costId: [1030, id <= 8 ? 1027 : 1028],
      costNumber: id === 0 ? [0, 0] : [1 + id, 4 + id * 3],
      buffNumber: [id * 60, id * 25, id * 500],
    }),
  );
}

/** Pieces of equipment grow by their kind, their quality and their refinement. */
function equipment(): Tables {
  const qualities = range(1, 6);
  const refining = range(0, 14).map((id): Row => {
    const costs = qualities.map((quality) => [`upCost${quality}`, [tidy((20 + 12 * id) * (0.8 + quality * 0.2))]]);
    return { id, ...Object.fromEntries(costs) };
  });
  // Columns count from 0 here but from 1 in `upCost`: quality 2 is `percentage_1`, and in row 4 it
  // holds four times 4 * 250 = 1000.
  const growth = range(0, 15).map((id): Row => {
    const shares = qualities.map((quality) => [
      `percentage_${quality - 1}`,
      range(1, 4).map(() => id * (150 + quality * 50)),
    ]);
    return { id, ...Object.fromEntries(shares) };
  });
  return {
    equip_strengthen: byId(range(1, 3 * MAX_LEVEL).map((id) => ({ id, upCost: enhanceCost(id) }))),
    equip_type_coefficient: byId([1.1, 1, 1, 1.1].map((coefficient, i) => ({ id: i + 1, coefficient }))),
    equip_quality_coefficient: byId([1, 1.2, 1.5, 2, 2.6, 3.4].map((coefficient, i) => ({ id: i + 1, coefficient }))),
    refining_equipment: byId(refining),
    equip_refining_growth: byId(growth),
  };
}

export function growthTables(source: Source): Tables {
  return {
    level_data: byId(levels(source)),
    break_rate: byId(breakRates()),
    spirits_reform: byId(reforms()),
    spirits_exp: byId(spiritExps()),
    spirit_star_data: byId(stars()),
    ...equipment(),
  };
}
