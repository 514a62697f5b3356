/*
 * Lists gifts for the sum spent while the event runs, with the progress towards each. `OnLoad`
 * listens first and then asks for the state; accepted answers, to a question or a claim, rebuild
 * the whole list. A claim carries the row's id, and a refused one makes the panel ask for the
 * state again.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseConsumptionGift, MsgHead } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { Game, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, inOrder, keepAsking, type Reward, RewardRow, timeLeft } from "../reward-row";

/** The server counts them from 1. */
const STATES = ["waiting", "claim", "claimed"] as const;

/** Whoever spends much while it runs gets something back. */
@registered("game.ui.activity.ConsumeRebateUI")
export class ConsumeRebateUI extends skinned(FullPanel, "ui_consumption_gift_main") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.SpendRebate);
    this.shine.play();
    this.listRows(this.content, RewardRow, { btnClaim: this.claim });
    this.listen(MsgHead.DseConsumptionGift, this.answered);
    keepAsking(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceConsumptionGift, { optype: EventOpt.State });
  }

  private answered({ res, optype, score, state, reward }: DseConsumptionGift): void {
    // A refusal is told to the player, and the rows stay as they were.
    if (refused(res)) return;
    if (optype === EventOpt.State) this.time.text = timeLeft(EventGroup.SpendRebate);
    // States are matched by place in the table, not by id, and 1 is taken off to index `STATES`.
    // So [2, 1, 3] gives claim, waiting, claimed for the first three rows. The state is the
    // server's word; `score` is just for the progress text.
    const tiers = Game.ConfigData.getTableArray(CfgHead.consumption_gift).map(
      ({ id, money, gift }, place): Reward => ({
        id,
        state: STATES[state[place] - 1],
        task: text("activity.totalConsume", money),
        progress: text("activity.consumeProgress", score, money),
        gift,
      }),
    );
    this.content.items = inOrder(tiers, "claim", "waiting", "claimed");
    if (optype === EventOpt.Claim) showGained(reward);
  }

  private claim({ id }: Reward): void {
    send(MsgHead.DceConsumptionGift, { optype: EventOpt.Claim, param: id }, askIfRefused(this, this.ask));
  }
}
