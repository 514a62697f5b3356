import { ItemRenderer, skinned } from "#engine";
import { HTMLParser } from "#framework";

/** What somebody of the troop has found. */
export class ExploreTalkItem extends skinned(ItemRenderer<string>, "ui_story_stage_explore_label") {
  override dataChanged(): void {
    this.talkTxt.runs = HTMLParser.parse(this.data);
  }
}
