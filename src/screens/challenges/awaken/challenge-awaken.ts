/*
 * Shows the progress, stars and next gift of each road, together with the daily gift and the star
 * gift. It draws at once from the known state, asks the server for news, and draws again on each
 * accepted answer. Entering a road loads that panel first, while this one stays in sight under a
 * shut veil; only when the road reports that it is ready does this one fade, release itself and
 * let the road appear.
 */
import { registered, skinned } from "#engine";
import { PanelEvent } from "#framework";
import { CfgHead, type DseNewDugeonOpt, MsgHead } from "#protocol";
import { NewDugeonOpt } from "#protocol/requests/challenges";
import { Challenge, Drop, ChallengeAwaken as Rules } from "#rules";
import { floatText, Game, openPanel, refused, send, text } from "#runtime";
import { CommonTop, showGained, showLevelGuide, TopCommonId, toggle } from "#uikit";
import { askEachDay } from "../../each-day";
import { GetEnterDetail, GetEnterInfo } from "../../feature-gate";
import { AwakenPanel } from "./awaken-panel";
import { ChallengeAwakenFight } from "./challenge-awaken-fight";
import { awaken, LINES, passedOn, stagesOf } from "./line";

const PANEL = "game.ui.challengeAwaken.ChallengeAwaken";

/**
 * The table keeps panel and road as a list, and joining it gives one string to compare: the
 * panel's name, a comma and the road's number.
 */
const gateOf = (line: number) =>
  Game.ConfigData.getTableArray(CfgHead.level_function).find(({ Panel }) => Panel?.join() === `${PANEL},${line}`);

/** Four roads, each guarded by a great spirit: how far the player is on each, and what that is worth today. */
@registered("game.ui.challengeAwaken.ChallengeAwaken")
export class ChallengeAwaken extends skinned(AwakenPanel, "ui_awaken_new") {
  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.AWAKEN);
    for (const line of LINES) this.onTap(this.roads[line - 1], () => this.enter(line));
    this.onTap(this.btnBuyTimes, Rules.BuyTimes);
    this.onTap(this.everydayReward, this.openDaily);
    this.onTap(this.starReward, () => openPanel("game.ui.challengeAwaken.ChallengeAwakenStarsShop"));
    this.onTap(this.explain, () => this.showHelp(this.help));
    this.listen(MsgHead.DseNewDugeonOpt, this.answered);
    this.draw();
    askEachDay(this, () => send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.State }));
    this.fadeIn.play();
    showLevelGuide(this);
  }

  private get roads() {
    return [this.type1, this.type2, this.type3, this.type4];
  }

  private answered({ res, reward }: DseNewDugeonOpt): void {
    // A refused answer ends here, so the texts keep their last good values.
    if (refused(res)) return;
    showGained(reward);
    this.draw();
  }

  private draw(): void {
    this.labelCount.text = String(Rules.remainingTimes());
    // Button and dot share one condition: today's gift isn't taken, and at least one stage was
    // ever passed.
    this.btnReward.enabled = this.everyDayDot.visible = !awaken()?.award && Rules.totalProcess() > 0;
    this.starRewardDot.visible = this.checkStarReward();
    this.allStars.text = String(Challenge.getAllStarNum());
    const done = [this.done1, this.done2, this.done3, this.done4];
    const stars = [this.star1, this.star2, this.star3, this.star4];
    const icons = [this.starImg1, this.starImg2, this.starImg3, this.starImg4];
    const gifts = [this.gift1, this.gift2, this.gift3, this.gift4];
    for (const [i, line] of LINES.entries()) {
      const isOpen = GetEnterInfo([PANEL, String(line)]);
      const stages = stagesOf(line);
      // The passed count is the index of the next stage: after 3 stages it is stages[3]. On a
      // closed or finished road there is none, and the gift is hidden.
      const next = isOpen ? stages[passedOn(line)] : undefined;
      // An open road reads like "1/2"; a closed one shows the tip from its gate row, or nothing
      // without such a row.
      done[i].text = isOpen ? `${passedOn(line)}/${stages.length}` : (gateOf(line)?.Tips1_l ?? "");
      toggle(stars[i], isOpen);
      toggle(icons[i], isOpen);
      stars[i].text = String(Challenge.challengeStarsCount(line));
      this.roads[i].grey = !isOpen;
      gifts[i].visible = !!next;
      if (next) gifts[i].SetData(Drop.getGiftDropItem(next.giftid)[0]);
    }
  }

  /** By the highest step that the stars reach. */
  checkStarReward(): boolean {
    const total = Challenge.getAllStarNum();
    // Relies on the table running upwards by starNum. With steps at 2 and 4, 5 stars find the
    // second and 1 star finds none. A lower step left unclaimed doesn't light the mark.
    const step = Game.ConfigData.getTableArray(CfgHead.awaken_star_data).findLast(({ starNum }) => starNum <= total);
    return !!step && !awaken()?.shopdata.find(({ id }) => id === step.id)?.staraward;
  }

  /** The road shows itself when this panel has gone. */
  private enter(line: number): void {
    const stages = stagesOf(line);
    // For a closed road the player is told why, and the overview stays.
    if (!GetEnterDetail([PANEL, String(line)]) || !stages.length) return;
    const road = Game.Module.Get(ChallengeAwakenFight);
    // Flag and values must be set before Load: the road reads its stages while loading, and would
    // otherwise show itself before this panel has faded.
    road.isAutoShow = false;
    road.SetValues({ data: stages, panelType: [line] });
    // Shut from now on, so that no second road can be tapped while the first one loads. A failed
    // load opens it again.
    this.veil.touchEnabled = true;
    this.listen(PanelEvent.Failed, () => {
      this.veil.touchEnabled = false;
    });
    // Set up before Load, so that the event is heard however soon it comes. The release waits for
    // the end of the fade, and the road is shown after it.
    this.listen(ChallengeAwakenFight.LoadComplete, () =>
      this.fadeAway(() => {
        this.isReplaced = true;
        this.Release();
        road.ShowPanel();
      }),
    );
    road.Load();
  }

  private openDaily(): void {
    // The dialog opens only if the state is known, today's gift is untaken and some stage was
    // passed; otherwise a floating text answers the tap.
    if (!awaken() || awaken()?.award) floatText(text("exerciseAwaken.gotAward"));
    else if (Rules.totalProcess() === 0) floatText(text("exerciseAwaken.noAward"));
    else openPanel("game.ui.challengeAwaken.ChallengeAwakenReward");
  }
}
