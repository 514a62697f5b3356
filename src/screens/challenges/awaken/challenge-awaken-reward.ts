import { registered, skinned } from "#engine";
import { HTMLParser, State } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Drop } from "#rules";
import { Game, GlobalSystem, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { LINES, passedOn, stagesOf } from "./line";

/** Row of `global_options_array`: what each multiple costs. */
const PRICES = 9;
const MULTIPLES = [1, 2, 5];

/** The gift of the day, which grows with every stage that was ever passed. */
@registered("game.ui.challengeAwaken.ChallengeAwakenReward")
export class ChallengeAwakenReward extends skinned(Dialog, "ui_awaken_reward") {
  override OnLoad(): void {
    super.OnLoad();
    const { totalProcess } = State.ChallengeAwaken;
    const daily = Game.ConfigData.getValue(CfgHead.awaken_everyday_reward_data, totalProcess);
    if (!daily) return;
    const [first] = Drop.getGiftDropItem(daily.giftid);
    this.rewardItem.SetData(first);
    this.levelall.runs = HTMLParser.parse(text("exerciseAwaken.totalProcess", totalProcess));
    for (const [i, label] of [this.level1, this.level2, this.level3, this.level4].entries()) {
      const line = LINES[i];
      const name = text(`exerciseAwaken.line${line}`);
      label.text = text("exerciseAwaken.rewardProgress", name, passedOn(line), stagesOf(line).length);
    }
    this.twoPrice.text = String(priceOf(2));
    this.fivePrice.text = String(priceOf(3));
    for (const [i, amount] of [this.getNum0, this.getNum1, this.getNum2].entries())
      amount.text = `×${(first?.count ?? 0) * MULTIPLES[i]}`;
    this.onTap(this.btnGet, () => this.claim(1));
    this.onTap(this.btnGettwo, () => this.claim(2));
    this.onTap(this.btnGetfive, () => this.claim(3));
  }

  private async claim(choice: number): Promise<void> {
    if (!(await GlobalSystem.CostCheck(1, priceOf(choice)))) return;
    send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.ClaimDaily, param: choice });
    this.Release();
  }
}

const priceOf = (choice: number) =>
  Game.ConfigData.getValue(CfgHead.global_options_array, PRICES)?.Num[choice - 1] ?? 0;
