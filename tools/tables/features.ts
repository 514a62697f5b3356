/*
 * Completes sheets whose rows need more than a sheet says: currency slots spread into columns,
 * hints made from names and levels, panels looked up, and pictures named by id or taken from the
 * cast. Apart from the guild levels, which come from a formula, the tables keep the names of the
 * sheets they are read from. That is allowed because each is read through sheet by the same maker
 * that replaces it.
 */
import { cast } from "./cast";
import { tidy } from "./formulas";
import { parseReward } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source, words } from "./source";

const GUILD_LEVELS = 20;

function topBars(sheet: Row[]): Row[] {
  // The first slot fills dropType1 and itemId1, the second dropType2 and itemId2. The column slots
  // itself is left out.
  return sheet.map(({ slots, ...row }) => {
    const currencies = words(slots).map((slot, i) => {
      const [type, id] = parseReward(slot);
      return { [`dropType${i + 1}`]: type, [`itemId${i + 1}`]: id };
    });
    return Object.assign({}, row, ...currencies);
  });
}

function gates(sheet: Row[]): Row[] {
  // The columns picture and use are taken off here and do not reach the table.
  return sheet.map(({ picture, use, ...row }) => ({
    ...row,
    Tips1_l: `等级达到${row.Level}级后开启${row.name}`,
    Tips2_l: `加入公会后才能使用${row.name}`,
  }));
}

/** "levelup=spirits/11": what to try, and the panel for it. */
function advices({ sheet, panel }: Source): Row[] {
  return sheet("battle_lost").map((row) => {
    const targets = ["Target1", "Target2", "Target3"].map((column) => {
      const [key, where] = String(row[column]).split("=");
      // With a panel the list is the key, the class and its arguments; without "=" it holds the
      // key alone.
      return [column, where ? [key, ...panel(where)] : [key]];
    });
    return { ...row, ...Object.fromEntries(targets) };
  });
}

function looks({ sheet }: Source): Tables {
  const suits = new Map(cast.suits.map((suit) => [suit.id, suit]));
  // Goes by the sheet: a row without a suit in the cast stops the build, while a suit without a
  // row is passed over.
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
        effects: Number(row.quality) > 4 ? "ui_effect_headframe" : "",
      })),
    ),
  };
}

export function featureTables(source: Source): Tables {
  const { sheet } = source;
  // Level 1 costs nothing. Level 2 gives 800 * 2 ** 1.9, about 2986, rounded to 3000, and number
  // 24.
  const guild = range(1, GUILD_LEVELS).map((id) => ({
    id,
    exp: id === 1 ? 0 : tidy(800 * id ** 1.9),
    number: 20 + id * 2,
  }));
  // The empty Tips_l stands before the row, so a tip from the sheet wins.
  return {
    global_options: byId(sheet("global_options").map((row) => ({ Tips_l: "", ...row }))),
    top_common_data: byId(topBars(sheet("top_common_data"))),
    level_function: byId(gates(sheet("level_function"))),
    battle_lost: byId(advices(source)),
    guild_level: byId(guild),
    ...looks(source),
  };
}
