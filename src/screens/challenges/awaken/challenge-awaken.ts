import { classByName, registered, skinned } from "#engine";
import { State, UIValueType } from "#framework";
import { CfgHead, type DseNewDugeonOpt, MsgHead } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Challenge, Drop, ChallengeAwaken as Rules, User } from "#rules";
import { floatError, floatText, Game, openPanel, send, text } from "#runtime";
import { BagManager, CommonTop, TopCommonId, toggle } from "#uikit";
import { ModePanel } from "../mode-panel";
import { LINES, passedOn, stagesOf } from "./line";

const HELP = 5;
const PANEL = "game.ui.challengeAwaken.ChallengeAwaken";
const LINE = "game.ui.challengeAwaken.ChallengeAwakenFight";

const gateOf = (line: number) =>
  Game.ConfigData.getTableArray(CfgHead.level_function).find(({ Panel }) => Panel?.join() === `${PANEL},${line}`);

/** Four roads, each guarded by a great spirit: how far the player is on each, and what that is worth today. */
@registered(PANEL)
export class ChallengeAwaken extends skinned(ModePanel, "ui_awaken_new") {
  protected readonly feature = 17;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.AWAKEN);
    for (const line of LINES) this.onTap(this.roads[line - 1], () => this.enter(line));
    this.onTap(this.btnBuyTimes, Rules.BuyTimes);
    this.onTap(this.everydayReward, this.openDaily);
    this.onTap(this.starReward, () => openPanel("game.ui.challengeAwaken.ChallengeAwakenStarsShop"));
    this.onTap(this.explain, () => this.showHelp(HELP));
    this.listen(MsgHead.DseNewDugeonOpt, this.answered);
    this.draw();
    send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.State });
  }

  private get roads() {
    return [this.type1, this.type2, this.type3, this.type4];
  }

  private answered({ res, reward }: DseNewDugeonOpt): void {
    if (res) {
      floatError(res);
      return;
    }
    const drops = Drop.getDropDataList(reward);
    if (drops.length) BagManager.OpenMultipleRewards(drops);
    this.draw();
  }

  private draw(): void {
    const reply = Game.GameData.getValue(MsgHead.DseNewDugeonOpt);
    const { remainingTimes, totalProcess } = State.ChallengeAwaken;
    this.labelCount.text = text("challenge.today", remainingTimes);
    this.everyDayDot.visible = !!reply && !reply.award && totalProcess > 0;
    this.starRewardDot.visible = isStarGiftWaiting();
    this.allStars.text = String(Challenge.getAllStarNum());
    const done = [this.done1, this.done2, this.done3, this.done4];
    const stars = [this.star1, this.star2, this.star3, this.star4];
    const icons = [this.starImg1, this.starImg2, this.starImg3, this.starImg4];
    for (const [i, line] of LINES.entries()) {
      const isOpen = User.User().info.level >= (gateOf(line)?.Level ?? 0);
      done[i].text = isOpen ? `${passedOn(line)}/${stagesOf(line).length}` : (gateOf(line)?.Tips1_l ?? "");
      toggle(stars[i], isOpen);
      toggle(icons[i], isOpen);
      stars[i].text = String(Challenge.challengeStarsCount(line));
      this.roads[i].grey = !isOpen;
    }
  }

  private enter(line: number): void {
    const gate = gateOf(line);
    if (User.User().info.level < (gate?.Level ?? 0)) {
      floatText(gate?.Tips1_l ?? "");
      return;
    }
    if (!classByName(LINE)) return;
    const road = Game.Module.GetModule(LINE);
    road.SetValue(UIValueType.data, stagesOf(line));
    road.SetValue(UIValueType.panelType, [line]);
    road.Load();
  }

  private openDaily(): void {
    const reply = Game.GameData.getValue(MsgHead.DseNewDugeonOpt);
    if (!reply) return;
    if (reply.award) floatText(text("exerciseAwaken.gotAward"));
    else if (State.ChallengeAwaken.totalProcess === 0) floatText(text("exerciseAwaken.noAward"));
    else openPanel("game.ui.challengeAwaken.ChallengeAwakenReward");
  }
}

/** By the highest step that the stars reach. */
function isStarGiftWaiting(): boolean {
  const total = Challenge.getAllStarNum();
  const step = Game.ConfigData.getTableArray(CfgHead.awaken_star_data).findLast(({ starNum }) => starNum <= total);
  const { shopdata = [] } = Game.GameData.getValue(MsgHead.DseNewDugeonOpt) ?? {};
  return !!step && !shopdata.find(({ id }) => id === step.id)?.staraward;
}
