export { EventGroup } from "../../generated/tables";

/** Every event has these two. */
export enum EventOpt {
  State = 1,
  Claim = 2,
}

export enum RebateFund {
  State = 1,
  Claim = 2,
  /** The player looked at the offer. */
  Seen = 3,
}

export enum GrowUpOpt {
  State = 1,
  Claim = 2,
  /** The player has been to the questionnaire. */
  Answered = 3,
}

export enum AllWelfare {
  State = 1,
  ClaimFree = 2,
  /** The second gift of a tier, for those who recharged themselves. */
  ClaimRecharge = 3,
}

export enum RechargeBonus {
  List = 1,
  Buy = 2,
  /** The pack's page was shown. */
  Seen = 3,
}

export enum OneGetMore {
  State = 1,
  Claim = 2,
  /** The player looked at the offer. */
  Seen = 3,
}

export enum TimedGift {
  State = 1,
  Buy = 2,
}

export enum SuitExchange {
  List = 1,
  BuyGift = 2,
  Exchange = 3,
}

export enum SpiritContract {
  State = 1,
  Claim = 2,
  Sign = 3,
  Receive = 4,
  /** The tasks are shown. */
  Refresh = 5,
}
