import type { ServerMessage } from "../game/frames";

/** Filled by every operation that succeeds. */
const ALL: readonly number[] = [];

/**
 * What the game server puts into its answers, by the numbers of the operations. Refusals have none of it. Our server must
 * send no more, or the client comes to count on what nobody else sends.
 */
export const filledBy: { [N in ServerMessage]?: Record<string, readonly number[]> } = {
  DseAchievementOpt: { achievementdata: ALL },
  DseAllWelfare: { droplist: [2, 3], freelist: ALL, rechargelist: ALL, rechargenum: ALL, channel: ALL },
  DseBattleSweep: { BattleSettle: ALL },
  DseCollectOpt: { active_id: [2, 3], param: [4], troop_id: [1, 4], reward: [4] },
  DseDailyActivityOpt: { droplist: [8, 9] },
  DseConsumptionGift: { state: ALL, score: ALL, reward: [2] },
  DseDailyMissionOpt: { missiondata: ALL, droplist: [2, 3, 4] },
  DseDayDayEquipment: { rewardlist: ALL, droplist: [2] },
  DseFirstRechargeData: { state: ALL, rechargeid: ALL, droplist: [2] },
  DseFriendOpt: {
    friend_list: [1, 2, 3, 5, 9],
    request_list: [4, 10],
    point_list: [6, 7, 11],
    point_get: [6, 7, 11],
    isPass: [4],
  },
  DseGratefulFeedback: { progress: ALL, hasgetid: ALL, droplist: [2] },
  DseGuildBigEarthChallengeOpt: { tasklist: ALL, reward: [2] },
  DseGuildEarthBossWar: { tasklist: ALL, ranklist: ALL, score: ALL, awardlist: [2] },
  DseHokkaidoFishingOpt: { freetime: ALL, droplist: [2, 3], ranklist: ALL, score: ALL },
  DseIncanterDraw: { awardlist: [2, 3], cost: [3] },
  DseInstituteOpt: { institute: ALL },
  DseKillMouseOpt: { mouseinfo: [2], historyscore: [1, 4], dayscore: [1, 4], times: [1, 2, 4], awardlist: [4] },
  DseLimitSpiritFall: { freetimes: ALL, score: ALL, reward: ALL, lastreward: ALL, luckstarttime: ALL, droplist: [2] },
  DseLuckCat: { cash: ALL, time: ALL, luckcatlist: [1] },
  DseMailOpt: { maillist: [1], newcounts: ALL, drops: [2] },
  DseModuleGuide: { chapter: ALL, tasklist: ALL, droplist: [2, 3] },
  DseMonopolyData: {
    score: ALL,
    freenum: ALL,
    usefreenum: ALL,
    gridlist: [1],
    curstep: [1, 3],
    hasdouble: [1, 3],
    droplist: [1, 3],
    ranklist: [1, 3],
    movelist: [3],
    tasklist: [2, 5],
    rounds: [5],
    cash: [5],
  },
  DseNewDecreeShopOpt: { reward: [1] },
  DsePineconeExchangeOpt: { itemlist: ALL, ticketcount: ALL, droplist: [2] },
  DseOneGetMoreOpt: { getmoney: ALL, summoney: ALL, showed: ALL, reward: [2] },
  DseRebateFund: { rechargeid: ALL, state: ALL, ifshow: ALL, reward: [2] },
  DseRechargeBonusOpt: { bonusinfo: ALL, reward: [2] },
  DseRechargeOpt: { rechargedata: ALL, droplist: [2, 3, 4] },
  DseRechargeReward: { rewardlist: ALL, droplist: [2] },
  DseReforgeEquip: { list: ALL },
  DseReforgeIncanter: { awardlist: ALL },
  DseReforgeSpirit: { list: ALL },
  DseResourcesBack: { data: ALL, awardlist: [2, 3, 4, 5] },
  DseSetRole: { namelist: [1] },
  DseSevenDayGoals: {
    missiondata: [1, 2],
    goalsdata: [1, 3],
    shopdata: [4, 5],
    droplist: [2, 3, 4, 6],
    reddotdaylist: ALL,
    awardgroup: ALL,
    complete: ALL,
    activeness: ALL,
  },
  DseShopOpt: { buylist: ALL, droplist: [2] },
  DseSlotMachine: { score: ALL, freetimes: ALL, droplist: [2], doubletimes: [2], ranklist: ALL },
  DseSingleRecharge: { rewardlist: ALL, droplist: [2] },
  DseSpiritTargetChallenge: { droplist: [2] },
  DseStageAward: { drops: ALL },
  DseStageExplore: { info: ALL, droplist: [2, 3] },
  DseStageFightRewardOpt: { datalist: ALL, droplist: [2] },
  DseStoryRewardOpt: { daynum: ALL, reward: [2, 3] },
  DseSuitExchangeOpt: { exchangelist: ALL, droplist: [2, 3] },
  DseSupplyData: { data: ALL },
  DseEverydayLoginOpt: { day: ALL, droplist: [2] },
  DseTonightTaskOpt: { tasklist: ALL, droplist: [2] },
  DseTimeLimitGiftData: { timegiftid: ALL, endtime: ALL, droplist: [2] },
  DseTownPatrolOpt: {
    guessres: [3],
    optiondroplist: [3, 4, 7, 8],
    movelist: [2, 8],
    patrolinfo: ALL,
    achievementlist: [1, 7, 9],
    awardlist: [1, 7, 9],
  },
};

const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : !!value);

/** The fields of a message that its operation has no right to. */
export function unlisted(name: ServerMessage, message: object): string[] {
  const fields = message as Record<string, unknown>;
  const operation = Number(fields.type || fields.optype || fields.action);
  const isRefusal = !!(fields.res || fields.code);
  return Object.entries(filledBy[name] ?? {})
    .filter(([field, operations]) => {
      const isListed = !isRefusal && (operations === ALL || operations.includes(operation));
      return !isListed && isFilled(fields[field]);
    })
    .map(([field]) => `${name} ${operation}${isRefusal ? " refused" : ""}: ${field}`);
}
