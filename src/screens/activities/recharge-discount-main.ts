/*
 * Shows one pack at a time and sells its steps in order. Loading asks the server for the list;
 * each accepted answer redraws the current page from the stored game data, and arrows and swipes
 * go through the same page turn. The count of bought steps doubles as the index of the next step
 * in the table's parallel price, worth and gift arrays. Buying sends only the pack's id, after the
 * player has agreed to the price and the step is found unchanged.
 */
import { Ease, ItemRenderer, registered, skinned, type TouchEvent, UIEvent } from "#engine";
import { DAY, Dates } from "#framework";
import { CfgHead, type DseRechargeBonusOpt, MsgHead, type RechargeBonusItem, type TableRow } from "#protocol";
import { RechargeBonus } from "#protocol/requests/events";
import { Drop } from "#rules";
import { Game, Purse, refused, send, text } from "#runtime";
import { countDown, Dot, DotKind, DropItemIcon, fillCells, TabPage, toggle } from "#uikit";
import { paysIn } from "../questions";

interface Step {
  /**
   * Counts from zero; the texts add one.
   */
  place: number;
  state: "coming" | "next" | "bought";
  price: number;
  worth: number;
  gift: number;
}

const UNLIMITED = -1;
const SWIPE = 70;
/** Where the host stands in the skin. */
const HOST_Y = -6;

/** Packs whose steps are bought one after the other, a pack a page. */
@registered("game.ui.activity.RechargeDiscountMain")
export class RechargeDiscountMain extends skinned(TabPage, "ui_recharge_discount") {
  /**
   * Index into the list of packs, not a pack id; -1 while no pack is shown.
   */
  private pack = -1;
  private isLooking = false;
  /**
   * Ids of packs already reported as seen, so that a redraw doesn't report them again before the
   * next load.
   */
  private readonly seen = new Set<number>();

  override OnLoad(): void {
    super.OnLoad();
    // Set here again and not only in the initialiser, so that a repeated load treats its first
    // page as a new one and plays its entrance.
    this.pack = -1;
    this.whole.visible = this.noPacks.visible = false;
    this.seen.clear();
    // The list of steps is parked one height of this group further down, and the clip cuts off
    // what lies outside.
    this.maskGroup.clip = { x: 0, y: 0, width: this.maskGroup.width, height: this.maskGroup.height };
    this.scene.clip = { x: 0, y: 0, width: this.scene.width, height: this.scene.height };
    // With a duration of zero the list starts out hidden instead of sliding away on opening.
    this.lookAtAll(false, 0);
    this.shine.play();
    this.onTap(this.buyBtn, this.buy);
    this.onTap(this.leftBtn, () => this.turnTo(this.pack - 1));
    this.onTap(this.rightBtn, () => this.turnTo(this.pack + 1));
    this.onTap(this.btnLook, () => this.lookAtAll(!this.isLooking));
    this.onTap(this.bgImg, () => this.lookAtAll(false));
    this.listRows(this.steps, StepMark);
    this.listRows(this.reviewList, StepRow);
    this.turnBySwipe();
    this.listen(MsgHead.DseRechargeBonusOpt, this.answered);
    this.drawArrows();
    send(MsgHead.DceRechargeBonusOpt, { type: RechargeBonus.List });
  }

  private get packs(): readonly RechargeBonusItem[] {
    return Game.GameData.getValue(MsgHead.DseRechargeBonusOpt)?.bonusinfo?.bonuslist ?? [];
  }

  private answered({ res, type }: DseRechargeBonusOpt): void {
    // A refusal returns before anything is drawn, so the page keeps its pack and its button.
    if (refused(res, MsgHead.DseRechargeBonusOpt, type)) return;
    this.noPacks.visible = !this.packs.length;
    if (!this.packs.length) {
      this.whole.visible = false;
      this.pack = -1;
    }
    // Keeps the page if it still exists. From -1 with three packs this gives 0; from 2 with one
    // pack left it also gives 0. With no packs it gives -1, which finds no item, so only the
    // arrows are redrawn.
    this.turnTo(Math.min(Math.max(0, this.pack), this.packs.length - 1));
  }

