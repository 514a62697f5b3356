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
  /** Numbered currencies, such as 1 vitality, 2 experience, 3 decree. */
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

/** The currencies of type `Currency` by their ids; 2 is the experience. */
export const currencies: Record<number, Exclude<keyof PlayerCurrency, "gold"> | undefined> = {
  1: "vitality",
  3: "decree",
  4: "friendship",
  5: "refine_point",
  6: "arena_point",
  7: "guild_point",
  8: "action_power",
  9: "incanter_exp",
  10: "incanter_remould",
  11: "champtionships_point",
  12: "deviltower_point",
};
