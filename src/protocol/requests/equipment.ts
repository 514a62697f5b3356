/** Everything for one place at one tap. */
export enum OnekeyEquipmentOpt {
  Wear = 1,
  Strengthen = 2,
}

export enum EquipmentRefusal {
  NothingToWear = 901,
  LevelCap = 903,
  RefiningFailed = 904,
  HighestRefinement = 905,
  NothingToEnhance = 911,
}

export const HIGHEST_REFINEMENT = 15;
