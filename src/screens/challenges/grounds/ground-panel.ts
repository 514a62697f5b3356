/*
 * Shows a ground as two rows of tabs, its kinds and the steps of the chosen kind. A reply from the
 * server leads to draw, which fills the kinds; choosing a kind fires showKind, which fills the
 * steps, and choosing a step fires showStep, which fills the board. Fight and sweep then work on
 * currStageInfo. Subclasses supply the data, the renders and the rules for fighting and sweeping.
 * Every reply redraws the whole, so the indexes kept here are what holds the player's choice in
 * place.
 */
import { Ease, UIEvent, withPieces } from "#engine";
import { type GRenderBase, GTabBar, type TabChange, UIValueType } from "#framework";
import { type DseBattleSweep, type DseDugeonOpt, MsgHead } from "#protocol";
import { DugeonOpt } from "#protocol/requests/challenges";
import { Sweep } from "#rules";
import { refused, send } from "#runtime";
import { fillCells, showLevelGuide } from "#uikit";
import { askEachDay } from "../../each-day";
import { InitState } from "../init-state";
import { ModePanel } from "../mode-panel";
import { type Kind, nextStep, type Step } from "./steps";

const SLIDE_MS = 200;
/**
 * TOP is where the picture rests, WAY how far it slides.
 */
const [TOP, WAY] = [220, 20];
/** The server tells of a sweep in two messages; the swept step stays chosen through both. */
const SWEEP_MS = 500;

type RenderOf<T> = new () => GRenderBase<T>;

/** A ground with its kinds and their steps: one is chosen, fought or swept. */
export abstract class GroundPanel extends withPieces(ModePanel, "practice_ground") {
  protected abstract readonly op: DugeonOpt;
  protected abstract readonly help: number;
  protected abstract readonly sweepType: number;
  protected abstract readonly folder: string;
  protected abstract readonly KindRender: RenderOf<Kind>;
  protected abstract readonly StageRender: RenderOf<Step>;

  /**
   * Isn't reset on release, so the panel opens again at the same kind unless the opener asks for
   * another.
   */
  currKindIndex = 0;
  /**
   * The step being swept, or -1 when showKind is free to pick the next one.
   */
  sweepStageIndex = -1;
  currStageInfo: Step | null = null;
  /**
   * False until the first draw; before that the tab bar has no choice worth reading.
   */
  private isReady = false;
  /**
   * Id of the step shown last; 0 means no picture has been shown yet.
   */
  private prevId = 0;
  private kinds!: GTabBar<Kind>;
  private steps!: GTabBar<Step>;

  protected abstract readKinds(): Kind[] | null;
  protected abstract fight(step: Step): void;
  /** How many runs a tap on "sweep" asks for; 0 when the player can't. */
  protected abstract runs(step: Step): number;

  override OnLoad(): void {
    super.OnLoad();
    // Openers count kinds from 1: [2] means index 1.
    const wanted = this.GetValue(UIValueType.panelType)?.[0];
    if (wanted) this.currKindIndex = Number(wanted) - 1;
    else if (this.GetValue(InitState)) this.currKindIndex = 0;
    this.sweepStageIndex = -1;
    this.kinds = new GTabBar(this.groupKinds, this.KindRender);
    this.steps = new GTabBar(this.groupStages, this.StageRender);
    this.own(() => this.kinds.Release());
    this.own(() => this.steps.Release());
    this.listenTo(this.kinds, UIEvent.Change, ({ currentItem }: TabChange<GRenderBase<Kind>>) =>
      this.showKind(currentItem?.GetData()),
    );
    this.listenTo(this.steps, UIEvent.Change, ({ currentItem }: TabChange<GRenderBase<Step>>) =>
      this.showStep(currentItem?.GetData()),
    );
    this.board.visible = false;
    this.onTap(this.explain, () => this.showHelp(this.help));
    this.onTap(this.btnChallenge, this.challenge);
    this.onTap(this.btnSweep, this.sweep);
    this.listen(MsgHead.DseDugeonOpt, this.answered);
    // A refused sweep brings no redraw to hold the step for. Left set, its index would be applied
    // to the next kind the player opens.
    this.listen(MsgHead.DseBattleSweep, ({ res }: DseBattleSweep) => {
      if (res) this.sweepStageIndex = -1;
    });
    // Comes last, when the tabs and listeners that the reply needs are in place.
    askEachDay(this, () => send(MsgHead.DceDugeonOpt, { type: this.op }));
  }

