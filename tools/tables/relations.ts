/*
 * Checks finished tables for references that lead nowhere. `danglingNames` follows references
 * between tables, first the plain ones of NAMES, then the pairs of kind and id in THINGS;
 * `missingFiles` holds the columns of FILES against a set of known paths. Both read rows and cells
 * through the same small helpers, which turn cells into texts, so that a number and its written
 * form match. Findings are collected as readable lines, and an empty list means that none turned
 * up. A table on the checked side of these lists has to exist, even if it is empty, or the run
 * stops with an error.
 */
import type { Row, Tables, Value } from "./sheet";

/**
 * Columns that name rows of another table: by id, or by the column after the point. Several targets are alternatives.
 * Gifts need no line: a column `name:gift` can't name one that isn't there.
 */
const NAMES: Record<string, string> = {
  "all_demon_set_debris.spirit": "all_demon_set_spirit",
  "all_demon_set_spirit.chapter": "all_demon_set_chapter",
  "guild_world_boss_refresh.id": "guild_world_boss",
  "rebate_fund.cashID": "recharge_data",
  "single_recharge_data.rechargeId": "recharge_data",
  "arena_stage_data.npcList": "npc_data",
  "arena_stage_data.showNpc": "npc_data",
  "awaken_data.showItemId": "item",
  "awaken_new_data.nextStage": "awaken_new_data",
  "awaken_new_data.npcList": "npc_data",
  "break_buff.BuffID": "buff_depict",
  "break_buff.SpiritsCoe": "break_rate",
  "break_buff.SpiritsID": "spirits_data",
  "break_rate.AdvanceCostItemID": "item",
  "challenge_task.Pretask": "challenge_task",
  "decree_shop_new.id": "spirits_data",
  "dungeons_data.npcList": "npc_data",
  "equip_suit_attribute.id": "equipment.equipsets",
  "equipment.additiveType": "buff_depict",
  "equipment.equipsets": "equip_suit_attribute",
  "equipment.upgradeType": "buff_depict",
  "explore_base_data.hurryCostItem": "item",
  "general_get.GetWays_8": "stage_data stage_special_data",
  "general_ways.levelId": "level_function",
  "guardian_consumption.id": "guardian_data",
  "guardian_data.BuffType_1": "buff_depict",
  "guardian_data.BuffType_2": "buff_depict",
  "guardian_data.HaloType": "buff_depict",
  "guild_donation_material.Item": "item",
  "incanter_data.incanterType": "incanter_type",
  "incanter_data.levelBuffId": "buff_depict",
  "incanter_data.quality": "incanter_color",
  "incanter_data.suit": "incanter_suit_data",
  "incanter_suit_data.event": "buff_battle_event",
  "incanter_suit_data.fourBuffType": "buff_depict",
  "incanter_type.remouldType": "buff_depict",
  "item.shop_id": "shop_data",
  "main_activity.levelId": "level_function",
  "modul_guide_task.chapter": "modul_guide_chapter",
  "newplayer_guide.Step": "newplayer_guide_step",
  "newplayer_guide.StoryID": "story_data.DialogueGroup",
  "newplayer_guide_step.PostStep": "newplayer_guide_step",
  "newplayer_levelup_guide.Level": "newplayer_levelup.Level",
  "npc_data.ActiveSkill": "skill_data",
  "npc_data.Charm": "buff_battle_event",
  "npc_data.FurySkill": "skill_data",
  "npc_data.PassiveSkill": "skill_passive_data",
  "npc_data.ShikiModelId": "spirits_model",
  "npc_name.BattleDialog": "first_battle_dialog.DialogGroup",
  "recharge_daily_special.recharge_id": "recharge_data",
  "recharge_type.levelId": "level_function",
  "skill_data.SkillCartoon": "skill_cartoon.name_l",
  "spirit_collect_data.SkinsID": "spirits_model",
  "spirit_collect_data.collectbuff": "buff_depict",
  "spirit_star_item.id": "item",
  "spirit_star_item.replace": "item",
  "spirit_type.levelId": "level_function",
  "spirits_data.ActiveSkill": "skill_data",
  "spirits_data.AwakSpiritsModelId": "spirits_model",
  "spirits_data.FateBuff": "buff_depict",
  "spirits_data.FateID": "spirits_data",
  "spirits_data.FurySkill": "skill_data",
  "spirits_data.NormalSkill": "skill_data",
  "spirits_data.PassiveSkill": "skill_passive_data",
  "spirits_data.SpiritsModelId": "spirits_model",
  "spirits_data.Talent": "talent",
  "spirits_data.id": "spirits_piece_data",
  "spirits_info_type.levelId": "level_function",
  "spirits_model.SpiritsID": "spirits_data",
  "spirits_piece_data.GetWays_1": "stage_special_data stage_data",
  "spirits_reform_skill.SkillId": "skill_data",
  "stage_data.bookId": "story_data.DialogueGroup",
  "stage_data.npcList": "npc_data",
  "stage_data.reqStage": "stage_data",
  "stage_special_data.leaderPos": "npc_data",
  "stage_special_data.npcList": "npc_data",
  "stage_special_data.reqSpecialStage": "stage_special_data",
  "stage_special_data.reqStage": "stage_data",
  "story_data.option1next": "story_data.DialogueGroup",
  "story_data.option2next": "story_data.DialogueGroup",
  "study_data.DevelopBuffType": "buff_depict",
  "study_data.PreStudy": "study_data",
  "tower_stage_data.npcList": "npc_data",
  "troop_recommend_data.spiritId": "spirits_data",
};

