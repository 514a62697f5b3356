/*
 * Listens, from the moment it is imported, for the answers to draws and picks the panel that shows
 * what came. An answer with an error code only floats its message. Otherwise its id is looked up
 * in the last known pools, and the panel follows from the mode, the kind of pool and, outside the
 * plain pools, the number of drops.
 */
import { UIValueType } from "#framework";
import { type MDropData, MsgHead } from "#protocol";
import { Pool, Summon } from "#protocol/requests/summon";
import { Drop } from "#rules";
import { floatError, Game, onMessage, openPanel } from "#runtime";
import { afterFight } from "#uikit";
import { poolsOf, type SummonPoolRecord } from "./pools";
import { revealEntry } from "./spirit-reveal";
import { SummonModel } from "./summon-model";
import { SummonSpiritGetNormal } from "./summon-spirit-get-normal";
import { SummonSpiritGetXianYu } from "./summon-spirit-get-xian-yu";
import { SummonSpiritsResult } from "./summon-spirits-result";
import { SummonSpiritsResultNormal } from "./summon-spirits-result-normal";

/** Whom a draw has brought is seen wherever the player is by then. */
onMessage(MsgHead.DseSummon, (_id, answer) => {
  const { id, code, mode } = answer;
  const pools = Game.GameData.getValue(MsgHead.DseSummonInterface);
  // An id that isn't among the pools, or pools that haven't been told yet, leave this empty; an
  // error is still floated then, but no panel opens.
  const pool = pools && poolsOf(pools).find(({ msg }) => msg.id === id);
  const drops = Drop.dropsIn(answer.list);
  // whoever has left the pools can't take a wish any more, and still has it
  const isOver = mode === Summon.Wish && !SummonModel.Instance.CurrentPoolData;
  if (code) floatError(code);
  else if (pool && !isOver) afterFight(() => showDrawn(pool, mode, drops));
});

/** Each kind has its own panel. The next draw may come into one that is still open. */
function showDrawn(pool: SummonPoolRecord, mode: Summon, drops: MDropData[]): void {
  const isPlain = pool.cfg.summonType <= 1;
  if (mode === Summon.Accept) {
    openPanel("game.ui.summon.SummonSpiritGetNormal", {}, (panel) =>
      panel.SetValue(SummonSpiritGetNormal.SpiritsDropData, drops),
    );
  } else if (mode === Summon.Wish) {
    const panel = Game.Module.Get(SummonSpiritGetXianYu);
    panel.SetValue(SummonSpiritGetXianYu.SpiritsDropData, drops);
    // The drops are set before this, so an open panel redraws with them and a closed one has them
    // when it loads.
    if (panel.onStage) panel.UpdatePanel();
    else panel.Load();
  } else if (isPlain && mode === Summon.One) {
    const panel = Game.Module.Get(SummonSpiritGetNormal);
    panel.SetValue(UIValueType.data, pool);
    panel.SetValue(SummonSpiritGetNormal.SpiritsDropData, drops);
    if (panel.onStage) panel.UpdateSpiritsData();
    else panel.Load();
  } else if (isPlain) {
    const panel = Game.Module.Get(SummonSpiritsResultNormal);
    panel.SetValue(SummonSpiritsResultNormal.MDropData, drops);
    if (panel.onStage) panel.deal();
    else panel.Load();
  } else if (drops.length > 1) {
    // The number of drops decides here, not the mode: three drops in answer to a draw of ten come
    // as three cards.
    openPanel("game.ui.summon.SummonSpiritsResult", {}, (panel) =>
      panel.SetValue(SummonSpiritsResult.SpiritsCardData, drops.map(revealEntry)),
    );
  } else {
    const name = pool.msg.id === Pool.Limited ? "SummonSpiritGetLimit" : "SummonSpiritGet";
    openPanel(`game.ui.summon.${name}`, {}, (panel) => panel.SetValue(SummonSpiritGetNormal.SpiritsDropData, drops));
  }
}
