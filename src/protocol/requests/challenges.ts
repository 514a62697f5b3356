export enum NewDugeonOpt {
  State = 1,
  ClaimDaily = 2,
  BuyTries = 3,
  ClaimStars = 4,
  BuyStars = 5,
}

/** The practice grounds and the older ladder answer with one message. */
export enum DugeonOpt {
  Grounds = 1,
  Ladder = 2,
  BuyLadderTry = 3,
}

export enum DevilTowerOpt {
  State = 1,
  Reset = 2,
  BuyTry = 3,
  Sweep = 4,
  /** Takes what a sweep has brought so far. */
  Settle = 5,
  FinishSweep = 6,
  ClaimFirst = 7,
}

export enum WorldBossOpt {
  State = 1,
  Inspire = 2,
  Revive = 3,
}

export enum ThreeBossOpt {
  State = 1,
  Ranking = 2,
  BuyTry = 3,
  Tasks = 4,
  Claim = 5,
}

export enum ChallengeRefusal {
  TowerFinished = 1201,
  NothingToSweep = 1202,
  NoResetsLeft = 1207,
  NotPassedYet = 1000003,
  NoTriesToBuy = 1508,
  InspiredEnough = 5405,
  BeastsAsleep = 7102,
  NoBeastFightsLeft = 7104,
  NoBeastFightsToBuy = 7105,
}

/** Red dots on the hub's signs. */
export enum ModeDot {
  Awaken = 303,
  Tower = 304,
  WorldBoss = 305,
  ThreeBosses = 308,
}

export const AWAKEN_TRY_PRICE = 20;

/** So many times over the gift of the day may be taken. */
export const AWAKEN_GIFTS = [1, 2, 5];

/** The three beasts among the opponents follow this number. */
export const BEASTS = 300_000;