/** Pairs of columns that name a thing: its kind, and its id within the kind. */
const THINGS: [table: string, type: string, id: string][] = [
  ["arena_reward_data", "Type", "Item"],
  ["drop_data", "Type", "Item"],
  ["dungeons_data", "PreviewType", "PreviewItem"],
  ["gift_data", "Type", "Item"],
  ["guardian_consumption", "type_1", "item_1"],
  ["guardian_consumption", "type_2", "item_2"],
  ["shop_data", "itemType", "itemId"],
  ["shop_data", "costType", "costID"],
  ["spirit_star_data", "costType", "costId"],
  ["stage_data", "PreviewType", "PreviewItem"],
  ["stage_special_data", "PreviewType", "PreviewItem"],
  ["month_sign_data", "type", "Item_id"],
  ["suit_exchange", "itemtype", "itemid"],
  ...[1, 2, 3, 4].map((n): [string, string, string] => ["top_common_data", `dropType${n}`, `itemId${n}`]),
  ...["once", "times"].flatMap((draw) =>
    ["First", "Second"].map((place): [string, string, string] => [
      "summon_expend_data",
      `${draw}ConsumeType${place}`,
      `${draw}ConsumeId${place}`,
    ]),
  ),
];

/** Where the things of a kind are described; a currency by its number in drop_type. */
const KINDS: Record<number, string> = {
  1: "item",
  5: "spirits_data",
  6: "spirits_piece_data",
  7: "equipment",
  8: "equipment",
  10: "lead_person_data",
  12: "guardian_data",
  13: "guardian_data",
  16: "picture_frame",
  17: "incanter_data",
  18: "all_demon_set_debris",
};

