/*
 * Makes a reward row of every level in the table and sorts them by what can be done. The player's
 * level and the list of claimed levels come in different messages, so either one draws the page
 * again.
 */
import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { User } from "#rules";
import { Game, text } from "#runtime";
import { Button, TabPage } from "#uikit";
import { inOrder, type Reward, RewardRow } from "../reward-row";
import { claim, welfare } from "./daily-activity";

/** So many of the levels to come are shown. */
const NEXT = 6;

/** Gifts for growing up. */
@registered("game.ui.fuLiCenter.LvReweadPanel")
export class LvReweadPanel extends skinned(TabPage, "ui_welfare_levelreward") {
  override OnLoad(): void {
    super.OnLoad();
    this.rewardList.scrollV = 0;
    this.listRows(this.monthReward, RewardRow, { btnClaim: this.act });
    this.drawOn(this.draw, MsgHead.DseDailyActivityData, MsgHead.DseUserInfo);
  }

  /**
   * At level 3 with 1 claimed, the page shows 2 and 3 to claim, then 4 to 9 as still to come, then
   * 1.
   */
  private draw(): void {
    const { level } = User.User().info;
    const { levelreward } = welfare();
    const rewards = Game.ConfigData.getTableArray(CfgHead.level_reward_data).map(
      ({ id, giftID }): Reward => ({
        id,
        state: levelreward.includes(id) ? "claimed" : id > level ? "go" : "claim",
        task: text("fuliCenter.lvReweadPanel1", id),
        progress: id > level ? `${level}/${id}` : "",
        gift: giftID,
      }),
    );
    // The states are ordered one by one because just the levels to come are cut short.
    this.monthReward.items = [
      ...inOrder(rewards, "claim"),
      ...inOrder(rewards, "go").slice(0, NEXT),
      ...inOrder(rewards, "claimed"),
    ];
  }

  /**
   * The id is the level itself, by which giftOf finds the gift when the answer brings it back.
   */
  private act({ id, state }: Reward): void {
    if (state === "go") Button.gotoPanel("game.ui.missionStage.MissionStageFace");
    else claim(DailyActivityOpt.ClaimLevel, id);
  }
}
