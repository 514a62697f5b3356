import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { GetEnterInfoByID } from "../feature-gate";

/** The entries of the home screen. The numbers name their icon slots in the skin and their rows in `main_activity`. */
export enum MenuType {
  ONLINE_GIFT = 1,
  TIME_GIFT = 2,
  FIRST_MONEY = 4,
  COLLECT_REWARD = 6,
  DAILY_SHARE = 7,
  GRATEFUL_GIFT = 9,
  ADVICE = 10,
  SEVEN_DAYS_GIFTS = 11,
  CHALLENGE_DEMON = 12,
  RECHARGE = 15,
  SHOP = 16,
  TASK = 17,
  ACTIVITY = 18,
  FULI = 19,
  TROOP_RECOMMEND = 20,
  NEWPLAYER_SEVENDAYS = 21,
  JINBIAOSAI = 22,
  ID_VERIFY = 23,
  SUBSCRIBE = 24,
  WD_DOWNLOAD = 25,
  MAIL = 37,
  AGGREGATION_GODS = 38,
  STORY_RANK = 39,
  LIEMO_RANK = 40,
  PERFORM_MARTIAL_RANK = 41,
  ARTIFICE_RANK = 42,
  SPRINT_STAR_RANK = 43,
  EQUIPMENT_RANK = 44,
}

/** Whether the player's level opens an entry. */
export function isUnlocked(type: MenuType): boolean {
  const levelId = Game.ConfigData.getValue(CfgHead.main_activity, type)?.levelId;
  return !levelId || GetEnterInfoByID(levelId);
}
