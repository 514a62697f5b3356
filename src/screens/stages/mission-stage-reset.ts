/*
 * Shows the price and the remaining resets of a stage, sends the purchase, and closes once the
 * server accepts it. A refusal leaves the dialog open for another try.
 */
import { registered, skinned } from "#engine";
import { HTMLParser } from "#framework";
import { type DseStageReset, MsgHead } from "#protocol";
import { StageLine } from "#protocol/requests/stages";
import { type StageRecord, User } from "#rules";
import { refused, send, text } from "#runtime";
import { Dialog } from "#uikit";

/** Buys the attempts of a stage anew. Its `data` is the stage. */
@registered("game.ui.missionStage.MissionStageReset")
export class MissionStageReset extends skinned(Dialog, "ui_stage_reset") {
  declare data: StageRecord;
  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    const { cfg, msg, resetCount, isSpecial, stageid } = this.data;
    const bought = msg?.todaybuy ?? 0;
    const prices = cfg?.resetCost ?? [];
    // The last price holds for all further purchases: with prices 10, 20, 50 and five bought, the
    // index is min(5, 2) = 2, so 50. An empty list gives index -1, hence undefined, and the price
    // falls to 0.
    const price = prices[Math.min(bought, prices.length - 1)] ?? 0;
    this.costTxt.runs = HTMLParser.parse(text("missionStage.reset_cost", price));
    this.timesTxt.text = text("missionStage.reset_times", Math.max(0, resetCount - bought));
    this.vipTxt.text = isSpecial ? text("missionStage.reset_vip_times", User.User().info.vipLevel, resetCount) : "";
    this.onTap(this.btnCancel, this.onTouchBtnClose);
    this.onTap(this.btnGet, () =>
      send(MsgHead.DceStageReset, { stageid, type: isSpecial ? StageLine.Elite : StageLine.Normal }),
    );
    this.listen(MsgHead.DseStageReset, this.answered);
  }

  private answered({ res }: DseStageReset): void {
    if (!refused(res)) this.Release();
  }
}
