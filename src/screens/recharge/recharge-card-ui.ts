/*
 * Fills two card views from the `recharge_data` rows with a matching `daycount`, and lets the
 * player buy a card or claim what it brings that day. Names, prices and rewards are set once on
 * load, while `drawState` runs again at each DseRechargeOpt and reads `rechargeData()`. Buying
 * goes through GlobalSystem and claiming through `claim`, whose answer comes back as that same
 * message and so redraws the cards.
 */
import type { Component } from "#engine";
import { skinned } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { RechargeOpt } from "#protocol/requests/recharge";
import { Drop } from "#rules";
import { Game, GlobalSystem, openPanel, send, text } from "#runtime";
import { DropLayout, EffectPlayer, TabPage } from "#uikit";
import { claim, rechargeData } from "./recharge-data";

/** `daycount` of the two cards. */
const MONTH = 30;
const FOR_EVER = 99999;

type CardParts = Component & SkinParts["ui_recharge_day_card"];

/** Two cards that bring something every day. */
export class RechargeCardUI extends skinned(TabPage, "ui_recharge_card") {
  override OnLoad(): void {
    super.OnLoad();
    // Go by the day count and not by the part's name: weekCard holds the card of 30 days,
    // monthCard the one without end.
    this.addCard(this.weekCard, MONTH, "month_card");
    this.addCard(this.monthCard, FOR_EVER, "life_card");
    this.tellSeen();
    this.listen(MsgHead.DseRechargeOpt, ({ res, type }) => {
      // Answers of other types, such as the one to CardsSeen itself, must not send it again, or
      // the two would follow each other without end.
      if (!res && type === RechargeOpt.ClaimCard) this.tellSeen();
    });
  }

  /** The server wants to know it of each new state of the cards. */
  private tellSeen(): void {
    send(MsgHead.DceRechargeOpt, { type: RechargeOpt.CardsSeen });
  }

  private addCard(card: CardParts, days: number, icon: string): void {
    const offer = Game.ConfigData.getTableArray(CfgHead.recharge_data).find(({ daycount }) => daycount === days);
    if (!offer) return;
    const daily = Drop.getGiftDropItem(offer.daygetgiftid ?? 0);
    card.cardIcon.source = `assets/icon/items/${icon}.png`;
    new EffectPlayer(this, card.cardLight, "ui_welfare_card").playLoop("normal");
    card.cardName.text = offer.name_l;
    card.cardNow.text = text("recharge.cardNow", offer.number);
    card.btnBuy.label = text("recharge.RMB") + offer.amount;
    card.rewards.refreshData(daily, DropLayout.StillRow);
    this.drawOn(() => drawState(card, offer), MsgHead.DseRechargeOpt);
    this.onTap(card.cardPicture, () => openPanel("game.ui.alert.CommonPreviewUI", { data: [daily, 0, 1] }));
    this.onTap(card.btnBuy, () => GlobalSystem.recharge(offer.id));
    this.onTap(card.btnClaim, () => claim(RechargeOpt.ClaimCard, days));
  }
}

function drawState(card: CardParts, { daycount }: TableRow<"recharge_data">): void {
  const owned = rechargeData()?.daycardlist.find(({ day }) => day === daycount);
  // An entry with `isget` 0 gives "claim", with 1 "claimed". No entry gives "buy", also while the
  // data hasn't come, so the button has to wait for it.
  card.state = !owned ? "buy" : owned.isget ? "claimed" : "claim";
  // it may be owned already
  card.btnBuy.enabled = !!rechargeData();
  const left = owned ? text("recharge.leftDays") + owned.remainday : text("recharge.aMonth");
  card.leftDays.text = daycount === FOR_EVER ? text("recharge.forEver") : left;
}
