import { attempt, classByName } from "#engine";
import { busySpinner } from "#framework";
import { MsgHead } from "#protocol";
import { floatError, floatText, Game, onMessage, text, whenSceneIsFree } from "#runtime";

/** A fight that the server has worked out is shown, wherever the player is. */
onMessage(MsgHead.DseBattleStart, (id, { result, battleinfo }, previous) => {
  const Battle = classByName("game.scene.BattleScenes");
  if (result === 0 && Battle) {
    const isKnown = !!battleinfo?.battleid && battleinfo.battleid === previous?.battleinfo?.battleid;
    whenSceneIsFree(() => {
      // on a bad line it comes twice
      if (isKnown && Game.Scene().isScene(Battle)) return;
      const isPrepared = attempt(() => Game.Scene().Open(Battle, Battle.LoadBattleRes()));
      if (isPrepared) return;
      busySpinner()?.stopLoading();
      floatText(text("common.cantOpen"));
    });
    return;
  }
  busySpinner()?.stopLoading();
  if (result === 0) return;
  floatError(result);
  // the last fight can still be watched
  if (previous) Game.GameData.push(id, previous);
});
