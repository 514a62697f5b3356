/*
 * Shows one road at a chosen stage, with its stars and gifts, and starts the fight there. The
 * stages come in through the panel's data; loading picks the next one to fight, and so does each
 * accepted server answer, while the star list picks through a callback. The choice is kept in
 * dataStage, which the fight and the star list read. The panel stays invisible until its guardian
 * is ready, and then either shows itself or leaves that to the overview, which listens for
 * LoadComplete.
 */
import { registered, skinned } from "#engine";
import { Controller } from "#framework";
import { type DseNewDugeonOpt, MsgHead } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Drop, ChallengeAwaken as Rules } from "#rules";
import { openPanel, refused, send, text } from "#runtime";
import { CommonTop, EffectPlayer, fillCells, levelGuide, showFirst, showLevelGuide, TopCommonId } from "#uikit";
import { askEachDay } from "../../each-day";
import { AwakenPanel } from "./awaken-panel";
import { type AwakenStage, nameOf, passedOn, starsOf } from "./line";

const GUARDIANS = ["b1003qinglong", "b1001baihu", "b1002zhuque", "b1004xuanwu"];

/** One of the four roads: the stage at hand, what it gives, and who guards the way. */
@registered("game.ui.challengeAwaken.ChallengeAwakenFight")
export class ChallengeAwakenFight extends skinned(AwakenPanel, "ui_awaken_new_fight") {
  declare data: AwakenStage[] | null;
  /** The guardian stands there, so the panel may be seen. */
  static readonly LoadComplete = "ChallengeAwakenFightLoadComplete";
  /** Whether it shows itself then, as after a fight; the overview shows it in its own time. */
  isAutoShow = true;
  /**
   * Undefined until a selection succeeds; fighting and opening the list do nothing till then.
   */
  dataStage: AwakenStage | undefined;
  private stages: AwakenStage[] = [];

  get dataType(): number {
    // Roads count from 1, and a missing or zero tab means the first. The guardian's name is found
    // at this number less one.
    return this.wantedTab || 1;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.visible = false;
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.AWAKEN);
    this.stages = this.data ?? [];
    this.imgBg.source = `assets/bigpic/bg_juexing${this.dataType}.jpg`;
    this.onTap(this.btnFight, this.fight);
    this.onTap(this.btnBuyTimes, Rules.BuyTimes);
    this.onTap(this.stageList, this.openList);
    this.onTap(this.explain, () => this.showHelp(this.help));
    // Listening starts before the request below, so its answer can't be missed. Until it comes,
    // chooseNext draws from what is already known.
    this.listen(MsgHead.DseNewDugeonOpt, this.answered);
    this.chooseNext();
    // a fight has changed what was told before
    askEachDay(this, () => send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.State }));
    // The callback shows the panel before it sends LoadComplete. When the overview waits for that
    // event, isAutoShow is false and the overview calls ShowPanel after its own fade.
    const guardian = new EffectPlayer(this, this.groupSpirits, GUARDIANS[this.dataType - 1], () => {
      if (this.isAutoShow) this.ShowPanel();
      Controller.SendName(ChallengeAwakenFight.LoadComplete);
    });
    guardian.playLoop("standby");
  }

  override OnRelease(): void {
    // The overview sets this to false on the instance it gets from Game.Module. Without the reset,
    // a later opening by another way could stay invisible.
    this.isAutoShow = true;
    super.OnRelease();
  }

  ShowPanel(): void {
    this.visible = true;
    this.fadeIn.play();
    showLevelGuide(this);
  }

  override onTouchBtnClose(): void {
    // Unlike the inherited way back, this opens the overview once the fade is over and the road is
    // released.
    this.fadeAway(() => {
      this.isReplaced = true;
      this.Release();
      openPanel("game.ui.challengeAwaken.ChallengeAwaken");
    });
  }

  private answered({ res }: DseNewDugeonOpt): void {
    // Any accepted answer, a purchase included, moves the selection back to the next stage, even
    // if another was picked from the list.
    if (!refused(res)) this.chooseNext();
  }

  private chooseNext(): void {
    // The number of passed stages is also the index of the next one: 3 passed gives index 3, the
    // fourth stage. With all 10 passed it stays at 9, the last.
    this.selectCustorm(Math.min(passedOn(this.dataType), this.stages.length - 1));
  }

  selectCustorm(index: number): void {
    const stage = this.stages[index];
    // An empty road gives index -1 and ends here too; the earlier selection stays as it was.
    if (!stage) {
      console.warn(`关卡选择超界${index}`);
      return;
    }
    this.dataStage = stage;
    const isPassed = index < passedOn(this.dataType);
    const name = nameOf(this.dataType);
    this.labelProgress.text = text("exerciseAwaken.fightProgress", name, index + 1, this.stages.length);
    this.labelCount.text = String(Rules.remainingTimes());
    const stars = starsOf(stage);
    showFirst([this.star1, this.star2, this.star3], stars);
    const cells = [this.rewardItem1, this.rewardItem2, this.rewardItem3];
    const drops = Drop.getGiftDropItem(stage.giftid);
    fillCells(cells, drops);
    // Only cells that hold a drop get the mark: a passed stage with two drops marks two cells, not
    // three.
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
