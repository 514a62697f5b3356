import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { send } from "#runtime";
import { StrokePanel } from "./stroke-panel";
import type { SummonPoolRecord } from "./summon-model";

/** The stroke of a wish. */
@registered("game.ui.summon.SummonScrawlXianYu")
export class SummonScrawlXianYu extends skinned(StrokePanel, "ui_summon_scrawl_xianyu") {
  protected send({ msg: { id } }: SummonPoolRecord): void {
    send(MsgHead.DceSummon, { id, mode: Summon.Wish });
  }
}
