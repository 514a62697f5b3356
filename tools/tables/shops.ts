/*
 * Makes the tables of items, shop goods and summoning prices from their sheets. Rewards written as
 * one cell are split by parseReward and spread over three columns each. The order of the object
 * spreads decides who wins: defaults stand before the sheet's row and give way to it, while the
 * split rewards come after it.
 */
import { parseReward } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { type Source, words } from "./source";

/** A reward over three columns. */
function spread(text: string, columns: [type: string, id: string, count: string]): Row {
  const [type, id, count] = parseReward(text);
  return { [columns[0]]: type, [columns[1]]: id, [columns[2]]: count };
}

/** An item's shop row is the one to buy it at when it runs short. */
function items({ sheet }: Source): Row[] {
  const counters = sheet("shop_data").filter(({ shopType }) => shopType === 1 || shopType === 8);
  // A Map keeps the last entry of a key, so the list is reversed to let the first counter in the
  // sheet win when several sell the same item.
  const counterOf = new Map(counters.map(({ id, thing }) => [parseReward(String(thing))[1], id] as const).reverse());
  return sheet("item").map(
    ({ IconBig, ...row }): Row => ({
      IconBig,
      IconSmall: IconBig,
      IconSmallBest: IconBig,
      Rank: row.id,
      RandomID: 0,
      shop_id: counterOf.get(Number(row.id)) ?? 0,
      ...row,
    }),
  );
}

/** `shopType` of their goods. */
export const ARENA_SHOP = 2;
export const GUILD_SHOP = 3;

/** The goods of a shop, as its sheet names them. */
export const soldAt = ({ sheet }: Source, shop: number): string[] =>
  sheet("shop_data")
    .filter(({ shopType }) => shopType === shop)
    .map(({ thing }) => String(thing).split("*")[0]);

export function shopTables(source: Source): Tables {
  const { sheet } = source;
  const goods = sheet("shop_data").map(
    ({ thing, price, ...row }): Row => ({
      enable: row.shopType === 8 ? 0 : 1,
      order: row.id,
      towerNumber: 0,
      original_price: 0,
      giftId: 0,
      ...row,
      ...spread(String(thing), ["itemType", "itemId", "itemCount"]),
      ...spread(String(price), ["costType", "costID", "costValue"]),
    }),
  );
  const pools = sheet("summon_expend_data").map(({ one, ten, ...row }): Row => {
    const prices = [
      ["once", one],
      ["times", ten],
    ].flatMap(([draw, cell]) =>
      words(cell).map((price, i) => {
        // With two prices in the cell `ten`, the first fills timesConsumeTypeFirst and its like,
        // the second timesConsumeTypeSecond; a single price leaves the second columns out.
        const place = ["First", "Second"][i];
        const column = (part: string) => `${draw}Consume${part}${place}`;
        return spread(price, [column("Type"), column("Id"), column("Number")]);
      }),
    );
    return Object.assign({}, row, ...prices);
  });
  return { item: byId(items(source)), shop_data: byId(goods), summon_expend_data: byId(pools) };
}
