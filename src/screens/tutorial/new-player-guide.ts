import { classByName, classNameOf, type Node, registered } from "#engine";
import { Config, EnumStopType, Scenes, State } from "#framework";
import { CfgHead, type DseTutorialOpt, MsgHead } from "#protocol";
import { floatError, Game, openPanel, Protobuf, send, text } from "#runtime";
import { GuideOverlay, type GuideRow } from "./guide-overlay";
import { findControl, hasControl } from "./target";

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

const STATEMENT = 1;
const LAST_CHAPTER = 19;
const LOOK = 100;
const SETTLE = 600;
/** Who has waited so long for a control that doesn't come gets the screen back. */
const PATIENCE = 10_000;

interface MainFace {
  updateBones(): void;
}

const rowsOf = (chapter: number) =>
  Game.ConfigData.getTableArray(CfgHead.newplayer_guide).filter(({ Step }) => Step === chapter);

/** Leads a new player through the game: keeps the position and decides what each sub-step does. */
@registered("game.ui.newPlayerGuide.NewPlayerGuideUI2")
export class NewPlayerGuideUI2 extends GuideOverlay {
  private static ins?: NewPlayerGuideUI2;
  chapter = 0;
  step = 0;
  isOpenMainface = false;
  isShowEffect = false;
  jumpId = 0;
  private isSkip = false;
  private isCutScenePlayed = false;
  private panelOrScene: object | null = null;
  private mainFace: (MainFace & object) | null = null;
  private stopLooking: (() => void) | null = null;
  /** The first fight waits for a touch. */
  private isStopped = false;
  /** A hook has taken the screen over. */
  private isResting = false;
  /** Where the hand points. */
  private shown = "";
  /** Why the control isn't pointed at yet. */
  missing = "";

  static get Ins(): NewPlayerGuideUI2 {
    NewPlayerGuideUI2.ins ??= new NewPlayerGuideUI2();
    return NewPlayerGuideUI2.ins;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseTutorialOpt, this.getTutorialOpt);
    this.listen("ViewCompleteEvent", this.onOpenPanel);
    this.listen("BattleStopEvent", this.fightStopped);
    this.listen("BattleCoverEvent", this.fightCovered);
    this.SkipBtn.visible = Config.IsDebug;
    this.onTap(this.SkipBtn, this.skip);
    this.getSerChapterStep(false);
    // it may have told of itself while this was loading
    const scene = Scenes.getCurScene() as { getUIMainFace?(): (MainFace & Node) | null } | null;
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

  updateChaperStep(): void {
    this.go(this.chapter, this.step + 1);
  }

  setChapterAndStep(chapter: number, step: number): boolean {
    if (this.chapter !== chapter) return false;
    this.step = step;
    return true;
  }

  private getTutorialOpt({ res, type, chapter, step, finish }: DseTutorialOpt): void {
    if (res) {
      if (Config.IsDebug) floatError(res, MsgHead.DseTutorialOpt);
      return;
    }
    if (type === STATEMENT) {
      if (!this.isOpenMainface) this.getSerChapterStep(false);
      return;
    }
    if (finish && chapter === LAST_CHAPTER) {
      this.end();
      return;
    }
    const { KeyStep } = Game.ConfigData.getValue(CfgHead.newplayer_guide_step, chapter) ?? {};
    const isLast = step === rowsOf(chapter).length;
    if (isLast) this.isSkip = true;
    if (isLast || step === KeyStep) this.getSerChapterStep(true);
    console.log(`tutorial ${chapter}.${step}`);
  }

  private end(): void {
    Config.IsShowDot = true;
    (classByName("aui.Dot") as unknown as { upDateAll?(): void })?.upDateAll?.();
    State.Guide.IsNewPlayer2 = false;
    this.Release();
    this.mainFace?.updateBones();
  }

  private skip(): void {
    const uid = Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.uid;
    Game.SocketC.SendString(`gm,settutorial,u${uid},0,0,1`);
    State.Guide.IsNewPlayer2 = false;
    this.Release();
  }

  // ---- a sub-step

  private updatePanel(): void {
    this.stopLooking?.();
    this.setHandAndDialog(false);
    const row = rowsOf(this.chapter).find(({ Sub_step }) => Sub_step === this.step);
    // past the last row the server's confirmation leads on
    if (!row) return;
    this.row = row;
    this.isSkip = false;
    console.log(`tutorial at ${this.chapter}.${this.step}`);
    this.show(row);
  }

