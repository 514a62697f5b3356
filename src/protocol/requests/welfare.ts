export enum DailyActivityOpt {
  State = 1,
  Eat = 2,
  SignIn = 3,
  ClaimLevel = 4,
  Invest = 5,
  ClaimInvestment = 6,
  ClaimFreeGift = 7,
  ClaimRecharge = 8,
  ClaimFund = 9,
  /** The server's own word: the fund has been paid for. */
  FundBought = 10,
  LookAtFund = 11,
}

/** Whether the day is signed in the calendar of the month. */
export enum DaySigned {
  No = 0,
  Once = 1,
  /** Its gift counts twice. */
  Twice = 2,
}

export enum WelfareRefusal {
  MealEaten = 2101,
  NotInvested = 2102,
}

export enum SevenDayGoals {
  State = 1,
  ClaimTask = 2,
  ClaimGoal = 3,
  Buy = 4,
  Offers = 5,
  OpenBox = 6,
}

export enum AnniversarySign {
  State = 1,
  Claim = 2,
  ClaimGrand = 3,
}

export enum NewplayerSevenday {
  State = 1,
  Claim = 2,
}

export enum ResourcesBack {
  List = 1,
  OneForGold = 2,
  OneForCash = 3,
  AllForGold = 4,
  AllForCash = 5,
}

export enum EverydayLogin {
  State = 1,
  Claim = 2,
}

export enum TonightTask {
  State = 1,
  Claim = 2,
}

/** What a publisher rewards. */
export enum PlatActivity {
  Shortcut = 1,
  Subscription = 2,
  RealName = 3,
  Download = 4,
  Share = 5,
}

export enum PlatActivityOpt {
  State = 1,
  Claim = 2,
}

export const INVESTMENT_PRICE = 68;
