/*
 * Sends the request for a wish from the pool it is given, with the mode fixed.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { send } from "#runtime";
import type { SummonPoolRecord } from "./pools";
import { StrokePanel } from "./stroke-panel";

/** The stroke of a wish. */
@registered("game.ui.summon.SummonScrawlXianYu")
export class SummonScrawlXianYu extends skinned(StrokePanel, "ui_summon_scrawl_xianyu") {
  protected send({ msg: { id } }: SummonPoolRecord): void {
    // This calls the imported send, not the method around it.
    send(MsgHead.DceSummon, { id, mode: Summon.Wish });
  }
}
