/*
 * Turns a type and an id from tables or server messages into what the screen shows: name, colour,
 * icon, frame and description. getDropItem asks lookOf, which takes a currency's look if the type
 * has an icon of its own and otherwise the entry for the type in looks. Gift, drop and server
 * lists are mapped through it one by one. getDropIcon is a separate, lighter path with its own
 * rules and cache, so its picture may differ from the descriptor's. Lists read through dropsIn are
 * also remembered as looked at.
 */
import { Console } from "#framework";
import { CfgHead, type MDropList, type TableRow } from "#protocol";
import { Game, text } from "#runtime";
import type { BagEntry } from "./bag";
import { DropType } from "./drop-type";
import { getIncanterConfig } from "./incanters/config";
import { rowBy, rowsBy } from "./lookup";
import { getPropNameColor, getSpiritNameColor } from "./quality-color";
import { getSpiritConfigData, type SpiritConfig, squareHead } from "./spirits/config";

export { cacheDataDictionary } from "./bag";
export { DropType } from "./drop-type";

/** How a reward, a price or a thing that somebody has is shown. */
export interface DropDescriptor {
  /**
   * Decides which table the id belongs to; the same id means different things under different
   * types.
   */
  type: number;
  id: number;
  count: number;
  name?: string;
  nameColor?: number;
  icon?: string;
  /** From 1, the lowest, to 6. */
  quality?: number;
  /** The frame around the icon and the picture behind it. */
  qualityUrl?: string;
  /**
   * Stays undefined for spirit models, which show no picture behind the head.
   */
  iconBgUrl?: string;
  desc?: string;
  desc_shop?: string;
  /** The row or record that it was made from. */
  // biome-ignore lint/suspicious/noExplicitAny: each type has a record of its own
  param?: any;
  /** Animation over the icon. */
  effect?: string;
  /** For whoever shows it. */
  // biome-ignore lint/suspicious/noExplicitAny: as above
  data?: any;
}

/**
 * The part that depends on type and id alone. getDropItem adds the count, and data is left to the
 * caller.
 */
type Look = Omit<DropDescriptor, "type" | "id" | "count" | "data">;

// by type and id; tables don't change while the game runs
const _dropCahceDatas = new Map<string, DropDescriptor>();
/**
 * The key includes the size, since one thing can have a different picture for each size.
 */
const _dropIconCache = new Map<string, string>();
/**
 * Holds the lists themselves, not copies, which is why getGiftDropItem returns them as readonly.
 */
const _giftCahceDrops = new Map<number, DropDescriptor[]>();

/** The descriptor of so much of a thing; the caller may change it. */
export function getDropItem(type: number, id: number, count = 0, useCache = true): DropDescriptor {
  const key = `${type}_${id}`;
  const cached = useCache && _dropCahceDatas.get(key);
  // Gives out a copy with the count of this call; the cached count is that of whoever asked first.
  // The copy is shallow, so param is still shared.
  if (cached) return { ...cached, count: count || 0 };
  // A look of undefined spreads to nothing, which leaves just type, id and count. A null or NaN
  // count becomes 0.
  const descriptor = { type, id, count: count || 0, ...lookOf(type, id) };
  // Stores a copy because the caller may change the returned object. Bare descriptors are stored
  // as well, so an unknown type or item is logged on the first cached call and not again.
  if (useCache) _dropCahceDatas.set(key, { ...descriptor });
  return descriptor;
}

function lookOf(type: number, id: number): Look | undefined {
  const { ConfigData } = Game;
  // a type with an icon of its own looks the same whatever the id
  const currency = ConfigData.getValue(CfgHead.drop_type, type);
  // An empty Icon counts as none. With "g" in row 4, type 4 looks the same for id 0 and id 7; row
  // 3 without an icon goes on to looks.
  if (currency?.Icon) return currencyLook(currency);
  // The cast hides that the number may be outside DropType, hence the check that follows.
  const look = looks[type as DropType];
  if (!look) Console.error(`掉落未知类型，类型ID：${type}`);
  return look?.(id);
}

