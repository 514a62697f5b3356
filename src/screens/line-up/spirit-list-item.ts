import { ItemRenderer, registered, skinned } from "#engine";
import { type SpiritData, Spirits } from "#rules";
import { text } from "#runtime";
import { SpiritsUtils } from "#uikit";

/** A spirit that may be chosen for the line-up. */
@registered("game.ui.spiritsSystem.spiritList.SpiritListItem")
export class SpiritListItem extends skinned(ItemRenderer<SpiritData>, "ui_spirits_choose_spiritsitem") {
  override dataChanged(): void {
    const { data, config, pos } = this.data;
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
