export enum SetRole {
  RandomNames = 1,
  Name = 2,
  Head = 3,
  Suit = 4,
  MainSpirit = 5,
  Frame = 6,
}

/** The values of the player that travel alone, by the `type` of `DseUserSingleData`. */
export enum SingleValue {
  LastStage = 1,
  /** Whether discount packs were seen. */
  DiscountSeen = 2,
  /** "1" while what was missed can be made good. */
  MissedRewards = 3,
  MostActionPower = 6,
  PatrolDice = 8,
  /** Seconds until one more comes. */
  PatrolDieTime = 9,
  /** When other beasts come to the guilds' map. */
  NextMapChange = 10,
  MapReminder = 11,
  /** "1" once the lesson of the guilds' map is over. */
  MapLesson = 12,
}

/** In cash, from the second time on. */
export const RENAME_PRICE = 100;
export const LONGEST_NAME = 12;

export enum PlayerRefusal {
  FrameWorn = 2006,
  UnfitWords = 1000031,
  NoSpaces = 1000036,
  NameMissing = 1000042,
  NameTaken = 1000055,
}