/**
 * The Record type demands an entry for each DropType, so a new type does not compile until it has
 * a look. An entry returns undefined when its row is absent.
 */
const looks: Record<DropType, (id: number) => Look | undefined> = {
  [DropType.Nothing]: () => undefined,

  [DropType.Item](id) {
    const item = Game.ConfigData.getValue(CfgHead.item, id);
    if (!item) {
      Console.error("[Drop]", `Connot find item id = ${id}`);
      return undefined;
    }
    const icon = `assets/icon/items/${item.IconBig}.png`;
    return { name: item.Name_l, icon, ...framed(item.Quality), desc: item.Remark_l, param: item };
  },

  [DropType.Cash]: cashLook,
  [DropType.RechargeCash]: cashLook,
  [DropType.Gold]: cashLook,

  // The icon is the head in the spirit's config, and param is that whole config rather than a
  // table row.
  [DropType.Spirit](id) {
    const config = getSpiritConfigData(id);
    return config.data && { ...spiritLook(config), icon: config.headIcon };
  },

  // The head is found in steps: piece 7 has iconId 7, spirit 7 names model 70, and that model has
  // the head. If the spirit or its model is absent, just the icon is undefined and the rest still
  // shows.
  [DropType.SpiritPiece](id) {
    const { ConfigData } = Game;
    const piece = ConfigData.getValue(CfgHead.spirits_piece_data, id);
    if (!piece) return undefined;
    const spirit = ConfigData.getValue(CfgHead.spirits_data, piece.iconId);
    const model = spirit && ConfigData.getValue(CfgHead.spirits_model, spirit.SpiritsModelId);
    return {
      name: piece.name_l,
      icon: model && squareHead(model),
      ...framed(piece.Quality, getSpiritNameColor),
      desc: piece.desc_l,
      param: piece,
    };
  },

  [DropType.Equipment](id) {
    const row = Game.ConfigData.getValue(CfgHead.equipment, id);
    return row && { ...equipmentLook(row), name: row.Name_l, desc_shop: row.desc_shop_l };
  },

  // Pieces use the row of the whole equipment and differ in name; they carry no shop description.
  [DropType.EquipmentPiece](id) {
    const row = Game.ConfigData.getValue(CfgHead.equipment, id);
    return row && { ...equipmentLook(row), name: row.Name_2_l };
  },

  [DropType.Currency](id) {
    const row = Game.ConfigData.getValue(CfgHead.drop_type, currencyRow(id));
    return row && currencyLook(row);
  },

  // Roles have a fixed quality of 5, and a translated prefix goes before their bonus text.
  [DropType.Role](id) {
    const row = Game.ConfigData.getValue(CfgHead.lead_person_data, id);
    return (
      row && {
        name: row.suitName_l,
        icon: `assets/icon/suit_half/${row.suiticon}.png`,
        ...framed(5),
        desc: text("user.userRoleDseLable") + row.showLabel_l,
        param: row,
        effect: "ui_effect_itemframe",
      }
    );
  },

  [DropType.GuildGift](id) {
    const row = Game.ConfigData.getValue(CfgHead.guild_gift, id);
    // Built before the row is checked; without a row the path is dropped along with the rest.
    const icon = `assets/icon/items/${row?.icon}.png`;
    return row && { name: row.name_l, icon, ...framed(row.quality), desc: row.describe_l, param: row };
  },

  [DropType.Guardian](id) {
    const row = Game.ConfigData.getValue(CfgHead.guardian_data, id);
    const icon = `assets/icon/guardian/${row?.guardianHeadId}.png`;
    return row && { name: row.Name_l, icon, ...framed(row.Quality), desc: row.guardianDescribe_l };
  },

  [DropType.GuardianPiece](id) {
    const row = Game.ConfigData.getValue(CfgHead.guardian_data, id);
    const icon = `assets/icon/guardian/${row?.guardianHeadId}.png`;
    return row && { name: row.pieceName_l, icon, ...framed(row.Quality), desc: row.pieceDescribe_l, param: row };
  },

  // The picture is the frame itself, from the folder of frames, and the row names its animation.
  [DropType.HeadFrame](id) {
    const row = Game.ConfigData.getValue(CfgHead.picture_frame, id);
    const icon = `assets/frames/${row?.resources}.png`;
    return (
      row && { name: row.name_l, icon, ...framed(row.quality), desc: row.describe_l, param: row, effect: row.effects }
    );
  },

  // Name and quality are the incanter's own, icon and description those of its suit. The param
  // holds both configs.
  [DropType.Incanter](id) {
    const incanter = getIncanterConfig(id);
    const { config, suitConfig } = incanter;
    return (
      config && {
        name: config.name_l,
        icon: `assets/icon/incanter/${suitConfig?.icon}.png`,
        ...framed(config.quality),
        desc: suitConfig?.showLabel_l,
        param: incanter,
      }
    );
  },

  [DropType.DemonSetPiece](id) {
    const row = Game.ConfigData.getValue(CfgHead.all_demon_set_debris, id);
    const icon = `assets/icon/currency/${row?.resources}.png`;
    return row && { name: row.name_l, icon, ...framed(row.quality), desc: row.introduce_l, param: row };
  },

  // Looks the same for any id and has no name or quality, so the frame is given directly instead
  // of through framed.
  [DropType.HuntMasterBuff]: () => ({
    icon: "assets/icon/items/item_hunt_master_buff.png",
    qualityUrl: "assets/frames/item_frame_5.png",
  }),

  // Here the id is that of a model, not of a spirit. Name and quality come from the spirit it
  // belongs to, the head from the model itself. The undefined iconBgUrl must come after the spread
  // to remove the one from framed.
  [DropType.SpiritModel](id) {
    const model = rowBy(CfgHead.spirits_model, "id", id);
    if (!model) return undefined;
    const config = getSpiritConfigData(model.SpiritsID);
    return config.data && { ...spiritLook(config), icon: squareHead(model), iconBgUrl: undefined };
  },
};

