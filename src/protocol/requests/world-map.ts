export enum EarthOpt {
  Attack = 1,
  SpeedUp = 2,
  Recall = 3,
  MoveBuilding = 4,
  Leave = 5,
  ShareBoss = 6,
}

export enum EarthRefusal {
  LeftGuild = 1905,
}
