export enum SpiritDevelop {
  Reform = 1,
  Breakthrough = 2,
  Advance = 3,
  ReformAtOnce = 5,
  ReformDone = 6,
  Star = 7,
  StarWithReplacements = 8,
  Fate = 9,
}
