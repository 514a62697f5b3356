/*
 * Draws one chapter's map and runs the way on from it. An update closes the map to taps, draws the
 * surroundings, and lays out the scenes once the light is loaded; the layout then shows the newest
 * scene or plays the unlock that the campaign has noted in CheckNew. isOpen is the gate for most
 * taps: it is set again when the current scene is shown or a new one unlocks, and cleared when the
 * player leaves. The unlocks are chains of pauses and Complete events, so their order matters.
 */
import { registered, UIEvent } from "#engine";
import { DragonBones, State, UIValueType } from "#framework";
import { MsgHead } from "#protocol";
import { Notice, Refusal } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { StageRefusal } from "#protocol/requests/stages";
import { StoryStage, StoryStageSpecial } from "#rules";
import { floatError, Game, openPanel, text } from "#runtime";
import { announceView, guideOpened, Particle } from "#uikit";
import { GetEnterDetail, GetEnterDetailByID } from "../../feature-gate";
import { shower } from "../../shower";
import { hasNewMilestone } from "../milestones";
import { StoryStageChooseFight } from "../story-stage-choose-fight";
import { StoryStageModel, View } from "../story-stage-model";
import { ChapterEntries, SCENES } from "./chapter-entries";
import { ConfirmUINPC } from "./confirm-ui-npc";
import { SceneLight } from "./scene-light";
import { StoryStageSceneItem } from "./story-stage-scene-item";
import { StoryStageSceneLine } from "./story-stage-scene-line";

const FIRST_SPECIAL = 1010101;
const PAUSE = 1000;

/** The map of a chapter: its scenes, the way through them, and the ways to other chapters. */
@registered("game.ui.missionStage.StoryStageChapter")
export class StoryStageChapter extends ChapterEntries {
  private sceneItems: StoryStageSceneItem[] = [];
  /** By the scene that they lead to; the first has none. */
  private sceneLines: (StoryStageSceneLine | undefined)[] = [];
  /**
   * One light serves every layout and moves from scene to scene, so it is released with the panel
   * and not with the scenes.
   */
  private light!: SceneLight;
  private drifting: Particle | undefined;

  /** What the tutorial points at. */
  get newPlayerGetChild(): StoryStageSceneItem | undefined {
    return this.sceneItems[0];
  }

  override OnLoad(): void {
    super.OnLoad();
    this.addBar(this.compUserInfo);
    this.light = new SceneLight();
    this.own(() => this.light.Release());
    this.own(() => this.clearScenes());
    // Called without a name, drawAir releases the particles and starts none.
    this.own(() => this.drawAir());
    this.secretGlow.addChild(this.looping("ui_zhujianmian_ty_glow"));

    this.whenOpen(this.btnLeft, this.goToPrevious);
    this.whenOpen(this.btnRight, this.goToNext);
    this.whenOpen(this.btnNormalStage, () => this.leaveFor(0, false));
    this.whenOpen(this.btnSpecialStage, this.goToSpecial);
    this.onTap(this.btnBack, () => {
      // Going back is also allowed while the model is asking, when isOpen can still be false.
      if (this.isOpen || StoryStageModel.Instance.isAsking) this.face.Release();
    });
    this.onTap(this.btnQuestion, () =>
      openPanel("game.ui.user.CommonExplainPanel", { panelType: [this.shown.isSpecial ? 11 : 10] }),
    );

    this.update();
    this.pointAtSpecial();
  }

  update(): void {
    this.UpdateChapterInfo();
  }

  UpdateChapterInfo(): void {
    // Stays false until the layout is done, which can be after a load, so taps on a half-drawn map
    // do nothing.
    this.isOpen = false;
    const { chapterid, isSpecial, cfg } = this.shown;
    this.mapPic.source = cfg?.icon ?? "";
    this.drawAir(cfg?.air);
    this.night.visible = isSpecial;
    this.titleTxt.text = cfg?.name_l ?? "";
    this.litTxt.visible = false;
    const last = this.campaign.GetConfigMaxChapter();
    this.btnLeft.visible = chapterid > 1;
    this.btnRight.visible = chapterid < last;
    this.btnNormalStage.enabled = isSpecial;
    this.btnSpecialStage.enabled = !isSpecial;
    this.specialTag.visible = this.isSpecialNew;
    this.drawEntries();
    const { light } = this;
    // A light that is already loaded has nothing to wait for, so the layout runs at once.
    if (light.checkState) this.layOutScenes();
    else light.Load("ui_effect_stage_area", 1, this.layOutScenes, this);
  }

