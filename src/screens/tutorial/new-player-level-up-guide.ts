import { classNameOf, registered } from "#engine";
import { Config, reportException, State } from "#framework";
import { CfgHead, type DseLevelupGuide, MsgHead } from "#protocol";
import { User } from "#rules";
import { rowBy, rowsBy } from "#rules/lookup";
import { floatError, Game, openPanel, send } from "#runtime";
import { Guide } from "./guide";

const TALK = 1;
const POINT = 2;
/** Whom the walks to growing stars and to awakening like to show. */
const FAVOURITE = 30900;
const STARS = 2;
const AWAKENING = 3;
const GRADES = [3, 2, 1, 4];
/** Where the carousel of the challenges stands in these chapters. */
const CHALLENGES: Record<number, number | undefined> = { 6: 1, 9: 3 };

/**
 * Walks a player to what the last level has opened, from the home screen on. Each view that announces itself is one
 * sub-step further; the server only counts them.
 */
@registered("game.ui.user.NewPlayerLevelUpGuide")
export class NewPlayerLevelUpGuide extends Guide {
  private static ins?: NewPlayerLevelUpGuide;
  /** Whoever goes elsewhere meanwhile doesn't want to be led. */
  protected override readonly endurance = 40_000;
  chapter = 0;
  step = 0;
  private axis: "x" | "y" = "y";
  private readonly nudged = { x: 0, y: 0 };

  static get Ins(): NewPlayerLevelUpGuide {
    NewPlayerLevelUpGuide.ins ??= new NewPlayerLevelUpGuide();
    return NewPlayerLevelUpGuide.ins;
  }

  protected override get wordsFrom() {
    return this.bailangGroup;
  }

  get Chapter(): number {
    return this.chapter;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listen("ViewCompleteEvent", this.viewOpened);
    this.listen(MsgHead.DseLevelupGuide, this.answered);
    this.tuning.visible = Config.IsDebug;
    const steps = { minus10Btn: -10, minusBtn: -1, plusBtn: 1, plus10Btn: 10 } as const;
    for (const [button, way] of Object.entries(steps)) {
      this.onTap(this[button as keyof typeof steps], () => this.nudge(way));
    }
    this.onTap(this.changeBtn, () => this.tune(this.axis === "x" ? "y" : "x"));
  }

  // ---- in debug builds the mascot can be moved, which tells what to write into its row

  private tune(axis: "x" | "y"): void {
    this.axis = axis;
    this.changeTxt.text = axis.toUpperCase();
  }

  private nudge(way: number): void {
    this.bailangGroup[this.axis] += way;
    this.nudged[this.axis] += way;
    this.showNudged();
  }

  private showNudged(): void {
    this.xLabel.text = String(this.nudged.x);
    this.yLabel.text = String(this.nudged.y);
  }

  private get rows() {
    return rowsBy(CfgHead.newplayer_levelup_guide, "Step", this.chapter);
  }

  private answered({ res }: DseLevelupGuide): void {
    if (res && Config.IsDebug) floatError(res, MsgHead.DseLevelupGuide);
  }

  private viewOpened(view: object): void {
    if (this.isLast) {
      this.finish();
      return;
    }
    const isHome = this.arrived(view);
    if (this.chapter) this.go(this.step + 1);
    else if (isHome) this.start();
    else this.setBattle(true);
  }

  private start(): void {
    this.chapter = rowBy(CfgHead.newplayer_levelup_guide, "Level", User.User().info.level)?.Step ?? 0;
    if (this.chapter) this.go(1);
    else this.Release();
  }

  private go(step: number): void {
    if (step > 1) this.report();
    this.step = step;
    const row = this.rows.find(({ Sub_step }) => Sub_step === step);
    if (!row || !this.prepare()) return;
    this.row = row;
    Object.assign(this.nudged, { x: 0, y: 0 });
    this.showNudged();
    this.tune("y");
    this.afterDelay(row, () => {
      if (row.Classify === TALK) this.talk(row.StoryID ?? 0);
      if (row.Classify === POINT) this.look(row.BtnID);
    });
  }

  /** A conversation is a sub-step of its own. */
  private talk(story: number): void {
    this.setBattle(true);
    const ended = () => (this.isLast ? this.finish() : this.go(this.step + 1));
    openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (panel) => panel.setContent(story, this, ended));
  }

  protected lost(): void {
    this.Release();
  }

  private get isLast(): boolean {
    return this.chapter > 0 && this.step >= this.rows.length;
  }

  private report(): void {
    send(MsgHead.DceLevelupGuide, { chapter: this.chapter, step: this.step });
  }

  private finish(): void {
    this.report();
    this.Release();
  }

  /** The player has done what was pointed at, or must wait. */
  setCover(isFull = false): void {
    if (!isFull && this.isLast) this.finish();
    else this.setBattle(!isFull);
  }

  /** Some views have to show the right spirit or challenge first. False when there is none. */
  private prepare(): boolean {
    const type = this.panelOrScene && classNameOf(this.panelOrScene);
    const place = CHALLENGES[this.chapter];
    if (type === "game.ui.challenge.ChallengeEntrance" && place !== undefined) {
      Game.Module.GetModule(type).setScrollerIndex(place);
    }
    const wantsSpirit = type === "game.ui.spiritsSystem.SpiritsInfoPart" && [STARS, AWAKENING].includes(this.chapter);
    return !wantsSpirit || this.chooseSpirit();
  }

  private chooseSpirit(): boolean {
    const screen = Game.Module.GetModule("game.ui.spiritsSystem.SpiritsMain");
    const spirits = screen.headList?.map(({ data }) => data);
    if (!spirits?.length) {
      const choice = this.chapter === STARS ? "levelStarFunc" : "levelAwakeFunc";
      reportException(`${choice} spiritsMain -> ${screen.State}; chapter + step -> ${this.chapter}:${this.step}`);
      this.Release();
      return false;
    }
    let place = spirits.findIndex((spirit) => spirit?.config.data.id === FAVOURITE);
    if (place < 0 && this.chapter === AWAKENING) {
      const grade = GRADES.find((wanted) => spirits.some((spirit) => spirit?.config.data.Grade === wanted));
      place = spirits.findLastIndex((spirit) => spirit && spirit.config.data.Grade === grade);
    }
    if (place >= 0) screen.index = place;
    screen.refreshTouchIndex();
    return true;
  }

  override OnRelease(): void {
    super.OnRelease();
    this.chapter = this.step = 0;
    State.Guide.IsLevelGuide = false;
  }
}
