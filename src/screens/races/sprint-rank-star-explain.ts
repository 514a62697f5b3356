/*
 * Lists the leading rows of the star table in a dialog, one line per star count with three values
 * taken from that row.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type TableRow } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog } from "#uikit";

const SHOWN = 7;

/** What a star is worth in the race for stars. */
@registered("game.ui.activity.SprintRankStarExplain")
export class SprintRankStarExplain extends skinned(Dialog, "ui_start_rank_starexplain") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.scores, StarScore);
    this.scores.items = Game.ConfigData.getTableArray(CfgHead.start_rank_star_base).slice(0, SHOWN);
  }
}

class StarScore extends skinned(ItemRenderer<TableRow<"start_rank_star_base">>, "star_score") {
  override dataChanged(): void {
    // The first two entries of the array are passed over; the third to fifth fill the labels.
    const [, , sr, ssr, limited] = this.data.StarScore;
    // itemIndex counts from zero, so the first row reads 1.
    this.stars.text = `${this.itemIndex + 1}${text("common.star")}`;
    this.SR.text = String(sr);
    this.SSR.text = String(ssr);
    this.limitSSR.text = String(limited);
  }
}
