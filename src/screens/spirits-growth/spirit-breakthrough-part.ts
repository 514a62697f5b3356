/*
 * Draws the breakthrough tab: the properties after the next step, its bonus and its price.
 * `refreshData` picks the notice by the spirit's grade, and `refreshItemDataGroup` brings in
 * `decGroup` once no step is left.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { type SpiritData, Spirits } from "#rules";
import { levelGuide, SpiritsUtils } from "#uikit";
import { StepPart } from "./step-part";

/** From this grade on breakthroughs lead to an advance. */
const ADVANCING_GRADE = 3;
const PASSIVE_STEP = 3;

/** Breakthroughs: each makes the levels worth more and brings a bonus. */
@registered("game.ui.spiritsSystem.SpiritBreakthroughPart")
export class SpiritBreakthroughPart extends skinned(StepPart, "ui_spirits_breakthrough") {
  protected override readonly action = SpiritDevelop.Breakthrough;

  override init(): void {
    super.init();
    this.decGroup.touchEnabled = false;
    // Either button also lifts the cover of the level guide, if there is a guide at that moment.
    for (const button of [this.breakthroughBtn, this.piecegetBtn]) {
      this.onTap(button, () => levelGuide()?.setCover(false));
    }
  }

  override refreshData(spirit: SpiritData): void {
    super.refreshData(spirit);
    const { data, config } = spirit;
    const { breakAttNum, breakDefNum, breakHpNum, breakSpeedNum } = Spirits.getSpiritProperties(spirit);
    this.showNext(breakAttNum, breakDefNum, breakHpNum, breakSpeedNum);
    this.showBigStars(spirit);
    const advances = config.data.Grade >= ADVANCING_GRADE;
    const hasNext = Spirits.isBreakthrough(spirit);
    // At most one notice shows. A spirit of grade 4 gets the first as long as a step remains; one
    // of grade 2 gets the second at breakthroughs 0 to 2, and neither from 3 on.
    this.newbuff1.visible = hasNext && advances;
    this.newbuff2.visible = hasNext && !advances && data.breakthrough < PASSIVE_STEP;
    SpiritsUtils.refreshUpProperty(this, data.tid, data.breakthrough, data.upgraded, false);
  }

  protected override refreshItemDataGroup(spirit: SpiritData): void {
    const hasNext = Spirits.isBreakthrough(spirit);
    this.showPrice(spirit, hasNext, Spirits.satisfyTheConditionBreakthrough(spirit));
    this.decGroup.visible = !hasNext;
  }
}
