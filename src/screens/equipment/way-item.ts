import { ItemRenderer, skinned } from "#engine";
import type { TableRow } from "#protocol";
import type { StageRecord } from "#rules";
import { showStageWay } from "#uikit";

/** A way to a thing: a feature, or a stage that drops it. */
export interface Way {
  way?: TableRow<"general_ways">;
  /** What is still missing to enter the feature. */
  missing?: string;
  stage?: StageRecord;
}

export class WayItem extends skinned(ItemRenderer<Way>, "ui_general_get_item") {
  override dataChanged(): void {
    const { way, missing, stage } = this.data;
    this.state = stage ? "stage" : missing ? "locked" : "way";
    if (stage) showStageWay(this, stage);
    this.nameTxt.text = way?.name_l ?? "";
    this.textTxt.text = way?.text_l ?? "";
    this.lockedTxt.text = missing ?? "";
  }
}
