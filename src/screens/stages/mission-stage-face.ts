/*
 * Opens the campaign and decides whether the map or a scene's stages fill it. OnLoad turns the
 * wanted tab into a chapter request, the answer passes through enter, and show swaps the page.
 * StoryStageModel carries the position between these steps and across openings, so it has to be
 * written before a page is requested. At most one page is held at a time, and it is released
 * together with the face.
 */
import { registered, skinned } from "#engine";
import { audio, BaseControl, ModalType, ObjectState, ResizeAlign, UIValueType } from "#framework";
import { Refusal } from "#protocol/requests/common";
import type { ChapterRecord, SceneRecord } from "#rules";
import { StoryStage } from "#rules";
import { floatError, floatText, Game, text } from "#runtime";
import { playMusic } from "#uikit";
import { atMidnight } from "../each-day";
import { GetEnterDetail } from "../feature-gate";
import type { CampaignPage } from "./campaign-page";
import { StoryStageChapter } from "./map/story-stage-chapter";
import { StoryStageChooseFight } from "./story-stage-choose-fight";
import { campaignOf, StoryStageModel, View } from "./story-stage-model";
import { StoryStageSpecialChooseFight } from "./story-stage-special-choose-fight";

/** What an opener may ask for; without it the view is shown that `StoryStageModel` keeps. */
enum Way {
  Normal = 1,
  Special = 2,
  /** To the next normal stage. */
  Next = 3,
}

const MUSIC = "mission_stage.mp3";

/** The campaign. It holds the chapter's map or the stages of a scene. */
@registered("game.ui.missionStage.MissionStageFace")
export class MissionStageFace extends skinned(BaseControl, "ui_stage_face") {
  private page: CampaignPage | undefined;

  constructor() {
    super();
    this.SetValues({ alignType: ResizeAlign.FILL, modalType: ModalType.Block });
  }

  override OnLoad(): void {
    super.OnLoad();
    playMusic(MUSIC);
    atMidnight(this, () => StoryStage.RequestUserData(() => {}));
    const view = StoryStageModel.Instance;
    const way = this.wantedTab;
    if (way === Way.Normal || way === Way.Special) {
      // Set before the request, because enter reads the view status once the chapter arrives.
      view.CurrViewStatus = View.Newest;
      this.EnterChapterById(0, way === Way.Special);
    } else if (way === Way.Next) StoryStage.RequestUserData(this.whileOpen(() => this.enterNextStage()));
    else this.EnterChapterById(view.CurrChapterId, view.CurrIsSpecial);
  }

  private enterNextStage(): void {
    // Without a last stage the search starts from -1. If nothing follows, the notice appears only
    // for a player who has a last stage, and the face closes either way.
    const next = StoryStage.Instance.GetNextStageInfo(StoryStage.Instance.LastStage ?? -1);
    if (!next) {
      if (StoryStage.Instance.LastStage) floatText(text("missionStage.roadEnds"));
      this.Release();
      return;
    }
    const { isSpecial, chapterId, sceneId } = StoryStage.GetChapterIdAndSceneId(next.id);
    Object.assign(StoryStageModel.Instance, {
      CurrViewStatus: View.Scene,
      CurrChapterId: chapterId,
      CurrSceneId: sceneId,
      CurrStageId: next.id,
      CurrIsSpecial: isSpecial,
    });
    this.EnterChapterById(chapterId, isSpecial);
  }

  /** What an answer brings counts only for the opening that asked. */
  private whileOpen<T extends unknown[]>(act: (...told: T) => void): (...told: T) => void {
    // The index is taken when asking, not when answering. A request made in opening 4 is dropped
    // if the face has meanwhile been closed and opened again as 5.
    const opening = this.openIndex;
    return (...told) => {
      if (this.State === ObjectState.Ready && this.openIndex === opening) act(...told);
    };
  }

  EnterChapterById(chapterId: number, isSpecial: boolean): void {
    StoryStageModel.Instance.EnterChapter(
      chapterId,
      isSpecial,
      this.whileOpen((chapter) => this.enter(chapter)),
    );
  }

  private enter(chapter: ChapterRecord | null): void {
    // Only a missing chapter raises an error here. A closed gate goes on silently to the same
    // fallback: the page already showing is redrawn.
    if (!chapter || !this.mayEnter()) {
      if (!chapter) floatError(Refusal.NotOpen);
      // or nothing would be there to close it
      if (!this.page) this.Release();
      else this.page.update();
      return;
    }
    // The face joins the layer only after the checks above, so a refused first opening never
    // appears on screen.
    if (!this.parent) Game.Layer.Uilayout.addChild(this);
    const { CurrViewStatus, CurrSceneId } = StoryStageModel.Instance;
    const campaign = campaignOf(chapter.isSpecial);
    // a new scene or chapter is unlocked on the map
    if (CurrViewStatus <= View.Map || campaign.CheckNew >= 2) this.EnterChapter(chapter);
    else this.EnterScene(campaign.GetSceneInfo(CurrSceneId));
  }

  private mayEnter(): boolean {
    const way = this.wantedTab;
    // Without a wanted tab nothing is checked. Normal and Next both ask the gate with 1, Special
    // with 2.
    return !way || GetEnterDetail(["game.ui.missionStage.StoryStageChapter", way === Way.Special ? 2 : 1]);
  }

  EnterChapter(chapter: ChapterRecord): void {
    Object.assign(StoryStageModel.Instance, {
      CurrViewStatus: View.Map,
      CurrChapterId: chapter.chapterid,
      CurrIsSpecial: chapter.isSpecial,
    });
    this.show(StoryStageChapter, chapter);
  }

  EnterScene(scene: SceneRecord): void {
    Object.assign(StoryStageModel.Instance, {
      CurrChapterId: scene.chapterid,
      CurrIsSpecial: scene.isSpecial,
      CurrSceneId: scene.sceneid,
    });
    if (scene.isSpecial) this.show(StoryStageSpecialChooseFight, scene);
    else this.show(StoryStageChooseFight, scene);
  }

  private show<Shown>(Page: new () => CampaignPage<Shown>, shown: Shown): void {
    const page = Game.Module.Get(Page);
    // Both fields must be set before update or Load, which draw from them.
    page.face = this;
    page.shown = shown;
    // Moving to another chapter or scene of the same kind reuses the loaded page. Releasing it
    // here would close the very page that is about to be shown.
    if (page === this.page) {
      page.update();
      return;
    }
    this.page?.Release();
    this.page = page;
    page.Load();
  }

  /** No touches while something is unlocked. */
  disableTouch(disabled: boolean): void {
    this.setTouchEnabled(!disabled);
  }

  override OnRelease(): void {
    StoryStageModel.Instance.forgetQuestion();
    this.page?.Release();
    // If the reference stayed, the next opening would take the released page for the current one
    // and call update instead of Load.
    this.page = undefined;
    // Closing in the middle of an unlock would otherwise leave touches switched off.
    this.disableTouch(false);
    // a fight reopens the campaign, which then shows the view that it was left with
    this.SetValue(UIValueType.panelType, null);
    audio.removeSound(MUSIC);
    playMusic("main.mp3");
    super.OnRelease();
  }
}
