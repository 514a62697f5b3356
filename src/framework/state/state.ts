import { EnumStopType } from "./battle-names";

/** The types belong to a room above. */
type Message = any;

/**
 * State that several features share. It lives for the whole run and is there before any feature is loaded; whoever
 * owns a value writes it, everybody may read it: `State.Guide.IsNewPlayer2`.
 */

export const Guide = {
  /** The new-player tutorial is running. */
  IsNewPlayer2: false,
  /** The level-up guide is running. */
  IsLevelGuide: false,
};

export const Activity = {
  /** What the activity hub lists: 1 the first tab, 2 the fourth. */
  activityTypeIs: 1,
  /** A timed gift has just appeared and wasn't shown yet. */
  isOpenTimeGiftActivity: false,
  /** The last `DseTimeLimitGiftData`. */
  dseTimeLimitGiftData: null as { timegiftid?: number; endtime?: string } | null,
  rechargeDiscountState: "0",
  /** The hub has new entries. */
  isnew: false,
  /** Some listed activity belongs on the hub's fourth tab. */
  btnvisible: false,
  /** The welfare centre offers what was missed on earlier days. */
  entranceOpen: false,
  /** The next online gift is the fivefold one. */
  issuperAward: false,
};

/** The championship. */
export const JinBiaoSai = {
  /** The players of the player's own group, and that group's grade. */
  ranklist: [] as Message[],
  curtGrade: 1,
  /** Start in seconds, and the day it has come to. */
  startTime: null as string | null,
  startDay: 0,
  /** The entry on the main screen is active. */
  isopen: false,
  /** The entry in the challenge hub is active; it shows this grade. */
  isOpenJinbiaoSai: false,
  tiaoZhanCurtGrade: 1,
  /** The last reply that the championship panel handled. */
  upJinBiaoMsg: null as Message,
};

export const ChallengeAwaken = {
  remainingTimes: 0,
  /** Stages passed in all four kinds. */
  totalProcess: 0,
  /** A battle of the awaken challenge is under way, so the stored reply is out of date. */
  inAwakenBattle: false,
};

export const Battle = {
  stopType: EnumStopType.default as EnumStopType,
};

export const MainFace = {
  /** The player has asked to see the spirit on the main screen. */
  isShowMainSpirit: false,
  /** The team recommendation hasn't been opened yet. */
  troopRecommendDot: true,
};
