/*
 * Takes several pieces of equipment apart in one request. `Slots` holds the pieces and calls
 * `preview` after each change, which works out the returns on the spot, without a message to the
 * server. Confirming goes through `ask` to `resolve`, and an answer that isn't refused starts the
 * ritual, which empties the slots.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseReforgeEquip, MsgHead } from "#protocol";
import { Notice } from "#protocol/requests/common";
import { RESOLVE_LIMIT, ReforgeEquip } from "#protocol/requests/recycling";
import { type DropDescriptor, Equip, type EquipData } from "#rules";
import { floatError, refused, send } from "#runtime";
import { DropLayout, EquipIcon, TabPage } from "#uikit";
import { equipReturns } from "./equip-returns";
import { chooseEquipment } from "./reforge-selection";
import { askFarewell, prepareRitual } from "./ritual";
import { Slots } from "./slots";

/**
 * The lowest quality that needs a farewell: a piece of quality 4 is asked about, one of quality 3
 * goes without a question.
 */
const PRECIOUS = 4;

/** Up to five pieces that nobody wears are taken apart. */
@registered("game.ui.reforge.ReforgeEquipResolve")
export class ReforgeEquipResolve extends skinned(TabPage, "ui_reforge_equip_resolve") {
  private slots!: Slots<EquipData, this["item_0"]>;
  /**
   * Kept from the last preview, so that the farewell names the same gains as the list on the page.
   */
  private returns: DropDescriptor[] = [];
  private celebrate!: ReturnType<typeof prepareRitual>;

  override OnLoad(): void {
    super.OnLoad();
    this.celebrate = prepareRitual(this, () => this.slots.fill([]));
    this.listen(MsgHead.DseReforgeEquip, this.answered);
    this.slots = new Slots(this, [this.item_0, this.item_1, this.item_2, this.item_3, this.item_4], {
      draw: (slot, piece) => {
        slot.icon.visible = !!piece;
        if (piece) EquipIcon.refreshData(slot.icon.thisComponent, piece);
      },
      choose: () => chooseEquipment(this.slots.filled, (pieces) => this.slots.fill(pieces)),
      changed: () => this.preview(),
    });
    this.onTap(this.autoPlusBtn, this.fillUp);
    this.onTap(this.confirmBtn, this.ask);
    // Filling with nothing still draws the slots and runs `preview`, which gives the page its
    // first state.
    this.slots.fill([]);
  }

  private preview(): void {
    const { filled } = this.slots;
    this.state = filled.length ? "filled" : "empty";
    this.returns = equipReturns(filled, ReforgeEquip.Resolve);
    this.dropItemList.refreshData(this.returns, DropLayout.FixedRow);
  }

  /**
   * Replaces what lay in the slots instead of filling the gaps. The sorted list is turned round
   * first, so the pieces come from its end.
   */
  private fillUp(): void {
    const free = Equip.getSortFreeEquipList().reverse();
    if (free.length) this.slots.fill(free.slice(0, RESOLVE_LIMIT));
    else floatError(Notice.NoEquipmentFree);
  }

  /**
   * The question names only the precious pieces, but its gains and the request cover all that lie
   * in the slots.
   */
  private ask(): void {
    const precious = this.slots.filled.filter(({ quality }) => quality >= PRECIOUS);
    if (!precious.length) this.resolve();
    else
      askFarewell(
        precious.map(({ name }) => name),
        this.returns,
        () => this.resolve(),
      );
  }

  private resolve(): void {
    const oids = this.slots.filled.map(({ data }) => data.oid);
    send(MsgHead.DceReforgeEquip, { action: ReforgeEquip.Resolve, tid: oids });
  }

  private answered({ action, code, list }: DseReforgeEquip): void {
    if (!refused(code, MsgHead.DseReforgeEquip, action)) this.celebrate(list);
  }
}
