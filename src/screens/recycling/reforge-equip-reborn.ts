/*
 * Holds one piece of equipment and shows it with what its rebirth would return. A choice comes in
 * through `put`, which draws the page for it; `confirm` asks about the price and sends the
 * request. A server answer that isn't refused starts the ritual, which calls `put(undefined)` and
 * so empties the page again.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseReforgeEquip, MsgHead } from "#protocol";
import { REBIRTH_PRICE, ReforgeEquip } from "#protocol/requests/recycling";
import { Drop, DropType, type EquipData } from "#rules";
import { refused, send } from "#runtime";
import { DropLayout, EquipIcon, TabPage } from "#uikit";
import { equipReturns } from "./equip-returns";
import { chooseEquipment } from "./reforge-selection";
import { askRebirth, prepareRitual } from "./ritual";

/** One piece is as it was when it was made, and everything that has gone into it comes back. */
@registered("game.ui.reforge.ReforgeEquipReborn")
export class ReforgeEquipReborn extends skinned(TabPage, "ui_reforge_equip_reborn") {
  private piece: EquipData | undefined;
  private celebrate!: ReturnType<typeof prepareRitual>;

  override OnLoad(): void {
    super.OnLoad();
    this.celebrate = prepareRitual(this, () => this.put(undefined));
    this.costNumber.text = String(REBIRTH_PRICE);
    this.equipItem.closeBtn.visible = false;
    this.listen(MsgHead.DseReforgeEquip, this.answered);
    // Confirming the selection with nothing chosen hands over an empty list, so `piece` is
    // undefined here and the slot empties.
    this.onTap(this.equipItem, () => chooseEquipment(undefined, ([piece]) => this.put(piece)));
    this.onTap(this.confirmBtn, this.confirm);
    this.put(undefined);
  }

  private put(piece: EquipData | undefined): void {
    this.piece = piece;
    const { icon, addImg } = this.equipItem;
    icon.visible = !!piece;
    addImg.visible = !piece;
    this.state = piece ? "filled" : "empty";
    if (!piece) return;
    EquipIcon.refreshData(icon.thisComponent, piece);
    const itself = Drop.getDropItem(DropType.Equipment, piece.data.tid);
    this.dropItemList.refreshData([itself, ...equipReturns([piece], ReforgeEquip.Rebirth)], DropLayout.FixedRow);
  }

  /**
   * The slot can change while the question is open, since a new login empties it. So the `oid` is
   * taken before the wait and compared after it, and nothing is sent if the two differ.
   */
  private async confirm(): Promise<void> {
    const oid = this.piece?.data.oid;
    if (!oid || !(await askRebirth()) || this.piece?.data.oid !== oid) return;
    send(MsgHead.DceReforgeEquip, { action: ReforgeEquip.Rebirth, tid: [oid] });
  }

  private answered({ action, code, list }: DseReforgeEquip): void {
    if (!refused(code, MsgHead.DseReforgeEquip, action)) this.celebrate(list);
  }
}
