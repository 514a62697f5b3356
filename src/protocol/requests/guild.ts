export enum GuildDonate {
  State = 1,
  Donate = 2,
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
  NameTaken = 1000031,
  NoSuchGuild = 1000040,
}
