import { CfgHead, type ShopUnit, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { type DropDescriptor, getDropItem } from "./drop";
import { rowsBy } from "./lookup";

/** Something that a shop sells. */
export interface ShopData {
  config: TableRow<"shop_data">;
  dropData: DropDescriptor;
}

export function getShopDataById(id: number): ShopData | undefined {
  const row = Game.ConfigData.getValue(CfgHead.shop_data, id);
  return row && getShopData(row);
}

export function getShopData(config: TableRow<"shop_data">): ShopData {
  return { config, dropData: getDropItem(config.itemType, config.itemId, config.itemCount) };
}

export function getShopDataArrayByShopType(type: number): ShopData[] {
  return rowsBy(CfgHead.shop_data, "shopType", type).map(getShopData);
}

let bought: ShopUnit[] = [];

/** How much the player has bought of each thing, as the shop told last. */
export function setyigouArr(list: ShopUnit[]): void {
  bought = list;
}

export function getyigouArr(): ShopUnit[] {
  return bought;
}
