import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { User } from "#rules";
import { Game, GlobalSystem, text } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { inOrder, type Reward, RewardRow } from "../reward-row";
import { claim, showClaimed, welfare } from "./daily-activity";

/** Its row of `recharge_data`. */
const FUND = 9001;
const TASKS = ["quanfufuli", "quanfujijie", "quanfujiji"];
const BY_LEVEL = 3;

/** A fund that grows with all who join: some of it for everybody, most for those who did. */
@registered("game.ui.fuLiCenter.ChengZhangMoneyUI")
export class ChengZhangMoneyUI extends skinned(TabPage, "ui_spirits_assembly") {
  private kind = 1;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.reward_1, RewardRow, { btnClaim: this.act });
    this.onTap(this.btnChallenge, () => GlobalSystem.recharge(FUND));
    showClaimed(this, DailyActivityOpt.ClaimFund);
    this.tabButtons([this.all, this.mass, this.fund], (tab) => {
      this.kind = tab + 1;
      this.sliding.scrollV = 0;
      this.draw();
    });
    this.listen(MsgHead.DseDailyActivityData, () => this.draw());
  }

  private draw(): void {
    const { spiritsgathercount, spiritsgatherrecord, ispurchase } = welfare();
    toggle(this.btnChallenge, !ispurchase);
    this.curtNumber.text = text("activity.cutjijie", spiritsgathercount);
    const reached = this.kind === BY_LEVEL ? User.User().info.level : spiritsgathercount;
    const rewards = Game.ConfigData.getTableArray(CfgHead.spirits_mass_reward)
      .filter(({ type }) => type === this.kind)
      .sort((a, b) => a.sorting - b.sorting)
      .map(({ id, parameter, gift }): Reward => {
        const mayClaim = parameter <= reached && (this.kind === 1 || ispurchase);
        const state = spiritsgatherrecord.includes(id) ? "claimed" : mayClaim ? "claim" : "waiting";
        const progress = parameter <= reached && state === "waiting" ? text("fuliCenter.joinFirst") : "";
        return { id, state, task: text(`activity.${TASKS[this.kind - 1]}`, parameter), progress, gift };
      });
    this.reward_1.items = inOrder(rewards, "claim", "waiting", "claimed");
  }

  private act({ id }: Reward): void {
    claim(this, DailyActivityOpt.ClaimFund, id);
  }
}
