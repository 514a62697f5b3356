/*
 * Lets the player mark free incanters and passes the oids of the marked ones to a review panel,
 * which is opened by name. The marks live in the list's cells, and the counter and the cut both
 * read them from there. Nothing is sent to the server from here. A new list of incanters from the
 * server redraws the page with the current filter.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Incanter } from "#rules";
import { floatText, openPanel, text } from "#runtime";
import { TabPage } from "#uikit";
import { askFilter, filterIncanters, type IncanterFilter, NO_FILTER } from "./incanter-choose-main";
import { type IncanterCell, IncanterItem, incanterCells } from "./incanter-item";

/** Marks free incanters that are to be cut into ink and dust. */
@registered("game.ui.incanter.IncanterTownCut")
export class IncanterTownCut extends skinned(TabPage, "ui_incanter_town_cut") {
  private filter = NO_FILTER;
  /**
   * What the last press of btnAll did: true means that it marked everything, so the next press
   * clears.
   */
  private isAll = false;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, IncanterItem, {}, (cell) => this.mark([cell], !cell.selected));
    this.onTap(this.chooseBtn, () => askFilter(this, this.draw));
    this.onTap(this.btnAll, () => {
      this.isAll = !this.isAll;
      this.mark(this.cells, this.isAll);
    });
    this.onTap(this.btnCut, this.cut);
    this.listen(MsgHead.DseAllIncanterInfo, () => this.draw(this.filter));
    this.draw(NO_FILTER);
  }

  private get cells(): readonly IncanterCell[] {
    return this.list.items.items as IncanterCell[];
  }

  private get marked(): IncanterCell[] {
    return this.cells.filter(({ selected }) => selected);
  }

  private draw(filter: IncanterFilter): void {
    this.filter = filter;
    // The list is filled anew below, so the next press of btnAll has to mark, not clear.
    this.isAll = false;
    const free = filterIncanters(Incanter.getFreeSortIncanterArray(), filter);
    this.scroller.scrollV = 0;
    this.list.items = incanterCells(free, false);
    this.none.visible = !free.length;
    this.count();
  }

  /**
   * Changing a cell alone does not show, so the list is told of each one. The counter follows
   * once, after the loop.
   */
  private mark(cells: readonly IncanterCell[], selected: boolean): void {
    for (const cell of cells) {
      cell.selected = selected;
      this.list.items.itemUpdated(cell);
    }
    this.count();
  }

  private count(): void {
    this.haveNumber.text = text("incanter.selectionNumber", this.marked.length, this.cells.length);
  }

  private cut(): void {
    const data = this.marked.map(({ itemData }) => itemData.data.oid);
    if (data.length) openPanel("game.ui.incanter.IncanterCutReview", { data });
    else floatText(text("incanter.selectIncanter"));
  }
}
