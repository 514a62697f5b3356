/*
 * Fills the game's tables and data with 300 made-up spirits and their pieces, then offers three
 * groups of rule calls on `window` for a bench to run from outside. The tables come first, then
 * the player's spirits and pieces, and `rulesPage` appears last, so whoever sees it finds all the
 * data in place.
 */
import { MsgHead, messageType } from "#protocol";
import { Prop, Spirits, User } from "#rules";
import { Game } from "#runtime";

/** A player far into the game: 300 spirits, each with two skins, and a full bag. */
const Count = 300;
/**
 * The ids run from 1000 to 1299. The same id serves as spirit, model, skin and piece, so every
 * reference between these tables finds its row.
 */
const ids = Array.from({ length: Count }, (_, index) => 1000 + index);

/**
 * Builds one table with a row for each id, keyed by that id.
 */
const rows = <T>(make: (id: number) => T): Record<number, T> => Object.fromEntries(ids.map((id) => [id, make(id)]));

function setUp(): void {
  const { ConfigData, GameData } = Game;
  const model = (id: number) => ({
    id,
    SpiritsID: id,
    HalfLengthPhoto: id,
    SpiritsHeadSculp: id,
    OffsetSpirits: "1|2|1",
  });
  const spirit = (id: number) => ({ id, SpiritsModelId: id, Talent: "1|2|3", Quality: "4|5|6", Name_l: "", Type: 1 });
  ConfigData.addConfig("spirits_data", rows(spirit));
  ConfigData.addConfig("spirits_model", rows(model));
  ConfigData.addConfig(
    "spirits_piece_data",
    rows((id) => ({ id, iconId: id, Quality: 4 })),
  );
  ConfigData.addConfig(
    "spirit_collect_data",
    rows((id) => ({ id, SkinsID: id, OffsetSpirits: [0, 0, 1] })),
  );
  ConfigData.addConfig("talent", { 1: {}, 2: {}, 3: {} });
  for (const table of ["spirits_exp", "spirits_reform", "break_rate", "drop_type", "level_data"]) {
    ConfigData.addConfig(table, { 1: {} });
  }
  // The remainders mix the values: 1000 gets level 40, 1039 gets 79 and 1040 gets 0. The list is
  // therefore not in order of level beforehand.
  const soldiers = ids.map((tid) => ({ tid, level: tid % 80, upgraded: tid % 3, awakened: tid % 2, skin: tid }));
  const all = messageType("DseAllSpiritInfo").fromObject({ soldiers });
  GameData.push(String(MsgHead.DseAllSpiritInfo.id), all);
  // Type 6 is also what `pieces` and `lookUps` ask for below; the three have to agree.
  const pieces = ids.map((id) => ({ id, count: 5, type: 6 }));
  Prop.updateItemList(pieces, 6);
}

setUp();

const rulesPage = {
  list: () => Spirits.getSortFreeSpiritArray(),
  pieces: () => Prop.getDropDataArray(6),
  // One call makes 600 look-ups, two for each id.
  lookUps() {
    for (const id of ids) Spirits.getDseSingleSpiritInfoByTid(id);
    for (const id of ids) User.getValueByDropType(6, id);
  },
};

export type RulesPage = typeof rulesPage;

Object.assign(window, { rulesPage });
