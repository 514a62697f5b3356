export enum SetRole {
  RandomNames = 1,
  Name = 2,
  Head = 3,
  Suit = 4,
  MainSpirit = 5,
  Frame = 6,
}

export enum PlayerRefusal {
  FrameWorn = 2006,
  UnfitWords = 1000031,
  NoSpaces = 1000036,
  NameMissing = 1000042,
  NameTaken = 1000055,
}