/**
 * The quality goes into the paths as it is, without a limit: 4 gives item_frame_4 and item_4.
 * Spirits pass their own colour function.
 */
function framed(quality: number, colorOf = getPropNameColor) {
  return {
    nameColor: colorOf(quality),
    quality,
    qualityUrl: `assets/frames/item_frame_${quality}.png`,
    iconBgUrl: `assets/frames/item_${quality}.png`,
  };
}

function currencyLook(row: TableRow<"drop_type">): Look {
  const icon = `assets/icon/currency/${row.Icon}.png`;
  return { name: row.Name_l, icon, ...framed(row.quality), desc: row.Remarks_l };
}

/**
 * The id is the row's key as it stands, so type 3 with id 905 reads row 905. The name colour is
 * overwritten with undefined after the spread.
 */
function cashLook(id: number): Look | undefined {
  const row = Game.ConfigData.getValue(CfgHead.drop_type, id);
  return row && { ...currencyLook(row), nameColor: undefined, param: row };
}

/**
 * Reads config.data without a check, so callers have to test it first.
 */
function spiritLook(config: SpiritConfig): Look {
  const { Name_l, Remak_l } = config.data;
  return { name: Name_l, ...framed(config.curQuality, getSpiritNameColor), desc: Remak_l, param: config };
}

/**
 * Leaves the name out, because whole equipment and its pieces take it from different columns.
 */
function equipmentLook(row: TableRow<"equipment">): Look {
  return { icon: equipmentIcon(row), ...framed(row.Quality), desc: row.desc_l, param: row };
}

const equipmentIcon = (row: TableRow<"equipment">) => `assets/icon/equip/${row.icon}.png`;

/** Row 905 for currency 5. */
const currencyRow = (id: number) => `9${String(id).padStart(2, "0")}`;

/** The icon of a price or of a small slot: size 1 is the smallest, 2 the next. An empty text if there is none. */
export function getDropIcon(type: number, id: number, size = 1): string {
  if (!type) return "";
  const key = `${type}_${id}_${size}`;
  // An empty text is falsy, so an icon that was not found is searched for again on each call.
  const icon = _dropIconCache.get(key) || findIcon(type, id, size);
  _dropIconCache.set(key, icon);
  return icon;
}

