/*
 * Shows the next gift that isn't taken yet and claims it. An answer of the server leads to a
 * redraw: the last taken id gives the tier, and the tier gives the config row. The claim sends the
 * tier kept from that redraw, and the panel closes itself once no row is left.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseGratefulFeedback, MsgHead } from "#protocol";
import { EventOpt } from "#protocol/requests/events";
import { Drop, type DropDescriptor } from "#rules";
import { DropType } from "#rules/drop-type";
import { Game, openPanel, refused, send } from "#runtime";
import { Dialog, DropLayout, showGained } from "#uikit";

/** From which quality on a thing gets a shining frame. */
const PRECIOUS: Record<number, number> = { [DropType.Equipment]: 4, [DropType.SpiritPiece]: 5 };
/**
 * A type without an entry is compared with Infinity and so never shines; a missing quality counts
 * as 0.
 */
const isPrecious = ({ type, quality = 0 }: DropDescriptor) => quality >= (PRECIOUS[type] ?? Infinity);

/** After the first recharge: a gift for each amount that is reached, one after the other. */
@registered("game.ui.activity.GratefulGiftMain")
export class GratefulGiftMain extends skinned(Dialog, "ui_grateful_feedback") {
  private tier = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.shine.play();
    this.nextpart.visible = false;
    this.onTap(this.rechargeBtn, () => openPanel("game.ui.recharge.RechargePanelUI", { panelType: [3] }));
    this.onTap(this.getBtn, this.claim);
    this.listen(MsgHead.DseGratefulFeedback, this.answered);
    this.drawOn(() => send(MsgHead.DceGratefulFeedback, { type: EventOpt.State }), MsgHead.DseRechargeResult);
  }

  private answered({ res, type, progress, hasgetid, droplist }: DseGratefulFeedback): void {
    // A refused answer is drawn as well, from its own progress and ids; just the gained things are
    // held back.
    const isRefused = refused(res);
    this.tier = (hasgetid.at(-1) ?? 0) + 1;
    const row = Game.ConfigData.getValue(CfgHead.grateful_feedback, this.tier);
    if (row) {
      // With 300 to reach and 80 recharged, 220 are missing. Beyond the amount it stays at 0,
      // which selects the "reached" state.
      const missing = Math.max(0, row.Cashcount - progress);
      this.nextpart.visible = true;
      this.state = missing > 0 ? "missing" : "reached";
      this.partpicImg.source = row.Resource;
      this.cashcountTxt.text = String(missing);
      this.dropItemList.refreshData(Drop.getGiftDropItem(row.Reward), DropLayout.TightRow);
      for (const cell of this.dropItemList.cells) cell.setEffectItem(isPrecious(cell.data));
    } else this.Release();
    if (!isRefused && type === EventOpt.Claim) showGained(droplist);
  }

  private claim(): void {
    send(MsgHead.DceGratefulFeedback, { type: EventOpt.Claim, id: this.tier });
  }
}
