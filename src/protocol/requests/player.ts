export enum SetRole {
  RandomNames = 1,
  Name = 2,
  Head = 3,
  Suit = 4,
  MainSpirit = 5,
  Frame = 6,
}

/** In cash, from the second time on. */
export const RENAME_PRICE = 100;
export const LONGEST_NAME = 12;

export enum PlayerRefusal {
  FrameWorn = 2006,
  UnfitWords = 1000031,
  NoSpaces = 1000036,
  NameMissing = 1000042,
  NameTaken = 1000055,
}
