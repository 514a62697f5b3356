/*
 * Turns a list of drops into a sorted gallery of incanters. The drops are reduced to distinct
 * incanter ids, and each id becomes a common record, not one of the player's own.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DropDescriptor, DropType, Incanter } from "#rules";
import { Dialog } from "#uikit";
import { IncanterItem, incanterCells } from "./incanter-item";

/** The incanters among what can be drawn, each once. */
@registered("game.ui.incanter.IncanterPreview")
export class IncanterPreview extends skinned(Dialog, "ui_incanter_getlook") {
  declare data: DropDescriptor[] | null;
  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnClose1, this.Release);
    this.listRows(this.list, IncanterItem);
    const drops = this.data ?? [];
    // Ids 101, 101 and 102 leave two cells, and null data leaves an empty list.
    const ids = new Set(drops.filter(({ type }) => type === DropType.Incanter).map(({ id }) => id));
    const incanters = [...ids].map(Incanter.getCommonIncanterData).sort(Incanter.compareTo);
    this.list.items = incanterCells(incanters, true);
  }
}
