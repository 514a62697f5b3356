/*
 * Lists the reward table of the beast's board, one row for each table entry, with no request to
 * the server. A row shows either a medal or a text for its places, and beside it the items of its
 * gift.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type TableRow } from "#protocol";
import { Drop } from "#rules";
import { Game, text } from "#runtime";
import { Dialog, fillCells, medalOf } from "#uikit";

const NO_END = 9999;

/**
 * Without scope a row is the single place rank. With it the row runs from rank to rank_1, so 4 and
 * 10 name both ends, while 4 and 9999 name only the 4.
 */
function placeText({ scope, rank, rank_1 }: TableRow<"demon_disrupt_rank">): string {
  if (!scope) return text("activity.demonDisruptRankSingle", rank);
  if (rank_1 === NO_END) return text("activity.demonDisruptRankLast", rank);
  return text("activity.demonDisruptRankFormat", rank, rank_1);
}

class RewardRow extends skinned(ItemRenderer<TableRow<"demon_disrupt_rank">>, "ui_demon_disrupt_reward_item") {
  override dataChanged(): void {
    const { scope, rank, gift } = this.data;
    const isMedal = !scope && rank <= 3;
    this.iconRank.visible = isMedal;
    this.labelRank.visible = !isMedal;
    this.iconRank.source = isMedal ? medalOf(rank) : null;
    this.labelRank.text = placeText(this.data);
    fillCells([this.item0, this.item1, this.item2, this.item3], Drop.getGiftDropItem(gift));
  }
}

/** What each place on the beast's board brings. */
@registered("game.ui.challengeDemon.ChallengeDemonRewards")
export class ChallengeDemonRewards extends skinned(Dialog, "ui_demon_disrupt_reward_main") {
  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.groupContent, RewardRow);
    this.groupContent.items = Game.ConfigData.getTableArray(CfgHead.demon_disrupt_rank);
  }
}
