/*
 * Serves several types of fight with one panel: `draw` looks at the type to set the way on and the
 * way home, and at the score to choose between rewards and advice. The guide is told when the
 * panel opens and closes.
 */
import { classByName, registered, skinned } from "#engine";
import { State } from "#framework";
import { Challenge, ChallengeAwaken, type FightOutcome } from "#rules";
import { announceView, guideClosed, guideOpened, toggle } from "#uikit";
import { FightResults } from "./fight-results";

const AWAKEN = 10;
const TUTORIAL = 12;

/** The result of the practice grounds, the awaken challenge and the first fight of all. */
@registered("game.ui.battle.ResultsExercise")
export class ResultsExercise extends skinned(FightResults, "ui_results_exercise") {
  protected override readonly revealMs = 2000;
  /** Not after the first fight: the tutorial goes on by itself. */
  isCloseGotoMainScene = true;
  private nextStage = -1;

  override OnLoad(): void {
    super.OnLoad();
    guideOpened(this);
    if (State.Guide.IsLevelGuide) this.after(0, () => announceView(this));
  }

  protected draw({ type, info, settle }: FightOutcome): void {
    if (type === TUTORIAL) this.isCloseGotoMainScene = false;
    // -1 means that there is no next stage. The score isn't asked, so a lost awaken challenge can
    // offer the next one too.
    this.nextStage = type === AWAKEN ? Challenge.getNextAwakenId(Number(info.defendTac?.uid)) : -1;
    toggle(this.nextBtn, this.nextStage !== -1);
    this.onTap(this.nextBtn, () => this.goOn(() => ChallengeAwaken.EnterBattle(this.nextStage)));
    this.win.visible = info.score > 0;
    this.nothing.visible = this.drops.length === 0;
    if (info.score > 0) this.showDrops([this.dropitem1, this.dropitem2, this.dropitem3], this.drops);
    else this.drawLose();
    // Without a settlement, or with 0 stars in it, the score serves as the stars.
    this.celebrate(info.score, settle?.star || info.score);
  }

  override onBtnCity(): void {
    // Read before Release, because OnRelease sets the flag back to true.
    const isLeaving = this.isCloseGotoMainScene;
    this.Release();
    if (isLeaving) classByName("game.scene.BattleScenes")?.goHome();
  }

  override OnRelease(): void {
    guideClosed(this);
    super.OnRelease();
    this.isCloseGotoMainScene = true;
  }
}
