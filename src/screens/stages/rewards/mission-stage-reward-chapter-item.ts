/*
 * Draws one row of the star box list, while the claim itself is left to the list's owner.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Drop, type StarAwardInfo } from "#rules";
import { DropLayout } from "#uikit";

/** The star box of a scene. */
@registered("game.ui.missionStage.MissionStageRewardChapterItem")
export class MissionStageRewardChapterItem extends skinned(
  ItemRenderer<StarAwardInfo>,
  "ui_stage_reward_chapter_item",
) {
  override dataChanged(): void {
    const { name_l, scenestar, maxstar, awardstate, starReward } = this.data;
    // State -1 leads to "go" and 0 to "claim"; other values count as claimed. Only 0 enables the
    // button below.
    this.state = ({ "-1": "go", 0: "claim" } as Record<number, string>)[awardstate] ?? "claimed";
    this.nameTxt.text = name_l ?? "";
    this.starTxt.text = `${scenestar}/${maxstar}`;
    this.btnGet.enabled = awardstate === 0;
    this.rewards.refreshData(starReward ? Drop.getGiftDropItem(starReward) : [], DropLayout.StillRow);
  }
}
