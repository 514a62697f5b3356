import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { confirm, Game, send, text } from "#runtime";
import { drawFrom } from "./prices";
import { revealEntry, SpiritReveal } from "./spirit-reveal";
import { SummonModel } from "./summon-model";
import { SummonScrawlXianYu } from "./summon-scrawl-xian-yu";

/** Whom a wish has brought. The player may see others, as often as they like, until they take one. */
@registered("game.ui.summon.SummonSpiritGetXianYu")
export class SummonSpiritGetXianYu extends skinned(SpiritReveal, "ui_summon_spirit_get_xianyu") {
  /** That is for the one who stays. */
  protected override readonly withArrival = false;

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.notyou, this.onTouchChange);
    this.onTap(this.getyou, this.onTouchConfirm);
    this.UpdatePanel();
  }

  /** Shows whom the server offers now. */
  UpdatePanel(): void {
    this.reveal((this.GetValue(SpiritReveal.SpiritsDropData) ?? []).slice(0, 1).map(revealEntry));
  }

  protected override shown(): void {
    SummonModel.Instance.stopWatchCollectInfos();
  }

  private onTouchChange(): void {
    const pool = SummonModel.Instance.CurrentPoolData;
    if (pool) drawFrom(pool, Summon.Wish);
  }

  private onTouchConfirm(): void {
    const asked = this.current;
    const take = () => {
      const pool = SummonModel.Instance.CurrentPoolData;
      if (!pool || this.current !== asked) return;
      // nothing while another one is on the way
      if (send(MsgHead.DceSummon, { id: pool.msg.id, mode: Summon.Accept })) this.onTouchBtnClose();
    };
    confirm({ text: text("summon.xianyu_confirm"), yes: take });
  }

  /** Back to the pools; who came stays only if the player said so. */
  override onTouchBtnClose(): void {
    super.onTouchBtnClose();
    Game.Module.Get(SummonScrawlXianYu).Release();
  }
}
