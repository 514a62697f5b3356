import type { Gate } from "#protocol/requests/options";
import { Challenge } from "#rules";
import { openPanel } from "#runtime";
import { FullPanel, levelGuide } from "#uikit";
import { backToHub } from "../challenge-hub";
import { atMidnight } from "../each-day";
import { GetEnterDetailByID } from "../feature-gate";

/** A panel that the hub leads to: it opens with its feature, and gives the hub its music and its light back. */
export abstract class ModePanel extends FullPanel {
  protected abstract readonly feature: Gate;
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

/** From a mode into its fight. The panels that are open now come back after it. */
export function enterFight(...fight: Parameters<typeof Challenge.enterFight>): void {
  levelGuide()?.setCover(false);
  Challenge.enterFight(...fight);
}
