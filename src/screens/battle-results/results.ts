/*
 * Draws the outcome of a stage fight and offers the ways on from it: the next stage or the same
 * one again. Drawing first settles the buttons, then fills the win part or the lose part by the
 * score, and pushes later steps onto the inherited list of shows. A story, where one is due, opens
 * first and is handed the celebration as a callback; otherwise the celebration starts at once. The
 * stage id is read from the outcome whenever it is needed, so the outcome must still be there on
 * release.
 */
import { classByName, Ease, registered, skinned } from "#engine";
import { audio, Maths } from "#framework";
import { CfgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import { type FightOutcome, PowerBuy, StoryStage, StoryStageSpecial, User } from "#rules";
import { floatError, Game, openPanel } from "#runtime";
import { guideClosed, guideFailed, guideOpened, toggle, tutorial } from "#uikit";
import { FightResults } from "./fight-results";

const FIRST_SPECIAL = 1_000_000;

/** The result of a stage: rewards, experience, and the next stage. */
@registered("game.ui.battle.Results")
export class Results extends skinned(FightResults, "ui_results") {
  override OnLoad(): void {
    super.OnLoad();
    tutorial()?.setBattle(false);
    guideOpened(this);
  }

  private get stageId(): number {
    // Without a defending side this is NaN, which fails every comparison, so a replay would then
    // take the StoryStage road.
    return Number(this.outcome.info.defendTac?.uid);
  }

  protected draw({ type, info, settle }: FightOutcome): void {
    const { IsLastStageInScene } = StoryStage.Instance;
    const isFirst = !!settle?.firstpass;
    // The next stage is offered on a first pass only, a replay only on later ones. The first pass
    // of a scene's last stage asks for neither.
    toggle(this.nextBtn, isFirst && type === FightType.Stage && !IsLastStageInScene(this.stageId));
    // the tutorial leads home first
    if (tutorial()) this.nextBtn.enabled = false;
    toggle(this.oncemoreBtn, !isFirst);
    this.onTap(this.nextBtn, this.onNextBtn);
    this.onTap(this.oncemoreBtn, this.onCemoreBtn);
    this.win.visible = info.score > 0;
    if (info.score > 0) {
      this.fitCard();
      this.showDrops([this.dropitem1, this.dropitem2, this.dropitem3, this.dropitem4], this.drops);
      this.countUp(this.silverCount, settle?.gold ?? 0);
      this.countUp(this.expCount, settle?.exp ?? 0);
      this.drawExp();
    } else this.drawLose();
    // On a win this comes after the growth of the bar, which drawExp has already pushed.
    this.shows.push(() => {
      if (classByName("game.ui.user.UserLevelup")?.Ins.isShow === false) this.holdTaps();
      this.after(1000, this.tellLevel);
    });
    const celebrate = () => this.celebrate(info.score, settle?.star ?? info.score);
    const story = isFirst && type === FightType.Stage ? this.storyAfter() : undefined;
    if (story) {
      // Pushed after the level step and only with a story: the celebration then starts from the
      // story panel, where a stray tap may follow.
      this.shows.push(() => this.holdTaps());
      openPanel("game.ui.storyDialogue.StoryDialogueUI", {}, (panel) => panel.setContent(story, this, celebrate));
    } else celebrate();
  }

  /** What can't be read yet mustn't be tapped away: after a story, and before a new level. */
  private holdTaps(): void {
    this.setTouchEnabled(false);
    this.after(this.revealMs + 200, () => this.setTouchEnabled(true));
  }

  /** The bar grows from what the player had. A new level begins with an empty one. */
  private drawExp(): void {
    const { old, cur, curLvData } = User.getUserInfo();
    const { level = 0, exp = 0 } = cur?.info ?? {};
    const before = old?.info?.exp ?? 0;
    const widthOf = (amount: number) => Maths.numPrecentage(amount, curLvData.expMax ?? 0, this.expbg.width);
    const full = widthOf(exp);
    this.level.text = `Lv.${level}`;
    this.exp.text = "";
    this.expafter.width = full;
    // Less experience than before means a new level: from 900 to 50 the bar starts at 0, from 50
    // to 90 at the width of 50.
    this.expbefore.width = exp < before ? 0 : widthOf(before);
    // The time goes by the final width, not by the distance grown: a bar ending at 100 takes 500
    // ms, at 200 it takes 1000, at 300 it takes 1500.
    const ms = full < 142 ? 500 : full < 284 ? 1000 : 1500;
    this.shows.push(() => this.tween(this.expbefore).wait(200).to({ width: full }, ms, Ease.sineOut));
  }

  /** Some stages have a story that follows their first victory. */
  private storyAfter(): number | undefined {
    const stage = Game.ConfigData.getValue(CfgHead.stage_data, this.stageId);
    const [when, after] = stage?.bookShowTime ?? [];
    // A second entry in bookShowTime picks the second book, whatever its value. A single entry
    // counts only if it is 2: [1, 2] gives bookId[1], [2] gives bookId[0], [1] gives none.
    return after !== undefined ? stage?.bookId[1] : when === 2 ? stage?.bookId[0] : undefined;
  }

  private tellLevel(): void {
    classByName("game.ui.user.UserLevelup")?.Ins.show();
  }

  private onCemoreBtn(): void {
    // The limit itself still belongs to StoryStage: 1000000 goes there, 1000001 to
    // StoryStageSpecial.
    const road = this.stageId > FIRST_SPECIAL ? StoryStageSpecial : StoryStage;
    road.Instance.EnterStageBattle(this.stageId);
  }

  protected override get canPayNext(): boolean {
    // A stage that the table doesn't know counts as costing nothing.
    const { vitality = 0 } = Game.ConfigData.getValue(CfgHead.stage_data, this.stageId) ?? {};
    return PowerBuy.checkPower(vitality, false);
  }

  private onNextBtn(): void {
    const road = StoryStage.Instance;
    if (!this.canPayNext) {
      floatError(Refusal.NoStamina);
      return;
    }
    const next = road.GetNextStageInfo(this.stageId);
    // With no further stage the callback yields false and no battle is entered.
    this.goOn(() => !!next && road.EnterStageBattle(next.id, road.prewarScenarioInf));
  }

  override OnRelease(): void {
    tutorial()?.setBattle(false);
    if (this.outcome.info.score > 0) guideClosed(this);
    else guideFailed(this);
    super.OnRelease();
    audio.removeSound("pve_fight.mp3");
  }
}
