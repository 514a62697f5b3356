/*
 * Shows reward tiers for a running total, with a bar beside them, for either of two events.
 * `isBuying` depends on the tab that was asked for and picks the request, the config table, the
 * texts and the panel to jump to. Both kinds of reply go to one handler, which reads the same
 * fields from them. The score in the reply sets the bar and the missing amount through the
 * functions at the end, while the tiers' states are matched to config rows by position.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseBuyVitalityRepayOpt, MsgHead, type TableRow } from "#protocol";
import { EventOpt } from "#protocol/requests/events";
import { Game, refused, send, text } from "#runtime";
import { Button, CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, keepAsking, type Reward, RewardRow, TASK_STATES } from "../reward-row";

type Tier = TableRow<"buy_vitality_repay">;

const BUY = 1;
/** The bar's length up to each tier, from the one before. */
const STRETCHES = [55, 191, 200, 210];

/** Two events with one bar: buying stamina, and sweeping stages. The opener says which. */
@registered("game.ui.activity.GouYuHuiKuiPanel")
export class GouYuHuiKuiPanel extends skinned(FullPanel, "ui_magatama_feedback_buy") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this);
    this.shine.play();
    this.state = this.isBuying ? "buy" : "sweeping";
    this.listRows(this.sliding, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseBuyVitalityRepayOpt, this.answered);
    // Both events are listened for, though only the one chosen by `isBuying` is asked from here.
    this.listen(MsgHead.DseSweepRepayOpt, this.answered);
    keepAsking(this, this.look);
    this.onReturn(this.look);
  }

  private get isBuying(): boolean {
    return this.wantedTab === BUY;
  }

  private look(): void {
    this.ask(EventOpt.State);
  }

  /**
   * `taskid` and `told` are for claims; a plain query leaves both undefined.
   */
  private ask(optype: EventOpt, taskid?: number, told?: (answer: DseBuyVitalityRepayOpt) => void): void {
    send(this.isBuying ? MsgHead.DceBuyVitalityRepayOpt : MsgHead.DceSweepRepayOpt, { optype, taskid }, told);
  }

  private answered({ res, optype, score, state, droplist }: DseBuyVitalityRepayOpt): void {
    if (refused(res)) return;
    const tiers = Game.ConfigData.getTableArray(this.isBuying ? CfgHead.buy_vitality_repay : CfgHead.sweep_repay);
    const missing = missingFrom(score, tiers);
    // Nothing is missing once the last tier is reached, so the hint disappears then.
    this.remaining.visible = missing !== undefined;
    this.titileText.text = text(this.isBuying ? "activity.tilifanhai" : "activity.gouyufanhai", score, missing);
    this.progress0.height = barLength(score, tiers);
    const marks = [this.times1, this.times2, this.times3, this.times4];
    // The skin has four marks, so the table needs at least four rows: with fewer, reading `Target`
    // would throw.
    for (const [place, mark] of marks.entries()) mark.text = String(tiers[place].Target);
    const task = this.isBuying ? "activity.leijigoumai" : "activity.leijilingqu";
    // The states carry no ids, so the order of the table must agree with that of the reply. They
    // count from 1: a 1 picks `TASK_STATES[0]`.
    this.sliding.items = tiers.map(
      ({ id, Target, GiftId }, place): Reward => ({
        id,
        state: TASK_STATES[state[place] - 1],
        task: text(task, Target),
        gift: GiftId,
      }),
    );
    if (optype !== EventOpt.State) showGained(droplist);
  }

  private act({ id, state }: Reward): void {
    if (state === "go") {
      Button.gotoPanel(this.isBuying ? "game.ui.powerBuy.PowerBuyUi" : "game.ui.missionStage.MissionStageFace");
      return;
    }
    this.ask(EventOpt.Claim, id, askIfRefused(this, this.look));
  }
}

/**
 * Both ends of a tier's range belong to it, and where two ranges share a value the later tier
 * wins. A score outside all ranges gives -1.
 */
const tierOf = (score: number, tiers: readonly Tier[]) =>
  tiers.findLastIndex(({ Target, Target1 }) => Target1 <= score && score <= Target);

/** How much is missing for the next tier; nothing when there is none. */
function missingFrom(score: number, tiers: readonly Tier[]): number | undefined {
  // Zero is answered before the search, so no tier's range has to reach down to it.
  if (score === 0) return tiers[0].Target;
  const place = tierOf(score, tiers);
  // A score right on a target looks to the next tier. With ranges 1 to 100 and 101 to 300, a score
  // of 100 lacks 200 and one of 150 lacks 150. Past the last target there is no next tier, and the
  // result is undefined.
  const next = score === tiers[place]?.Target ? tiers[place + 1] : tiers[place];
  return next && next.Target - score;
}

function barLength(score: number, tiers: readonly Tier[]): number {
  // Capping at the fourth target keeps the bar from growing past its four stretches, 656 in all.
  const reached = Math.min(score, tiers[3].Target);
  const place = tierOf(reached, tiers);
  if (score === 0 || place < 0) return 0;
  const from = tiers[place - 1]?.Target ?? 0;
  const before = STRETCHES.slice(0, place).reduce((sum, stretch) => sum + stretch, 0);
  // Full stretches below the tier, plus a share of its own. With targets 100 and 300 and a score
  // of 200, place is 1: 55 before it, plus 191 / 200 * 100 rounded down to 95, makes 150.
  return before + Math.floor((STRETCHES[place] / (tiers[place].Target - from)) * (reached - from));
}
