export enum Summon {
  One = 1,
  Ten = 2,
  Wish = 3,
  Accept = 4,
}

/** Pools with rules of their own. */
export enum Pool {
  Wish = 2,
  Limited = 9,
}
