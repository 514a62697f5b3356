/*
 * Shows what a spirit gains now, what its next step would bring and what that costs, and sends the
 * request for the step on a tap. refreshData writes the current gains first and then calls
 * refreshItemDataGroup, which a subclass supplies along with the action to send. Changes to items
 * or user info run only that second half again. showPrice and showNext set the same arrows and
 * labels, so whichever runs last decides what is seen.
 */
import { type Image, type Label, type Node, withPieces } from "#engine";
import { Component, skinned } from "#framework";
import { type DseChangeSpiritSkin, MsgHead } from "#protocol";
import type { SpiritDevelop } from "#protocol/requests/spirits";
import { type DropDescriptor, Prop, type SpiritData, Spirits, User } from "#rules";
import { openPanel, text } from "#runtime";
import { SpiritsManager } from "#uikit";
import { countRuns } from "./count-runs";
import { GrowthPart } from "./growth-part";

const STARS = 5;

/** Something that a step costs, and how much of it is there. */
class CostCell extends skinned(Component, "growth_cost") {
  show(cost: DropDescriptor): void {
    // The cell gets a count of 0, and the real amount goes through countRuns into countTxt.
    this.cell.SetData({ ...cost, count: 0 });
    this.countTxt.runs = countRuns(cost.count, cost.data);
    this.replaced.visible = false;
  }
}

/** What breakthroughs and the advance have in common: the gains of each level, the price, and who may take the step. */
export abstract class StepPart extends withPieces(GrowthPart, "growth_gains", "growth_step") {
  protected abstract readonly action: SpiritDevelop;

  override init(): void {
    super.init();
    this.onTap(this.breakthroughBtn, this.takeStep);
    this.onTap(this.piecegetBtn, () => {
      openPanel("game.ui.spiritsSystem.GetSpiritDebrisMain", { data: this.curSpirit?.data.tid });
    });
    // A message can come while no spirit is set; then there is nothing to recount.
    const recount = () => this.curSpirit && this.refreshItemDataGroup(this.curSpirit);
    this.listen(MsgHead.DseItemChange, recount);
    this.listen(MsgHead.DseUserInfo, recount);
    this.listen(MsgHead.DseChangeSpiritSkin, this.skinChanged);
  }

  private takeStep(): void {
    const { tid } = this.curSpirit?.data ?? {};
    if (tid) SpiritsManager.SendDceSpiritDevelop(tid, this.action);
  }

  private skinChanged({ code, tid }: DseChangeSpiritSkin): void {
    // Any code but 0 gives no spirit, so the old look stays.
    const spirit = code === 0 ? Spirits.getSpiritDataByTid(tid) : undefined;
    if (spirit) this.showNewLook(spirit);
  }

  override refreshData(spirit: SpiritData): void {
    super.refreshData(spirit);
    const gains = Spirits.getSpiritProperties(spirit);
    // A gain without a value reads as 0. The first three carry a plus and speed does not, a format
    // that showNext has to match.
    this.spirits_property_affTxt.text = `+${gains.rateAttNum ?? 0}`;
    this.spirits_property_defTxt.text = `+${gains.rateDefNum ?? 0}`;
    this.spirits_property_hpTxt.text = `+${gains.rateHpNum ?? 0}`;
    this.spirits_property_spdTxt.text = String(gains.speedNum ?? 0);
    this.refreshItemDataGroup(spirit);
  }

  /** What the step brings, where it changes something. */
  protected showNext(attack = 0, defence = 0, health = 0, speed = 0): void {
    const rows: [Label, Image, Label, string][] = [
      [this.spirits_property_affTxt, this.atkarrow, this.addAffTxt, `+${attack}`],
      [this.spirits_property_defTxt, this.defarrow, this.addDefTxt, `+${defence}`],
      [this.spirits_property_hpTxt, this.hparrow, this.addHpTxt, `+${health}`],
      [this.spirits_property_spdTxt, this.hparrow0, this.addSpdTxt, String(speed)],
    ];
    // The comparison is between texts, so the current labels must be filled before this. With
    // "+12" now and "+12" next, the arrow and the new value are hidden.
    for (const [nowTxt, arrow, nextTxt, next] of rows) {
      nextTxt.text = next;
      arrow.visible = nextTxt.visible = next !== nowTxt.text;
    }
  }

  /** One big star for each breakthrough. */
  protected showBigStars({ data }: SpiritData): void {
    for (let i = 0; i < STARS; i++) {
      const star = this.getPart(`bigstar_${i}`);
      if (star) star.visible = i < data.breakthrough;
    }
  }

  /** The price and the way on, as long as there is one. */
  protected abstract refreshItemDataGroup(spirit: SpiritData): void;

  protected showPrice(spirit: SpiritData, hasNext: boolean, canPay: boolean): void {
    // Each call builds new cells, and a recount can come often, so the old ones are destroyed and
    // not just taken out.
    for (const old of this.itemsGroup.removeChildren()) old.destroy();
    for (const cost of Prop.getSpiritBreakthroughPropArray(spirit)) {
      this.itemsGroup.addChild(new CostCell()).show(cost);
    }
    const { breakRate, data } = spirit.config;
    // Without a break rate the needed level is 0, and the level limit doesn't hold the step back.
    const needLevel = breakRate ? Spirits.getBreakRateNeedLevel(breakRate.NeedLevel, data.Grade) : 0;
    const isTooEarly = User.User().info.level < needLevel;
    this.breaklimits.text = needLevel + text("spirit.openLevel");
    this.breaklimits.visible = isTooEarly;
    this.costGroup.visible = hasNext;
    this.breakthroughBtn.visible = this.redpoint.visible = canPay;
    // Says that something is short only when the level is high enough, so it doesn't appear
    // together with the level limit.
    this.shortTxt.visible = !canPay && !isTooEarly;
    const next: Node[] = [this.addAffTxt, this.addDefTxt, this.addHpTxt, this.addSpdTxt];
    const arrows: Node[] = [this.atkarrow, this.defarrow, this.hparrow, this.hparrow0];
    for (const part of [...next, ...arrows]) part.visible = hasNext;
  }
}
