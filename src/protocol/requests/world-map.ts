export enum EarthOpt {
  Attack = 1,
  SpeedUp = 2,
  Recall = 3,
  MoveBuilding = 4,
  Leave = 5,
  ShareBoss = 6,
}

/** The `type` of what disappears from the map. */
export enum EarthThing {
  Hall = 1,
  Boss = 2,
}

export enum EarthRefusal {
  LeftGuild = 1905,
}

/** `recordtype` of an attack. */
export enum HuntRecord {
  Felled = 0,
  Struck = 1,
  /** The beast was no longer there. */
  Gone = 2,
}

/** The `type` of `DceGuildBigEarthChallengeOpt`. */
export enum HuntMission {
  List = 1,
  Claim = 2,
}

/** The `type` of `DceGuildEarthBossWar`. */
export enum HuntingTimeOpt {
  State = 1,
  Claim = 2,
}

/** Exchanges everything at once. */
export const ALL_TROPHIES = -1;
