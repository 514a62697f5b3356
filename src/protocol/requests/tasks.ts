export enum AchievementOpt {
  State = 1,
  Claim = 2,
  ClaimFirstCategory = 3,
  ClaimSecondCategory = 4,
  OpenBox = 6,
  ClaimAllStars = 7,
}

export enum DailyMissionOpt {
  State = 1,
  Claim = 2,
  OpenBox = 3,
  ClaimAll = 4,
}

export enum ModuleGuide {
  State = 1,
  ClaimTask = 2,
  ClaimChapter = 3,
}
