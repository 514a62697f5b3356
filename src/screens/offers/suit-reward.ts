/*
 * Runs a shop that belongs to an event: goods are exchanged for a material, and the material is
 * sold for the recharge currency. SuitReward keeps the goods from the last accepted answer and
 * redraws them when bag or user change. A tapped row or the material button becomes a Purchase,
 * which SuitRewardBuy turns into a request with an amount. The answer goes to SuitReward, and
 * whether a good is sold out is worked out anew from the server's count, the limit and the bag.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseSuitExchangeOpt, MsgHead, type SuitExchangeData, type TableRow } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { SuitExchange } from "#protocol/requests/events";
import { ActivityRegistry, Bag, Drop, type DropDescriptor, User } from "#rules";
import { confirm, floatError, Game, openPanel, refused, send, text } from "#runtime";
import { amountStepper, CommonTop, Dialog, FullPanel, showGained, TopCommonId } from "#uikit";
import { askEachDay } from "../each-day";
import { endWithEvent } from "../end-with-event";
import { showPeriod } from "../reward-row";

const ITEM = 1;
const RECHARGE_CASH = 3;
const SMALL = 3;

interface Good {
  msg: SuitExchangeData;
  cfg: TableRow<"suit_exchange">;
  item: DropDescriptor;
}

interface Purchase {
  item: DropDescriptor;
  /** What one costs. */
  costItem: DropDescriptor;
  /** How many are left; without it there is no limit. */
  left?: number;
  /**
   * Still without the count, which the dialog adds on confirmation.
   */
  request: { type: SuitExchange; param?: number };
}

/** Clothes and goods for a material, and the material for 月桂玉. */
@registered("game.ui.activity.suitReward.SuitReward")
export class SuitReward extends skinned(FullPanel, "ui_suit_reward") {
  private goods: Good[] = [];

  private get group(): number {
    return ActivityRegistry.getGroupId(this.wantedTab);
  }

  /**
   * Without a group nothing opens and nothing is said; a group whose state isn't 1 gets a message
   * instead of the panel.
   */
  override Load(): void {
    if (!this.group) return;
    if (ActivityRegistry.getActivityData(1, this.group).state === 1) super.Load();
    else floatError(Notice.NotBegunYet);
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, this.group);
    this.shine.play();
    // Goods left from an earlier opening must not be drawn before the new list arrives.
    this.goods = [];
    showPeriod(this, this.actTime, this.group, "｜");
    // The purchase dialog is a panel of its own and would otherwise outlive the shop it was opened
    // from.
    this.own(() => Game.Module.Get(SuitRewardBuy).Release());
    this.btnBuy.visible = this.settings.length > 2;
    if (this.btnBuy.visible) this.sellMaterial();
    this.listRows(this.groupItems, SuitRewardItem, {}, this.choose);
    this.onTap(this.explainBtn, () =>
      confirm({ title: text("activity.suitRewardHelpTitle"), text: text("activity.suitRewardHelpTips") }),
    );
    this.drawOn(this.draw, MsgHead.DseItemChange, MsgHead.DseUserInfo);
    this.listen(MsgHead.DseSuitExchangeOpt, this.answered);
    askEachDay(this, () => send(MsgHead.DceSuitExchangeOpt, { type: SuitExchange.List }));
  }

  /** The price of the material, the kind of goods, and the material. */
  private get settings(): number[] {
    return ActivityRegistry.getActById(this.wantedTab)?.param.map(Number) ?? [];
  }

  /**
   * With the parameters 68, 1, 6 the price is 68, the kind 1 and the thing sold item 6. The kind
   * also picks the title picture.
   */
  private sellMaterial(): void {
    const [price, kind, gift] = this.settings;
    const item = Drop.getDropItem(ITEM, gift);
    this.titlebg.source = `assets/icon/suit_reward/suit_reward${kind}.jpg`;
    this.imgGift.SetData(item);
    this.itemType.source = Drop.getDropIcon(ITEM, this.costItem, SMALL);
    this.btnBuy.label = `${item.name} ${price}月桂玉`;
    const costItem = Drop.getDropItem(RECHARGE_CASH, 0, price);
    this.onTap(this.btnBuy, () => this.ask({ item, costItem, request: { type: SuitExchange.BuyGift } }));
  }

  /**
   * The material is taken from the first row of the event's kind, as the cost of that row; without
   * such a row it is 0. So the goods of one kind are expected to share one material.
   */
  private get costItem(): number {
    const goods = Game.ConfigData.getTableArray(CfgHead.suit_exchange);
    return goods.find(({ type }) => type === this.settings[1])?.costitemid ?? 0;
  }

  /** What is owned already isn't sold, whether the bag's news come before the answer or after it. */
  private draw(): void {
    this.groupItems.items = this.goods;
    this.itemNum.text = String(Bag.getCount(ITEM, this.costItem));
    this.guiyuNum.text = `月桂玉 ${User.User().currency.rechargecash}`;
  }

  private answered({ res, exchangelist, droplist }: DseSuitExchangeOpt): void {
    if (refused(res)) return;
    showGained(droplist);
    this.goods = exchangelist
      .flatMap((msg): Good[] => {
        // A good without a config row is left out, so the code after this can rely on cfg.
        const cfg = Game.ConfigData.getValue(CfgHead.suit_exchange, msg.id);
        return cfg ? [{ msg, cfg, item: Drop.getDropItem(cfg.itemtype, cfg.itemid) }] : [];
      })
      .sort((a, b) => a.cfg.rank - b.cfg.rank);
    this.draw();
  }

  /**
   * A negative limit leaves `left` undefined, which the dialog takes as unlimited. With a limit of
   * 3 and 1 bought, 2 are left.
   */
  private choose(good: Good): void {
    if (isSoldOut(good)) return;
    const { msg, cfg, item } = good;
    this.ask({
      item,
      costItem: Drop.getDropItem(ITEM, cfg.costitemid, cfg.costcount),
      left: cfg.limittimes < 0 ? undefined : cfg.limittimes - msg.count,
      request: { type: SuitExchange.Exchange, param: cfg.id },
    });
  }

  private ask(data: Purchase): void {
    openPanel("game.ui.activity.suitReward.SuitRewardBuy", { data });
  }
}

