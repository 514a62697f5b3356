/*
 * Sorts requests into asking, acting and telling, and reads from a request or its answer which
 * operation it is about. The table `requestKinds` holds one entry for each request name: a plain
 * kind, or the field that carries the operation's number with lists of the numbers that ask or
 * tell. `readRequest` and `answeredOperation` look up the same entry by the request's name, so
 * that the numbers they return can be compared. An operation in neither list counts as acting, so
 * one that merely reads has to be entered under `asks`. Both functions are plain lookups and keep
 * no state.
 */
import type { HeadName, MessageTypes } from "../index";
import { DevilTowerOpt, DugeonOpt, NewDugeonOpt, ThreeBossOpt, WorldBossOpt } from "./challenges";
import { ChampionshipOpt } from "./championship";
import { CollectOpt } from "./codex";
import { MonsterManualOpt } from "./demon-set";
import {
  AllWelfare,
  EventOpt,
  GrowUpOpt,
  OneGetMore,
  RebateFund,
  RechargeBonus,
  SpiritContract,
  SuitExchange,
  TimedGift,
} from "./events";
import { Holiday } from "./festivals";
import { FriendOpt } from "./friends";
import { DiceBoard, Fishing, LuckyCat, PineconeExchange, SlotMachine, SpiritFall } from "./games";
import { GuildBoard, GuildDonate, GuildGift, GuildHelp, GuildWay } from "./guild";
import { IncanterDraw, IncanterGearUp, IncanterReforge } from "./incanters";
import { InstituteOpt } from "./institute";
import { MailOpt } from "./mail";
import { KillMouse, TownPatrol } from "./patrol";
import { FirstRecharge, RechargeOpt } from "./recharge";
import { ReforgeSpirit } from "./recycling";
import { DecreeShopOpt, ShopOpt } from "./shop";
import { SpiritTarget } from "./spirits";
import { StageExplore, StageFightRewardOpt, StageLine } from "./stages";
import { AchievementOpt, DailyMissionOpt, ModuleGuide } from "./tasks";
import { TutorialOpt } from "./tutorial";
import {
  AnniversarySign,
  DailyActivityOpt,
  EverydayLogin,
  NewplayerSevenday,
  PlatActivityOpt,
  ResourcesBack,
  SevenDayGoals,
  TonightTask,
} from "./welfare";
import { EarthOpt, HuntingTimeOpt, HuntMission } from "./world-map";

/**
 * What a request is:
 * - it **asks**: that costs nothing, and after a new login it is asked again by itself;
 * - it **acts**: it spends, starts, claims or changes something, and leaves once until the answer has come;
 * - it **tells** something that nothing comes of, or is a step of something that counts its steps itself, such as a fight.
 */
export type RequestKind = "asks" | "acts" | "tells";

/** A request with several operations, told by the field `by`: these ask, these tell, all others act. */
interface Operations<N extends HeadName> {
  /**
   * The field's name differs between messages (`type`, `optype`, `opttype`, `action`, `way`,
   * `param`, `msgType`), so it is checked against the request's own keys. The answer is read under
   * the same name, which this type does not check.
   */
  by: keyof MessageTypes[N] & string;
  /**
   * These are bare numbers, so the compiler accepts a member of a wrong enum. Some entries borrow
   * on purpose: `DceStoryRewardOpt` uses `StageFightRewardOpt.List`. A number that stands in both
   * lists counts as asking, because this one is looked at first.
   */
  asks?: readonly number[];
  /**
   * With `asks` 1 and `tells` 3, as for `DceRebateFund`, operation 2 is left over and acts.
   * Leaving both lists out makes every operation act, as for `DceGuildEdit`.
   */
  tells?: readonly number[];
  /** Numbers by which an answer may name the operation, too. */
  echoes?: Readonly<Record<number, number>>;
}

/**
 * The table is mapped over these names, so a new message in `HeadName` that begins with `Dce` does
 * not compile until it has an entry, and an entry for a name that is not there is refused too.
 * Names that begin otherwise need none.
 */
type RequestName = Extract<HeadName, `Dce${string}`>;

