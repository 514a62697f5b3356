/*
 * Offers the daily gift at three sizes, the row being chosen by the sum of progress over all
 * roads. The dialog lists the progress of each road, the amounts and the prices, and a claim goes
 * to the server once the cost check agrees. The answer isn't handled here: the overview listens
 * for the same message and shows what was gained.
 */
import { registered, skinned, UIEvent } from "#engine";
import { HTMLParser } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { AWAKEN_GIFTS, NewDugeonOpt } from "#protocol/requests/challenges";
import { OptionList } from "#protocol/requests/options";
import { ChallengeAwaken, Drop, optionList } from "#rules";
import { Game, GlobalSystem, Purse, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { LINES, nameOf, passedOn, stagesOf } from "./line";

/** The gift of the day, which grows with every stage that was ever passed. */
@registered("game.ui.challengeAwaken.ChallengeAwakenReward")
export class ChallengeAwakenReward extends skinned(Dialog, "ui_awaken_reward") {
  override OnLoad(): void {
    super.OnLoad();
    const totalProcess = ChallengeAwaken.totalProcess();
    const daily = Game.ConfigData.getValue(CfgHead.awaken_everyday_reward_data, totalProcess);
    // Without a row for this progress nothing more is set up: no texts, no amounts and no claim
    // buttons.
    if (!daily) return;
    this.levelall.runs = HTMLParser.parse(text("exerciseAwaken.totalProcess", totalProcess));
    for (const [i, label] of [this.level1, this.level2, this.level3, this.level4].entries()) {
      const line = LINES[i];
      const progress = text("exerciseAwaken.rewardProgress", nameOf(line), passedOn(line), stagesOf(line).length);
      label.runs = HTMLParser.parse(progress);
    }
    this.drawGift(daily.giftid);
    this.twoPrice.text = String(priceOf(2));
    this.fivePrice.text = String(priceOf(3));
    this.onTap(this.btnGet, () => this.claim(1));
    this.onTap(this.btnGettwo, () => this.claim(2));
    this.onTap(this.btnGetfive, () => this.claim(3));
    this.shine();
  }

  /** A currency, once, twice and five times. */
  private drawGift(giftid: number): void {
    // Only the first drop of the gift is shown; the multiples below are reckoned from it.
    const [gift] = Drop.getGiftDropItem(giftid);
    this.rewardItem.SetData(gift);
    if (!gift) return;
    // The key is a 9 followed by the id in at least two digits: id 5 looks up "905", id 12 looks
    // up "912".
    const currency = Game.ConfigData.getValue(CfgHead.drop_type, `9${String(gift.id).padStart(2, "0")}`);
    for (const icon of [this.getType0, this.getType1, this.getType2])
      icon.source = `assets/icon/currency/${currency?.Icon}.png`;
    for (const [i, amount] of [this.getNum0, this.getNum1, this.getNum2].entries())
      amount.text = String(gift.count * AWAKEN_GIFTS[i]);
  }

  /** The light follows what the guardian has to say. */
  private shine(): void {
    const lights = [this.light0, this.light1];
    for (const light of lights) light.visible = false;
    // The listener is set before play, so that the end of the speech can't go unheard.
    this.listenTo(this.talkBubble, UIEvent.Complete, () => {
      for (const light of lights) light.visible = true;
      this.itemLight.play(true);
    });
    this.talkBubble.play();
    this.own(() => {
      this.talkBubble.stop();
      this.itemLight.stop();
    });
  }

  private async claim(choice: number): Promise<void> {
    // The check is awaited, and a refusal leaves the dialog open with nothing sent.
    if (!(await GlobalSystem.CostCheck(Purse.Cash, priceOf(choice)))) return;
    // The server gets the choice from 1 to 3, not the multiple or the price.
    send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.ClaimDaily, param: choice });
    this.Release();
  }
}

/**
 * Choices count from 1, the price list from 0: choice 2 reads entry 1. A missing entry costs 0.
 */
const priceOf = (choice: number) => optionList(OptionList.AwakenGiftPrices)[choice - 1] ?? 0;
