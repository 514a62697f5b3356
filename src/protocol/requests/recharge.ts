export enum FirstRecharge {
  State = 1,
  Claim = 2,
}

export enum RechargeOpt {
  State = 1,
  ClaimCard = 2,
  ClaimSpecial = 3,
  /** The cards were shown. */
  CardsSeen = 5,
}

/** `type` of a row of `recharge_data`. */
export enum RechargeKind {
  RechargeCash = 2,
  Card = 3,
  Special = 5,
  Cash = 6,
}

/** The special of the day that costs nothing. */
export const FREE_SPECIAL = 1;

/** Rows of `recharge_data` that belong to other features. */
export enum Offer {
  HuntMaster = 5001,
  Fund = 9001,
  StoryGift = 10001,
}
