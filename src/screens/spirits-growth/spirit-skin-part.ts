/*
 * Lets the player preview the looks of a spirit and ask the server to put one on. Tapping a look
 * only changes curSpiritSkin and redraws; the worn look stays in the spirit's data until the
 * answer to the change request arrives. That answer leads to a fresh lookup of the spirit and a
 * new display.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseChangeSpiritSkin, MsgHead } from "#protocol";
import { type SpiritData, Spirits } from "#rules";
import { floatError, Game } from "#runtime";
import { SpiritsManager } from "#uikit";
import { showFigure } from "./figure";
import { GrowthPart } from "./growth-part";

/** The looks of a spirit: both can be seen, one of them is worn. */
@registered("game.ui.spiritsSystem.SpiritSkinPart")
export class SpiritSkinPart extends skinned(GrowthPart, "ui_spirits_awake") {
  /**
   * Model ids by button place. The first is the plain look; a later place counts as awakened.
   */
  skinArray: number[] = [];
  /** The look that is shown. */
  curSpiritSkin = 0;

  override init(): void {
    super.init();
    for (const [place, button] of this.buttons.entries()) {
      this.onTap(button, () => {
        // Read at the moment of the tap, so the handler stays right after refreshData has put in
        // another array.
        this.curSpiritSkin = this.skinArray[place];
        this.refreshSpiritModel();
      });
    }
    this.onTap(this.changeSkinsBtn, this.wear);
    this.listen(MsgHead.DseChangeSpiritSkin, this.changed);
  }

  private get buttons() {
    return [this.skinsBtn_0, this.skinsBtn_1];
  }

  override refreshData(spirit: SpiritData): void {
    super.refreshData(spirit);
    this.skinArray = Spirits.getSpiritSkinArray(spirit.data.tid);
    this.curSpiritSkin = spirit.data.skin;
    this.refreshSpiritModel();
  }

  private refreshSpiritModel(): void {
    const spirit = this.curSpirit;
    if (!spirit) return;
    for (const [place, button] of this.buttons.entries()) {
      const model = Game.ConfigData.getValue(CfgHead.spirits_model, this.skinArray[place]);
      // A place without a model row has nothing to show, so its button disappears. The button of
      // the look on display is disabled below.
      button.visible = !!model;
      if (!model) continue;
      button.enabled = model.id !== this.curSpiritSkin;
      button.icon = `assets/spirits/circle/circle_${model.SpiritsHeadSculp}.png`;
      button.label = model.SpiritsModelName_1;
    }
    const model = Game.ConfigData.getValue(CfgHead.spirits_model, this.curSpiritSkin);
    if (!model) return;
    if (this.curSpiritMC) showFigure(this.curSpiritMC, spirit, model.SpiritsModel);
    this.halfImg.source = Spirits.getSpiritHalfLengthPhotoImgUrl(model.id) ?? null;
    const isAwakened = this.skinArray.indexOf(model.id) > 0;
    this.skinname.text = isAwakened ? model.SpiritsModelName_1 : "";
    this.skinbg.visible = isAwakened;
    const isWorn = model.id === spirit.data.skin;
    // The change button and the worn label exclude each other: previewing the look already worn
    // offers no change.
    this.changeSkinsBtn.visible = !isWorn;
    this.wornTxt.visible = isWorn;
  }

  private wear(): void {
    const { tid } = this.curSpirit?.data ?? {};
    const skin = this.curSpiritSkin;
    if (tid) SpiritsManager.DceChangeSpiritSkinSend(tid, skin);
  }

  private changed({ code, tid }: DseChangeSpiritSkin): void {
    // Only code 0 leads to a new display; the code itself goes to floatError either way.
    const spirit = code === 0 ? Spirits.getSpiritDataByTid(tid) : undefined;
    if (spirit) this.showNewLook(spirit);
    floatError(code, MsgHead.DseChangeSpiritSkin);
  }
}