/** Columns that name a file of the resources; the star stands for the value. */
const FILES: Record<string, string> = {
  "area_data.air": "assets/particle/air_*.plist",
  "area_data.icon": "*",
  "awaken_data.bgPic": "assets/icon/exercise_awaken/*.jpg",
  "buff_depict.Pic": "assets/ui/spirits_develop/*.png",
  "campaign_data.bigpic": "*",
  "challenge_data.iconLabel": "assets/icon/challenge/*.png",
  "champtionships_grade.picture_1": "assets/ui/champtionships/*.png",
  "champtionships_grade.picture_2": "assets/ui/champtionships/*.png",
  "champtionships_grade.picture_3": "assets/ui/champtionships/*.png",
  "champtionships_npc.frame": "assets/frames/*.png",
  "champtionships_npc.head": "assets/icon/head_face/*.png",
  "chat_look.Image": "*",
  "drop_type.Icon": "assets/icon/currency/*.png",
  "drop_type.IconLittle": "assets/icon/currency/*.png",
  "dungeons_data.bgPic": "assets/icon/exercise_area/*.jpg",
  "equipment.icon": "assets/icon/equip/*.png",
  "landmice.Dizzypic": "assets/ui/landmice/*.png",
  "landmice.Normalpic": "assets/ui/landmice/*.png",
  "patrol_event.Icon": "assets/ui/town/*.png",
  "patrol_event.Speaker": "assets/stage/*.png",
  "equipment.rate": "assets/ui/equip/*",
  "guardian_data.guardianBg": "assets/icon/guardian/*.jpg",
  "guardian_data.guardianHeadId": "assets/icon/guardian/*.png",
  "guardian_data.guardianModelId": "assets/icon/guardian/*.png",
  "guardian_data.showNext": "assets/db/*_ske.json",
  "guild_gift.icon": "assets/icon/items/*.png",
  "guild_icon.icon": "assets/icon/gulid/*.png",
  "guild_permissions.icon": "assets/icon/gulid/*.png",
  "incanter_suit_data.icon": "assets/icon/incanter/*.png",
  "item.IconBig": "assets/icon/items/*.png",
  "lead_person_data.HalfLengthPhoto": "assets/icon/suit_half/*.png",
  "lead_person_data.SpiritsModel": "assets/db/*_ske.json",
  "lead_person_data.datumModel": "assets/icon/datum_model/*.png",
  "lead_person_data.suiticon": "assets/icon/suit_half/*.png",
  "level_data.desc_img": "assets/icon/levelup/*.png",
  "main_activity.icon": "assets/icon/*.png",
  "newplayer_levelup.pic": "assets/icon/explain/*.jpg",
  "one_in_more.title": "assets/ui/one_in_more/*.png",
  "picture_frame.resources": "assets/frames/*.png",
  "rank_title.resources": "assets/ui/rank/*.png",
  "recharge_data.giving_picture": "assets/ui/recharge/*.png",
  "recharge_data.recharge_giving_pictures": "assets/ui/recharge/*.png",
  "recharge_data.recharge_pictures": "assets/ui/recharge/*.png",
  "shop_type.shopPicture": "assets/ui/shop/*.png",
  "skill_cartoon.name_l": "assets/db/*_ske.json",
  "skill_data.SkillIcon": "assets/skill/*.jpg",
  "skill_passive_data.SkillIcon": "assets/skill/*.jpg",
  "spirit_collect_data.hdpic": "assets/spirits/collect_hd/*.png",
  "spirits_model.ClickDubbing": "audio/*",
  "spirits_model.HalfLengthPhoto": "assets/spirits/half/*.png",
  "spirits_model.SpiritsHeadSculp": "assets/spirits/square/square_*.png",
  "spirits_model.SpiritsModel": "assets/db/*_ske.json",
  "stage_special_data.specialBg": "*",
  "story_data.Bg_pic": "*",
  "story_data.Role_res": "assets/spirits/story_hd/*.png",
  "story_data.look": "assets/ui/story/story_look_*.png",
  "challenge_task.Icon": "assets/ui/challenge_task/*.png",
  "everyday_task_reward.Taskicon": "assets/icon/task/*.png",
  "study_data.Icon": "assets/icon/study/*.png",
  "summon_expend_data.spiritTtpeBg": "assets/ui/summon/*.png",
  "summon_expend_data.summonSpiritModel": "assets/spirits/half/*.png",
  "summon_expend_data.titleBg": "assets/ui/summon/*.png",
  "top_common_data.titleImage": "assets/icon/top_title/*.png",
  "food_supply_data.showImage": "assets/ui/power_recovery/*.png",
  "welfare_center_data.iconBg": "assets/ui/welfare_center/*.png",
  "user_head_data.headSculp": "assets/icon/head_face/*.png",
};

/**
 * Values that stand for no reference, as texts because cells are compared after `valuesOf`: the -1
 * in `nextStage` of the last stage is one. The price is that a reference to a row with id 0 is
 * never checked.
 */
const NOTHING = new Set(["", "0", "-1"]);

/** All values of a cell: the elements of lists, and of texts like "3|4". */
function valuesOf(cell: Value | undefined): string[] {
  // Lists may hold lists or joined texts, hence the recursion: [1, "3|4"] gives "1", "3", "4". An
  // empty list gives no values.
  if (Array.isArray(cell)) return cell.flatMap(valuesOf);
  // A missing or null cell becomes one empty text, which NOTHING filters out, so rows may leave a
  // column away. Parts are not trimmed: a blank beside the bar stays in the value and keeps it
  // from matching.
  return String(cell ?? "").split("|");
}

/**
 * Gives the rows without their keys; the checks read ids from the `id` column instead.
 */
function rowsOf(tables: Tables, name: string): Row[] {
  // An absent table must not pass for an empty one: a misspelled name in the lists would then
  // yield no rows and its check would quietly find nothing.
  if (!tables[name]) throw new Error(`There is no table ${name}`);
  return Object.values(tables[name]);
}

