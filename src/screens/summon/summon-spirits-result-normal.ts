/*
 * Deals ten cards from the drop data and lets the player draw ten more. Each deal turns the
 * panel's current value into entries and hands them to TenResult, which calls offerMore once the
 * cards have come.
 */
import { registered, skinned } from "#engine";
import { valueKey } from "#framework";
import type { MDropData } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { drawFrom, offerAgain } from "./prices";
import { revealEntry } from "./spirit-reveal";
import { SummonModel } from "./summon-model";
import { TenResult } from "./ten-result";

/** Ten spirits from a plain pool; ten more come into the same panel. */
@registered("game.ui.summon.SummonSpiritsResultNormal")
export class SummonSpiritsResultNormal extends skinned(TenResult, "ui_summon_spirits_get_result_normal_new") {
  static readonly MDropData = valueKey<MDropData[]>(21);

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.summonAgain, this.onTouchAgain);
    this.deal();
  }

  /** Shows what the panel's value says now. */
  deal(): void {
    // Stays hidden while the cards come; offerMore brings it back if there is a current pool.
    this.tenSummon.visible = false;
    this.showCards((this.GetValue(SummonSpiritsResultNormal.MDropData) ?? []).map(revealEntry));
  }

  protected override offerMore(): void {
    const pool = SummonModel.Instance.CurrentPoolData;
    this.tenSummon.visible = pool !== null;
    if (pool) offerAgain(this, pool, Summon.Ten);
  }

  private onTouchAgain(): void {
    // Null while cards still come or when the draw isn't possible, so such a tap draws nothing.
    const pool = this.poolForMore();
    if (pool) drawFrom(pool, Summon.Ten);
  }
}
