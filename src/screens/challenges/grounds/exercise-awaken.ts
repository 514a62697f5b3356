/*
 * Fills the shared ground panel with the awakening paths and adds what they alone have: tries that
 * can be bought and a story before a first victory. Each reply is kept in dataMsg, since price and
 * number of tries for sale come with it. A challenge without tries left turns into a purchase;
 * otherwise it goes through the story, if there is one, into the fight.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseDugeonOpt, MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { ChallengeRefusal, DugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { Gate, Option } from "#protocol/requests/options";
import { Drop, DropType, option } from "#rules";
import { confirm, floatError, Game, GlobalSystem, openPanel, Purse, send, text } from "#runtime";
import { CommonTop, TopCommonId } from "#uikit";
import { enterFight } from "../mode-panel";
import { GroundPanel } from "./ground-panel";
import { ExerciseAwakenKindRender, ExerciseAwakenStageRender } from "./renders";
import { currentKinds, type Step } from "./steps";

/** Nobody misses his first victory. */
const FIRST_SKIP = 15_000;

/**
 * Builds the kinds from the config rows of the same type. The number of tries in a day comes from
 * the options, not from the reply, and is handed to currentKinds as the total.
 */
function awakens() {
  const rows = Game.ConfigData.getTableArray(CfgHead.awaken_data);
  const looks = (kind: number) =>
    rows
      .filter(({ type }) => type === kind)
      .map((row) => {
        // Items unknown to the config are dropped first, so with rewardType 2 the single item
        // shown is the first one that exists.
        const things = row.showItemId.filter((id) => Game.ConfigData.getValue(CfgHead.item, id));
        const drop = things.map((id) => Drop.getDropItem(DropType.Item, id, 1));
        const { id, name_l: name, bgPic, host, sort, bookId } = row;
        return { id, name, bgPic, host, sort, bookId, drop: row.rewardType === 2 ? drop.slice(0, 1) : drop };
      });
  return currentKinds(looks, option(Option.AwakenTries));
}

@registered("game.ui.exerciseAwaken.ExerciseAwakenModel")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class ExerciseAwakenModel {
  static readonly GetAllExerciseAwakens = awakens;

  /**
   * Tells whether the fight was entered. A step already passed can be skipped from the start (0);
   * one not yet passed has to wait for FIRST_SKIP.
   */
  static EnterAwakenBattle({ id, remaintimes, status }: Step): boolean {
    if (remaintimes <= 0) {
      floatError(Refusal.NoFightsLeft);
      return false;
    }
    enterFight(FightType.AwakenGround, id, { time: status > 0 ? 0 : FIRST_SKIP, text: text("battle.firstSkipTips") });
    return true;
  }
}

/** The older ladder: four paths, each through a season. */
@registered("game.ui.exerciseAwaken.ExerciseAwaken")
export class ExerciseAwaken extends skinned(GroundPanel, "ui_exercise_awaken") {
  protected readonly feature = Gate.AwakenRoad;
  protected readonly op = DugeonOpt.Ladder;
  protected readonly help = 5;
  protected readonly sweepType = FightType.AwakenGround;
  protected readonly folder = "exercise_awaken";
  protected readonly KindRender = ExerciseAwakenKindRender;
  protected readonly StageRender = ExerciseAwakenStageRender;
  /**
   * The last reply for this ladder; null before the first one and after release, when nothing can
   * be bought.
   */
  private dataMsg: DseDugeonOpt | null = null;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.AWAKEN);
    // Stays off until draw has a reply, because the price isn't known earlier.
    this.btnBuyTimes.enabled = false;
    this.onTap(this.btnBuyTimes, this.buy);
  }

  override OnRelease(): void {
    super.OnRelease();
    this.dataMsg = null;
  }

  /**
   * GroundPanel.answered has already held back refusals and news of the practice grounds, so the
   * price kept here belongs to the paths.
   */
  protected override draw(reply: DseDugeonOpt): void {
    this.dataMsg = reply;
    this.btnBuyTimes.enabled = true;
    super.draw(reply);
  }

  protected readKinds = () => ExerciseAwakenModel.GetAllExerciseAwakens();
  /**
   * One run for each tap, however many tries are left.
   */
  protected runs = () => 1;

  /** A story comes before the first victory. */
  protected fight = (step: Step) => {
    // No tries left: the tap offers a purchase, and neither story nor fight begins.
    if (step.remaintimes <= 0) {
      this.buy();
      return;
    }
    const begin = () => ExerciseAwakenModel.EnterAwakenBattle(step);
    // Only the first book counts. Status 0 means open but not passed, so the story isn't shown
    // again after a victory; begin is handed over with it to start the fight.
    const [book] = step.bookId ?? [];
    if (book && step.status === 0)
      openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (story) => story.setContent(book, this, begin));
    else begin();
  };

  /**
   * Price and number left are taken as they stand when the question is put, so the player agrees
   * to exactly these.
   */
  private buy(): void {
    const { buycost = 0, remainbuy = 0 } = this.dataMsg?.dugeondata ?? {};
    if (!this.dataMsg) return;
    if (remainbuy <= 0) {
      floatError(ChallengeRefusal.NoTriesToBuy);
      return;
    }
    // A reply may come in while the question is open. If the price went from 20 to 30 meanwhile,
    // or the panel was released, the comparison fails and nothing is sent. The cash is checked
    // last, and only its yes lets the request go.
    const yes = async () => {
      if (this.dataMsg?.dugeondata?.buycost === buycost && (await GlobalSystem.CostCheck(Purse.Cash, buycost)))
        send(MsgHead.DceDugeonOpt, { type: DugeonOpt.BuyLadderTry });
    };
    confirm({ text: text("exerciseAwaken.buyMoreTimes", buycost, remainbuy), yes });
  }
}
