/** The stages of the day, and those after dark. */
export enum StageLine {
  Normal = 1,
  Elite = 2,
}

export enum StageExplore {
  State = 1,
  Collect = 2,
  Hurry = 3,
  Assign = 4,
}

export enum StageFightRewardOpt {
  List = 1,
  Claim = 2,
  Pushed = 3,
}

export enum StageRefusal {
  NoResetsLeft = 613,
  NotExploring = 3101,
  NothingFound = 3102,
  /** Takes the scene. */
  StoryFirst = 1000002,
  /** Takes the scene. */
  NormalStageFirst = 1000053,
  TooFewStars = 610,
}