  private turnBySwipe(): void {
    let from = 0;
    this.listenTo(this.bgImg, UIEvent.TouchBegin, ({ localX }: TouchEvent) => {
      from = localX;
    });
    this.listenTo(this.bgImg, UIEvent.TouchEnd, ({ localX }: TouchEvent) => {
      // A finger going from 200 to 129 has moved 71, and the sign of 200 - 129 is 1, so the next
      // pack comes. At the ends the page turn itself ignores a place without a pack.
      if (!this.isLooking && Math.abs(localX - from) > SWIPE) this.turnTo(this.pack + Math.sign(from - localX));
    });
  }

  /**
   * A place outside the list, or a pack without a table row, leaves the page as it is. Callers can
   * therefore pass the current place plus or minus one unchecked. Turning to the place already
   * shown redraws it but neither closes the list of steps nor replays the entrance.
   */
  private turnTo(place: number): void {
    const item = this.packs[place];
    const row = item && Game.ConfigData.getValue(CfgHead.recharge_discount_group, item.bonusid);
    if (row) {
      // Must be compared before the field is overwritten in the next line.
      const isOther = place !== this.pack;
      this.pack = place;
      this.whole.visible = true;
      if (isOther) this.lookAtAll(false);
      this.dots.items = this.packs;
      this.dots.selectedIndex = place;
      this.draw(item, row);
      // Comes after drawing, since it fades in the gift cells that drawing has just created.
      if (isOther) this.moveIn();
    }
    this.drawArrows();
  }

  private drawArrows(): void {
    this.leftBtn.visible = this.pack > 0;
    this.rightBtn.visible = this.pack < this.packs.length - 1;
  }

  private draw(item: RechargeBonusItem, row: TableRow<"recharge_discount_group">): void {
    const steps = stepsOf(item, row);
    // Undefined once all is bought: with two steps and a count of 2, the last step stays on show,
    // the button disappears and the closing text takes its place.
    const next = steps[item.buypos];
    const shown = next ?? steps[steps.length - 1];
    this.titleBgImg.source = `assets/icon/recharge_discount/${row.pictureBg}.jpg`;
    this.titleNameImg.source = `assets/icon/recharge_discount/${row.nameBg}.png`;
    this.host.source = `assets/spirits/half/half_${row.host}.png`;
    this.steps.items = steps;
    this.reviewList.items = steps;
    this.reviewScroller.scrollV = 0;
    this.stepTxt.text = text("activity.packStep", shown.place + 1, steps.length);
    this.moneyNumberTxt.text = text("activity.packWorth", shown.worth);
    this.buyBtn.label = String(shown.price);
    this.buyBtn.visible = !!next;
    this.doneTxt.text = next ? "" : text("activity.packDone");
    // The cells are built anew on each draw, so the old ones are destroyed after being detached,
    // not just dropped.
    for (const cell of this.dropDataGroup.removeChildren()) cell.destroy();
    for (const drop of Drop.getGiftPorp(shown.gift)) {
      const cell = this.dropDataGroup.addChild(new DropItemIcon());
      cell.data = drop;
    }
    this.drawTime(item, row);
    this.tellSeen(item.bonusid, row.redpot);
  }

  private drawTime({ nextresettime }: RechargeBonusItem, { limitBuy }: TableRow<"recharge_discount_group">): void {
    // Only packs with a limit of -1 get a countdown; the others show the picture for a limited
    // purchase and return early.
    const resets = limitBuy === UNLIMITED;
    toggle(this.limitOneImg, !resets);
    this.leftTime.visible = resets;
    if (!resets) return;
    const write = (left: number) => text("activity.packReset", left >= DAY ? Dates.Format2(left) : Dates.Format1(left));
    // When the time is up the list is requested again, and its answer redraws the page with the
    // new reset time.
    countDown(this.leftTimeTxt, Number(nextresettime), () => this.askAgain(), write);
  }

