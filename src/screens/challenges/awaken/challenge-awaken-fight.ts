import { registered, skinned } from "#engine";
import { Controller, State } from "#framework";
import { type DseNewDugeonOpt, MsgHead } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Drop, ChallengeAwaken as Rules } from "#rules";
import { floatError, openPanel, send, text } from "#runtime";
import { CommonTop, EffectPlayer, fillCells, levelGuide, TopCommonId } from "#uikit";
import { ModePanel } from "../mode-panel";
import { type AwakenStage, passedOn, starsOf } from "./line";

const HELP = 5;
const GUARDIANS = ["b1003qinglong", "b1001baihu", "b1002zhuque", "b1004xuanwu"];

/** One of the four roads: the stage at hand, what it gives, and who guards the way. */
@registered("game.ui.challengeAwaken.ChallengeAwakenFight")
export class ChallengeAwakenFight extends skinned(ModePanel, "ui_awaken_new_fight") {
  declare data: AwakenStage[] | null;
  static readonly LoadComplete = "ChallengeAwakenFightLoadComplete";
  protected readonly feature = 17;
  dataStage: AwakenStage | undefined;
  private stages: AwakenStage[] = [];

  private get line(): number {
    return this.wantedTab || 1;
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.AWAKEN);
    this.stages = this.data ?? [];
    State.ChallengeAwaken.inAwakenBattle = false;
    this.imgBg.source = `assets/bigpic/bg_juexing${this.line}.jpg`;
    const guardian = new EffectPlayer(this, this.groupSpirits, GUARDIANS[this.line - 1], () =>
      Controller.SendName(ChallengeAwakenFight.LoadComplete),
    );
    guardian.playLoop("standby");
    this.onTap(this.btnFight, this.fight);
    this.onTap(this.btnBuyTimes, Rules.BuyTimes);
    this.onTap(this.stageList, this.openList);
    this.onTap(this.explain, () => this.showHelp(HELP));
    this.listen(MsgHead.DseNewDugeonOpt, this.answered);
    this.chooseNext();
    // a fight has changed what was told before
    send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.State });
  }

  private answered({ res }: DseNewDugeonOpt): void {
    if (res) floatError(res);
    else this.chooseNext();
  }

  private chooseNext(): void {
    this.selectCustorm(Math.min(passedOn(this.line), this.stages.length - 1));
  }

  selectCustorm(index: number): void {
    const stage = this.stages[index];
    if (!stage) {
      console.warn(`关卡选择超界${index}`);
      return;
    }
    this.dataStage = stage;
    const isPassed = index < passedOn(this.line);
    const name = text(`exerciseAwaken.line${this.line}`);
    this.labelProgress.text = text("exerciseAwaken.fightProgress", name, index + 1);
    this.labelCount.text = text("challenge.today", State.ChallengeAwaken.remainingTimes);
    const stars = starsOf(stage);
    for (const [i, star] of [this.star1, this.star2, this.star3].entries())
      star.source = `assets/common/star${i < stars ? "" : "_empty"}.png`;
    const cells = [this.rewardItem1, this.rewardItem2, this.rewardItem3];
    const drops = Drop.getGiftDropItem(stage.giftid);
    fillCells(cells, drops);
    for (const [i, mark] of [this.haveGet1, this.haveGet2, this.haveGet3].entries())
      mark.visible = isPassed && i < drops.length;
  }

  private fight(): void {
    levelGuide()?.setCover(false);
    if (this.dataStage) Rules.EnterBattle(this.dataStage.id);
  }

  private openList(): void {
    if (!this.dataStage) return;
    openPanel("game.ui.challengeAwaken.ChallengeAwakenStarsInfo", {
      data: [this.dataStage, (index) => this.selectCustorm(index)],
    });
  }
}
