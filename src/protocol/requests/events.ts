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
