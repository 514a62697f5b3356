import { ItemRenderer, skinned } from "#engine";
import type { StageRecord } from "#rules";
import { showStageWay } from "#uikit";

/** The columns of `spirits_piece_data` that name a source; the groups of the row's skin bear the same names. */
export const WAYS = [
  "GetWays_4",
  "GetWays_1",
  "GetWays_2",
  "GetWays_3",
  "GetWays_5",
  "GetWays_6",
  "GetWays_7",
  "GetWays_8",
  "GetWays_13",
] as const;

export interface DebrisWay {
  column: (typeof WAYS)[number];
  stage?: StageRecord;
  /** An event that comes and goes. */
  isOpen?: boolean;
}

/** One source of a spirit's pieces, with the way there. */
export class DebrisWayItem extends skinned(ItemRenderer<DebrisWay>, "ui_spiritspiece_get_item") {
  override dataChanged(): void {
    const { column, stage, isOpen } = this.data;
    for (const way of WAYS) {
      const group = this.getPart(way);
      if (group) group.visible = way === column;
    }
    this.goinpart1Btn.grey = column === "GetWays_6" && !isOpen;
    this.goinpart2Btn.grey = column === "GetWays_8" && !isOpen;
    if (stage) showStageWay(this, stage);
  }
}
