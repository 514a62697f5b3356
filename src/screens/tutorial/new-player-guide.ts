import { classByName, classNameOf, type Group, registered } from "#engine";
import { busySpinner, Config, Controller, Scenes, State } from "#framework";
import { CfgHead, type DseTutorialOpt, MsgHead, type TableRow } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { LAST_CHAPTER, TutorialOpt } from "#protocol/requests/tutorial";
import { Battle, EnumStopType } from "#rules";
import {
  confirm,
  floatError,
  Game,
  keepWhenRefused,
  openPanel,
  type Request,
  send,
  sendTogether,
  text,
} from "#runtime";
import { announceView } from "#uikit";
import { Guide } from "./guide";
import { type GuideEvent, type Hook, plan, type View } from "./plan";
import { controlOf } from "./target";

/** What a sub-step does, `Classify`. */
enum Kind {
  Talk = 1,
  Point = 2,
  Fight = 3,
  GoOn = 4,
  Drag = 5,
  GoOnToo = 6,
  Wait = 7,
  Vip = 8,
  FightEnds = 9,
  DragInFight = 10,
  StepAside = 11,
  CutScene = 12,
  Message = 13,
}

type Row = TableRow<"newplayer_guide">;

keepWhenRefused(MsgHead.DseTutorialOpt, "chapter", "step", "chapterlist");

const rowsOf = (chapter: number) =>
  Game.ConfigData.getTableArray(CfgHead.newplayer_guide).filter(({ Step }) => Step === chapter);

/** Whether the next step waits until the server has confirmed this one. */
const isLeading = (chapter: number, step: number) =>
  step === rowsOf(chapter).length || step === Game.ConfigData.getValue(CfgHead.newplayer_guide_step, chapter)?.KeyStep;

/** Leads a new player through the game: keeps the position and decides what each sub-step does. */
@registered("game.ui.newPlayerGuide.NewPlayerGuideUI2")
export class NewPlayerGuideUI2 extends Guide {
  private static ins?: NewPlayerGuideUI2;
  chapter = 0;
  step = 0;
  isOpenMainface = false;
  private isCutScenePlayed = false;
  /** Reports under way. */
  private unanswered = 0;
  /** The rows that the next chapter begins with may be passed over. */
  private isSkip = false;
  /** The first fight waits for a touch. */
  private isStopped = false;

  static get Ins(): NewPlayerGuideUI2 {
    NewPlayerGuideUI2.ins ??= new NewPlayerGuideUI2();
    return NewPlayerGuideUI2.ins;
  }

