import { classByName } from "#engine";
import { audio } from "#framework";
import { StoryStage } from "#rules";
import { above } from "#rules/above";
import { Game, openPanel } from "#runtime";
import { FullPanel, levelGuide } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";

/** A panel that the hub leads to: it opens with its feature, and gives the hub its music and its light back. */
export abstract class ModePanel extends FullPanel {
  /** Row of `level_function`. */
  protected abstract readonly feature: number;

  override Load(): void {
    if (GetEnterDetailByID(this.feature)) super.Load();
  }

  override OnRelease(): void {
    super.OnRelease();
    playMusic("main.mp3");
    hub()?.TryActiveEffect();
  }

  protected showHelp(topic: number): void {
    openPanel("game.ui.user.CommonExplainPanel", { panelType: [topic] });
  }
}

const HUB = "game.ui.challenge.ChallengeEntrance";

function hub(): { TryActiveEffect(): void } | undefined {
  return classByName(HUB) ? (Game.Module.GetModule(HUB) as unknown as { TryActiveEffect(): void }) : undefined;
}

export function playMusic(name: string): void {
  audio.play(audio.AudioEnum.music, name, name, null, { loop: true, autoplay: true, loadTimePlay: 5000 });
}

/** Types of fights. */
export const Fight = { Tower: 3, Grounds: 4, Ladder: 6, WorldBoss: 9, Awaken: 10, ThreeBosses: 13 };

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
