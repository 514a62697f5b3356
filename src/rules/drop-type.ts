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
