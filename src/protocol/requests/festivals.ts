export enum Holiday {
  State = 1,
  Claim = 2,
  Buy = 3,
  /** The player looks at the sale or the exchange. */
  Opened = 4,
}

/** The four parts of a holiday, which are its panel's tabs too. */
export enum HolidayPart {
  Recharge = 1,
  Tasks = 2,
  Sale = 3,
  Exchange = 4,
}
