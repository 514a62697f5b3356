/*
 * Takes the awakened model id from the spirit's config, shows that model with its name, and on the
 * use button asks the server to put it on and closes at once without waiting for the answer.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import type { SpiritData } from "#rules";
import { Game } from "#runtime";
import { Dialog, SpiritsManager } from "#uikit";
import { cheer, placeFigure } from "./figure";

/** Presents the awakened look of a spirit, which can be worn at once. */
@registered("game.ui.spiritsSystem.SpiritsSkingetMain")
export class SpiritsSkingetMain extends skinned(Dialog, "ui_spirits_skinget") {
  declare data: SpiritData;
  spiritModel: TableRow<"spirits_model"> | undefined;

  constructor() {
    super();
    this.SetValues({ closeType: null });
  }

  override OnLoad(): void {
    super.OnLoad();
    const spirit = this.data;
    const { data, config } = spirit;
    const skin = config.data.AwakSpiritsModelId;
    // Without a row for this id the name stays empty and placeFigure gets no model, but the id
    // itself is still what the button sends.
    this.spiritModel = Game.ConfigData.getValue(CfgHead.spirits_model, skin);
    this.skinname.text = this.spiritModel?.SpiritsModelName_1 ?? "";
    this.spiritsName.text = config.data.Name_l;
    placeFigure(this, this.spiritsGroup, spirit, this.spiritModel?.SpiritsModel);
    this.onTap(this.useBtn, () => {
      SpiritsManager.DceChangeSpiritSkinSend(data.tid, skin);
      this.Release();
    });
    cheer(this, spirit);
  }
}
