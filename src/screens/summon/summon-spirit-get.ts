/*
 * Reveals the spirit of a single stroke and offers one more. The entries come from the panel's
 * SpiritsDropData value, read on load; each update of the infos works out the offer anew from the
 * current pool. A further draw goes through strokeAgain, and closing releases the panel of the
 * stroke too.
 */
import { registered, skinned } from "#engine";
import { Summon } from "#protocol/requests/summon";
import { Game } from "#runtime";
import { guideClosed, guideOpened, toggle } from "#uikit";
import { isMeterFull } from "./pools";
import { canDraw, offerAgain } from "./prices";
import { type RevealEntry, revealEntry, SpiritReveal } from "./spirit-reveal";
import { SummonModel } from "./summon-model";
import { SummonScrawl, strokeAgain } from "./summon-scrawl";

/** The spirit that a stroke has called. */
@registered("game.ui.summon.SummonSpiritGet")
export class SummonSpiritGet extends skinned(SpiritReveal, "ui_summon_spirit_get") {
  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.summonAgain, this.onTouchAgain);
    this.reveal((this.GetValue(SpiritReveal.SpiritsDropData) ?? []).map(revealEntry));
  }

  protected override updateInfos(entry: RevealEntry): void {
    for (const part of [this.limit, this.limitPiece]) toggle(part, false);
    this.offerMore();
    super.updateInfos(entry);
  }

  protected override offerMore(): void {
    const pool = SummonModel.Instance.CurrentPoolData;
    // Hidden without a pool and also once the meter is full.
    this.singleSummon.visible = pool !== null && !isMeterFull(pool);
    if (pool) offerAgain(this, pool, Summon.One);
  }

  protected override shown(): void {
    this.welcome();
    SummonModel.Instance.stopWatchCollectInfos();
    guideOpened(this);
  }

  private onTouchAgain(): void {
    const pool = SummonModel.Instance.CurrentPoolData;
    // Checked again at the tap, since the pool may have changed after the offer was drawn.
    if (!pool || !canDraw(pool, Summon.One, true)) return;
    strokeAgain(this, Summon.One);
  }

  /** Back to the pools, past the panel of the stroke. */
  override onTouchBtnClose(): void {
    super.onTouchBtnClose();
    Game.Module.Get(SummonScrawl).Release();
  }

  override OnRelease(): void {
    // Cleared so that a later load without new data reveals nothing rather than the old spirits.
    this.SetValue(SpiritReveal.SpiritsDropData, null);
    super.OnRelease();
    guideClosed(this);
  }
}
