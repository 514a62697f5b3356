/*
 * Shows the stages of one scene as cards on a wheel and starts the fight at the centred one. A
 * drag or a tap moves the scroller, whose Change event lands in choose; that redraws the controls
 * and decides when the page opens. isLoaded tells that the entry tween has ended, and while isOpen
 * is false the cards, the fight button and the way back don't react. A Change of the campaign goes
 * to refresh, which swaps the old records of scene and stage for new ones.
 */
import { Ease, type Node, registered, UIEvent } from "#engine";
import { State, skinned, TouchMoveCtrl, UIValueType } from "#framework";
import { Refusal } from "#protocol/requests/common";
import { type SceneRecord, type StageRecord, StoryStage } from "#rules";
import { floatError, openPanel } from "#runtime";
import { GScroller, guideActed, guideOpened, playSound, TopCommonId } from "#uikit";
import { CampaignPage } from "./campaign-page";
import { hasNewMilestone } from "./milestones";
import { freshStage, mayReset, stageControls } from "./stage-controls";
import { CENTRED, StoryStageFightItem } from "./story-stage-fight-item";
import { StoryStageModel, View } from "./story-stage-model";

/** The stages of a scene on a curve: the one in the middle can be fought. */
@registered("game.ui.missionStage.StoryStageChooseFight")
export class StoryStageChooseFight extends skinned(CampaignPage<SceneRecord>, "ui_story_stage_choose") {
  /** Takes taps: the cards have come to rest, and a new stage has arrived. */
  isOpen = false;
  /** The one in the middle. */
  currStage: StageRecord | undefined;
  private isLoaded = false;
  private scroller!: GScroller<StageRecord>;
  private drawControls!: ReturnType<typeof stageControls>;

  override OnLoad(): void {
    super.OnLoad();
    // choose reads both flags and can run as soon as the scroller selects a card, so they are
    // reset before it is built.
    this.isOpen = this.isLoaded = false;
    this.currStage = undefined;
    this.addBar(this.compUserInfo, TopCommonId.MISSION_SCENE);
    // The getter gives no stage while the page is closed, so the controls have nothing to act on
    // while the cards roll.
    this.drawControls = stageControls(this, () => (this.isOpen ? this.currStage : undefined));
    this.onTap(this.btnFight, this.fight);
    this.onTap(this.btnChapter, this.goBack);
    this.onTap(this.btnBack, this.goBack);
    this.onTap(this.useBtn, this.review);
    this.buildScroller();
    this.drawScene();
    this.enter();
    guideOpened(this);
  }

  private buildScroller(): void {
    const scroller = new GScroller<StageRecord>(this.groupItems, StoryStageFightItem, "vertical", true);
    this.scroller = scroller;
    scroller.scrollSpeed = 0.5;
    scroller.on(UIEvent.Change, this.choose, this);
    scroller.on(CENTRED, () => {
      // Cards that pass the middle during the entry or on the way to a new stage stay silent.
      if (this.isOpen) playSound("summon_position.mp3");
    });
    const drag = new TouchMoveCtrl(this.groupItems);
    drag.BindYChange(scroller, "ScrollV");
    drag.BindMoveBeginFunc(scroller, scroller.ScrollBegin);
    drag.BindMoveEndFunc(this, ({ target, stageX, stageY }) => {
      scroller.ScrollEnd();
      const { x, y } = drag.beginPoint;
      // A release exactly where the press began is a tap; one pixel of movement makes it a drag.
      if (stageX === x && stageY === y) this.cardTapped(target);
    });
    this.own(() => {
      drag.Release();
      scroller.Release();
    });
  }

  private cardTapped(target: Node): void {
    // The target can be a part deep inside a card, so the card is found by containment. A touch
    // beside the cards gives -1 and is ignored, as is one on the centred card.
    const index = this.shown.stagelist.findIndex((_stage, place) => this.scroller.GetItem(place)?.contains(target));
    if (!this.isOpen || index < 0 || index === this.scroller.SelectedIndex) return;
    if (this.scroller.GetItem(index)?.SelectEnabled()) this.scroller.SetSelectedIndex(index, true);
    else floatError(Refusal.StageLocked);
  }

  private drawScene(): void {
    const { cfg, stagelist, chapterid } = this.shown;
    this.bigPic.source = cfg?.bigpic ?? "";
    this.titleTxt.text = cfg?.name_l ?? "";
    this.btnChapter.label = StoryStage.Instance.GetChapterInfo(chapterid)?.cfg?.name_l ?? "";
    this.drawStars();
    this.groupFight.visible = true;
    this.scroller.SetData(stagelist);
  }

  private drawStars(): void {
    const { msg, stagelist } = this.shown;
    // Three stars can be won at each stage: 9 stars in a scene of 5 stages show as 9/15.
    this.starTxt.text = `${msg?.scenestar ?? 0}/${3 * stagelist.length}`;
  }

  /** Another scene, while the list stays. */
  update(): void {
    this.drawScene();
    this.scroller.SetSelectedIndex(this.defaultIndex);
  }

  /**
   * Gives -1 when the scene has no stage with status 0; callers have to check for that.
   */
  private get newestIndex(): number {
    return this.shown.stagelist.findIndex(({ status }) => status === 0);
  }

