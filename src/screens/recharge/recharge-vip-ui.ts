/*
 * Shows one VIP level at a time: its privileges as lines of text, and up to two gifts from the
 * shop table. `level` is the page being looked at, not the player's own level; `turnTo` sets it
 * and draws everything that depends on it. Buying sends a DceShopOpt, and the answer stores the
 * bought list in Shop before the gifts are drawn again. The reward is shown by a listener outside
 * the class, which works without the page being open.
 */
import { type Component, skinned } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Strings } from "#framework";
import { CfgHead, type DseShopOpt, MsgHead, type TableRow } from "#protocol";
import { ShopOpt } from "#protocol/requests/shop";
import { Drop, Shop, User } from "#rules";
import { floatText, Game, GlobalSystem, onMessage, Purse, refused, send, text } from "#runtime";
import { afterFight, DropLayout, showGained, TabPage } from "#uikit";
import { askEachDay } from "../each-day";
import { askIfRefused } from "../reward-row";

/** `shopType` of the gifts that belong to a VIP level. */
const GIFT = 4;
const DAILY_GIFT = 5;
/** The place of the privilege that the table gives in seconds, and its text in minutes. */
const IN_SECONDS = 6;

type GiftParts = Component & SkinParts["ui_recharge_vip_gift"];

/** What each VIP level allows, and its two gifts. */
export class RechargeVIPUI extends skinned(TabPage, "ui_recharge_item_2") {
  private level = 1;

  override OnLoad(): void {
    super.OnLoad();
    // Level 0 has no page of its own, so such a player begins at 1.
    this.level = Math.max(1, User.User().info.vipLevel);
    this.onTap(this.leftBtn, () => this.turnTo(this.level - 1));
    this.onTap(this.rightBtn, () => this.turnTo(this.level + 1));
    for (const [card, shopType] of [[this.gift, GIFT] as const, [this.dailyGift, DAILY_GIFT] as const]) {
      // The gift is looked up at the tap, so the same handler serves whatever level is shown by
      // then.
      const take = () => this.take(giftOf(shopType, this.level));
      this.onTap(card.btnBuy, take);
      this.onTap(card.btnFree, take);
    }
    this.listen(MsgHead.DseShopOpt, this.answered);
    this.turnTo(this.level);
    askEachDay(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceShopOpt, { type: ShopOpt.List });
  }

  private turnTo(level: number): void {
    this.level = level;
    this.scrollGroup0.scrollV = 0;
    this.vipLabel.text = text("recharge.VIP") + level;
    this.leftBtn.visible = level > 1;
    // The arrow goes when the table has no row for the next level, which keeps `level` inside the
    // table.
    this.rightBtn.visible = !!Game.ConfigData.getValue(CfgHead.vip_level, level + 1);
    this.privileges.text = Game.ConfigData.getTableArray(CfgHead.vip_privilege)
      .flatMap(({ number, display, percentage, describe_l }, place) => {
        // Both arrays are indexed by the VIP level. The test is negated so that a missing entry,
        // for which the comparison is false, drops the line just as 0 does.
        if (!(number[level] > 0 && display[level] > 0)) return [];
        const amount = place === IN_SECONDS ? number[level] / 60 : number[level];
        // A percentage is stored in hundredths: 2500 reads as 25%.
        return [Strings.Format(`· ${describe_l}`, percentage ? `${amount / 100}%` : amount)];
      })
      .join("\n");
    this.drawGifts();
  }

  private drawGifts(): void {
    drawGift(this.gift, giftOf(GIFT, this.level), "recharge.vipGift");
    drawGift(this.dailyGift, giftOf(DAILY_GIFT, this.level), "recharge.vipDaily");
  }

  /**
   * Checks the player's level, then the VIP level, then the cash, and tells only the first thing
   * that is lacking. A gift that costs 0 skips the cash check. The gift is passed in, so turning
   * the page during the wait doesn't change what is bought.
   */
  private async take(gift: TableRow<"shop_data"> | undefined): Promise<void> {
    if (!gift) return;
    const { level, vipLevel } = User.User().info;
    if (level < gift.reqLevel) floatText(text("recharge.level", gift.reqLevel));
    else if (vipLevel < gift.reqVIPLevel) floatText(text("recharge.VIPlevel", gift.reqVIPLevel));
    else if (!gift.costValue || (await GlobalSystem.CostCheck(Purse.Cash, gift.costValue))) {
      send(MsgHead.DceShopOpt, { type: ShopOpt.Buy, shopid: gift.id, count: 1 }, askIfRefused(this, this.ask));
    }
  }

  private answered({ res, type, buylist }: DseShopOpt): void {
    if (refused(res, MsgHead.DseShopOpt, type)) return;
    // Has to come before the drawing, because `drawGift` reads the bought list from Shop.
    Shop.setyigouArr(buylist);
    this.drawGifts();
  }
}

/** What was bought is shown wherever the player is by then. */
onMessage(MsgHead.DseShopOpt, (_id, { res, type, shopid }) => {
  const bought = !res && type === ShopOpt.Buy && Game.ConfigData.getValue(CfgHead.shop_data, shopid);
  // Purchases of other shop types come with the same message and are left alone here.
  if (!bought || ![GIFT, DAILY_GIFT].includes(bought.shopType)) return;
  afterFight(() => showGained([...Drop.getGiftDropItem(bought.giftId)]));
});

/**
 * The first row that fits, or undefined when the level has no such gift; the card is then hidden.
 */
const giftOf = (shopType: number, level: number) =>
  Game.ConfigData.getTableArray(CfgHead.shop_data).find(
    (row) => row.shopType === shopType && row.reqVIPLevel === level,
  );

function drawGift(card: GiftParts, gift: TableRow<"shop_data"> | undefined, name: string): void {
  card.visible = !!gift;
  if (!gift) return;
  const isTaken = Shop.getyigouArr().some(({ shopid, count }) => shopid === gift.id && count > 0);
  // The bought list wins over the price, so a free gift that was taken reads "taken" and not
  // "free".
  card.state = isTaken ? "taken" : gift.costValue ? "buy" : "free";
  card.giftName.text = text(name);
  card.giftValue.text = text("recharge.value", gift.original_price);
  card.btnBuy.label = String(gift.costValue);
  card.btnBuy.icon = Drop.getDropIcon(gift.costType, gift.costID);
  card.rewards.refreshData(Drop.getGiftDropItem(gift.giftId), DropLayout.TightRow);
}
