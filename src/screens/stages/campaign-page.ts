import type { Component, Group } from "#engine";
import { BaseControl } from "#framework";
import { openPanel } from "#runtime";
import { CommonTop, type TopCommonId } from "#uikit";
import type { MissionStageFace } from "./mission-stage-face";

/** What the campaign shows: a chapter's map, or the stages of a scene. */
export abstract class CampaignPage<Shown = unknown> extends BaseControl {
  face!: MissionStageFace;
  shown!: Shown;

  constructor() {
    super();
    this.isSubPanel = true;
    this.left = this.right = this.top = this.bottom = 0;
  }

  override wearSkin(name: string): void {
    super.wearSkin(name);
    this.resGroupArr = [name];
  }

  override OnLoad(): void {
    super.OnLoad();
    this.face.addChild(this);
  }

  /** The bar above, whose stamina leads to more of it. */
  protected addBar(bar: Component & { number3: Group }, kind?: TopCommonId): void {
    CommonTop.AddTo(this, bar, kind);
    this.onTap(bar.number3, () => openPanel("game.ui.powerBuy.PowerBuyUi"));
  }

  /** Draws `shown`, which has changed. */
  abstract update(): void;
}
