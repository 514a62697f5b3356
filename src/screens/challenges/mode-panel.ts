import type { Gate } from "#protocol/requests/options";
import { Challenge } from "#rules";
import { openPanel } from "#runtime";
import { FullPanel, levelGuide } from "#uikit";
import { backToHub } from "../challenge-hub";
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

  protected showHelp(topic: number): void {
    openPanel("game.ui.user.CommonExplainPanel", { panelType: [topic] });
  }
}

/** From a mode into its fight. The panels that are open now come back after it. */
export function enterFight(...fight: Parameters<typeof Challenge.enterFight>): void {
  levelGuide()?.setCover(false);
  Challenge.enterFight(...fight);
}
