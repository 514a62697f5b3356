/** The kinds of fights. */
export enum FightType {
  Stage = 1,
  EliteStage = 2,
  Tower = 3,
  Ground = 4,
  Arena = 5,
  AwakenGround = 6,
  Duel = 7,
  GuildMap = 8,
  WorldBoss = 9,
  Awaken = 10,
  Championship = 11,
  Tutorial = 12,
  ThreeBeasts = 13,
}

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