/** Of each request. */
export const requestKinds: { readonly [N in RequestName]: RequestKind | Operations<N> } = {
  DceAchievementOpt: { by: "type", asks: [AchievementOpt.State] },
  DceAllEquipmentInfo: "asks",
  DceAllGuardianInfo: "asks",
  DceAllIncanterInfo: "asks",
  DceAllWelfare: { by: "type", asks: [AllWelfare.State] },
  DceAnniversarySign: { by: "type", asks: [AnniversarySign.State] },
  DceArenaOpt: "asks",
  DceAwakenCombine: "acts",
  DceBattleOpt: "tells",
  DceBattleReview: "acts",
  DceBattleShare: "acts",
  DceBattleStart: "acts",
  DceBattleSweep: "acts",
  DceBlackListOpt: { by: "type" },
  DceBuyVitalityRepayOpt: { by: "optype", asks: [EventOpt.State] },
  DceChamptionShipsOpt: {
    by: "type",
    asks: [ChampionshipOpt.State, ChampionshipOpt.Refresh, ChampionshipOpt.Stars, ChampionshipOpt.Steps],
  },
  DceChangeSpiritSkin: "acts",
  DceChat: "tells",
  DceCollectOpt: { by: "type", asks: [CollectOpt.State, CollectOpt.Found] },
  DceCombineDebris: { by: "type" },
  /** Those in it count by themselves. */
  DceCombineProto: "tells",
  DceConsumptionGift: { by: "optype", asks: [EventOpt.State] },
  DceDailyActivityOpt: { by: "type", asks: [DailyActivityOpt.State], tells: [DailyActivityOpt.LookAtFund] },
  DceDailyMissionOpt: { by: "type", asks: [DailyMissionOpt.State] },
  DceDailyOlineAwardData: "asks",
  DceDailyOlineGetAward: "acts",
  DceDayDayEquipment: { by: "type", asks: [EventOpt.State] },
  DceDecreeShopOpt: { by: "type", asks: [DecreeShopOpt.State] },
  DceDevilTowerOpt: { by: "type", asks: [DevilTowerOpt.State] },
  DceDevilTowerTarget: { by: "type", asks: [EventOpt.State] },
  DceDugeonOpt: { by: "type", asks: [DugeonOpt.Grounds, DugeonOpt.Ladder] },
  DceEquipShopOpt: { by: "type", asks: [DecreeShopOpt.State] },
  DceEquipmentEnhance: "acts",
  DceEquipmentGearUp: "acts",
  DceEquipmentRefine: "acts",
  DceEverydayLoginOpt: { by: "type", asks: [EverydayLogin.State] },
  DceFightCompetitionOpt: { by: "type", asks: [EventOpt.State] },
  DceFirstRechargeData: { by: "type", asks: [FirstRecharge.State] },
  DceFriendOpt: {
    by: "type",
    asks: [FriendOpt.List, FriendOpt.Recommend, FriendOpt.Search, FriendOpt.Applications, FriendOpt.Gifts],
  },
  DceGratefulFeedback: { by: "type", asks: [EventOpt.State] },
  DceGrowUpOpt: { by: "type", asks: [GrowUpOpt.State], tells: [GrowUpOpt.Answered] },
  DceGuardianDevelop: { by: "action" },
  DceGuardianMaster: "asks",
  DceGuildAdjustGrade: "acts",
  DceGuildApplyJoin: "acts",
  DceGuildBigEarthAttackRecord: "asks",
  DceGuildBigEarthBossTypeData: "asks",
  DceGuildBigEarthChallengeOpt: { by: "type", asks: [HuntMission.List] },
  DceGuildBigEarthData: "asks",
  DceGuildBigEarthExchangeOpt: "acts",
  DceGuildBigEarthGuide: "tells",
  DceGuildBigEarthOpt: { by: "type", tells: [EarthOpt.Leave] },
  DceGuildChangeApplyRule: "acts",
  DceGuildCreate: "acts",
  DceGuildData: { by: "way", asks: [GuildWay.Left, GuildWay.Members, GuildWay.Info] },
  DceGuildDataById: "asks",
  DceGuildDismiss: "acts",
  DceGuildDonate: { by: "type", asks: [GuildDonate.State] },
  DceGuildEarthBossWar: { by: "type", asks: [HuntingTimeOpt.State] },
  DceGuildEdit: { by: "type" },
  DceGuildGift: { by: "type", asks: [GuildGift.List] },
  DceGuildHelp: { by: "type", asks: [GuildHelp.List] },
  DceGuildImpeach: "acts",
  DceGuildKickMember: "acts",
  DceGuildLeaveMessage: { by: "type", asks: [GuildBoard.Read] },
  DceGuildList: "asks",
  DceGuildManageApply: "acts",
  DceGuildQuit: "acts",
  DceHeadFrameList: "asks",
  DceHeartbeat: "tells",
  DceHeianThreeBossOpt: { by: "optype", asks: [ThreeBossOpt.State, ThreeBossOpt.Ranking, ThreeBossOpt.Tasks] },
  DceHokkaidoFishingOpt: { by: "optype", asks: [Fishing.State] },
  DceIncanterDevelop: { by: "action" },
  DceIncanterDraw: { by: "action", asks: [IncanterDraw.Show] },
  DceIncanterGearUp: { by: "type", asks: [IncanterGearUp.Show] },
  DceInstituteOpt: { by: "type", asks: [InstituteOpt.InstituteOptData] },
  DceIntegrationOpt: { by: "optype", asks: [Holiday.State], tells: [Holiday.Opened] },
  DceInviteShare: "asks",
  DceKillMouseOpt: { by: "type", asks: [KillMouse.State], tells: [KillMouse.LifeLost] },
  DceLevelupGuide: "tells",
  DceLimitSpiritFall: { by: "type", asks: [SpiritFall.State] },
  DceLimitSummonOpt: { by: "optype", asks: [EventOpt.State] },
  DceLuckCat: { by: "type", asks: [LuckyCat.State] },
  DceMailOpt: { by: "type", asks: [MailOpt.List], tells: [MailOpt.Read] },
  DceModuleGuide: { by: "type", asks: [ModuleGuide.State] },
  DceMonopolyData: { by: "type", asks: [DiceBoard.State, DiceBoard.Tasks] },
  DceMonsterManualOpt: { by: "type", asks: [MonsterManualOpt.State] },
  DceNewDecreeShopOpt: { by: "type", asks: [DecreeShopOpt.State] },
  DceNewDugeonOpt: { by: "type", asks: [NewDugeonOpt.State] },
  DceNewplayerSevendayOpt: { by: "optype", asks: [NewplayerSevenday.State], echoes: { 3: NewplayerSevenday.Claim } },
  DceOneGetMoreOpt: { by: "optype", asks: [OneGetMore.State], tells: [OneGetMore.Seen] },
  DceOnekeyEquipmentOpt: { by: "type" },
  DceOpenrank: { by: "opttype", asks: [EventOpt.State] },
  DcePineconeExchangeOpt: { by: "type", asks: [PineconeExchange.State] },
  DcePlatActivity: { by: "param", asks: [PlatActivityOpt.State] },
  DceQueryUserInfo: "asks",
  DceRankList: "asks",
  DceRebateFund: { by: "optype", asks: [RebateFund.State], tells: [RebateFund.Seen] },
  DceRechargeBonusOpt: { by: "type", asks: [RechargeBonus.List], tells: [RechargeBonus.Seen] },
  DceRechargeOpt: { by: "type", asks: [RechargeOpt.State], tells: [RechargeOpt.CardsSeen] },
  DceRechargeReward: { by: "type", asks: [EventOpt.State] },
  DceRedDotInfo: "asks",
  DceReforgeEquip: { by: "action" },
  DceReforgeIncanter: { by: "action", asks: [IncanterReforge.Preview] },
  DceReforgeSpirit: { by: "action", asks: [ReforgeSpirit.ResolvePreview, ReforgeSpirit.RebirthPreview] },
  DceResourcesBack: { by: "type", asks: [ResourcesBack.List] },
  DceSetRole: { by: "type" },
  DceSevenDayGoals: { by: "type", asks: [SevenDayGoals.State, SevenDayGoals.Offers] },
  DceShopOpt: { by: "type", asks: [ShopOpt.List] },
  DceShowFormationInfo: "asks",
  DceShowSingleSpiritInfo: "asks",
  DceShowSpiritInfo: "asks",
  DceSingleRecharge: { by: "type", asks: [EventOpt.State] },
  DceSlotMachine: { by: "optype", asks: [SlotMachine.State] },
  DceSpiritContractChallenge: {
    by: "type",
    asks: [SpiritContract.State],
    tells: [SpiritContract.Refresh],
  },
  DceSpiritDevelop: { by: "action" },
  DceSpiritTargetChallenge: { by: "type", asks: [SpiritTarget.State] },
  DceStageAward: "acts",
  DceStageExplore: { by: "type", asks: [StageExplore.State] },
  DceStageFightRewardOpt: { by: "optype", asks: [StageFightRewardOpt.List] },
  DceStageInfo: { by: "type", asks: [StageLine.Normal, StageLine.Elite] },
  DceStageList: "asks",
  DceStageReset: "acts",
  DceStorageList: "asks",
  DceStoryRewardOpt: { by: "optype", asks: [StageFightRewardOpt.List] },
  DceSuitExchangeOpt: { by: "type", asks: [SuitExchange.List] },
  DceSuitList: "asks",
  DceSummon: "acts",
  DceSummonInterface: "asks",
  DceSupplyData: { by: "type" },
  DceSweepRepayOpt: { by: "optype", asks: [EventOpt.State] },
  DceSwitchFormation: "acts",
  DceSystemType: "tells",
  DceTimeLimitGiftData: { by: "type", asks: [TimedGift.State] },
  DceTonightTaskOpt: { by: "type", asks: [TonightTask.State] },
  DceTownPatrolOpt: { by: "type", asks: [TownPatrol.State] },
  DceTutorialOpt: { by: "type", asks: [TutorialOpt.State], tells: [TutorialOpt.Reached] },
  DceUseItem: { by: "msgType" },
  DceUserInfo: "asks",
  DceWeekEndSummon: { by: "type", asks: [EventOpt.State] },
  DceWorldBossOpt: { by: "optype", asks: [WorldBossOpt.State] },
};

