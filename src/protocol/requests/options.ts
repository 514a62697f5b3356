// Rows of the tables of settings, which client and server ask for by number.

/** `global_options` */
export enum Option {
  HighestJoinLevel = 1,
  /** Of the line-up's places, one after the other. */
  FirstPlaceLevel = 11,
  SpiritFood = 20,
  AwakenTries = 42,
  LowestJoinLevel = 51,
  AllStarsGift = 52,
  GuildRankingLevel = 57,
  MostUsedAtOnce = 58,
  StaminaBought = 65,
  FirstRechargeGift = 73,
  FullMeter = 102,
  MostReturned = 105,
  ShortcutGift = 109,
  ShareGift = 111,
  ArenaSkipLevel = 126,
  FastExplorationLevel = 128,
}

/** `global_options_array` */
export enum OptionList {
  StaminaPrices = 3,
  /** The stage that opens the elite line, and the number of its scene. */
  EliteGate = 6,
  AwakenGiftPrices = 9,
}

/** `vip_privilege` */
export enum Privilege {
  StaminaPurchases = 4,
  EliteResets = 6,
  DicePurchases = 16,
  OpenAllGifts = 22,
  TwoStarSweep = 23,
  CatSpins = 24,
  RunningExploration = 27,
  FlyingExploration = 28,
}

/** `level_function`: what opens with the player's level. */
export enum Gate {
  OnlineGift = 1,
  Town = 2,
  Guardians = 3,
  GuardianStars = 4,
  Guild = 5,
  GuildDonations = 7,
  GuildShop = 8,
  GuildHelp = 9,
  GuildBoard = 10,
  GuildManagement = 11,
  Institute = 12,
  GuildMap = 13,
  Grounds = 16,
  AwakenRoad = 17,
  Arena = 18,
  Tower = 19,
  QuickExploration = 24,
  Refinement = 25,
  Recycling = 27,
  Challenges = 33,
  Incanters = 35,
  WorldBoss = 37,
  Breakthroughs = 38,
  Events = 53,
  ThreeBeasts = 57,
  Exploration = 61,
  EliteStages = 62,
  Friends = 63,
  Championship = 64,
}
