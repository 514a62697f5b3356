/** The steps of a fight, in requests and answers. */
export enum BattleOpt {
  Start = 1,
  Next = 2,
  Auto = 5,
  Skip = 6,
  /** In an answer: the player may time a fury skill now. */
  FuryDue = 101,
}

export enum BattleRefusal {
  Over = 104,
}