  /** Snow, leaves or lights drift over the land. */
  private drawAir(name = ""): void {
    // The same air drifts on without a restart when the next chapter shares it.
    if (this.drifting?.name === name) return;
    this.drifting?.release();
    this.drifting?.removeFromParent();
    this.drifting = undefined;
    if (!name) return;
    const drifting = Object.assign(new Particle(), { name, resName: `assets/particle/air_${name}` });
    this.air.addChild(drifting);
    drifting.start();
    this.drifting = drifting;
  }

  private clearScenes(): void {
    for (const part of [...this.sceneItems, ...this.sceneLines]) {
      part?.Release();
      part?.removeFromParent();
    }
    this.sceneItems = [];
    this.sceneLines = [];
  }

  private layOutScenes(): void {
    // Taken off first, so the old scenes are released without the light still on them.
    this.light.removeFromParent();
    this.clearScenes();
    for (const scene of this.shown.scenelist) {
      const item = new StoryStageSceneItem();
      item.SetData(scene);
      // Scene id 10203 is named scene3.
      item.name = `scene${scene.sceneid % 100}`;
      const before = this.sceneItems.at(-1);
      if (before) {
        const line = StoryStageSceneLine.Create(before.x, before.y, item.x, item.y, scene.isSpecial);
        line.SetLight(scene.status !== -1);
        // below all icons
        this.groupMap.addChildAt(line, 0);
        // Lines and items are pushed in pairs, so one index finds a scene and the line that leads
        // to it.
        this.sceneLines.push(line);
      } else this.sceneLines.push(undefined);
      this.groupMap.addChild(item);
      this.onTap(item, () => this.enterScene(item));
      this.sceneItems.push(item);
    }
    // Read before the reset: 2 and 3 are used up here, so a later redraw doesn't play the unlock
    // again, while 1 is kept.
    const { CheckNew } = this.campaign;
    // a new stage is for the list to show
    if (CheckNew > 1) this.campaign.CheckNew = 0;
    if (CheckNew === 2) this.unlockScene();
    else if (CheckNew === 3 && this.shown.status === 1) this.unlockChapter();
    else this.showCurrent();
    this.tellGuides();
  }

  private get newestIndex(): number {
    // Gives -1 when no scene has status 0; sceneItems then yields undefined and no scene gets the
    // light.
    return this.shown.scenelist.findIndex(({ status }) => status === 0);
  }

  /** The scene that was entered last. */
  private get defaultIndex(): number {
    const entered = this.shown.scenelist.findIndex(({ sceneid }) => sceneid === StoryStageModel.Instance.CurrSceneId);
    // Falls back to the newest scene, and to the first one when there is none: -1 becomes 0.
    return entered >= 0 ? entered : Math.max(0, this.newestIndex);
  }

  private showCurrent(): void {
    this.sceneItems[this.newestIndex]?.ShowCurrEffect(this.light);
    this.isOpen = true;
    this.offerMilestone();
  }

  /**
   * Plays in order: a pause, the old scene's effect, the line lighting up, the new scene
   * unlocking, and after another pause the news. A scene without a line unlocks straight after the
   * old one's effect.
   */
  private unlockScene(): void {
    const [old, fresh] = [this.sceneItems[this.defaultIndex], this.sceneItems[this.newestIndex]];
    // With no other scene to come from there is no way to light, so the map just opens.
    if (!fresh || old === fresh) {
      this.showCurrent();
      return;
    }
    const line = this.sceneLines[this.newestIndex];
    const hasReward = !this.shown.isSpecial && hasNewMilestone();
    fresh.PreUnlockEffect();
    // The layout has already lit this line from the new status; it goes dark so that it can be lit
    // in view.
    line?.SetLight(false);
    const unlock = () => {
      // With a milestone to come, touches are held until offerNews frees them, so nothing else is
      // opened before it.
      this.face.disableTouch(hasReward);
      fresh.UnlockEffect(this.light);
      this.isOpen = true;
      this.after(PAUSE, () => this.offerNews(hasReward));
    };
    const lightWay = () => {
      if (!line) unlock();
      else {
        // Listening comes before lighting, so that a Complete sent at once isn't missed; without
        // it the scene would not unlock.
        line.once(UIEvent.Complete, unlock);
        line.SetLight(true, true);
      }
    };
    this.after(PAUSE, () => {
      old.once(UIEvent.Complete, lightWay);
      old.HideEffect(this.light);
    });
  }

  /**
   * isOpen stays false throughout: goToNext leaves for the next chapter, or opens this map again
   * if that one isn't reached yet.
   */
  private unlockChapter(): void {
    const hasReward = hasNewMilestone();
    this.face.disableTouch(hasReward);
    this.after(PAUSE, () => {
      const last = this.sceneItems[this.defaultIndex];
      // Two clocks run here: the news comes one PAUSE after the effect starts, the departure one
      // PAUSE after it completes.
      last.once(UIEvent.Complete, () => this.after(PAUSE, this.goToNext));
      last.HideEffect(this.light);
      this.litTxt.visible = true;
      shower(this, last, "assets/common/star.png", 24, { width: 340, rise: 140, fall: 700 });
      this.after(PAUSE, () => this.offerNews(hasReward));
    });
  }

