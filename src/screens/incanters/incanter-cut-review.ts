/*
 * Previews what cutting the given incanters would yield and carries it out once confirmed. The
 * same request is sent twice with different actions: first Preview, on load, whose answer fills
 * the reward list and enables the confirm button, then Cut, whose answer opens the rewards and
 * closes the dialog. Both answers arrive in one handler, which tells them apart by the action.
 */
import { registered } from "#engine";
import { NewLogin, skinned } from "#framework";
import { type DseReforgeIncanter, MsgHead } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { IncanterReforge } from "#protocol/requests/incanters";
import { Drop, Incanter } from "#rules";
import { refused, send, text } from "#runtime";
import { BagManager, Dialog, DropLayout } from "#uikit";

/** From this quality on incanters are named before they go. */
const PRECIOUS = 4;
const HIGHEST = 6;

/** Tells what cutting brings, before it is done. */
@registered("game.ui.incanter.IncanterCutReview")
export class IncanterCutReview extends skinned(Dialog, "ui_incanter_cut") {
  declare data: string[] | null;
  private ids: string[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.ids = this.data ?? [];
    this.dropItemList.refreshData([], DropLayout.FixedRow);
    this.tipTxt.text = text("incanter.cutting", this.ids.length);
    this.preciousTxt.text = this.precious();
    this.onTap(this.btnCancel0, this.Release);
    this.onTap(this.confirmBtn, () => this.ask(IncanterReforge.Cut));
    this.listen(MsgHead.DseReforgeIncanter, this.answered);
    // they may have been cut though the answer was lost
    this.listen(NewLogin, () => this.ids.every((oid) => Incanter.getIncanterData(oid).data) || this.Release());
    // nobody agrees to what isn't told yet
    this.confirmBtn.enabled = false;
    this.ask(IncanterReforge.Preview);
  }

  private precious(): string {
    // An id that is no longer known gets quality 0, which lies below PRECIOUS and so isn't named.
    const qualities = this.ids.map((oid) => {
      const tid = Incanter.getIncanterData(oid).data?.tid ?? 0;
      return Incanter.getIncanterConfig(tid).config?.quality ?? 0;
    });
    const named: string[] = [];
    // Goes from the highest quality down. Qualities 4, 6, 4 and 2 give one entry for 6 with count
    // 1, then one for 4 with count 2; the 2 is left out.
    for (let quality = HIGHEST; quality >= PRECIOUS; quality--) {
      const count = qualities.filter((one) => one === quality).length;
      if (count) named.push(text("incanter.count", text(`incanter.l${quality}`), count));
    }
    return named.length ? text("incanter.precious", named.join("、")) : "";
  }

  private ask(action: IncanterReforge): void {
    send(MsgHead.DceReforgeIncanter, { action, id: this.ids });
  }

  /**
   * An answer without an error but also without a reward list is treated as Refusal.Failed. After
   * a refused preview the confirm button stays disabled.
   */
  private answered({ res, action, awardlist }: DseReforgeIncanter): void {
    // whatever succeeds tells what it brings
    if (refused(res || (awardlist ? 0 : Refusal.Failed), MsgHead.DseReforgeIncanter, action)) return;
    const drops = Drop.getDropDataList(awardlist);
    if (action === IncanterReforge.Preview) {
      this.dropItemList.refreshData(drops, DropLayout.FixedRow);
      this.confirmBtn.enabled = true;
    } else {
      BagManager.OpenMultipleRewards(drops);
      this.Release();
    }
  }
}
