import type { PlayerCurrency } from "#protocol";

/** What an id stands for: rewards, prices and things in the bag are told by drop type, id and count. */
export enum DropType {
  Nothing = -1,
  Item = 1,
  Cash = 2,
  RechargeCash = 3,
  Gold = 4,
  Spirit = 5,
  SpiritPiece = 6,
  Equipment = 7,
  EquipmentPiece = 8,
  Currency = 9,
  Role = 10,
  GuildGift = 11,
  Guardian = 12,
  GuardianPiece = 13,
  HeadFrame = 16,
  Incanter = 17,
  DemonSetPiece = 18,
  HuntMasterBuff = 998,
  /** A spirit by the id of one of its models. */
  SpiritModel = 999,
}

/** The ids of what `DropType.Currency` counts. */
export enum Currency {
  Stamina = 1,
  Experience = 2,
  Decree = 3,
  Friendship = 4,
  RefinePoints = 5,
  ArenaPoints = 6,
  GuildPoints = 7,
  ActionPower = 8,
  IncanterExp = 9,
  IncanterDust = 10,
  ChampionshipPoints = 11,
  TowerPoints = 12,
}

/** Where the player's record keeps them. */
export const currencies: Record<number, Exclude<keyof PlayerCurrency, "gold"> | undefined> = {
  [Currency.Stamina]: "vitality",
  [Currency.Decree]: "decree",
  [Currency.Friendship]: "friendship",
  [Currency.RefinePoints]: "refine_point",
  [Currency.ArenaPoints]: "arena_point",
  [Currency.GuildPoints]: "guild_point",
  [Currency.ActionPower]: "action_power",
  [Currency.IncanterExp]: "incanter_exp",
  [Currency.IncanterDust]: "incanter_remould",
  [Currency.ChampionshipPoints]: "champtionships_point",
  [Currency.TowerPoints]: "deviltower_point",
};
