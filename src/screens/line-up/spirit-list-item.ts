/*
 * Fills a row of the chooser from a spirit's data and config. Only the skin's state depends on the
 * place that is being filled; the rest is the same wherever the list is opened for.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { type SpiritData, Spirits } from "#rules";
import { text } from "#runtime";
import { SpiritsUtils } from "#uikit";

export interface Candidate extends SpiritData {
  /** Stands where somebody is looked for. */
  isThere: boolean;
}

/** A spirit that may be chosen for the line-up, and what its choice means. */
@registered("game.ui.spiritsSystem.spiritList.SpiritListItem")
export class SpiritListItem extends skinned(ItemRenderer<Candidate>, "ui_spirits_choose_spiritsitem") {
  override dataChanged(): void {
    const { data, config, pos, isThere } = this.data;
    // isThere is asked first, because such a spirit has a pos as well. In a list for slot 2, the
    // spirit at pos 3 stays, one at pos 7 moves, and one with pos 0 is free.
    this.state = isThere ? "stays" : pos ? "moves" : "free";
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality);
    this.spirits_type.source = config.charactersImg;
    this.spirits_head.source = config.headIcon;
    this.headframe.source = config.itemFrameImgUrl;
    this.headbg.source = `assets/frames/item_${config.curQuality}.png`;
    this.spiritstypetxt.text = text(`spiritType.l${config.data.Type}`);
    this.awakeIcon.visible = data.awakened > 0;
    this.alreadylineup.visible = pos > 0;
    this.powerTxt.text = `${text("common.power")} ${data.power}`;
    SpiritsUtils.refreshSpiritsLevel(this, data.level, data.reformed);
    SpiritsUtils.refreshBreakthroughStar1(this.starGroup, data.breakthrough);
  }
}
