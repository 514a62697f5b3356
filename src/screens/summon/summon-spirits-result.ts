/*
 * Shows the cards that a stroke has called, from the entries stored under SpiritsCardData.
 * TenResult plays them one by one and then calls offerMore, which judges the current pool. Ten
 * more go through strokeAgain instead of a direct draw, and closing releases the panel of the
 * stroke as well.
 */
import { registered, skinned } from "#engine";
import { valueKey } from "#framework";
import { Summon } from "#protocol/requests/summon";
import { Game } from "#runtime";
import { isMeterFull } from "./pools";
import { offerAgain } from "./prices";
import type { RevealEntry } from "./spirit-reveal";
import { SummonModel } from "./summon-model";
import { SummonScrawl, strokeAgain } from "./summon-scrawl";
import { TenResult } from "./ten-result";

/** Ten spirits that a stroke has called. */
@registered("game.ui.summon.SummonSpiritsResult")
export class SummonSpiritsResult extends skinned(TenResult, "ui_summon_spirits_get_result_new") {
  static readonly SpiritsCardData = valueKey<RevealEntry[]>(21);

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.summonAgain, this.onTouchAgain);
    this.tenSummon.visible = false;
    this.showCards(this.GetValue(SummonSpiritsResult.SpiritsCardData) ?? []);
  }

  protected override offerMore(): void {
    const pool = SummonModel.Instance.CurrentPoolData;
    if (!pool) return;
    offerAgain(this, pool, Summon.Ten);
    // A full meter hides the button, although offerAgain has just run for it.
    this.tenSummon.visible = !isMeterFull(pool);
  }

  private onTouchAgain(): void {
    // The pool serves only as a check here: strokeAgain takes the panel and the mode.
    if (!this.poolForMore()) return;
    strokeAgain(this, Summon.Ten);
  }

  /** Back to the pools, past the panel of the stroke. */
  override onTouchBtnClose(): void {
    super.onTouchBtnClose();
    Game.Module.Get(SummonScrawl).Release();
  }
}
