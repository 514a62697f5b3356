export enum GuildDonate {
  State = 1,
  Donate = 2,
}

/** What a rank allows: numbers in the column `permissions` of `guild_permissions`. */
export enum GuildRight {
  Grades = 1,
  Expel = 2,
  Applications = 3,
  Notice = 4,
  Badge = 5,
  Rules = 6,
  Dismiss = 8,
  Declaration = 9,
  Mail = 10,
  Name = 11,
  Land = 13,
}

/** Which view wants to know; the answer comes with the same number. News that nobody asked for have 0 to 2. */
export enum GuildWay {
  Left = 3,
  Members = 4,
  Info = 5,
}

export enum GuildListType {
  Join = 1,
  Ranking = 2,
}

export enum GuildGift {
  List = 1,
  Open = 2,
  Delete = 3,
  /** Clears away what is opened or expired. */
  Tidy = 4,
  OpenAll = 5,
}

export enum GuildBoard {
  Read = 1,
  Write = 2,
}

export enum GuildHelp {
  List = 1,
  Ask = 2,
  HelpOne = 3,
  HelpAll = 4,
}

export enum GuildEdit {
  Declaration = 1,
  Notice = 2,
  Badge = 3,
  Name = 4,
}

export enum GuildRefusal {
  LeaderStays = 1911,
  NotAllowed = 1000029,
  NameMissing = 1000030,
  NameTaken = 1909,
  NoSuchGuild = 1000040,
  Full = 1904,
  AlreadySettled = 1906,
  LeaderIsHere = 1907,
  Gone = 1908,
}

/** Any guild that takes the player. */
export const ANY_GUILD = "0";

/** The highest rank. */
export const LEADER = 1;

/** In cash. */
export const FOUNDING_PRICE = 200;
/** Words cost nothing. */
export const EDIT_PRICES: Readonly<Record<GuildEdit, number>> = {
  [GuildEdit.Declaration]: 0,
  [GuildEdit.Notice]: 0,
  [GuildEdit.Badge]: 50,
  [GuildEdit.Name]: 100,
};

export const LONGEST_GUILD_NAME = 8;
/** Of a note on the board. */
export const LONGEST_NOTE = 60;

/** So many members help with one research. */
export const MOST_HELPERS = 10;

/** A leader who stays away for so long can be replaced. */
export const PATIENCE_DAYS = 7;

/** From here on all gifts open at once, whatever the VIP level. */
export const OPEN_ALL_LEVEL = 60;

/** The kinds of donations. */
export enum Donation {
  Money = 1,
  Material = 2,
}
