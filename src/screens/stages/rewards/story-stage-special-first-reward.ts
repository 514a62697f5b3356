import { registered, skinned } from "#engine";
import { Dialog } from "#uikit";

/** Tells what a first victory after dark brings. */
@registered("game.ui.missionStage.StoryStageSpecialFirstReward")
export class StoryStageSpecialFirstReward extends skinned(Dialog, "ui_story_stage_special_first_reward") {
  constructor() {
    super();
    this.isSubPanel = true;
    this.SetValues({ closeType: null });
  }
}
