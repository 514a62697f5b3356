export enum EquipmentRefusal {
  NothingToWear = 901,
  LevelCap = 903,
  RefiningFailed = 904,
  HighestRefinement = 905,
  NothingToEnhance = 911,
}

export const HIGHEST_REFINEMENT = 15;
