import { registered, skinned } from "#engine";
import { valueKey } from "#framework";
import { MsgHead, messageType } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { send } from "#runtime";
import { announceView, tutorial } from "#uikit";
import { StrokePanel } from "./stroke-panel";
import type { SummonPoolRecord } from "./summon-model";

/** The stroke for one spirit or for ten. */
@registered("game.ui.summon.SummonScrawl")
export class SummonScrawl extends skinned(StrokePanel, "ui_summon_scrawl") {
  static readonly Mode = valueKey<Summon>(21);

  private get mode(): Summon {
    return this.GetValue(SummonScrawl.Mode) ?? Summon.One;
  }

  protected override get idleClip(): string {
    return this.mode === Summon.Ten ? "ten_01" : "one_01";
  }

  override Initialize(): void {
    super.Initialize();
    const guide = tutorial();
    if (guide?.chapter !== 4) return;
    announceView(this);
    guide.sendMsg(4, 3);
    guide.updateChaperStep();
  }

  protected send({ msg: { id } }: SummonPoolRecord): void {
    const request = { id, mode: this.mode };
    const guide = tutorial();
    // the guide reports its step in the same breath
    if (guide?.chapter === 4)
      guide.sendMessage(messageType("DceSummon").encode(request).finish(), MsgHead.DceSummon.id, 4, 4);
    else send(MsgHead.DceSummon, request);
  }
}