/**
 * A negative count closes the sale whatever the limit is. Otherwise just a limit of 0 or more can
 * run out, and things in the bag count against it if checkhave is set: limit 3, 1 bought and 2
 * owned leave 0.
 */
function isSoldOut({ msg, cfg }: Good): boolean {
  if (msg.count < 0) return true;
  const owned = cfg.checkhave ? Bag.getCount(cfg.itemtype, cfg.itemid) : 0;
  return cfg.limittimes >= 0 && cfg.limittimes - msg.count - owned <= 0;
}

@registered("game.ui.activity.suitReward.SuitRewardItem")
export class SuitRewardItem extends skinned(ItemRenderer<Good>, "ui_suit_reward_item") {
  override dataChanged(): void {
    const { msg, cfg, item } = this.data;
    this.state = isSoldOut(this.data) ? "soldout" : "up";
    this.itemName.text = item.name ?? "";
    this.limitTxt.text =
      cfg.limittimes < 0 ? "" : text("activity.suitRewardRemainingBuyTimes", Math.max(0, cfg.limittimes - msg.count));
    this.itemComp.SetData(item);
    this.moneyType.source = Drop.getDropIcon(ITEM, cfg.costitemid, SMALL);
    this.moneyNumber.text = String(cfg.costcount);
  }
}

/** How many shall it be? */
@registered("game.ui.activity.suitReward.SuitRewardBuy")
export class SuitRewardBuy extends skinned(Dialog, "ui_suit_reward_buy") {
  declare data: Purchase;
  override OnLoad(): void {
    super.OnLoad();
    const { item, costItem, left, request } = this.data;
    // The type of the cost picks the purse: items are counted in the bag, anything else is paid in
    // recharge cash.
    const purse = costItem.type === ITEM ? Bag.getCount(ITEM, costItem.id) : User.User().currency.rechargecash;
    // 45 at 10 each pay for 4. A cost of 0 is taken out first, since it would mean a division by
    // zero.
    const affordable = costItem.count > 0 ? Math.floor(purse / costItem.count) : Infinity;
    this.itemComp.SetData(item);
    this.itemNameTxt.text = item.name ?? "";
    this.nowGetNumberTxt.text = text("activity.suitRewardHaveCount", Bag.getCount(item.type, item.id));
    this.todayBuyNumberTxt.text = left === undefined ? "" : text("activity.suitRewardRemainingBuyTimes", left);
    this.moneyType.source = costItem.type === ITEM ? Drop.getDropIcon(ITEM, costItem.id, SMALL) : (costItem.icon ?? "");
    // At least 1, so that the price of one can be read even when it can't be paid; the confirm
    // button is disabled in that case.
    const most = Math.max(1, Math.min(affordable, left ?? Infinity));
    // The refusal names the tighter bound: too dear if the purse gives out before the stock,
    // otherwise no more to buy.
    const stepper = amountStepper(
      this,
      () => most,
      () => floatError(affordable < (left ?? Infinity) ? Notice.TooDear : Notice.NoMoreToBuy),
      (amount) => {
        this.moneyNumber.text = String(amount * costItem.count);
      },
    );
    this.btnConfirm.enabled = affordable > 0;
    this.onTap(this.btnConfirm, () => {
      // The amount is read at the tap, not when the dialog opens. The dialog then closes without
      // waiting, as the answer is handled by SuitReward.
      send(MsgHead.DceSuitExchangeOpt, { ...request, count: stepper.amount });
      this.Release();
    });
  }
}
