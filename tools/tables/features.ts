import { cast } from "./cast";
import { tidy } from "./formulas";
import { parseReward } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source, words } from "./source";

const GUILD_LEVELS = 20;

/** `prefix`Type, `prefix`Id, `prefix`Count of a reward. */
function spread(text: string, columns: [type: string, id: string, count: string]): Row {
  const [type, id, count] = parseReward(text);
  return { [columns[0]]: type, [columns[1]]: id, [columns[2]]: count };
}

function topBars(sheet: Row[]): Row[] {
  return sheet.map(({ slots, ...row }) => {
    const currencies = words(slots).map((slot, i) => {
      const [type, id] = parseReward(slot);
      return { [`dropType${i + 1}`]: type, [`itemId${i + 1}`]: id };
    });
    return Object.assign({}, row, ...currencies);
  });
}

function gates(sheet: Row[]): Row[] {
  return sheet.map(({ picture, ...row }) => ({
    ...row,
    Tips1_l: `等级达到${row.Level}级后开启${row.name}`,
    Tips2_l: `加入公会后才能使用${row.name}`,
  }));
}

/** An item's shop row is the one to buy it at when it runs short. */
function items({ sheet }: Source): Row[] {
  const counters = sheet("shop_data").filter(({ shopType }) => shopType === 1 || shopType === 8);
  const counterOf = new Map(counters.map(({ id, thing }) => [parseReward(String(thing))[1], id]).reverse());
  return sheet("item").map(({ IconBig, ...row }) => ({
    IconBig,
    IconSmall: IconBig,
    IconSmallBest: IconBig,
    Rank: row.id,
    RandomID: 0,
    shop_id: counterOf.get(Number(row.id)) ?? 0,
    ...row,
  }));
}

function shops({ sheet }: Source): Tables {
  const goods = sheet("shop_data").map(
    ({ thing, price, ...row }): Row => ({
      enable: row.shopType === 8 ? 0 : 1,
      order: row.id,
      ...row,
      ...spread(String(thing), ["itemType", "itemId", "itemCount"]),
      ...spread(String(price), ["costType", "costID", "costValue"]),
    }),
  );
  const pools = sheet("summon_expend_data").map(({ one, ten, ...row }): Row => {
    const prices = [
      ["once", one],
      ["times", ten],
    ].flatMap(([draw, cell]) =>
      words(cell).map((price, i) => {
        const place = ["First", "Second"][i];
        const column = (part: string) => `${draw}Consume${part}${place}`;
        return spread(price, [column("Type"), column("Id"), column("Number")]);
      }),
    );
    return Object.assign({}, row, ...prices);
  });
  return { shop_data: byId(goods), summon_expend_data: byId(pools) };
}

/** "levelup=spirits/11": what to try, and the panel for it. */
function advices({ sheet, panel }: Source): Row[] {
  return sheet("battle_lost").map((row) => {
    const targets = ["Target1", "Target2", "Target3"].map((column) => {
      const [key, where] = String(row[column]).split("=");
      return [column, [key, ...panel(where)]];
    });
    return { ...row, ...Object.fromEntries(targets) };
  });
}

function looks({ sheet }: Source): Tables {
  const suits = new Map(cast.suits.map((suit) => [suit.id, suit]));
  const persons = sheet("lead_person_data").map((row): Row => {
    const suit = suits.get(Number(row.id));
    if (!suit) throw new Error(`The cast has no suit ${row.id}`);
    const { model, runner, half, datum, id } = suit;
    return {
      ...row,
      SpiritsModel: model,
      runner,
      HalfLengthPhoto: half,
      suiticon: `suit_icon_${id}`,
      datumModel: datum,
    };
  });
  return {
    lead_person_data: byId(persons),
    user_head_data: byId(sheet("user_head_data").map((row) => ({ ...row, headSculp: `head_face_${row.id}` }))),
    picture_frame: byId(
      sheet("picture_frame").map((row) => ({
        ...row,
        resources: `character_headbg_${row.id}`,
        effects: Number(row.quality) > 4 ? "ui_effect_itemframe" : "",
      })),
    ),
  };
}

/** Research of level L costs what stands at L - 1, like the levels it asks for. */
function studies({ sheet }: Source): Row[] {
  return sheet("study").map((row): Row => {
    const levels = Number(row.levels);
    const steps = range(0, levels);
    const values = steps.map((level) => (level ? Number(row.first) + (level - 1) * Number(row.step) : 0));
    const needs = words(row.needs).map((need) => need.split(":").map(Number));
    const slots = range(0, 2).map((i) => needs[i]?.[0] ?? -1);
    const asked = range(0, 2).map((i) => [
      `PreStudyLevel${i + 1}`,
      steps.map((level) => (needs[i] ? needs[i][1] + Math.floor(level / 2) : 0)),
    ]);
    const common: Row = {
      id: row.id,
      Name_l: row.name,
      Info_l: row.text,
      Icon: row.icon,
      Type: row.type,
      Level: levels,
      CostTime: range(0, levels - 1).map((level) => tidy(Number(row.minutes) * 60 * 1.45 ** level)),
      PreStudy: slots,
      ...Object.fromEntries(asked),
      ReqLevel: row.reqLevel,
      CostItemID: 0,
      CostItemCount: steps.map(() => 0),
    };
    if (row.type === 1) return { ...common, DevelopBuffType: row.stat, DevelopBuffValue: values };
    const things: Row = row.stat === 3 ? { AdditionItem: steps.map(() => 1), AdditionType: steps.map(() => 1201) } : {};
    return { ...common, ...things, BonusType: row.stat, AdditionNumber: values, Remarks_l: row.remark };
  });
}

/** The torn book: its pages by spirit, and the pieces they are made of. */
function demonSet({ sheet }: Source): Tables {
  const spirits: Row[] = [];
  const pieces: Row[] = [];
  for (const { spirit, chapter, name, pieces: text } of sheet("demon_pages")) {
    const texts = String(text).split(" / ");
    const id = spirits.length + 1;
    const order = spirits.filter((other) => other.chapter === chapter).length + 1;
    const looks = { image: `half_${spirit}`, head: `circle_${spirit}`, seal: "seal_done" };
    spirits.push({ id, chapter, order, number_pieces: texts.length, ...looks });
    texts.forEach((describe_l, part) => {
      pieces.push({
        id: pieces.length + 1,
        chapter,
        spirit: id,
        parts: part + 1,
        name_l: `残页·${name}${"一二三四五六"[part]}`,
        quality: 4,
        resources: "icon_ink",
        describe_l,
        introduce_l: "从《百灵册》上撕下来的一页，边上有爪印。",
      });
    });
  }
  return { all_demon_set_spirit: byId(spirits), all_demon_set_debris: byId(pieces) };
}

export function featureTables(source: Source): Tables {
  const { sheet } = source;
  const guild = range(1, GUILD_LEVELS).map((id) => ({
    id,
    exp: id === 1 ? 0 : tidy(800 * id ** 1.9),
    number: 20 + id * 2,
  }));
  return {
    item: byId(items(source)),
    global_options: byId(sheet("global_options").map((row) => ({ Tips_l: "", ...row }))),
    top_common_data: byId(topBars(sheet("top_common_data"))),
    level_function: byId(gates(sheet("level_function"))),
    battle_lost: byId(advices(source)),
    guild_level: byId(guild),
    study_data: byId(studies(source)),
    ...shops(source),
    ...looks(source),
    ...demonSet(source),
  };
}
