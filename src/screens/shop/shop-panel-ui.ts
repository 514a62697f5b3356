/*
 * Shows the shops as tabs over one content area and tells how purchases ended. A tab chooses the
 * currency bar and one of two pages: the decree shelf, or a single goods shelf that serves the
 * other shops and is told its `shopType` first. The buying dialogs close as they send an order, so
 * the answers are heard here, where rewards, errors and shortages are shown.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseNewDecreeShopOpt, type DseShopOpt, MsgHead, type TableRow } from "#protocol";
import { DevilTowerOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { DecreeShopOpt, ShopOpt, ShopRefusal } from "#protocol/requests/shop";
import { Drop, DropType, Guild, Shop } from "#rules";
import { floatError, floatText, Game, refused, send, text } from "#runtime";
import { BagManager, CommonTop, FullPanel, TopCommonId } from "#uikit";
import { DecreeShelf } from "./decree-shelf";
import { GoodsShelf } from "./goods-shelf";

/** The third tab has a red dot, with this id. */
const DUE_PLACE = 3;
const DUE = "49";

enum Tab {
  Goods = 1,
  Decree = 2,
  Arena = 3,
  Guild = 4,
  Tower = 5,
  Championship = 6,
}

/** `shopType` of the goods on each tab; the pieces of spirits have a table of their own. */
const shelves: Record<Tab, { shopType: number; bar: TopCommonId }> = {
  [Tab.Goods]: { shopType: 1, bar: TopCommonId.SHOP_NORMAL },
  [Tab.Decree]: { shopType: 0, bar: TopCommonId.SHOP_DECREE },
  [Tab.Arena]: { shopType: 2, bar: TopCommonId.SHOP_ARENA },
  [Tab.Guild]: { shopType: 3, bar: TopCommonId.GuildShop },
  [Tab.Tower]: { shopType: 7, bar: TopCommonId.SHOP_FENGMO },
  [Tab.Championship]: { shopType: 6, bar: TopCommonId.SHOP_JINBIAOSAI },
};

/** Gifts of the VIP levels, which the recharge panel sells. */
const vipGifts = [4, 5];

/** Texts for what is missing, by type and id of the currency. */
const shortages: Record<string, string> = {
  "2_0": "shop.gouyubuzu",
  "9_7": "shop.liaobibuzu",
  "9_6": "shop.yanwubuzu",
};

/** Everything that is sold for the currencies of the game, on one tab for each shop. */
@registered("game.ui.shop.ShopPanelUI")
export class ShopPanelUI extends skinned(FullPanel, "ui_shop") {
  /**
   * Zero means no wish and leads to the goods tab.
   */
  declare wantedTab: Tab | 0;

  readonly goods = new GoodsShelf();
  readonly decree = new DecreeShelf();

  override OnLoad(): void {
    super.OnLoad();
    // Goods of the tower shop are locked by the storey reached, which this answer brings; the
    // goods shelf redraws on it.
    send(MsgHead.DceDevilTowerOpt, { type: DevilTowerOpt.State });
    this.listen(MsgHead.DseShopOpt, this.goodsAnswered);
    this.listen(MsgHead.DseNewDecreeShopOpt, this.piecesAnswered);
    this.own(() => CommonTop.Remove(this.compUserInfo));
    this.listRows(this.tabs, ShopTab, { tab: ({ id }) => this.showTab(id) });
    this.tabs.items = [];
    this.showTab(this.wantedTab || Tab.Goods);
  }

  private showTab(tab: Tab): void {
    const shelf = shelves[tab];
    // Checked before anything changes, so a player without a guild who taps this tab keeps the
    // current one. Only a panel that opens here has no page yet and falls back to the goods.
    if (tab === Tab.Guild && !Guild.isGuild()) {
      floatError(Refusal.NotInGuild);
      if (!this.hasPage) this.showTab(Tab.Goods);
      return;
    }
    this.drawTabs(tab);
    if (!shelf) return;
    CommonTop.Add(this.compUserInfo, shelf.bar);
    // Has to come before showPage, because the shelf reads it when it loads and draws.
    this.goods.shopType = shelf.shopType;
    this.showPage(tab === Tab.Decree ? this.decree : this.goods, this.content);
  }

  private drawTabs(chosen: Tab): void {
    // Copied first, since `sort` works in place and would reorder the config table itself.
    this.tabs.items = [...Game.ConfigData.getTableArray(CfgHead.shop_type)]
      .sort((a, b) => a.shopPosition - b.shopPosition)
      .map((row) => ({ ...row, isChosen: row.id === chosen }));
  }

  private goodsAnswered({ type, res, shopid, count }: DseShopOpt): void {
    // Plain lists are the shelf's business; only answers to purchases go on from here.
    if (type === ShopOpt.List) return;
    const offer = Shop.getShopDataById(shopid)?.config;
    if (!offer) {
      // it doesn't always say of what
      refused(res);
      return;
    }
    if (vipGifts.includes(offer.shopType)) return;
    const { itemType, itemId, itemCount, costType, costID } = offer;
    // Being too dear has a text of its own for the currencies in `shortages`. For another, such as
    // type 4 with id 0, the error is told with the number 40, made by joining the two.
    const shortage = shortages[`${costType}_${costID}`];
    // `count` is the number of orders and `itemCount` what one of them holds: 2 orders of 5 show
    // 10.
    if (!res) BagManager.OpenMultipleRewards([Drop.getDropItem(itemType, itemId, count * itemCount)]);
    else if (res !== ShopRefusal.TooDear) floatError(res);
    else if (shortage) floatText(text(shortage));
    else floatError(res, MsgHead.DseShopOpt, Number(`${costType}${costID}`));
  }

  private piecesAnswered({ type, res, index, count }: DseNewDecreeShopOpt): void {
    // The refusal is tested first, so an error is told for a state request as well as for a
    // purchase.
    if (!refused(res) && type === DecreeShopOpt.Buy) {
      BagManager.OpenMultipleRewards([Drop.getDropItem(DropType.SpiritPiece, index, count)]);
    }
  }
}

/** The tab of one shop. */
class ShopTab extends skinned(ItemRenderer<TableRow<"shop_type"> & { isChosen: boolean }>, "ui_shop_item2") {
  override dataChanged(): void {
    const { shopPicture, shopPosition, name_l, isChosen } = this.data;
    this.tab.icon = `assets/ui/shop/${shopPicture}.png`;
    this.tab.label = name_l;
    this.tab.enabled = !isChosen;
    // Goes by the position in the row of tabs, not by the tab's id.
    this.dot.data = shopPosition === DUE_PLACE ? DUE : "";
  }
}
