/*
 * Joins three pages as tabs under one background and leads over to the line-up. The panel loads
 * only if the gate for incanters lets it. The background is given up on release and set again on
 * the next load, so its source has to be remembered in between.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Gate } from "#protocol/requests/options";
import { Game, openPanel } from "#runtime";
import { CommonTop, FullPanel, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { IncanterGetPart } from "./incanter-get-part";
import { IncanterTownBag } from "./incanter-town-bag";
import { IncanterTownCut } from "./incanter-town-cut";

/** The player's own line-up, at the tab of the incanters. */
const WEARING = 14;

/** The town of the incanters: the tower where they are drawn, what the player has, and the scissors. */
@registered("game.ui.incanter.IncanterTownMain")
export class IncanterTownMain extends skinned(FullPanel, "ui_incanter_town") {
  private background: typeof this.bgImg.source = null;

  override Load(): void {
    if (GetEnterDetailByID(Gate.Incanters)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    // Taken from the skin once only. After a release the image's source is null, and reading it
    // again would lose the picture.
    this.background ??= this.bgImg.source;
    this.bgImg.source = this.background;
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.INCANTER);
    const pages = [IncanterGetPart, IncanterTownBag, IncanterTownCut];
    this.tabPages([this.tab_0, this.tab_1, this.tab_2], this.partGroup, pages, this.wantedTab);
    this.onTap(this.onBtn, () => {
      openPanel("game.ui.spiritsSystem.SpiritsMain", { panelType: [WEARING] });
      this.Release();
    });
  }

  override OnRelease(): void {
    super.OnRelease();
    // A panel released before its first OnLoad has no background to give up.
    if (!this.background) return;
    // The image lets go of the picture before the loader removes it.
    this.bgImg.source = null;
    Game.Loader.remove(String(this.background));
  }
}
