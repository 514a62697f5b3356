import { BaseControl } from "#framework";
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

  /** Draws `shown`, which has changed. */
  abstract update(): void;
}
