/*
 * Shows the result of the last spin, read from the stored answer, as one large result or as a list
 * for several spins. The opener passes a function as data; the buttons for another go close the
 * dialog and call it with the kind of spin. Nothing is sent from here.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { DragonBones } from "#framework";
import { SlotSpin } from "#protocol/requests/games";
import { text } from "#runtime";
import { CONGRATULATIONS, congratulate, Dialog } from "#uikit";
import { lastAnswer, matchText, prices, type Spun, spinsOf } from "./machine";

const JADE = "assets/icon/currency/icon_gouyu.png";

class SpinRow extends skinned(ItemRenderer<Spun>, "ui_luck_double_getreward_item") {
  override dataChanged(): void {
    const { drops, times } = this.data;
    for (const [i, cell] of [this.item1, this.item2, this.item3].entries()) cell.SetData(drops[i]);
    this.results.text = matchText(times);
  }
}

/** What one spin or ten have brought. Its data spins again. */
@registered("game.ui.activity.LuckyDoubleRewards")
export class LuckyDoubleRewards extends skinned(Dialog, "ui_luck_double_getreward") {
  /**
   * Declared only, so the class makes no field of its own over the inherited one that holds the
   * opener's function.
   */
  declare data: (param: SlotSpin) => void;

  constructor() {
    super();
    this.SetValues({ closeType: 0 });
    this.resGroupArr = DragonBones.getLoadResGroup(CONGRATULATIONS);
  }

  override OnLoad(): void {
    super.OnLoad();
    const answer = lastAnswer();
    const spins = answer ? spinsOf(answer) : [];
    // Without an answer, or with one that holds no spins, there is nothing to show, and the dialog
    // closes before any button is set up.
    if (!answer || !spins.length) {
      this.Release();
      return;
    }
    congratulate(this, this.congratulationGroup);
    for (const button of [this.determine, this.determine10]) this.onTap(button, () => this.Release());
    // Repeats the kind of spin that was just made, as the answer gave it when the dialog opened;
    // again10 asks for ten whatever came before.
    this.onTap(this.again, () => this.spinAgain(answer.param));
    this.onTap(this.again10, () => this.spinAgain(SlotSpin.Ten));
    const { normalcost, luxarycost } = prices();
    if (spins.length > 1) {
      this.state = "ten";
      this.again10.label = text("activity.luckyDoubleDraw", normalcost * spins.length);
      this.slidingGroup.renderer = SpinRow;
      this.slidingGroup.items = spins;
      return;
    }
    this.state = "single";
    const isLuxury = answer.param === SlotSpin.Luxury;
    // Free spins stand for normal ones only: after a luxury spin the button keeps its price even
    // with freetimes above 0.
    const isFree = answer.freetimes > 0 && !isLuxury;
    this.again.icon = isFree ? null : JADE;
    this.again.label = isFree
      ? text("activity.luckyDoubleFree", answer.freetimes, prices().freetime)
      : text("activity.luckyDoubleDraw", isLuxury ? luxarycost : normalcost);
    this.showSpin(spins[0]);
  }

  private spinAgain(param: SlotSpin): void {
    // The function is taken out first, so the call after Release doesn't depend on the field still
    // being set.
    const { data } = this;
    this.Release();
    data(param);
  }

  private showSpin({ drops, times }: Spun): void {
    for (const [i, cell] of [this.item1, this.item2, this.item3].entries()) cell.SetData(drops[i]);
    this.results.text = matchText(times);
    this.crit.visible = times > 1;
    if (times <= 1) return;
    // The picture is chosen by the multiplier: times 6 loads luck_double_bj6.png. It drops from
    // triple size in 100 ms, stays for a second and fades in half a second, so alpha has to be set
    // back to 1 here.
    Object.assign(this.crit, { source: `assets/ui/luck_double/luck_double_bj${times}.png`, alpha: 1 });
    Object.assign(this.crit, { scaleX: 3, scaleY: 3 });
    this.tween(this.crit, { override: true }).to({ scaleX: 1, scaleY: 1 }, 100).wait(1000).to({ alpha: 0 }, 500);
  }
}
