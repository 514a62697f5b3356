import { ItemRenderer, registered, skinned } from "#engine";
import type { StageStrategyUnit } from "#protocol";

/** Somebody who has passed the stage, and the way to watch it. */
@registered("game.ui.missionStage.MissionStageRaidersItem")
export class MissionStageRaidersItem extends skinned(ItemRenderer<StageStrategyUnit>, "ui_stage_raiders_pic") {
  override dataChanged(): void {
    const { level, name } = this.data;
    this.labelLevel.text = `Lv${level}`;
    this.labelName.text = name;
  }
}
