export enum ChampionshipOpt {
  /** The whole state, with the news. */
  State = 1,
  Refresh = 2,
  Challenge = 3,
  Stars = 4,
  Steps = 5,
  ClaimStep = 6,
}

/** A season lasts so long. */
export const SEASON_DAYS = 25;

export enum ChampionshipRefusal {
  /** The group is ahead of the season. */
  Waiting = 6621,
  DayOver = 6622,
  SeasonOver = 6623,
  Beaten = 6624,
}