  private show(row: GuideRow): void {
    const { chapter, step } = this;
    switch (row.Classify as Kind) {
      case Kind.Talk:
        openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (panel) =>
          panel.setContent(row.StoryID ?? 0, this, () => this.talkEnded(row)),
        );
        break;
      case Kind.Point:
      case Kind.Drag:
        this.look(row);
        break;
      case Kind.Fight:
        Game.Scene().setBattleSkip(15_000, text("missionStage.skipBattleTips"));
        if (chapter !== 2) break;
        this.setBattle(false);
        State.Battle.stopType = EnumStopType.furyP;
        send(MsgHead.DceBattleStart, { type: 12 });
        break;
      case Kind.GoOn:
      case Kind.GoOnToo:
      case Kind.Vip:
        this.updateChaperStep();
        break;
      case Kind.DragInFight:
      case Kind.FightEnds:
        if (step === 3) State.Battle.stopType = EnumStopType.default;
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

  private talkEnded({ Step, Sub_step }: GuideRow): void {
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

  // ---- what it points at

  private onOpenPanel(view: object): void {
    const type = classNameOf(view);
    this.panelOrScene = view;
    this.shown = "";
    super.setBattle(false);
    this.isResting = false;
    if (type === "game.scene.MainScene") this.mainFace ??= (view as { getUIMainFace(): MainFace }).getUIMainFace();
    if (type !== "game.ui.mainFace.MainFace" || this.isOpenMainface) return;
    this.isOpenMainface = true;
    this.mainFace = view as MainFace;
    this.updatePanel();
  }

  /** From then on the hook rules the screen, until the next view is announced or the next sub-step begins. */
  override setBattle(stepAside = false): void {
    super.setBattle(stepAside);
    this.isResting = true;
  }

  private get view(): object | null {
    const { panelOrScene } = this;
    return panelOrScene && classNameOf(panelOrScene) === "game.scene.MainScene" ? this.mainFace : panelOrScene;
  }

  /**
   * Waits for the control and points at it, or at the way back to it. When it moves, the hand follows. What a hook does
   * to the screen meanwhile holds until the next announcement.
   */
  private look({ BtnID = "", Classify }: GuideRow): void {
    this.shown = "";
    this.isResting = false;
    let waited = 0;
    let wayFor = 0;
    const stop = this.every(LOOK, () => {
      if (this.isResting) return;
      const view = hasControl(this.view, BtnID) || !hasControl(this.mainFace, BtnID) ? this.view : this.mainFace;
      let found = findControl(view, BtnID, view === this.mainFace);
      // who opens a panel may announce it a moment later
      wayFor = typeof found !== "string" && found.isWay ? wayFor + LOOK : 0;
      if (wayFor && wayFor < SETTLE) found = "a panel lies over it";
      this.missing = typeof found === "string" ? found : "";
      if (typeof found === "string") {
        if (this.mode === "point") super.setBattle(false);
        this.shown = "";
        waited = this.mode === "hold" ? waited + LOOK : 0;
        if (waited !== PATIENCE) return;
        console.warn(`tutorial ${this.chapter}.${this.step} gives up: ${found}`);
        super.setBattle(true);
        return;
      }
      const place = JSON.stringify(found);
      if (place === this.shown) return;
      this.shown = place;
      if (Classify === Kind.Drag) this.showDrag("01", 200, found);
      else this.pointAt(found, !found.isWay);
    });
    this.stopLooking = () => {
      stop();
      this.stopLooking = null;
    };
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
    send(MsgHead.DceTutorialOpt, { type: 2, chapter, step });
  }

  sendMessage(request: Uint8Array, messageId: number, chapter: number, step: number, stepAside = true): void {
    console.log(`tutorial reports ${chapter}.${step} with ${messageId}`);
    this.setBattle(stepAside);
    const report = Game.getNewMsg(MsgHead.DceTutorialOpt, { type: 2, chapter, step });
    send(MsgHead.DceCombineProto, {
      proto_id: [MsgHead.DceTutorialOpt.id, messageId],
      proto_list: [Protobuf.Class2ByteArray(report), request],
    });
  }

  override OnRelease(): void {
    this.stopLooking?.();
    super.OnRelease();
  }
}
