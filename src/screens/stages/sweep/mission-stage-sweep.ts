/*
 * Shows what a finished sweep has brought and lets the player sweep the same stage again. Loading
 * draws the whole panel; later changes of bag or stage redraw only the button and the wanted item.
 * A tap on the button runs the checks, asks back if the wanted amount is already owned, and then
 * sends the request. The body stays hidden after a request until UpdateSweepData runs again or a
 * new login comes.
 */
import { registered, skinned } from "#engine";
import { ModalType, NewLogin, State } from "#framework";
import { type BattleSettle, MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import { attemptsLeft, Drop, PowerBuy, Prop, type StageRecord, Sweep } from "#rules";
import { confirm, floatError, text } from "#runtime";
import { announceView, Dialog } from "#uikit";
import { campaignOf } from "../story-stage-model";
import { MissionStageSweepItem } from "./mission-stage-sweep-item";

interface SweepData {
  /**
   * One entry for each run. With at most one entry the panel takes the small layout, and the next
   * request asks for one run as well.
   */
  sweepInfos: BattleSettle[];
  /** What the sweep is for, if anything. */
  itemid: number;
  itemtype: number;
  /**
   * The amount to own in the end, not what is still missing: with 10 here and 4 in the bag, 6 are
   * missing.
   */
  itemCount: number;
  targetID: string;
  type: number;
}

/** Heights of the panel for one run and for several, and what frames the runs. */
const HEIGHTS = { one: 520, more: 900 };
/**
 * Added to the panel's height and kept free above the runs while an item is wanted: 520 + 116 =
 * 636 for one run.
 */
const WANTED_HEIGHT = 116;
/** Milliseconds for a pixel on the way to the last run. */
const ROLL = 1.2;

/** What a sweep has brought, run by run, and the way to the next one. */
@registered("game.ui.missionStage.MissionStageSweep")
export class MissionStageSweep extends skinned(Dialog, "ui_stage_sweep") {
  declare data: SweepData;
  /**
   * Kept so that drawRuns can take the old rows away before it adds new ones.
   */
  private rows: MissionStageSweepItem[] = [];

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block });
  }

  private get sweepData(): SweepData {
    return this.data;
  }

  /**
   * Looked up anew on each read, so a redraw after a stage message sees the current record. It can
   * be null, and the callers have to allow for that.
   */
  private get stageInfo(): StageRecord | null {
    return campaignOf(this.sweepData.type === FightType.EliteStage).GetStageInfo(Number(this.sweepData.targetID));
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnSweeps, this.releaseAndSweepAgain);
    this.UpdateSweepData();
    this.listen(MsgHead.DseItemChange, this.drawState);
    this.listen(MsgHead.DseStageInfo, this.drawState);
    // the answer to a sweep was lost with the connection
    this.listen(NewLogin, () => {
      this.body.visible = true;
    });
    if (!State.Guide.IsLevelGuide) return;
    this.after(0, () => announceView(this));
    this.own(() => announceView("game.ui.equip.GetResourceMain"));
  }

  /**
   * The order matters: drawState decides whether the wanted item is visible, and the height and
   * the scroller's top are derived from that.
   */
  UpdateSweepData(): void {
    const { sweepInfos } = this.sweepData;
    const isOne = sweepInfos.length <= 1;
    this.body.visible = true;
    this.drawState();
    this.height = (isOne ? HEIGHTS.one : HEIGHTS.more) + (this.wanted.visible ? WANTED_HEIGHT : 0);
    this.scroller.top = this.wanted.visible ? WANTED_HEIGHT : 0;
    this.drawRuns(sweepInfos);
  }

  /** What the bag holds and how often one may go on: told before the runs, or after them. */
  private drawState(): void {
    const isOne = this.sweepData.sweepInfos.length <= 1;
    const stage = this.stageInfo;
    this.btnSweeps.label = text("missionStage.sweep_count", isOne ? 1 : Sweep.GetMutipleSweepCount(stage));
    // An unknown stage leaves the button as it is. Grey is only a look: the button still takes
    // taps, and releaseAndSweepAgain tells the refusal.
    this.btnSweeps.grey = !!stage && attemptsLeft(stage) <= 0;
    this.drawWanted();
  }

  private drawRuns(runs: BattleSettle[]): void {
    for (const row of this.rows) row.removeFromParent();
    this.rows = runs.map((run, index) => {
      const row = new MissionStageSweepItem();
      row.SetData(index, run);
      return this.runs.addChild(row);
    });
    // The heights below have to include the rows just added, so the layout is brought up to date
    // first.
    this.validateNow();
    const overflow = this.runs.height - this.scroller.height;
    this.scroller.scrollV = 0;
    const tween = this.tween(this.scroller, { override: true });
    // The time grows with the distance, which keeps the speed even: 300 pixels of overflow take
    // 360 ms. Runs that fit stay at the top.
    if (overflow > 0) tween.to({ scrollV: overflow }, overflow * ROLL);
  }

  private drawWanted(): void {
    const { itemid, itemtype, itemCount, sweepInfos } = this.sweepData;
    this.wanted.visible = itemid > 0;
    if (!this.wanted.visible) return;
    // A thing that isn't in the bag counts as 0 owned.
    const owned = Prop.getCacheItem(itemtype, itemid)?.count ?? 0;
    const item = Drop.getDropItem(itemtype, itemid, owned, false);
    this.wantedItem.SetData(item);
    this.wantedName.text = item.name ?? "";
    this.wantedState.text =
      owned >= itemCount ? text("missionStage.desc_0") : text("missionStage.desc_1", itemCount - owned);
    // Adds up the wanted item over all runs, matching both type and id; two runs with 2 each give
    // 4. Runs without a drop list add nothing.
    const gained = sweepInfos
      .flatMap(({ droplist }) => droplist?.drops ?? [])
      .filter(({ type, index }) => type === itemtype && index === itemid)
      .reduce((sum, { amount }) => sum + amount, 0);
    this.wantedGained.text = text("missionStage.desc_2", gained);
  }

  private releaseAndSweepAgain(): void {
    const stage = this.stageInfo;
    // Power is checked before attempts, so a player short of both doesn't get the message about
    // attempts.
    if (!stage?.cfg || !PowerBuy.checkPower(stage.cfg.vitality)) return;
    if (attemptsLeft(stage) <= 0) {
      floatError(Refusal.NoFightsLeft);
      return;
    }
    const { itemid, itemtype, itemCount } = this.sweepData;
    const item = itemid > 0 ? Drop.getDropItem(itemtype, itemid, 1) : undefined;
    // Stays undefined when nothing is wanted, which leads straight to the sweep without a
    // question.
    const hasEnough = item && (Prop.getCacheItem(itemtype, itemid)?.count ?? 0) >= itemCount;
    if (hasEnough) confirm({ text: text("missionStage.desc_3", item.name), yes: () => this.sweepAgain(stage) });
    else this.sweepAgain(stage);
  }

  private sweepAgain(stage: StageRecord): void {
    if (!Sweep.AllowSweep(stage)) return;
    const { sweepInfos, type, targetID, itemid, itemtype, itemCount } = this.sweepData;
    // Follows the same rule as the button's label, so the request asks for the number that was
    // shown.
    const times = sweepInfos.length <= 1 ? 1 : Sweep.GetMutipleSweepCount(stage);
    // The body is hidden only if the request went out. That also takes the button away, so a
    // second tap can't send another sweep before the answer.
    if (Sweep.RequestSweep(type, targetID, times, itemid, itemtype, itemCount)) this.body.visible = false;
  }
}
