/** Why a request was refused: rows of `err_code` that any feature may answer with. A feature's own stand in its file. */
export enum Refusal {
  Failed = 1,
  Invalid = 2,
  NotOpen = 3,
  ConditionMissing = 4,
  NotOwned = 5,
  NoStamina = 6,
  NoCash = 7,
  NoGold = 8,
  LevelTooLow = 9,
  NoneLeftToday = 10,
  VipTooLow = 11,
  Busy = 13,
  UnknownPlayer = 14,
  TooSoon = 15,
  AlreadyTaken = 16,
  ActivityOver = 21,
  NoPurchasesLeft = 23,
  NoFightsLeft = 602,
  StageLocked = 1000003,
  NotInGuild = 1000032,
}

/** What the client tells by itself, before it asks or after it has heard: further rows of `err_code`. */
export enum Notice {
  /** Takes the level. */
  SlotOpensAtLevel = 207,
  /** Takes the stage. */
  StageFirst = 1000001,
  /** Takes the level, and what opens. */
  OpensAtLevel = 1000004,
  CannotAttack = 1000005,
  Dressed = 1000009,
  Undressed = 1000013,
  EnhancingCap = 1000014,
  TooLittleDecree = 1000017,
  Bought = 1000023,
  NobodyToReplace = 1000024,
  TooManyAtOnce = 1000033,
  NoSpiritFree = 1000034,
  NoEquipmentFree = 1000035,
  NoSuchPlace = 1000037,
  /** Takes the stage of the normal road. */
  NormalStageFirst = 1000041,
  NoArenaTicket = 1000043,
  /** Only a stage that was won can be swept. */
  WalkFirst = 1000048,
  NotBegunYet = 1000050,
  TooDear = 1000051,
  NoMoreToBuy = 1000052,
  /** Takes the level. */
  PlaceOpensAtLevel = 1000054,
}

/** How far a task is, in most messages. */
export enum TaskState {
  Running = 0,
  Done = 1,
  Claimed = 2,
}

/** How far a gift is, in the messages that count from 1. */
export enum GiftState {
  Coming = 1,
  Waiting = 2,
  Taken = 3,
}
