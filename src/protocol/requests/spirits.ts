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

export enum SpiritTarget {
  State = 1,
  Claim = 2,
}

/** What a task of a goal looks at. */
export enum TargetCondition {
  Level = 1,
  Breakthrough = 2,
  Star = 3,
  Quality = 4,
}
