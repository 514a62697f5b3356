/**
 * Only `State` asks; lighting and both claims count as acting.
 */
export enum MonsterManualOpt {
  State = 1,
  Light = 2,
  ClaimSpirit = 3,
  ClaimChapter = 4,
}
