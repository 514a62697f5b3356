import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import type { DropDescriptor } from "#rules";
import { Game, openPanel } from "#runtime";
import { CommonSpiritsCard } from "#uikit";
import { PickOne } from "./pick-one";

/** A spirit, or pieces of one, to choose. */
class SpiritChoice extends skinned(ItemRenderer<DropDescriptor>, "one_in_more_spirit") {
  private readonly drawing = new CommonSpiritsCard(this.card);

  override dataChanged(): void {
    const { type, id, count } = this.data;
    this.drawing.SetCardData({ type, id, amount: count, trans: true });
    this.card.imgNew.visible = false;
  }
}

const IN_A_ROW = 3;
/** Heights: of a row of cards, and of what stands around them without and with the controls. */
const ROW = 295;
const FRAME = 124;
const FRAME_WITH_CONTROLS = 365;

/** A box with spirits to choose from. */
@registered("game.ui.oneInMore.OneInMoreMain")
export class OneInMoreMain extends skinned(PickOne, "ui_one_in_more") {
  override OnLoad(): void {
    const rows = Math.ceil(this.choices.length / IN_A_ROW);
    this.height = rows * ROW + (this.isTips ? FRAME : FRAME_WITH_CONTROLS);
    super.OnLoad();
    const box = Game.ConfigData.getValue(CfgHead.item, this.boxId);
    const { title } = (box && Game.ConfigData.getValue(CfgHead.one_in_more, box.RandomID)) ?? {};
    this.title.source = title ? `assets/ui/one_in_more/${title}.png` : null;
    this.showChoices(this, SpiritChoice, {
      searchBtn: ({ id }) =>
        openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { panelType: [0], data: [id, 0] }),
    });
  }
}
