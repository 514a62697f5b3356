import { classByName } from "#engine";
import { type BaseControl, busySpinner, ModuleManager, ObjectState, Scenes } from "#framework";
import { text } from "../language";
import { socket } from "../net/socket";
import { floatText } from "../notices";
import { whenSceneIsFree } from "../scene-switch";

interface BattleScene {
  testBattleEnd(): void;
}

/** After a reconnect: leaves what can't go on with a new session, and lets the player touch the rest again. */
export function repairScreen(): void {
  if (Scenes.isStringScene("game.scene.BattleScenes")) {
    (Scenes.getCurScene() as unknown as BattleScene).testBattleEnd();
    // the battle's end loads its result
    setTimeout(() => busySpinner()?.stopLoading(), 5000);
  } else if (Scenes.isStringScene("game.scene.World")) {
    whenSceneIsFree(Scenes.openMainScene);
  } else if (classByName("game.ui.town.TownHamsterUI")) {
    const panel: BaseControl = ModuleManager.Ins.GetModule("game.ui.town.TownHamsterUI");
    if (panel.State === ObjectState.Ready) panel.Release();
  }
  busySpinner()?.stopLoading();
  if (socket.underWay.hasLost) floatText(text("common.requestLost"));
}