  override OnRelease(): void {
    super.OnRelease();
    // Cleared so that a wish of this opening doesn't steer the next one.
    this.SetValue(UIValueType.panelType, null);
    this.SetValue(InitState, null);
    this.isReady = false;
    this.prevId = 0;
  }

  /** The other ground is told with the same message. */
  private answered(reply: DseDugeonOpt): void {
    // A reply of type 0 is for either ground. Otherwise the practice grounds take only their own
    // type, and the paths take any but that one, which includes the answer to a purchase.
    const { res, type } = reply;
    const isOther = type > 0 && (type === DugeonOpt.Grounds) !== (this.op === DugeonOpt.Grounds);
    if (!refused(res) && !isOther) this.draw(reply);
  }

  protected draw(_reply: DseDugeonOpt): void {
    // From the second reply on the player's present choice wins over the one asked for at opening.
    if (this.isReady) this.currKindIndex = this.kinds.GetSelectedIndex();
    // Kinds without stages go first, as the index counts only those shown. If fewer are left than
    // it needs, the first is chosen.
    const kinds = (this.readKinds() ?? []).filter(({ stages }) => stages.length);
    if (this.currKindIndex >= kinds.length) this.currKindIndex = 0;
    this.board.visible = kinds.length > 0;
    this.kinds.SetData(kinds);
    this.kinds.SetSelectedIndex(this.currKindIndex);
    this.isReady = true;
    showLevelGuide(this);
  }

  private showKind(kind?: Kind | null): void {
    if (!kind) return;
    const { stages } = kind;
    this.steps.SetData(stages);
    const next = stages.indexOf(nextStep(stages) as Step);
    // During a sweep the swept step stays chosen, even if the reply would make another one next.
    this.steps.SetSelectedIndex(this.sweepStageIndex > -1 ? this.sweepStageIndex : next);
    if (this.sweepStageIndex > -1)
      this.after(SWEEP_MS, () => {
        this.sweepStageIndex = -1;
      });
  }

  protected showStep(step?: Step | null): void {
    if (!step) return;
    this.currStageInfo = step;
    // Must run before prevId is updated below: it compares the old step with the new one for the
    // direction, and takes 0 as the first picture.
    this.slideTo(`assets/icon/${this.folder}/${step.bgPic}.jpg`, this.prevId > step.id ? 1 : -1);
    this.labelCount.text = `${step.remaintimes}/${step.totaltimes}`;
    this.labelName.text = step.name;
    this.btnSweep.enabled = step.status > 0;
    this.kindHost.source = `assets/spirits/half/half_${step.host}.png`;
    fillCells([this.item0, this.item1, this.item2, this.item3], step.drop);
    this.prevId = step.id;
  }

  /** The new picture comes from the side to which the old one doesn't go. */
  private slideTo(picture: string, way: number): void {
    const { imageBg, imageBgNext } = this;
    // Ends a slide: the resting image takes over the new picture and the helper image is hidden
    // again.
    const arrived = () => {
      imageBg.source = picture;
      imageBg.y = TOP;
      imageBgNext.visible = false;
    };
    if (this.prevId === 0) {
      arrived();
      return;
    }
    // While a slide runs, the picture on its way is what counts, not the one leaving. So turning
    // back to the old step starts a new slide, and choosing the same step again does nothing.
    const coming = imageBgNext.visible ? imageBgNext : imageBg;
    if (coming.source === picture) return;
    imageBg.y = TOP;
    Object.assign(imageBgNext, { source: picture, visible: true, alpha: 0, y: TOP - way * WAY });
    // With way 1 the old picture sinks from 220 to 240 while the new one comes down from 200 to
    // 220. Both tweens override earlier ones, since the end of an older slide would put its own
    // picture in place.
    this.tween(imageBg, { override: true }).to({ y: TOP + way * WAY }, SLIDE_MS, Ease.sineOut);
    this.tween(imageBgNext, { override: true }).to({ y: TOP, alpha: 1 }, SLIDE_MS, Ease.sineOut).call(arrived);
  }

  protected challenge(): void {
    const step = this.currStageInfo;
    if (!step) return;
    // Kept for the return from the fight, when the tabs are built anew.
    this.currKindIndex = this.kinds.GetSelectedIndex();
    this.fight(step);
  }

  private sweep(): void {
    const step = this.currStageInfo;
    const runs = step ? this.runs(step) : 0;
    if (!step || Number.isNaN(runs)) return;
    // Set before the request, so that the replies already find the step to hold.
    this.sweepStageIndex = this.steps.GetSelectedIndex();
    Sweep.RequestSweep(this.sweepType, String(step.id), runs);
  }
}
