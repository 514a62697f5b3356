/*
 * Shows a card for each of the three beasts and leads to their fights, rankings and tasks. Each
 * accepted answer is kept in told and redraws tries, task dot and cards; buying and fighting read
 * told and do nothing before the first one. The dialogs opened from here use the same message, so
 * their answers pass through this listener too.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DseHeianThreeBossOpt, MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { BEASTS, ChallengeRefusal, ThreeBossOpt } from "#protocol/requests/challenges";
import { TaskState } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { Drop, Sprite, StoryStage, User } from "#rules";
import { confirm, floatError, Game, GlobalSystem, openPanel, Purse, send, text } from "#runtime";
import { CommonTop, fillCells, TopCommonId } from "#uikit";
import { askEachDay } from "../../each-day";
import { ModePanel } from "../mode-panel";
import { giftFor } from "./three-boss-rank-ui";

const PANEL = "game.ui.sanDaYao.ThreeBossPanelUI";
const HELP = 19;
/** From then on the beasts sleep. */
const LATE = 23;

const rules = () => Game.ConfigData.getTableArray(CfgHead.three_boss_base_data)[0];
/**
 * Free tries plus bought ones, less those fought: 3 free, 2 bought and 4 fought leave 1.
 */
const triesLeft = ({ buytimes, battletimes }: DseHeianThreeBossOpt) =>
  (rules()?.freeNumbers ?? 0) + buytimes - battletimes;

interface Beast {
  /**
   * Counts from 1, so lists of the answer are read at boss - 1.
   */
  boss: number;
  level: number;
  leaders: { name: string; param: number }[];
}

/**
 * The table names a panel as a list, which for beast 2 joins to the panel's name, a comma and 2.
 * Without such a row the level is 0 and the beast is open to everyone.
 */
const levelOf = (boss: number) =>
  Game.ConfigData.getTableArray(CfgHead.level_function).find(({ Panel }) => Panel?.join() === `${PANEL},${boss}`)
    ?.Level ?? 0;

export class BeastCard extends skinned(ItemRenderer<Beast>, "ui_three_boss_item") {
  override dataChanged(): void {
    const { boss, level, leaders } = this.data;
    const isOpen = User.User().info.level >= level;
    this.bgboss.source = `assets/ui/three_boss/ui_three_boss_img${boss}.png`;
    this.bgboss.grey = !isOpen;
    this.canfight.visible = isOpen;
    this.cantfight.visible = !isOpen;
    this.desc1.text = text("missionStage.levelNotEnoughLabel", level);
    this.beastName.text = Sprite.getNpcData(BEASTS + boss).npc?.Name_l ?? "";
    // The first row of the prize table stands for the best place, and the card shows what it gives
    // for this beast.
    const [best] = Game.ConfigData.getTableArray(CfgHead.three_boss_rank);
    fillCells([this.prize0, this.prize1], best ? Drop.getGiftDropItem(giftFor(best, boss)) : []);
    const names = [this.name1, this.name2, this.name3];
    const numbers = [this.num1, this.num2, this.num3];
    // The three places are drawn even with fewer leaders; an empty one gets a filler text and
    // hides its number.
    for (const [place, name] of names.entries()) {
      name.text = leaders[place]?.name ?? text("activity.zanwu");
      numbers[place].visible = place < leaders.length;
      numbers[place].text = String(leaders[place]?.param ?? "");
    }
  }
}

/** Three great beasts, which nobody fells: what counts is how much it hurts. */
@registered("game.ui.sanDaYao.ThreeBossPanelUI")
export class ThreeBossPanelUI extends skinned(ModePanel, "ui_three_boss") {
  protected readonly feature = Gate.ThreeBeasts;
  /**
   * The last accepted answer; a refused one leaves it as it was.
   */
  private told: DseHeianThreeBossOpt | null = null;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SANDAYAO_MAIN);
    this.listRows(this.bossGroup, BeastCard, {
      more: ({ boss }) => openPanel("game.ui.sanDaYao.ThreeBossRankUI", { panelType: [boss] }),
      fight: ({ boss }) => this.fight(boss),
    });
    this.onTap(this.chengjiu, () => openPanel("game.ui.sanDaYao.ThreeBossChengJiu"));
    this.onTap(this.add, this.buy);
    this.onTap(this.help, () => this.showHelp(HELP));
    this.listen(MsgHead.DseHeianThreeBossOpt, this.answered);
    askEachDay(this, () => send(MsgHead.DceHeianThreeBossOpt, { optype: ThreeBossOpt.State }));
  }

  private answered(reply: DseHeianThreeBossOpt): void {
    const { res, optype, topranklist, tasklist } = reply;
    // Refusals of the ranking and task requests are told here as well, since those dialogs stay
    // silent about them. A bought try is reported even when res is zero.
    if (res || optype === ThreeBossOpt.BuyTry) floatError(res);
    if (res) return;
    this.told = reply;
    this.restNum.text = `${text("activity.jinrishengyutiao")}${triesLeft(reply)}/${rules()?.freeNumbers}`;
    this.taskDot.visible = tasklist.some(({ state }) => state === TaskState.Done);
    // A beast without a ranking in the answer still gets its card, with no leaders.
    this.bossGroup.items = [1, 2, 3].map((boss): Beast => {
      const leaders = topranklist[boss - 1]?.ranklist ?? [];
      return { boss, level: levelOf(boss), leaders: leaders.slice(0, 3) };
    });
  }

  private buy(): void {
    const { buyNumbers = 0, coolDownPrice = [] } = rules() ?? {};
    if (!this.told) return;
    const bought = this.told.buytimes;
    if (bought >= buyNumbers) {
      floatError(ChallengeRefusal.NoBeastFightsToBuy);
      return;
    }
    // The price goes by the tries already bought and stays at the last entry: with 10, 20, 30 the
    // second try costs 20, and the sixth still 30.
    const price = coolDownPrice[Math.min(bought, coolDownPrice.length - 1)];
    // An answer may arrive while the question is open. If the number of bought tries has changed
    // by then, the price shown no longer holds and nothing is sent.
    const yes = async () => {
      // each one more is dearer
      if (this.told?.buytimes !== bought || !(await GlobalSystem.CostCheck(Purse.Cash, price))) return;
      send(MsgHead.DceHeianThreeBossOpt, { optype: ThreeBossOpt.BuyTry });
    };
    // Names the price and how many can still be bought, this one included: 2 bought out of 5
    // leaves 3.
    confirm({ text: text("activity.buyMoreTimesThree", price, buyNumbers - bought), yes });
  }

  private fight(boss: number): void {
    if (!this.told) return;
    // Missing tries are told before the late hour. The hour starts again from 0 at midnight, so
    // the beasts sleep from 23:00 until then.
    if (triesLeft(this.told) <= 0) floatError(ChallengeRefusal.NoBeastFightsLeft);
    else if (Dates.GetServerDate().getHours() >= LATE) floatError(ChallengeRefusal.BeastsAsleep);
    else {
      const skip = StoryStage.Instance.GetBattleSkipInfo();
      // The skip is handed to the scene before the battle is opened there.
      Game.Scene().setBattleSkip(skip.time, skip.text);
      Game.Scene().openBattle(FightType.ThreeBeasts, String(boss));
    }
  }
}
