export enum TownPatrol {
  State = 1,
  Roll = 2,
  Guess = 3,
  Dig = 4,
  BuyDie = 5,
  ClaimLaps = 7,
  RollTen = 8,
  ClaimAchievement = 9,
}

/** What waits on a place of the town: rows of `patrol_event`. */
export enum TownEvent {
  None = 0,
  Morra = 1,
  Reward = 2,
  Field = 3,
  OneStep = 4,
  TwoSteps = 5,
  Gift = 6,
  Moles = 7,
}

/** A plot of the field without anything in it, and one with a trap: in place of a drop type. */
export const Plot = { Empty: 0, Trap: -1 };

export enum KillMouse {
  State = 1,
  Start = 2,
  LifeLost = 3,
  End = 4,
}

/** Kinds of `landmice`. */
export enum Mouse {
  Mole = 1,
  GoldenMole = 2,
  Firecracker = 3,
  Box = 4,
  Nothing = 5,
}

/** The ranking of the mole hunters, of `DceRankList`. */
export const MOLE_RANKING = 5;

/** What ten dice at once ask for. */
export const TEN_DICE = { vip: 5, level: 50 };

/** Places around the town. */
export const LAP = 60;