  protected override get layer(): Group {
    return Game.Layer.NewPlayerLayout;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseTutorialOpt, this.getTutorialOpt);
    this.listen("ViewCompleteEvent", this.onOpenPanel);
    this.listen("BattleStopEvent", this.fightStopped);
    this.listen("BattleCoverEvent", this.fightCovered);
    this.SkipBtn.visible = Config.IsDebug;
    this.onTap(this.SkipBtn, () => confirm({ text: text("user.skipTutorial"), yes: () => this.skip() }));
    this.getSerChapterStep(false);
    // it may have told of itself while this was loading
    const scene = Scenes.getCurScene() as { getUIMainFace?(): Group | null } | null;
    const face = scene?.getUIMainFace?.();
    if (face?.stage) this.onOpenPanel(face);
  }

  // ---- the position

  private getSerChapterStep(isConfirmation: boolean): void {
    const point = Game.GameData.getValue(MsgHead.DseTutorialOpt);
    if (!point || point.chapter < 1) return;
    const { chapter, step } = point;
    const { KeyStep = 1, PostStep = -1 } = Game.ConfigData.getValue(CfgHead.newplayer_guide_step, chapter) ?? {};
    const isPassed = isConfirmation ? step >= rowsOf(chapter).length : step >= KeyStep;
    if (isPassed) this.go(PostStep, 1);
    else this.go(chapter, isConfirmation ? step + 1 : step);
  }

  private go(chapter: number, step: number): void {
    this.chapter = chapter;
    this.step = step;
    // all but the first chapters begin on the home screen
    if (chapter >= 0 && (chapter <= 2 || this.isOpenMainface)) this.updatePanel();
  }

  private updateChaperStep(): void {
    this.go(this.chapter, this.step + 1);
  }

  private getTutorialOpt({ res, type, chapter, step, finish }: DseTutorialOpt): void {
    if (res || isLeading(chapter, step)) busySpinner()?.stopLoading();
    if (res) {
      this.unanswered--;
      if (Config.IsDebug) floatError(res, MsgHead.DseTutorialOpt);
      // nothing else would give the screen back
      if (!this.isLooking) this.setBattle(true);
      return;
    }
    const isStatement = type === TutorialOpt.State;
    if (finish && (isStatement || chapter === LAST_CHAPTER)) {
      this.end();
      return;
    }
    if (isStatement) {
      this.connected();
      return;
    }
    this.unanswered--;
    this.isSkip ||= step === rowsOf(chapter).length;
    if (isLeading(chapter, step)) this.getSerChapterStep(true);
    console.log(`tutorial ${chapter}.${step}`);
  }

  /** The first time, or anew: then a fight can't go on, and reports may be lost with what they told. */
  private connected(): void {
    const { unanswered } = this;
    this.unanswered = 0;
    this.isSkip = false;
    if (Scenes.isStringScene("game.scene.BattleScenes")) Game.Release();
    else if (!this.isOpenMainface || unanswered > 0) this.getSerChapterStep(false);
  }

  private end(): void {
    Config.IsShowDot = true;
    classByName("aui.Dot")?.upDateAll?.();
    State.Guide.IsNewPlayer2 = false;
    const { mainFace } = this;
    this.Release();
    mainFace?.updateBones();
  }

  private skip(): void {
    const uid = Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.uid;
    Game.SocketC.SendString(`gm,settutorial,u${uid},0,0,1`);
    // who hasn't come home yet finds the way there by a new login
    if (!this.isOpenMainface) Controller.once(MsgHead.DseClientGMResult.id, Game.Release);
    this.end();
  }

  // ---- a sub-step

  private updatePanel(): void {
    this.endLooking();
    this.setHandAndDialog(false);
    const row = rowsOf(this.chapter).find(({ Sub_step }) => Sub_step === this.step);
    // past the last row the server's confirmation leads on
    if (!row) return;
    if (this.isSkip && row.Is_perform === 0) {
      this.updateChaperStep();
      return;
    }
    this.isSkip = false;
    this.row = row;
    console.log(`tutorial at ${this.chapter}.${this.step}`);
    if (row.Classify === Kind.Talk || row.Classify === Kind.Point) this.afterDelay(row, () => this.begin(row));
    else this.begin(row);
  }

  private begin(row: Row): void {
    if (!row.StoryID) this.show(row);
    else if (row.Classify === Kind.Talk) this.talk(row.StoryID, () => this.talkEnded(row));
    else this.talk(row.StoryID, () => this.row === row && this.show(row));
  }

  /** After the first fight nobody talks over a fight's end. */
  private talk(story: number, ended: () => void): void {
    if (this.chapter > 2 && !Scenes.isStringScene("game.scene.MainScene")) {
      Controller.once(Scenes.Scene_Change_Complete_Event, () => this.talk(story, ended));
      return;
    }
    openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (panel) => panel.setContent(story, this, ended));
  }

  private show(row: Row): void {
    const { chapter, step } = this;
    switch (row.Classify as Kind) {
      case Kind.Point:
        this.look(row.BtnID ?? "");
        break;
      case Kind.Drag:
        this.look(row.BtnID ?? "", (found) => this.showDrag("01", 200, found));
        break;
      case Kind.Fight:
        Game.Scene().setBattleSkip(15_000, text("missionStage.skipBattleTips"));
        if (chapter !== 2) break;
        this.setBattle(false);
        Battle.stopType = EnumStopType.furyP;
        send(MsgHead.DceBattleStart, { type: FightType.Tutorial });
        break;
      case Kind.Vip:
        if (chapter === 3 && step === 1) this.showVip();
        else this.updateChaperStep();
        break;
      case Kind.GoOn:
      case Kind.GoOnToo:
        this.updateChaperStep();
        break;
      case Kind.DragInFight:
      case Kind.FightEnds:
        if (step === 3) Battle.stopType = EnumStopType.default;
        // the fight may have ended before a second cast
        if (this.isStopped) this.showTap(this.area);
        else this.setBattle(true);
        break;
      case Kind.StepAside:
        this.setBattle(true);
        break;
      case Kind.CutScene:
        if (this.isCutScenePlayed) break;
        this.isCutScenePlayed = true;
        this.setBattle(true);
        openPanel("game.ui.login.LoginProloguePanel", {}, (panel) => panel.setResName("piantou_2", 2));
        break;
      case Kind.Message:
        this.showMessage();
        break;
    }
  }

  private showVip(): void {
    const vip = classByName("game.ui.user.UserVIPLevelup")?.Ins;
    this.setBattle(true);
    if (vip) vip.isShow = false;
    vip?.show();
  }

  private talkEnded({ Step, Sub_step }: Row): void {
    this.setBattle(false);
    this.sendMsg(Step, Sub_step);
    if (Sub_step < rowsOf(Step).length) this.updateChaperStep();
  }

  protected override coverTapped(): void {
    if (this.chapter === 4 && this.step === 1) {
      this.sendMsg(4, 1);
      this.updateChaperStep();
    } else super.coverTapped();
  }

  /** The next chapter begins; but whoever was thrown back to the home screen on the way goes that way once more. */
  protected lost(): void {
    const { chapter, step, mainFace, row } = this;
    const isAtHome = !!mainFace && this.view === mainFace;
    if (isAtHome && step > 1 && !controlOf(mainFace, row?.BtnID ?? "")) this.go(chapter, 1);
    else this.sendMsg(chapter, rowsOf(chapter).length);
  }

  // ---- what panels tell

  private onOpenPanel(view: object): void {
    this.arrived(view);
    // a talk goes on over whatever opens below it
    if (Game.Module.GetModule("game.ui.storyDialogue.StoryDialogueUI").onStage) this.setBattle(true);
    if (this.isOpenMainface || classNameOf(view) !== "game.ui.mainFace.MainFace") return;
    this.isOpenMainface = true;
    this.updatePanel();
  }

  private hookOf(event: GuideEvent, view: object | string): Hook | undefined {
    const name = typeof view === "string" ? view : classNameOf(view);
    return plan[this.chapter]?.find(({ at = this.step, ...hook }) => hook[event] === name && at === this.step);
  }

  guides(view: object | View): boolean {
    const name = typeof view === "string" ? view : classNameOf(view);
    return !!plan[this.chapter]?.some(({ opened, closed, acted, sent }) =>
      [opened, closed, acted, sent].includes(name as View),
    );
  }

  opened(view: object): void {
    const hook = this.hookOf("opened", view);
    // a view that opens again on the way back has been explained
    if (hook && this.step <= (hook.step ?? this.step)) this.finish({ goesOn: !!hook.step, ...hook }, view);
  }

  closed(view: object): void {
    const hook = this.hookOf("closed", view);
    if (!hook) return;
    // no tap for what only lies in the way
    if (!hook.next) this.closeOtherPanel();
    this.setBattle(false);
    this.finish(hook, "game.scene.MainScene");
  }

  /** What the chapter wanted hasn't been reached here. */
  failed(view: object): void {
    if (!this.hookOf("closed", view)) return;
    this.closeOtherPanel();
    announceView("game.scene.MainScene");
    this.go(this.chapter, 1);
  }

  acted(view: object): void {
    const hook = this.hookOf("acted", view);
    if (hook) this.finish(hook);
  }

  /** A request that finishes a sub-step travels with the report. */
  send(view: object, request: Request): boolean {
    const hook = this.hookOf("sent", view);
    if (!hook?.step || hook.isApart) {
      const isSent = request.send();
      if (isSent && hook?.step) this.finish(hook, view);
      return isSent;
    }
    const isSent = this.sendMessage(request, this.chapter, hook.step);
    if (isSent) {
      this.setBattle(!hook.holds);
      // it is done: the control may go before the answer comes
      this.endLooking();
      announceView(hook.next ?? view);
    }
    return isSent;
  }

  private finish({ step, next, goesOn, stepsAside }: Hook, view?: object | string): void {
    const shown = next ?? view;
    if (shown) announceView(shown);
    if (step) this.sendMsg(this.chapter, step);
    if (step && !goesOn && isLeading(this.chapter, step)) busySpinner()?.playLoading();
    // what is done again has led on already
    if (goesOn && this.step <= (step ?? this.step)) this.updateChaperStep();
    if (stepsAside) this.setBattle(true);
  }

  // ---- the first fight

  private fightStopped([{ x, y }]: { x: number; y: number }[]): void {
    this.area = { x: x - 57, y: y - 57, width: 114, height: 114 };
    if (this.chapter !== 2) return;
    this.isStopped = true;
    if (this.step === 1) this.sendMsg(2, 2);
    if (this.step <= 2) this.updateChaperStep();
  }

  private fightCovered(): void {
    this.isStopped = false;
    if (this.chapter === 2 && (this.step === 2 || this.step === 3)) this.setBattle(true);
  }

  // ---- reports

  sendMsg(chapter: number, step: number): void {
    console.log(`tutorial reports ${chapter}.${step}`);
    this.unanswered++;
    send(MsgHead.DceTutorialOpt, { type: TutorialOpt.Reached, chapter, step });
  }

  private sendMessage(request: Request, chapter: number, step: number): boolean {
    const report = Game.getNewMsg(MsgHead.DceTutorialOpt, { type: TutorialOpt.Reached, chapter, step });
    if (!sendTogether([report, request])) return false;
    console.log(`tutorial reports ${chapter}.${step} with ${request.constructor.name}`);
    this.unanswered++;
    return true;
  }
}