  /**
   * The remembered stage comes first, unless it is locked (status -1) or belongs to another scene;
   * then the one with status 0, then the last of the list.
   */
  private get defaultIndex(): number {
    const { stagelist } = this.shown;
    const { CurrStageId } = StoryStageModel.Instance;
    const chosen = stagelist.findIndex(({ stageid, status }) => stageid === CurrStageId && status !== -1);
    if (chosen >= 0) return chosen;
    return this.newestIndex >= 0 ? this.newestIndex : stagelist.length - 1;
  }

  /** From the map the cards roll from the last one back to the one to be played. */
  private enter(): void {
    const wanted = this.defaultIndex;
    const last = this.shown.stagelist.length - 1;
    const rolls = this.wantedTab === 1 && wanted !== last;
    // With 8 stages and the third wanted, the wheel starts at index 7 and rolls to 2 once the
    // tween has ended.
    this.scroller.SetSelectedIndex(rolls ? last : wanted);
    this.arrowGroup.x = -190;
    this.tween(this.arrowGroup).to({ x: 0 }, 300, Ease.sineOut);
    this.groupItems.y = -100;
    this.tween(this.groupItems)
      .to({ y: 0 }, 100)
      .call(() => {
        this.listenTo(StoryStage.Instance, UIEvent.Change, this.refresh);
        // Has to be set before the selection below, because the Change from that selection is what
        // makes choose store the stage and open the page.
        this.isLoaded = true;
        this.scroller.SetSelectedIndex(wanted, rolls);
      });
  }

  private choose(stage: StageRecord): void {
    this.currStage = stage;
    this.drawControls(stage, mayReset(stage));
    // During the entry the last card may be selected just for the roll; storing its id would
    // overwrite the stage that the player left.
    if (!this.isLoaded) return;
    StoryStageModel.Instance.CurrStageId = stage.stageid;
    // A new stage is looked for only while the page is still closed, not at each later choice.
    if (this.isOpen) return;
    if (StoryStage.Instance.CheckNew === 1) this.showNewStage();
    else this.isOpen = true;
  }

  /** A stage that the last fight has opened: it lights up, and the cards roll to it. */
  private showNewStage(): void {
    const campaign = StoryStage.Instance;
    const newest = this.newestIndex;
    // Cleared before the roll, since its Change runs choose again; a 1 left here could start the
    // show a second time.
    campaign.CheckNew = 0;
    // There is no new stage, or it is in the middle already, so no roll would come to open the
    // page.
    if (newest < 0 || newest === this.scroller.SelectedIndex) {
      this.isOpen = true;
      return;
    }
    const hasReward = hasNewMilestone();
    this.groupFight.visible = false;
    // With a reward waiting, touch stays off until the cards have arrived and the reward panel can
    // open.
    this.face.disableTouch(hasReward);
    const arrived = () => {
      this.groupFight.visible = this.isOpen = true;
      this.face.disableTouch(false);
      if (hasReward && !State.Guide.IsLevelGuide) openPanel("game.ui.missionStage.StoryStageFight");
    };
    const card = this.scroller.GetItem(newest) as StoryStageFightItem;
    // The end of the light and the timer both call roll; the flag lets only the first one through.
    let isLit = false;
    const roll = () => {
      if (isLit) return;
      isLit = true;
      // Registered after the timer or the light has fired, so an earlier Change can't count as the
      // arrival.
      this.scroller.once(UIEvent.Change, arrived);
      this.scroller.SetSelectedIndex(newest, true);
    };
    card.once(UIEvent.Complete, roll);
    // whatever happens to the light
    this.after(2500, roll);
    card.showLight();
  }

  /** The cards hear of changes themselves. */
  private refresh(chapter: number): void {
    if (chapter !== this.shown.chapterid) return;
    this.shown = StoryStage.Instance.GetSceneInfo(this.shown.sceneid);
    this.drawStars();
    // The scene's new records don't reach currStage by themselves, so the stage is looked up anew
    // before the controls are drawn from it.
    const stage = this.currStage && freshStage(this.currStage);
    if (!stage) return;
    this.currStage = stage;
    this.drawControls(stage, mayReset(stage));
  }

  private fight(): void {
    const stage = this.currStage;
    if (!stage || !this.isOpen) return;
    guideActed(this);
    const campaign = StoryStage.Instance;
    // Bound, because a method handed over as a bare callback would lose its this.
    campaign.EnterStageBattle(stage.stageid, campaign.prewarScenarioInf.bind(campaign));
  }

  private goBack(): void {
    if (!this.isOpen) return;
    const view = StoryStageModel.Instance;
    // A visit came from another screen, so the way back closes the whole campaign instead of
    // showing the map.
    if (view.CurrViewStatus === View.Visit) this.face.Release();
    else {
      view.CurrViewStatus = View.Map;
      this.face.EnterChapterById(this.shown.chapterid, false);
    }
  }

  private review(): void {
    openPanel("game.ui.missionStage.StoryReviewPanel", {}, (panel) => panel.SetSceneData(this.shown.sceneid));
  }

  override OnRelease(): void {
    this.SetValue(UIValueType.panelType, null);
    super.OnRelease();
  }
}
