/*
 * Draws the advance tab: what the next step brings, what it costs, and the spirit's head before
 * and after. `refreshData` tells the first advance, shown by its talents if they or the quality
 * change, from later steps, shown by stars and a property bonus. `refreshItemDataGroup` fills in
 * the price and the two heads. `raisesSpirit` is exported so that the success panel makes the same
 * choice.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { type SpiritData, Spirits } from "#rules";
import { SpiritsUtils } from "#uikit";
import { StepPart } from "./step-part";

/** Whether the first advance brings a higher quality or better talents. A few spirits have the best of both already. */
export function raisesSpirit({ data, config }: SpiritData): boolean {
  // Compares the states before and after the first advance, whatever the spirit's own state is, so
  // the result still holds once it has advanced. Qualities 4 and 5 give true even when the talents
  // are equal.
  const [talent, nextTalent] = config.talentDescArray;
  const [quality, nextQuality] = [0, 1].map((upgraded) => Spirits.getSpiritQualityByUpgraded(data.tid, upgraded));
  return talent !== nextTalent || quality !== nextQuality;
}

/** The advance: a higher quality and better talents, then further steps. */
@registered("game.ui.spiritsSystem.SpiritAdvancePart")
export class SpiritAdvancePart extends skinned(StepPart, "ui_spirits_advance") {
  protected override readonly action = SpiritDevelop.Advance;

  override refreshData(spirit: SpiritData): void {
    super.refreshData(spirit);
    const { tid, breakthrough, upgraded } = spirit.data;
    const { advanceAttNum, advanceDefNum, advanceHpNum, advanceSpdNum } = Spirits.getSpiritProperties(spirit);
    this.showNext(advanceAttNum, advanceDefNum, advanceHpNum, advanceSpdNum);

    const isFirst = upgraded === 0;
    const raises = isFirst && raisesSpirit(spirit);
    this.talentGroup.visible = this.fastGroup.visible = raises;
    this.bigstarGroup.visible = !isFirst;
    this.upgradedPropertyComp.visible = !raises;
    if (!isFirst) this.showBigStars(spirit);
    // One of the two is filled, in step with the group made visible above. A first advance that
    // raises nothing shows the bonus for breakthrough 0.
    if (raises) SpiritsUtils.refreshAdvanceTalent(spirit, this);
    else SpiritsUtils.refreshUpProperty(this.upgradedPropertyComp, tid, isFirst ? 0 : breakthrough, 1, false);
  }

  protected override refreshItemDataGroup(spirit: SpiritData): void {
    const hasNext = Spirits.isUpgraded(spirit);
    this.showPrice(spirit, hasNext, Spirits.satisfyTheConditionUpgraded(spirit));
    this.advancedGroup.visible = !hasNext;
    this.spirits_telent_label.visible = hasNext && spirit.data.upgraded > 0;
    if (!hasNext) return;
    const { data, config } = spirit;
    const ground = (quality: number) => `assets/icon/spirit/spirits_lineup_headbg_${quality}.png`;
    const head = `assets/spirits/circle/circle_${config.model.SpiritsHeadSculp}.png`;
    // Both heads use the same picture; the ground behind them tells the qualities apart.
    this.spiritshead1.source = this.spiritshead2.source = head;
    this.spiritsqlt1.source = ground(config.curQuality);
    this.spiritsqlt2.source = ground(Spirits.getSpiritQualityByUpgraded(data.tid, data.upgraded + 1));
  }
}
