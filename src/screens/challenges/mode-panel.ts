import { StoryStage } from "#rules";
import { above } from "#rules/above";
import { Game, openPanel } from "#runtime";
import { FullPanel, levelGuide } from "#uikit";
import { backToHub } from "../challenge-hub";
import { atMidnight } from "../each-day";
import { GetEnterDetailByID } from "../feature-gate";

/** A panel that the hub leads to: it opens with its feature, and gives the hub its music and its light back. */
export abstract class ModePanel extends FullPanel {
  /** Row of `level_function`. */
  protected abstract readonly feature: number;
  /** Another panel of the same mode takes its place. */
  protected isReplaced = false;

  override Load(): void {
    if (GetEnterDetailByID(this.feature)) super.Load();
  }

  override OnRelease(): void {
    super.OnRelease();
    if (!this.isReplaced) backToHub();
    this.isReplaced = false;
  }

  /** Asks how far the player is, and again at midnight: then the tries of the day begin anew. */
  protected askEachDay(ask: () => void): void {
    ask();
    atMidnight(this, ask);
  }

  protected showHelp(topic: number): void {
    openPanel("game.ui.user.CommonExplainPanel", { panelType: [topic] });
  }
}

/** Types of fights. */
export const Fight = { Tower: 3, Grounds: 4, Ladder: 6, WorldBoss: 9, ThreeBosses: 13 };

/** From a mode into its fight. The panels that are open now come back after it. */
export function enterFight(
  type: number,
  target: number | string,
  { time, text } = StoryStage.Instance.GetBattleSkipInfo(),
): void {
  levelGuide()?.setCover(false);
  Game.Scene().setBattleSkip(time, text);
  above("game.scene.BattleScenes")?.setBattleBg(3, 3);
  Game.Scene().openBattle(type, String(target));
}
