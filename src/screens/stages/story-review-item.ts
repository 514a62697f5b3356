import { ItemRenderer, registered, skinned } from "#engine";
import type { StageRecord } from "#rules";
import { StoryStage } from "#rules";

/** A stage and its conversations, to be heard again once it is passed. */
@registered("game.ui.missionStage.StoryReviewItem")
export class StoryReviewItem extends skinned(ItemRenderer<StageRecord>, "ui_story_review_item") {
  override dataChanged(): void {
    const { stageid, status, cfg } = this.data;
    const told = StoryStage.Instance.GetStageInfo(stageid)?.cfg?.bookShowTime.filter(Boolean).length ?? 0;
    this.nameTxt.text = cfg?.name_l ?? "";
    this.state = status !== 1 ? "locked" : told > 1 ? "two" : told ? "one" : "none";
  }
}
