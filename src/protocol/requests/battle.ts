export enum BattleReview {
  Begin = 1,
  GoOn = 2,
  SwitchAuto = 5,
  Skip = 6,
}

export enum BattleRefusal {
  Over = 104,
}