function findIcon(type: number, id: number, size: number): string {
  const { ConfigData } = Game;
  // With id 0 this is falsy, and the row of the type itself is read instead of a numbered one.
  const isCurrency = type === DropType.Currency && id;
  const currency = ConfigData.getValue(CfgHead.drop_type, isCurrency ? currencyRow(id) : type);
  // Stricter than the check in lookOf: an Icon of one character is passed over here. The
  // conversion to text also copes with null and with numbers.
  if (currency && String(currency.Icon ?? "").length > 1) {
    return `assets/icon/currency/${size === 1 ? currency.IconLittle : currency.Icon}.png`;
  }
  switch (type) {
    case DropType.Item: {
      const item = ConfigData.getValue(CfgHead.item, id);
      // Size 1 picks the first name and size 2 the second. Any other size gives undefined, as an
      // absent column may, and then IconBig is used.
      const name = item && [item.IconSmallBest, item.IconSmall][size - 1];
      return item ? `assets/icon/items/${name ?? item.IconBig}.png` : "";
    }
    case DropType.Spirit:
      return getSpiritConfigData(id).headIcon ?? "";
    case DropType.SpiritPiece: {
      const piece = ConfigData.getValue(CfgHead.spirits_piece_data, id);
      // Takes the model whose key is the piece's own id, without the way through iconId and the
      // spirit that the full descriptor goes.
      const model = piece && ConfigData.getValue(CfgHead.spirits_model, piece.id);
      return model ? squareHead(model) : "";
    }
    case DropType.Equipment:
    case DropType.EquipmentPiece: {
      const row = ConfigData.getValue(CfgHead.equipment, id);
      return row ? equipmentIcon(row) : "";
    }
    default:
      return "";
  }
}

export function getItem(id: number, count: number): Omit<BagEntry, "type">;
export function getItem(id: number, count: number, type: number): BagEntry;
export function getItem(id: number, count: number, type?: number) {
  // Leaves the type key out altogether instead of setting it to undefined.
  return type === undefined ? { id, count } : { id, count, type };
}

/** What a gift holds, as a new list. */
export function getGiftPorp(giftId: number): DropDescriptor[] {
  return rowsBy(CfgHead.gift_data, "GiftID", giftId).map(({ Type, Item, Count }) => getDropItem(Type, Item, Count));
}

/** The same in one list that everybody shares: copy what you change. */
export function getGiftDropItem(giftId: number): readonly DropDescriptor[] {
  let drops = _giftCahceDrops.get(giftId);
  // An empty list is truthy, so a gift without rows is cached too.
  if (!drops) {
    drops = getGiftPorp(giftId);
    _giftCahceDrops.set(giftId, drops);
  }
  return drops;
}

export function getDropDataByDropId(dropId: number): DropDescriptor[] {
  return rowsBy(CfgHead.drop_data, "DropID", dropId).map(({ Type, Item, Count }) => getDropItem(Type, Item, Count));
}

/**
 * Weak, so remembering a list does not keep it in memory. Lists are known by identity; a copy
 * counts as not looked at.
 */
const looked = new WeakSet<MDropList>();

/** What is in a list. Whoever looks at that of an answer has to show it. */
export function dropsIn(list: MDropList | null | undefined): MDropList["drops"] {
  // Marks the list even if it has no drops; null and undefined are not marked.
  if (list) looked.add(list);
  return list?.drops ?? [];
}

export const isLookedAt = (list: MDropList): boolean => looked.has(list);

/** What the server gives or has given. */
export function getDropDataList(list: MDropList | null | undefined): DropDescriptor[] {
  // Bypasses the cache both ways, building each descriptor afresh. Reading the list here also
  // marks it as looked at.
  return dropsIn(list).map(({ type, index, amount }) => getDropItem(type, index, amount, false));
}

/** Whether the things of that type are pieces of a spirit or of equipment. */
export function isFragment(type: number): boolean {
  return type === DropType.SpiritPiece || type === DropType.EquipmentPiece;
}
