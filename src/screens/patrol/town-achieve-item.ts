import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import type { TableRow } from "#protocol";
import { Drop } from "#rules";
import { text } from "#runtime";
import { fillCells, type ItemGrid } from "#uikit";

export interface Achievement {
  row: TableRow<"patrol_achievement">;
  state: "go" | "claim" | "claimed";
  count: number;
}

/** The counter of the fastest field, in milliseconds. */
const FASTEST = 3;
/** Shown before the first field. */
const WHOLE_TIME = 15;

/** A goal of the patrol, the next one of its chain. */
@registered("game.ui.town.TownAchieveItem")
export class TownAchieveItem extends skinned(ItemRenderer<Achievement>, "ui_town_achievement_item") {
  override dataChanged(): void {
    const { row, state, count } = this.data;
    this.state = state;
    this.taskTxt.text = row.Taskremark_l;
    const time = count ? count / 1000 : WHOLE_TIME;
    this.param.text = row.Tasktype === FASTEST ? `${text("town.fastTime")}${time}秒` : `${count}/${row.Taskpara}`;
    showGift([this.gift_0, this.gift_1, this.gift_2], row.AchieveGift);
  }
}

/** Shows what a gift holds. */
export function showGift(cells: readonly ItemGrid[], giftId: number): void {
  fillCells(cells, Drop.getGiftDropItem(giftId));
}
