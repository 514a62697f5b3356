/*
 * Builds the two item pages of the bag on one base, which lists the owned items of a single
 * `Subfield` and draws them again at each item change. The pages differ in what a tap on the
 * button does: one hands the item to the bag's rules, the other decides by aim and count. The
 * first also gives the tutorial its buttons.
 */
import { type Button, registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { type DropDescriptor, DropType, Prop } from "#rules";
import { BagManager, guideOpened, isGuided, TabPage, toggle } from "#uikit";
import { BagPropItem } from "./bag-prop-item";

/** `Subfield` of an item: the tab that shows it. */
enum Subfield {
  Props = 1,
  Materials = 2,
}

abstract class ItemPart extends skinned(TabPage, "ui_bag_prop_item_part") {
  /**
   * Each page names its own; `draw` keeps just the items that carry this value, and an item
   * without `param` is left out.
   */
  protected abstract readonly subfield: Subfield;

  override OnLoad(): void {
    super.OnLoad();
    toggle(this.noEquipGroup, false);
    this.scroller.scrollV = 0;
    this.listRows(this.list, BagPropItem, { useBtn: this.use });
    this.drawOn(this.draw, MsgHead.DseItemChange);
  }

  private draw(): void {
    const items = Prop.getDropDataArray(DropType.Item).filter(({ param }) => param?.Subfield === this.subfield);
    this.list.items = items;
    toggle(this.noItemGroup, items.length === 0);
  }

  protected abstract use(item: DropDescriptor): void;
}

/** What can be used. */
@registered("game.ui.bagSystem.PropItemPart")
export class PropItemPart extends ItemPart {
  protected readonly subfield = Subfield.Props;

  override OnLoad(): void {
    super.OnLoad();
    // The list can't be scrolled while the tutorial runs, so the button it points at stays in
    // place.
    this.scroller.vertical = isGuided(this) ? "off" : "auto";
    guideOpened(this);
  }

  /** What the tutorial points at. */
  get newPlayerGetChild(): Button | undefined {
    return (this.list.rowAt(0) as BagPropItem | undefined)?.useBtn;
  }

  /** The box of the first evening; the tutorial's word for "none" when it has been opened. */
  get firstBox(): Button | "stop" | undefined {
    const rows = this.list.rows as BagPropItem[];
    // No rows gives undefined, which differs from "stop": that one needs rows with no such box
    // among them.
    if (!rows.length) return undefined;
    return rows.find(({ data }) => data.id === ItemId.FirstBox)?.useBtn ?? "stop";
  }

  protected use({ id }: DropDescriptor): void {
    BagManager.usePropItemManager(id);
  }
}

/** What other features use up. */
@registered("game.ui.bagSystem.MaterialItemPart")
export class MaterialItemPart extends ItemPart {
  protected readonly subfield = Subfield.Materials;

  protected use({ id, count, param }: DropDescriptor): void {
    // An aim goes before any use. Otherwise a stack of 5 asks for the amount, and a single item is
    // used at once.
    if (BagManager.goToAim(param)) return;
    if (count > 1) BagManager.openBatchUse(id);
    else BagManager.DceUseItemSend(id, 1);
  }
}
