/*
 * Lists gifts for single recharges, which can be earned several times each. An accepted reply
 * rebuilds the list, and `rewardOf` turns each of its units into a row by joining the counts with
 * the limits in config. Both the panel's own button and the rows that have nothing to claim yet
 * lead to the recharge panel; the other rows send a claim.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseSingleRecharge, MsgHead, type SingleRechargeUnit } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, inOrder, keepAsking, type Reward, RewardRow, timeLeft } from "../reward-row";

/** Each recharge of a certain amount brings a gift, some times over. */
@registered("game.ui.activity.SingleRechargeUI")
export class SingleRechargeUI extends skinned(FullPanel, "ui_single_recharge") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.SingleRecharge);
    this.shine.play();
    this.listRows(this.content, RewardRow, { btnClaim: this.act });
    this.onTap(this.gorecharge, this.recharge);
    this.listen(MsgHead.DseSingleRecharge, this.answered);
    keepAsking(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceSingleRecharge, { type: EventOpt.State });
  }

  private answered({ res, type, rewardlist, droplist }: DseSingleRecharge): void {
    if (refused(res)) return;
    if (type === EventOpt.State) this.time.text = timeLeft(EventGroup.SingleRecharge);
    // A unit may yield no row, which is why `rewardOf` returns an array.
    this.content.items = inOrder(rewardlist.flatMap(rewardOf), "claim", "go", "claimed");
    if (type === EventOpt.Claim) showGained(droplist);
  }

  private act({ id, state }: Reward): void {
    if (state === "go") this.recharge();
    else {
      send(MsgHead.DceSingleRecharge, { type: EventOpt.Claim, param: id }, askIfRefused(this, this.ask));
    }
  }

  private recharge(): void {
    openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3] });
  }
}

function rewardOf({ id, cangettimes, rewardtimes }: SingleRechargeUnit): Reward[] {
  const tier = Game.ConfigData.getValue(CfgHead.single_recharge_data, id);
  if (!tier) return [];
  // The tier only names a recharge; the amount in the text is looked up in that recharge's row.
  const amount = Game.ConfigData.getValue(CfgHead.recharge_data, tier.rechargeId)?.number;
  const left = tier.getNumber - rewardtimes;
  // The limit is checked first, so a used-up gift counts as claimed even if `cangettimes` is above
  // 0.
  const state = left === 0 ? "claimed" : cangettimes > 0 ? "claim" : "go";
  const taken = rewardtimes > 0 ? `${text("activity.alreadyGet", rewardtimes)} ` : "";
  // With a limit of 5, 2 taken and 1 ready, 3 are left: the row is claimable and its text names
  // the 2 taken, then 1/3. A used-up gift shows no counts.
  const progress = left === 0 ? "" : `${taken}${text("activity.canGetNum")}${cangettimes}/${left}`;
  return [{ id, state, task: text("activity.singleRecharge", amount), progress, gift: tier.giftId }];
}