  private offerNews(hasReward: boolean): void {
    if (!StoryStageModel.Instance.CurrIsSpecial) openPanel("game.ui.missionStage.StoryStageExploreUpgrade");
    // Frees the touches that either unlock may have held; it has to run with or without a reward.
    this.face.disableTouch(false);
    if (hasReward) this.offerMilestone(true);
  }

  private enterScene(item: StoryStageSceneItem): void {
    if (!this.isOpen) return;
    const scene = item.GetData();
    // A scene without a level limit asks for 0, and a player whose info is missing counts as level
    // 0.
    const needed = scene.cfg?.levelLimit ?? 0;
    if (scene.status === -1) floatError(Refusal.StageLocked);
    else if ((Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.level ?? 0) < needed) {
      const guard = ConfirmUINPC.Ins;
      guard.setNoButtonVisible(false);
      guard.addText(null, text("missionStage.levelNotEnough", needed), text("common.confirm_title"));
    } else {
      // View and tab are set before EnterScene, so they are in place when the scene is entered.
      StoryStageModel.Instance.CurrViewStatus = View.Scene;
      Game.Module.Get(StoryStageChooseFight).SetValue(UIValueType.panelType, [1]);
      this.face.EnterScene(scene);
    }
  }

  private leaveFor(chapterId: number, isSpecial: boolean): void {
    this.isOpen = false;
    StoryStageModel.Instance.CurrViewStatus = View.Map;
    this.face.EnterChapterById(chapterId, isSpecial);
  }

  private goToPrevious(): void {
    // From chapter 1 this asks for 0, the same id that the switch between normal and special uses.
    this.leaveFor(Math.max(this.shown.chapterid - 1, 0), this.shown.isSpecial);
  }

  /**
   * Leaves if the next chapter is reached, else names the scene that must come first: with
   * chapterid 2 and 6 scenes a chapter that is 12, or 13 when NextStage is undefined.
   */
  private goToNext(): void {
    const { chapterid, isSpecial } = this.shown;
    const reached = this.campaign.getChapterStatus(chapterid + 1) !== -1;
    if (reached) this.leaveFor(chapterid + 1, isSpecial);
    else {
      // the server tells nothing of an elite road that the normal one still blocks
      const [why, scene] =
        this.campaign.NextStage === undefined
          ? [Notice.NormalStageFirst, SCENES * chapterid + 1]
          : [Notice.StageFirst, SCENES * chapterid];
      floatError(why, undefined, undefined, [scene]);
      // When unlockChapter ends here the map is still closed, and without this it would take no
      // more taps.
      this.isOpen = true;
    }
  }

  private goToSpecial(): void {
    if (!GetEnterDetail(["game.ui.missionStage.StoryStageChapter", 2])) return;
    // The feature's own gate is asked first; this second one also names the scene that is still to
    // be passed.
    const { isPassed, scene } = StoryStage.Instance.eliteGate;
    if (isPassed) this.leaveFor(0, true);
    else floatError(StageRefusal.StoryFirst, undefined, undefined, [scene]);
  }

  private looping(name: string): DragonBones {
    const effect = new DragonBones();
    effect.touchEnabled = effect.touchChildren = false;
    // Played from the load callback, once there is something to play; 0 repeats without end.
    effect.Load(name, 1, () => effect.play("normal", 0));
    this.own(() => effect.Release());
    return effect;
  }

  /** Open, and nothing has been won there yet. */
  private get isSpecialNew(): boolean {
    // A missing record counts as not won.
    const isWon = !!StoryStageSpecial.Instance.GetStageInfo(FIRST_SPECIAL)?.msg?.star;
    return !isWon && GetEnterDetailByID(Gate.EliteStages, false);
  }

  private pointAtSpecial(): void {
    // Asked once per load of the panel, so the hand doesn't come back at each change of chapter.
    if (this.shown.isSpecial || !this.isSpecialNew) return;
    const hand = this.looping("ui_effect_moduleguide_point");
    // from the side: below it the screen ends, and above it the hand would take the taps of its neighbours
    Object.assign(hand, { x: 140, y: 40, rotation: -45 });
    this.btnSpecialStage.addChild(hand);
    // The hand goes at the first tap, even if goToSpecial then refuses the way.
    this.listenTo(this.btnSpecialStage, UIEvent.Tap, () => hand.Release());
  }

  private tellGuides(): void {
    guideOpened(this);
    if (State.Guide.IsLevelGuide) this.after(0, () => announceView(this));
  }
}
