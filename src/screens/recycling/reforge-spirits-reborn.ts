/*
 * Holds one spirit and shows it beside its reborn self, with what the server says would come back.
 * `put` sends a preview request at each change, and `answered` fills the drop list and sets the
 * state from the reply. `confirm` asks about the price and sends the rebirth; its answer starts
 * the ritual, which calls `put(undefined)`.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseReforgeSpirit, MsgHead } from "#protocol";
import { REBIRTH_PRICE, ReforgeSpirit } from "#protocol/requests/recycling";
import { Drop, type SpiritData, Spirits } from "#rules";
import { getCommonSpiritInfo } from "#rules/spirit-growth/preview";
import { floatError, send } from "#runtime";
import { DropLayout, SpiritsUtils, TabPage } from "#uikit";
import { chooseSpirits } from "./reforge-selection";
import { askRebirth, prepareRitual } from "./ritual";

/** One spirit begins anew, and everything that it has learned with comes back. */
@registered("game.ui.reforge.ReforgeSpiritsReborn")
export class ReforgeSpiritsReborn extends skinned(TabPage, "ui_reforge_spirits_reborn") {
  private spirit: SpiritData | undefined;
  private celebrate!: ReturnType<typeof prepareRitual>;

  override OnLoad(): void {
    super.OnLoad();
    this.celebrate = prepareRitual(this, () => this.put(undefined));
    this.costNumber.text = String(REBIRTH_PRICE);
    this.beforeCard.card.visible = this.beforeCard.closeBtn.visible = this.reviewCard.closeBtn.visible = false;
    this.afterCard.addImg.visible = this.reviewCard.addImg.visible = false;
    this.listen(MsgHead.DseReforgeSpirit, this.answered);
    this.onTap(this.beforeCard, this.choose);
    this.onTap(this.afterCard, ({ target }) => {
      // One tap handler serves the whole card: the close button empties it, any other place opens
      // the selection.
      if (this.afterCard.closeBtn.contains(target)) this.put(undefined);
      else this.choose();
    });
    this.onTap(this.confirmBtn, this.confirm);
    this.put(undefined);
  }

  private choose(): void {
    chooseSpirits(undefined, ([spirit]) => this.put(spirit));
  }

  private put(spirit: SpiritData | undefined): void {
    this.spirit = spirit;
    this.afterGroup.visible = !!spirit;
    this.beforeGroup.visible = !spirit;
    // the price shows once the server has said what comes back
    this.state = "empty";
    // Goes out for an empty page too, then with an empty list, and the answer leaves the state at
    // "empty".
    send(MsgHead.DceReforgeSpirit, { action: ReforgeSpirit.RebirthPreview, tid: spirit ? [spirit.data.tid] : [] });
    if (!spirit) return;
    const { tid } = spirit.data;
    SpiritsUtils.setSpiritsCardItem(this.afterCard.card, spirit);
    // The same spirit built from the common starting values, to show what it will be afterwards.
    const fresh = Spirits.getSpiritDataByTid(tid, getCommonSpiritInfo(tid));
    if (fresh) SpiritsUtils.setSpiritsCardItem(this.reviewCard.card, fresh);
  }

  /**
   * The spirit can change while the question is open, so its `tid` is compared again after the
   * wait, and a different or missing one sends nothing.
   */
  private async confirm(): Promise<void> {
    const tid = this.spirit?.data.tid;
    if (!tid || !(await askRebirth()) || this.spirit?.data.tid !== tid) return;
    send(MsgHead.DceReforgeSpirit, { action: ReforgeSpirit.Rebirth, tid: [tid] });
  }

  private answered({ action, code, list }: DseReforgeSpirit): void {
    // a refusal may not say what it refuses
    const isPreview = action === ReforgeSpirit.RebirthPreview || (!action && this.state !== "filled");
    // Without an action the state decides: a code that arrives at "filled" is taken for a refused
    // rebirth and shown, one that arrives at "empty" for a refused preview, which stays silent.
    if (code && !isPreview) floatError(code, MsgHead.DseReforgeSpirit, action);
    else if (isPreview) {
      // Judged by the spirit that lies here now, which may not be the one the preview was asked
      // for.
      this.state = this.spirit ? "filled" : "empty";
      this.dropItemList.refreshData(Drop.getDropDataList(list), DropLayout.FixedRow);
    } else if (action !== ReforgeSpirit.ResolvePreview) {
      // maybe the answer to the other tab, which the player has left meanwhile
      this.celebrate(list);
    }
  }
}