/**
 * The same object as `requestKinds`, typed so that any string can be the key. The strict type
 * stays on the table, where entries are written; the two functions below get the name as a plain
 * string and need this wider view.
 */
const kinds: Readonly<Record<string, RequestKind | LooseOperations>> = requestKinds;
/**
 * `by` is widened to any string. Under `Operations<HeadName>` it could only be a key that all
 * messages have in common, and the entries could not be assigned.
 */
type LooseOperations = Omit<Operations<HeadName>, "by"> & { by: string };
/**
 * A view for reading a field by its name. The casts to it check nothing at run time; `undefined`
 * stands for a field that the message does not carry.
 */
type Fields = Readonly<Record<string, number | undefined>>;

/** Of a request: its kind, and the number of its operation if it has several. */
export function readRequest(name: string, request: object): { kind: RequestKind; operation: number } {
  // The name has to be one of the table's. For another one the entry is undefined, which the type
  // does not show, and reading `entry.by` throws.
  const entry = kinds[name];
  // A request without operations gets 0, the same number that `answeredOperation` returns for it.
  if (typeof entry === "string") return { kind: entry, operation: 0 };
  // A field that is missing or null counts as 0. `DceMailOpt` without `type` gives 0, which is
  // neither `List` nor `Read`, and therefore acts. Other numbers pass as they are, also the -1
  // that `DceUseItem` may carry in `msgType`.
  const operation = (request as Fields)[entry.by] ?? 0;
  // For `DceMailOpt`, 1 asks, 4 tells, and 2 is in no list and acts. Acting is the careful
  // default: an operation that nobody listed is held back until its answer has come, and is not
  // asked again after a new login.
  const kind = entry.asks?.includes(operation) ? "asks" : entry.tells?.includes(operation) ? "tells" : "acts";
  return { kind, operation };
}

/** The operation that an answer to this request names; 0 when it names none, as refusals and some others do. */
export function answeredOperation(name: string, answer: object): number {
  // `name` is the request's name, not the answer's, since the table has no entries for answers.
  const entry = kinds[name];
  // The answer is not looked at here, so a field in it that happens to be called `type` cannot be
  // mistaken for an operation.
  if (typeof entry === "string") return 0;
  const operation = (answer as Fields)[entry.by] ?? 0;
  // Turns the answer's number into the request's where the two differ: for
  // `DceNewplayerSevendayOpt` an answer with 3 becomes `NewplayerSevenday.Claim`. Numbers without
  // an echo, and entries without `echoes`, keep what the answer said. `readRequest` does not
  // translate, so the values in `echoes` have to be numbers that requests use.
  return entry.echoes?.[operation] ?? operation;
}
