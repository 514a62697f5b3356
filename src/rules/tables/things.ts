/**
 * Rows of the tables about what a player can own. A screen that reads a further column adds it:
 * `declare module "#rules/tables/things" { interface ItemRow { … } }`
 */

export interface DropTypeRow {
  Name_l: string;
  Icon: string;
  IconLittle: string;
  quality: number;
  Remarks_l: string;
}

export interface ItemRow {
  id: number;
  Name_l: string;
  Quality: number;
  IconBig: string;
  IconSmall: string;
  IconSmallBest: string;
  Remark_l: string;
  /** What using the item does. */
  Type: number;
  /** The effect's number: exp, seconds, a gift … */
  RandomID: number;
  Rank: number;
  shop_id: number;
  Subfield: number;
  Aims?: string[];
}

/** A row of `gift_data` or `drop_data`: one thing of a gift. */
export interface GiftRow {
  id: number;
  GiftID: number;
  Type: number;
  Item: number;
  Count: number;
}

export interface DropRow {
  id: number;
  DropID: number;
  Type: number;
  Item: number;
  Count: number;
}

export interface EquipmentRow {
  id: number;
  /** The slot, 1 to 4. */
  Type: number;
  Quality: number;
  Name_l: string;
  /** Name of its pieces. */
  Name_2_l: string;
  icon: string;
  desc_l: string;
  desc_shop_l: string;
  /** Pieces needed to make one; 0 when it can't be made. */
  synthetic: number;
  ResolveReturn: number;
  equipsets: number;
  rate: string;
  basicValue: number;
  upgradeValue: number;
  upgradeType: number;
  additiveType: number[];
  additiveValue: number[];
}

export interface GuardianRow {
  id: number;
  Name_l: string;
  pieceName_l: string;
  Quality: number;
  guardianHeadId: string;
  guardianModelId: string;
  guardianBg: string;
  guardianDescribe_l: string;
  pieceDescribe_l: string;
  BasicValue_1: number;
  BasicValue_2: number;
  BasicValue_3: number;
  Attribute_Growth_1: number[];
  Attribute_Growth_2: number[];
  Attribute_Growth_3: number[];
  targetType: number;
  targetTenType: number;
  BuffType_1: number;
  BuffValue_1: number;
  BuffType_2: number;
  BuffValue_2: number;
  HaloType: number[];
  HaloValue: number[];
  PieceNum: number;
  showNext: string;
  datumModel: string;
  GetWays_1: number;
  GetWays_2: number;
  GetWays_3: number;
  GetWays_4: number;
}

export interface GuildGiftRow {
  name_l: string;
  quality: number;
  icon: string;
  describe_l: string;
  key: number;
  type: number;
  id: number;
  gift: number;
}

export interface DemonSetPieceRow {
  name_l: string;
  resources: string;
  quality: number;
  introduce_l: string;
  id: number;
  chapter: number;
  spirit: number;
  parts: number;
  describe_l: string;
}

export interface ShopRow {
  id: number;
  enable: number;
  shopType: number;
  order: number;
  itemType: number;
  itemId: number;
  itemCount: number;
  costType: number;
  costID: number;
  costValue: number;
  original_price: number;
  countLimit: number;
  typeLimit: number;
  reqLevel: number;
  reqVIPLevel: number;
  towerNumber: number;
  giftId: number;
}

declare module "#protocol/table-head" {
  interface TableRows {
    drop_type: DropTypeRow;
    item: ItemRow;
    gift_data: GiftRow;
    drop_data: DropRow;
    equipment: EquipmentRow;
    guardian_data: GuardianRow;
    guild_gift: GuildGiftRow;
    all_demon_set_debris: DemonSetPieceRow;
    shop_data: ShopRow;
  }
}
