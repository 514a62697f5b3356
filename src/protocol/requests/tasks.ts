export enum AchievementOpt {
  State = 1,
  Claim = 2,
  ClaimFirstCategory = 3,
  ClaimSecondCategory = 4,
  OpenBox = 6,
  ClaimAllStars = 7,
}

/** Points of the day's tasks that open its boxes, the first of them first. */
export const BOX_POINTS = [30, 60, 100, 150];

export enum DailyMissionOpt {
  State = 1,
  Claim = 2,
  OpenBox = 3,
  ClaimAll = 4,
}

/** How far a chapter of the module guide is. */
export enum GuideChapter {
  Locked = 0,
  Open = 1,
  Done = 2,
}

export enum ModuleGuide {
  State = 1,
  ClaimTask = 2,
  ClaimChapter = 3,
}
