/*
 * Draws one row in the list of the lucky cat's winners: the name and, in short form, the amount
 * won.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Maths } from "#framework";
import type { LuckCatInfo } from "#protocol";

@registered("game.ui.activity.luckyCat.LuckyCatItem")
export class LuckyCatItem extends skinned(ItemRenderer<LuckCatInfo>, "ui_lucky_cat_item") {
  override dataChanged(): void {
    this.labelName.text = this.data.name;
    this.labelCash.text = Maths.short(this.data.cash);
  }
}
