import { classByName } from "#engine";
import { Config, ModuleManager, Scenes, State } from "#framework";
import type { DseTutorialOpt } from "#protocol";
import { Game, whenSceneIsFree } from "#runtime";
import { loss_before_guide } from "../web-api/marks";

export const tutorial = () => classByName("game.ui.newPlayerGuide.NewPlayerGuideUI2")?.Ins;

/** Where the game begins for a player who has logged in. */
export function enterGame({ chapter, finish }: Pick<DseTutorialOpt, "chapter" | "finish">): void {
  const overlay = tutorial();
  State.Guide.IsNewPlayer2 = !finish && overlay !== undefined;
  // a new player has enough to look at
  Config.IsShowDot = !State.Guide.IsNewPlayer2;
  if (finish) Game.Layer.NewPlayerLayout.removeFromParent();
  // the tutorial leads from its first chapters into the main scene by itself
  if (finish || chapter > 2 || (!overlay && chapter > 0)) whenSceneIsFree(Scenes.openMainScene);
  if (!finish) overlay?.Load();
  if (!finish && chapter === 0) playPrologue();
}

function playPrologue(): void {
  loss_before_guide("dce_start_text");
  const panel = ModuleManager.Ins.GetModule("game.ui.login.LoginProloguePanel");
  panel.setResName("piantou_1", 1);
  panel.Load();
}
