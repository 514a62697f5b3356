/*
 * Lists the rewards of a fund under three tabs, and lets the player claim them, buy the fund or go
 * to the stages. `draw` rebuilds the rows from the reward table and the welfare data whenever that
 * data arrives, the tab changes or the player returns. The state it gives a row decides what `act`
 * does on a tap.
 */
import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { Offer } from "#protocol/requests/recharge";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { User } from "#rules";
import { floatError, Game, GlobalSystem, send, text } from "#runtime";
import { Button, TabPage, toggle } from "#uikit";
import { inOrder, type Reward, RewardRow } from "../reward-row";
import { claim, welfare, whenGranted } from "./daily-activity";

/**
 * In the order of the tabs; `kind - 1` is the index.
 */
const TASKS = ["quanfufuli", "quanfujijie", "quanfujiji"];
const FOR_ALL = 1;
const BY_LEVEL = 3;

/** A fund that grows with all who join: some of it for everybody, most for those who did. */
@registered("game.ui.fuLiCenter.ChengZhangMoneyUI")
export class ChengZhangMoneyUI extends skinned(TabPage, "ui_spirits_assembly") {
  private kind = FOR_ALL;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.reward_1, RewardRow, { btnClaim: this.act });
    this.btnChallenge.label = text(
      "fuliCenter.join",
      Game.ConfigData.getValue(CfgHead.recharge_data, Offer.Fund)?.amount,
    );
    this.onTap(this.btnChallenge, () => GlobalSystem.recharge(Offer.Fund));
    // The button goes as soon as the purchase is granted, without waiting for the next `draw`.
    whenGranted(this, DailyActivityOpt.FundBought, () => {
      floatError(0);
      toggle(this.btnChallenge, false);
    });
    this.tabButtons([this.all, this.mass, this.fund], (tab) => {
      // Tabs count from 0, the table's types from 1: the third tab is 2 and shows type 3,
      // `BY_LEVEL`.
      this.kind = tab + 1;
      this.sliding.scrollV = 0;
      this.draw();
    });
    this.listen(MsgHead.DseDailyActivityData, this.draw);
    // maybe grown up
    this.onReturn(this.draw);
  }

  private draw(): void {
    send(MsgHead.DceDailyActivityOpt, { type: DailyActivityOpt.LookAtFund });
    const { spiritsgathercount, spiritsgatherrecord, ispurchase } = welfare();
    toggle(this.btnChallenge, !ispurchase);
    this.curtNumber.text = text("activity.cutjijie", spiritsgathercount);
    const reached = this.kind === BY_LEVEL ? User.User().info.level : spiritsgathercount;
    const rewards = Game.ConfigData.getTableArray(CfgHead.spirits_mass_reward)
      .filter(({ type }) => type === this.kind)
      .sort((a, b) => a.sorting - b.sorting)
      .map(({ id, parameter, gift }): Reward => {
        // Without the fund, rows of types 2 and 3 are "go" even when their goal is reached. With
        // it, a row for level 30 is "go" at level 20 and "claim" from 30 on, while a row for 100
        // players stays "waiting" at 80, since the player can't bring that about alone.
        const mustJoin = this.kind !== FOR_ALL && !ispurchase;
        // others have to join as well, but each grows up alone
        const open =
          !mustJoin && parameter <= reached ? "claim" : mustJoin || this.kind === BY_LEVEL ? "go" : "waiting";
        // A recorded claim outranks the rest, so a claimed row doesn't ask the player to join
        // either.
        const state = spiritsgatherrecord.includes(id) ? "claimed" : open;
        const progress = mustJoin && state === "go" ? text("fuliCenter.joinFirst") : "";
        return { id, state, task: text(`activity.${TASKS[this.kind - 1]}`, parameter), progress, gift };
      });
    this.reward_1.items = inOrder(rewards, "claim", "go", "waiting", "claimed");
  }

  private act({ id, state }: Reward): void {
    // "go" has two meanings: with the fund bought a level is still lacking, without it the fund
    // itself.
    if (state === "go" && welfare().ispurchase) Button.gotoPanel("game.ui.missionStage.MissionStageFace");
    else if (state === "go") GlobalSystem.recharge(Offer.Fund);
    else claim(DailyActivityOpt.ClaimFund, id);
  }
}
