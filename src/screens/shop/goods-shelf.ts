/*
 * Lists the goods of one shop and opens the buying dialog for them. On load the shelf draws what
 * is known already and then asks for the purchases; later answers about the shop or the tower
 * redraw it. Purchase counts live in `Shop`, not in the rows, so tiles and dialog data both read
 * them from there.
 */
import { ItemRenderer, skinned } from "#engine";
import { type DseShopOpt, MsgHead } from "#protocol";
import { ShopOpt } from "#protocol/requests/shop";
import { Drop, Shop, User } from "#rules";
import { Game, openPanel, send, text } from "#runtime";
import { TabPage } from "#uikit";
import { askEachDay } from "../each-day";
import type { ShopBuyData } from "./shop-buy-ui";

type Good = ReturnType<typeof Shop.getShopData>;

const ANY_LEVEL = -1;
/** `shopType` of goods that ask for a storey of the tower. */
const TOWER_SHOP = 7;

/** One shop's goods: first those for everybody, then by the level that they ask for. */
export class GoodsShelf extends skinned(TabPage, "ui_shop_goods") {
  /**
   * Read at each draw, so it has to be set before the shelf is shown; ShopPanelUI does that.
   */
  shopType = 1;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, GoodsTile, { btnBuy: this.buy });
    this.scroller.scrollV = 0;
    this.draw();
    this.listen(MsgHead.DseShopOpt, this.answered);
    this.listen(MsgHead.DseDevilTowerOpt, this.draw);
    askEachDay(this, () => send(MsgHead.DceShopOpt, { type: ShopOpt.List }));
  }

  private answered({ res, buylist }: DseShopOpt): void {
    // A refusal leaves the known counts alone. The new ones must be stored before the redraw,
    // since the tiles read them.
    if (!res) Shop.setyigouArr(buylist);
    this.draw();
  }

  private draw(): void {
    // Goods without a level have -1 and so sort ahead of those that ask for 20.
    this.list.items = Shop.getShopDataArrayByShopType(this.shopType)
      .filter(({ config }) => config.enable === 1)
      .sort(({ config: a }, { config: b }) => a.reqLevel - b.reqLevel || a.order - b.order);
  }

  private buy(good: Good): void {
    const data: ShopBuyData = { ...good, AlreadyBuy: Shop.getyigouArr() };
    openPanel("game.ui.shop.ShopBuyUI", { data });
  }
}

export class GoodsTile extends skinned(ItemRenderer<Good>, "ui_shop_item") {
  override dataChanged(): void {
    const { config, dropData } = this.data;
    const { shopType, countLimit, reqLevel, towerNumber } = config;
    const bought = Shop.getyigouArr().find(({ shopid }) => shopid === config.id)?.count ?? 0;
    // Meaningless when `countLimit` is -1, hence the tests for a limit above 0 below.
    const left = countLimit - bought;
    // who has bought it was high enough
    const isTooHigh =
      !bought &&
      shopType === TOWER_SHOP &&
      towerNumber > (Game.GameData.getValue(MsgHead.DseDevilTowerOpt)?.deviltower?.maxlayer ?? 0);
    // The two exclude each other: sold out needs a purchase, locked needs none. While the tower's
    // state is unknown its highest storey counts as 0, so goods that ask for storey 30 start out
    // locked.
    this.state = countLimit > 0 && left <= 0 ? "soldout" : isTooHigh ? "locked" : "up";
    this.goodsItem.SetData(dropData);
    this.goodsName.text = dropData.name ?? "";
    this.goodsName.color = dropData.nameColor ?? 0;
    this.goodsText.text = dropData.desc_shop ?? dropData.desc ?? "";
    this.goodsLimit.text = countLimit > 0 ? text("shop.everyIdNumber", left) : "";
    this.goodsTag.visible = reqLevel !== ANY_LEVEL;
    this.goods_tagText.text = reqLevel + text("shop.jikegou");
    this.goods_tagImage.source = `assets/common/tag_${reqLevel > User.User().info.level ? "coral" : "indigo"}.png`;
    this.towerText.text = text("shop.towerLimit", towerNumber);
    this.btnBuy.icon = Drop.getDropIcon(config.costType, config.costID);
    this.btnBuy.label = String(config.costValue);
  }
}