/**
 * The column is undefined when there is no point, as in the target "item"; callers fill in "id".
 * Only the first two parts are used, so names of tables and columns can't contain a point
 * themselves.
 */
const split = (column: string) => column.split(".") as [table: string, column?: string];

/** What a table names and nothing answers to, a line for each. */
export function danglingNames(tables: Tables): string[] {
  // Filled in the order of the lists, so the lines of one relation stay together. A value that is
  // wrong in several rows gets a line for each of them, with the id of the row to look at.
  const found: string[] = [];
  for (const [from, targets] of Object.entries(NAMES)) {
    const [table, column = "id"] = split(from);
    // Alternatives are merged into one set, so a value passes if any target has it:
    // `general_get.GetWays_8` may name a stage of either table. It is built once for a relation,
    // before the rows are walked, which keeps each test a single lookup.
    const known = new Set(
      targets.split(" ").flatMap((target) => {
        const [other, key = "id"] = split(target);
        // Target cells are taken apart too, since a target can be a list itself. That lets
        // `equip_suit_attribute.id` look into `equipment.equipsets` while another line checks the
        // opposite direction: no set without a piece, no piece with an unknown set.
        return rowsOf(tables, other).flatMap((row) => valuesOf(row[key]));
      }),
    );
    for (const row of rowsOf(tables, table)) {
      for (const value of valuesOf(row[column])) {
        // NOTHING is asked first; otherwise the end of each chain would be reported, as no row has
        // the id -1.
        if (!NOTHING.has(value) && !known.has(value)) found.push(`${from} of ${row.id}: no ${value} in ${targets}`);
      }
    }
  }
  // These ids can't go into NAMES, because the table they point to depends on the kind standing
  // beside them in the same row.
  for (const [table, typeColumn, idColumn] of THINGS) {
    for (const row of rowsOf(tables, table)) {
      const ids = valuesOf(row[idColumn]);
      // Kinds and ids belong together by position: with kinds [1, 1] and ids [1030, 1027] both are
      // looked up as items. If the ids run out first, the missing one becomes NaN, which is no
      // key, and is reported as undefined. Ids beyond the last kind are not looked at.
      valuesOf(row[typeColumn]).forEach((type, i) => {
        if (!NOTHING.has(type) && !thingExists(tables, Number(type), Number(ids[i])))
          found.push(`${table}.${idColumn} of ${row.id}: no ${ids[i]} of kind ${type}`);
      });
    }
  }
  return found;
}

/**
 * Tests the keys of a table, not the `id` column, so it relies on tables being keyed by id.
 * `drop_type` has to be present as soon as a currency turns up.
 */
function thingExists(tables: Tables, type: number, id: number): boolean {
  // For these kinds the kind is the currency and the id says nothing: `gold*500` is parsed to kind
  // 4 with id 0, and 4 is what is looked up.
  if (type >= 2 && type <= 4) return type in tables.drop_type;
  // Here the id picks the currency: `tower` is kind 9 with id 12, so the key is 912.
  if (type === 9) return 900 + id in tables.drop_type;
  // A kind that KINDS doesn't know, or whose table is absent, falls back to an empty table. The
  // thing then counts as missing and is reported instead of causing an error.
  return id in (tables[KINDS[type]] ?? {});
}

/**
 * The paths in `files` must be written as the patterns are, beginning with "assets/" or "audio/"
 * and with forward slashes, because they are compared as whole texts.
 */
export function missingFiles(tables: Tables, files: Set<string>): string[] {
  return Object.entries(FILES).flatMap(([from, path]) => {
    const [table, column = "id"] = split(from);
    // Many rows share a picture, so names are gathered first and a missing file is reported once
    // for a column, without a row id. Two columns that want the same file still give a line each.
    const names = new Set(rowsOf(tables, table).flatMap((row) => valuesOf(row[column])));
    // The name takes the place of the star: `grade_1` in `champtionships_grade.picture_1` asks for
    // assets/ui/champtionships/grade_1.png. With the bare pattern "*" the cell has to hold the
    // full path, and without an ending in the pattern the cell brings its own.
    return [...names]
      .filter((name) => !NOTHING.has(name) && !files.has(path.replace("*", name)))
      .map((name) => `${from}: ${path.replace("*", name)}`);
  });
}
