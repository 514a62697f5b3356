/*
 * Looks the spirit up once on load, from the data the panel was opened with, and fills the name,
 * stars, badges and both views from that one record. If no spirit is found, the panel releases
 * itself before anything is drawn. After that only the choose control matters: its change event
 * runs switchView, which shows one view and hides the other.
 */
import { type Group, registered, UIEvent } from "#engine";
import { skinned } from "#framework";
import { type SpiritData, Spirits } from "#rules";
import { Game } from "#runtime";
import { FullPanel, SpiritsUtils } from "#uikit";
import { placeFigure } from "./figure";

/** How much larger the figure is than on the other screens. */
const LARGER = 0.3;

/** One spirit on the whole screen, as a picture or as a living figure. */
@registered("game.ui.spiritsSystem.SpiritEnlargeMain")
export class SpiritEnlargeMain extends skinned(FullPanel, "ui_spirits_enlarge") {
  declare data: [tid: number, source: Spirits.SpiritSource];
  curSpirit: SpiritData | undefined;

  constructor() {
    super();
    this.isSubPanel = true;
  }

  protected override get layer(): Group {
    return Game.Layer.AlertUilayout;
  }

  override OnLoad(): void {
    super.OnLoad();
    // Accepts a bare tid as well as a pair. With no data at all, Number(undefined) gives NaN,
    // which is falsy, so the first team spirit is taken instead.
    const [tid, source] = [this.data].flat().map(Number);
    const first = Spirits.getTeamSpiritArray()[0]?.data.tid;
    const spirit = tid
      ? Spirits.getSpiritDataBySource(tid, source)
      : Spirits.getSpiritDataBySource(first, Spirits.SpiritSource.Newcomer);
    this.curSpirit = spirit;
    if (!spirit) {
      this.Release();
      return;
    }
    const { data, config } = spirit;
    SpiritsUtils.refreshBreakthroughStar2(this, data.breakthrough, data.upgraded);
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality, 25);
    this.spirits_evaluateImg.source = config.evaluateImg;
    this.charactersImg.source = config.jobCharactersImg;
    this.awakeIcon.visible = data.awakened > 0;
    this.spiritImg.source = config.spiritImg ?? config.halfLengthPhotoImg;

    const figure = placeFigure(this, this.spiritsGroup, spirit);
    figure.scaleX = figure.scaleY = config.spiritScale + LARGER;
    this.onTap(this.spiritImg, () => SpiritsUtils.playSpiritVoice(spirit));
    this.choose.selected = false;
    this.listenTo(this.choose, UIEvent.Change, this.switchView);
    // Run once by hand, so that exactly one view is visible before the first change event.
    this.switchView();
  }

  private switchView(): void {
    this.spiritImg.visible = !this.choose.selected;
    this.spiritsGroup.visible = this.choose.selected;
  }
}
