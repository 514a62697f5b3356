/*
 * Lists the player's incanters and hands the marked one to a callback. The opener sets the
 * callback with setCall and may narrow the offer through typeArray and removeOid. Each draw reads
 * these fields afresh together with the filter and the check box, so a change to them shows only
 * after the next draw.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Incanter, type IncanterData } from "#rules";
import { Dialog, showLevelGuide } from "#uikit";
import { askFilter, filterIncanters, type IncanterFilter, NO_FILTER } from "./incanter-choose-main";
import { type IncanterCell, IncanterItem, incanterCells } from "./incanter-item";

/** Chooses an incanter. Whoever opens it says which types may be chosen, and closes it. */
@registered("game.ui.incanter.IncanterSelection")
export class IncanterSelection extends skinned(Dialog, "ui_incanter_change") {
  typeArray = Incanter.getTypeAllArray();
  /** One that isn't offered. */
  removeOid: string | null = null;
  private filter = NO_FILTER;
  private chosen?: (incanters: IncanterData[]) => void;

  /**
   * Binding the owner here lets the opener pass a plain method that uses its own fields.
   */
  setCall(owner: unknown, chosen: (incanters: IncanterData[]) => void): void {
    this.chosen = chosen.bind(owner);
  }

  /** What the level-up guide points at. */
  get levelGuildGetChild(): IncanterItem | null {
    return (this.list.rows[0] as IncanterItem | undefined) ?? null;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.filter = NO_FILTER;
    this.checkRight.selected = true;
    this.listRows(this.list, IncanterItem, {}, this.choose);
    this.onTap(this.checkRight, this.draw);
    this.onTap(this.chooseBtn, () => askFilter(this, this.narrow));
    this.onTap(this.confirmBtn, this.confirm);
    this.draw();
    showLevelGuide(this);
  }

  private get cells(): readonly IncanterCell[] {
    return this.list.items.items as IncanterCell[];
  }

  private narrow(filter: IncanterFilter): void {
    this.filter = filter;
    this.draw();
  }

  private draw(): void {
    const offered = filterIncanters(Incanter.getSortIncanterArray(), this.filter).filter(({ data }) => {
      const type = Incanter.getIncanterConfig(data.tid).config?.incanterType;
      // A pos of 0 counts as free. With the check box off, incanters that are worn somewhere are
      // offered too.
      const isFree = data.pos === 0 || !this.checkRight.selected;
      return isFree && data.oid !== this.removeOid && type !== undefined && this.typeArray.includes(type);
    });
    this.scroller.scrollV = 0;
    this.list.items = incanterCells(offered, false);
    this.noIncanter.visible = !offered.length;
  }

  private choose(chosen: IncanterCell): void {
    // At most one cell stays selected, and only cells whose mark changes are redrawn: going from
    // the second to the fifth updates two.
    for (const cell of this.cells) {
      if (cell.selected === (cell === chosen)) continue;
      cell.selected = cell === chosen;
      this.list.items.itemUpdated(cell);
    }
    showLevelGuide(this);
  }

  private confirm(): void {
    // The callback gets an array even for a single choice, and an empty one when nothing is
    // marked.
    this.chosen?.(this.cells.filter(({ selected }) => selected).map(({ itemData }) => itemData));
    showLevelGuide("game.ui.incanter.SpiritsIncanterPart");
  }

  override OnRelease(): void {
    // What one opener has set must not narrow the list for the next. The filter is reset in OnLoad
    // instead.
    this.typeArray = Incanter.getTypeAllArray();
    this.removeOid = null;
    super.OnRelease();
  }
}
