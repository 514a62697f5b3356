export enum SpiritFall {
  State = 1,
  Draw = 2,
  /** The next gift for points. */
  Claim = 3,
}

/** `param` of a draw. */
export enum FallDraw {
  One = 1,
  Ten = 2,
}

export enum LuckyCat {
  State = 1,
  Spin = 2,
}

export enum Fishing {
  State = 1,
  Cast = 2,
  CastTen = 3,
}

export enum DiceBoard {
  State = 1,
  ClaimTask = 2,
  Throw = 3,
  Choose = 4,
  Tasks = 5,
}

/** What a square of the dice board holds. */
export enum Square {
  Empty = 0,
  Reward = 1,
  Treasure = 2,
  Double = 3,
  Gift = 4,
  OneStep = 5,
  TwoSteps = 6,
}

export enum PineconeExchange {
  State = 1,
  Buy = 2,
}

export enum SlotMachine {
  State = 1,
  Spin = 2,
}

/** How many times two of a kind are given, three of them, and three of the best. */
export const SLOT_TIMES = { two: 2, three: 6, jackpot: 30 } as const;

/** `param` of a spin. */
export enum SlotSpin {
  Normal = 1,
  Luxury = 2,
  Ten = 3,
}

export enum GameRefusal {
  /** No more spins of the lucky cat at this VIP level. */
  NoSpinsLeft = 5201,
}

/** Of the dice board. */
export const SQUARES = 30;
