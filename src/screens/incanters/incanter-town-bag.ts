/*
 * Shows the player's incanters in sorted order and redraws them whenever a filter is chosen. The
 * filter goes straight into draw and is not kept, so each load starts with NO_FILTER.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Incanter } from "#rules";
import { text } from "#runtime";
import { TabPage } from "#uikit";
import { askFilter, filterIncanters, type IncanterFilter, NO_FILTER } from "./incanter-choose-main";
import { IncanterItem, incanterCells } from "./incanter-item";

/**
 * Shown as the second number beside the count. It does not shorten the list.
 */
const CAPACITY = 2000;

/** All incanters that the player has. */
@registered("game.ui.incanter.IncanterTownBag")
export class IncanterTownBag extends skinned(TabPage, "ui_incanter_town_bag") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, IncanterItem);
    this.onTap(this.chooseBtn, () => askFilter(this, this.draw));
    this.draw(NO_FILTER);
  }

  private draw(filter: IncanterFilter): void {
    const incanters = filterIncanters(Incanter.getSortIncanterArray(), filter);
    this.scroller.scrollV = 0;
    this.list.items = incanterCells(incanters, true);
    this.haveNumber.text = text("incanter.haveNumber", incanters.length, CAPACITY);
    this.none.visible = !incanters.length;
  }
}
