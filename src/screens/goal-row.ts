import { ItemRenderer, skinned } from "#engine";
import { Drop } from "#rules";
import { fillCells, showPlace } from "#uikit";

export interface Goal {
  label: string;
  /** The first three have a medal in place of their label. */
  place?: number;
  gift: number;
}

/** What a place, or so many points, bring. */
export class GoalRow extends skinned(ItemRenderer<Goal>, "goal_row") {
  override dataChanged(): void {
    const { label, place = 0, gift } = this.data;
    showPlace(this, place, label);
    fillCells([this.gift0, this.gift1, this.gift2, this.gift3], Drop.getGiftDropItem(gift));
  }
}
