/*
 * Draws one offer of the holiday's sale or of its token exchange. In both, `data` pairs the
 * server's `unit`, whose `param` counts what has been used, with the table's `row`, which holds
 * limits and prices. What is left is the limit minus that count. Taps are bound by the panel that
 * lists the rows.
 */
import { ItemRenderer, skinned } from "#engine";
import { CfgHead, type IntegrationUnit, type TableRow } from "#protocol";
import { Drop, DropType } from "#rules";
import { Game, text } from "#runtime";
import { fillCells, toggle } from "#uikit";

/** In a table's limit: there is none, or another one goes. */
const NONE = -1;

export interface Sale {
  unit: IntegrationUnit;
  row: TableRow<"integration_sale">;
}

export class SaleRow extends skinned(ItemRenderer<Sale>, "ui_integration_item3") {
  override dataChanged(): void {
    const { unit, row } = this.data;
    // Without a total limit the daily one counts: `everytimes` 3 with 1 used shows 2/3. A total of
    // 1 with 1 used is sold out.
    const isDaily = row.totaltimes === NONE;
    const most = isDaily ? row.everytimes : row.totaltimes;
    this.state = unit.param >= most ? "soldout" : "up";
    this.sum.text = text(`activity.chujiehuodongshengyu${isDaily ? 2 : 1}`, most - unit.param, most);
    fillCells([this.reward0, this.reward1, this.reward2], Drop.getGiftDropItem(row.salegoods));
    this.buygroup.label = String(row.costdiamonds);
    const isForAll = row.viplevel === NONE;
    this.tagText.text = isForAll ? text("activity.holidayDiscount", row.discount) : text("recharge.VIP") + row.viplevel;
    this.tagImage.source = `assets/common/tag_${isForAll ? "coral" : "purple"}.png`;
  }
}

export interface Exchange {
  unit: IntegrationUnit;
  row: TableRow<"integration_exchange">;
}

export class ExchangeRow extends skinned(ItemRenderer<Exchange>, "ui_integration_item4") {
  override dataChanged(): void {
    const { unit, row } = this.data;
    // Without a limit this is negative, such as -1 - 7 = -8. Only an exact 0 switches the button
    // off, so unlimited exchanges stay open.
    const left = row.countlimit - unit.param;
    this.Today.text = row.countlimit === NONE ? "" : text("activity.chujiehuodongshengyu", left, row.countlimit);
    this.reward0.SetData(Drop.getDropItem(row.exchangeitem, row.itemid, row.scale));
    const prices = pricesOf(row);
    fillCells([this.reward1, this.reward2], prices);
    toggle(this.plus, prices.length > 1);
    this.buy.enabled = left !== 0;
  }
}

/**
 * Leaves out a token with count 0 or without a table row. Counts of 3 and 4 give two prices and a
 * plus sign between them, 0 and 4 just one.
 */
function pricesOf(row: TableRow<"integration_exchange">) {
  const tokens = [
    { id: row.activityitem1, count: row.activityitemcounts1 },
    { id: row.activityitem2, count: row.activityitemcounts2 },
  ];
  return tokens.flatMap(({ id, count }) => {
    const token = count > 0 && Game.ConfigData.getValue(CfgHead.integration_activityitem, id);
    return token ? [Drop.getDropItem(DropType.Item, token.type, count)] : [];
  });
}
