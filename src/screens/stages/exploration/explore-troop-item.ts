/*
 * Fills one row of the list of possible explorers from a spirit: its icon and name, its bonus, and
 * a reward line that stays empty when the spirit has no explore_show_l.
 */
import { ItemRenderer, skinned } from "#engine";
import { Drop, DropType, type SpiritData, Spirits } from "#rules";
import { text } from "#runtime";

/** Somebody who would go exploring, and what comes of it. */
export class ExploreTroopItem extends skinned(ItemRenderer<SpiritData>, "ui_story_stage_explore_item") {
  override dataChanged(): void {
    const { data, config } = this.data;
    const { Name_l, explore_addition, explore_show_l } = config.data;
    this.spiritItem.SetData(Drop.getDropItem(DropType.Spirit, data.tid, 0, false));
    this.spiritNameTxt.runs = Spirits.getSpiritCompoundName(Name_l, data.breakthrough, config.curQuality);
    // Hundredths of a percent: 1250 shows as +12.5%.
    this.itemDescTxt.text = `+${explore_addition / 100}%`;
    this.spiritDescTxt.text = explore_show_l ? text("spirit.exploreReward", explore_show_l) : "";
  }
}
