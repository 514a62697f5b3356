export enum Summon {
  One = 1,
  Ten = 2,
  Wish = 3,
  Accept = 4,
}