  private askAgain(): void {
    send(MsgHead.DceRechargeBonusOpt, { type: RechargeBonus.List });
  }

  private tellSeen(bonusid: number, mark: number): void {
    const { news } = Dot.GetDotState(DotKind.Activity, mark);
    this.newImg.visible = news;
    // The mark follows the red dot alone, while the report goes out once per pack and load.
    if (!news || this.seen.has(bonusid)) return;
    this.seen.add(bonusid);
    send(MsgHead.DceRechargeBonusOpt, { type: RechargeBonus.Seen, bonusid });
  }

  private moveIn(): void {
    this.titleNameImg.alpha = 0;
    this.tween(this.titleNameImg).to({ alpha: 1 }, 250);
    // Starts 46 lower, at 40, and rises to -6.
    this.host.y = HOST_Y + 46;
    this.tween(this.host).to({ y: HOST_Y }, 360, Ease.quadOut);
    for (const part of [this.countGroup, this.buyBtn, this.btnLook]) {
      part.alpha = 0;
      this.tween(part).wait(400).to({ alpha: 1 }, 80);
    }
    for (const [place, cell] of this.dropDataGroup.children.entries()) {
      cell.alpha = 0;
      // Cells follow one another by 100 ms: the third waits 360 ms and is fully visible at 560 ms.
      this.tween(cell)
        .wait(100 * place + 160)
        .to({ alpha: 1 }, 200);
    }
  }

  private lookAtAll(isLooking: boolean, ms = 200): void {
    this.isLooking = isLooking;
    // While hidden the list must not take touches; the same flag also blocks swiping while it is
    // open.
    this.look.touchChildren = isLooking;
    this.tween(this.look).to({ y: isLooking ? 0 : this.maskGroup.height, alpha: isLooking ? 1 : 0 }, ms, Ease.quadOut);
  }

  private async buy(): Promise<void> {
    // Both values are taken before the question, because an answer from the server may change the
    // list while the player decides.
    const { bonusid, buypos } = this.packs[this.pack];
    const price = Game.ConfigData.getValue(CfgHead.recharge_discount_group, bonusid)?.buyNumber[buypos];
    // Past the last step there is no price, for instance index 2 of [6, 30], and nothing is asked.
    if (price === undefined) return;
    if (!(await paysIn(this, price, text("common.useRechargecash", price), Purse.RechargeCash))) return;
    // by then it may be another step, at another price
    if (this.packs.find((item) => item.bonusid === bonusid)?.buypos !== buypos) return;
    send(MsgHead.DceRechargeBonusOpt, { type: RechargeBonus.Buy, bonusid });
  }
}

/**
 * With prices [6, 30] and one step bought, the first becomes "bought" and the second "next"; with
 * none bought they are "next" and "coming".
 */
const stepsOf = ({ buypos }: RechargeBonusItem, row: TableRow<"recharge_discount_group">) =>
  row.buyNumber.map(
    (price, place): Step => ({
      place,
      state: place < buypos ? "bought" : place === buypos ? "next" : "coming",
      price,
      worth: row.returnNum[place],
      gift: row.giftId[place],
    }),
  );

class StepMark extends skinned(ItemRenderer<Step>, "pack_step") {
  override dataChanged(): void {
    const { place, state, price } = this.data;
    this.state = state;
    this.stepName.text = String(place + 1);
    this.stepPrice.text = state === "bought" ? text("common.purchased") : String(price);
  }
}

/**
 * A line in the full list of steps; unlike the short mark it also shows the worth and fills three
 * gift cells.
 */
class StepRow extends skinned(ItemRenderer<Step>, "ui_recharge_discount_look") {
  override dataChanged(): void {
    const { place, state, price, worth, gift } = this.data;
    this.state = state;
    this.stepName.text = String(place + 1);
    this.moneyNumberTxt.text = text("activity.packWorth", worth);
    this.moneyNumber.text = state === "bought" ? text("common.purchased") : String(price);
    fillCells([this.gift0, this.gift1, this.gift2], Drop.getGiftPorp(gift));
  }
}
