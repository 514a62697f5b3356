/*
 * Draws one player's row for three boards that share a skin. Each board has its own group of
 * parts, and the board number carried in the row's data decides which of them is visible.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import type { RankPlayer } from "#protocol";
import { Board } from "#protocol/requests/rankings";
import { text } from "#runtime";
import { showPlace } from "#uikit";

export interface Ranked extends RankPlayer {
  board: Board;
  isOwn: boolean;
}

/** A player on the boards of tower, power and level. */
@registered("game.ui.rank.RankTowerItem")
export class RankTowerItem extends skinned(ItemRenderer<Ranked>, "ui_rank_list_common") {
  override dataChanged(): void {
    const { board, isOwn, rank, name, head, level, headframe, guildname, param } = this.data;
    showPlace(this, rank);
    this.me.visible = isOwn;
    this.userhead.SetHeadData(head, level, headframe);
    this.spiritName.text = name;
    // An empty guild name gets the text too, not just a missing one.
    this.groupName.text = guildname || text("rank.noGuild");
    this.tower.visible = board === Board.Tower;
    this.powerGroup.visible = board === Board.Power;
    this.levelGroup.visible = board === Board.Level;
    // Both labels are filled whatever the board is, since only the visible group is seen.
    this.towerLevel.text = this.powerNumberTxt.text = String(param);
    this.levelNumberTxt.text = String(level);
  }
}
