/*
 * Lists the stages of one scene to have their stories played again, and pages to the scenes before
 * and after. SetSceneData has to run before OnLoad, which draws from the ids it stores. Paging
 * then changes only the current scene and redraws; the limit for going forward stays as it was
 * when the scene was set.
 */
import { registered, skinned } from "#engine";
import { type StageRecord, StoryStage } from "#rules";
import { openPanel } from "#runtime";
import { Dialog } from "#uikit";
import { StoryReviewItem } from "./story-review-item";

/** The stories of the road, scene by scene, as far as the player has come. */
@registered("game.ui.missionStage.StoryReviewPanel")
export class StoryReviewPanel extends skinned(Dialog, "ui_story_review") {
  private curSceneId = 0;
  private nextSceneId = 0;

  /** Before `Load`. */
  SetSceneData(scene: number): void {
    this.curSceneId = scene;
    // A stage key of 10203 gives 102, which can be compared with a sceneid.
    this.nextSceneId = Math.floor((StoryStage.Instance.NextStage ?? 0) / 100);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, StoryReviewItem, {
      // The number is the place in bookId: 0 is the first story, 1 the second.
      replyBtn: (stage) => this.play(stage, 0),
      replyBeforeBtn: (stage) => this.play(stage, 0),
      replyAfterBtn: (stage) => this.play(stage, 1),
    });
    this.onTap(this.preBtn, () => this.ChangeScene(-1));
    this.onTap(this.nextBtn, () => this.ChangeScene(1));
    this.draw();
  }

  private draw(): void {
    const { cfg, stagelist } = StoryStage.Instance.GetSceneInfo(this.curSceneId);
    this.titleTxt.text = cfg?.name_l ?? "";
    this.preBtn.visible = this.neighbour(-1) !== undefined;
    this.nextBtn.visible = this.neighbour(1) !== undefined;
    this.list.items = stagelist;
    this.scroller.scrollV = 0;
  }

  /** The scene before or after, also across the border of a chapter. */
  private neighbour(step: 1 | -1): number | undefined {
    const campaign = StoryStage.Instance;
    const chapter = Math.floor(this.curSceneId / 100);
    const scenesOf = (id: number) => campaign.GetChapterInfo(id)?.scenelist.map(({ sceneid }) => sceneid) ?? [];
    // 0 would be the current one
    const scenes = [...(chapter > 1 ? scenesOf(chapter - 1) : []), ...scenesOf(chapter), ...scenesOf(chapter + 1)];
    // Past either end this is undefined, the comparison below is false, and draw hides the button.
    const scene = scenes[scenes.indexOf(this.curSceneId) + step];
    return scene <= this.nextSceneId ? scene : undefined;
  }

  private ChangeScene(step: 1 | -1): void {
    this.curSceneId = this.neighbour(step) ?? this.curSceneId;
    this.draw();
  }

  private play({ stageid }: StageRecord, place: number): void {
    const group = StoryStage.Instance.GetStageInfo(stageid)?.cfg?.bookId[place];
    // A stage without a story at this place opens nothing.
    if (!group) return;
    openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (story) => story.setContent(group, this, null));
  }
}
