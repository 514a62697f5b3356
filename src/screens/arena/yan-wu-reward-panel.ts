/*
 * Lists the arena's prize brackets and marks the one that holds the player's rank. The panel
 * copies the config rows with that mark added, and each list row then picks its state, its rank
 * text and its prizes from the copy.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Game, text } from "#runtime";
import { bracketDrops, showPrizes, TopDialog } from "#uikit";

type Bracket = TableRow<"arena_reward_data"> & { isOwn: boolean };

/** What each rank of the arena brings every day. */
@registered("game.ui.practise.YanWuRewardPanel")
export class YanWuRewardPanel extends skinned(TopDialog, "ui_arena_reward") {
  /** The player's rank. */
  declare data: number | null;

  override OnLoad(): void {
    super.OnLoad();
    // Without data the rank is 0, which marks a bracket only if its `rankMin` reaches down to 0.
    const rank = this.data ?? 0;
    this.groupContent0.renderer = BracketRow;
    // Both ends belong to the bracket: rank 4 and rank 10 are each inside 4~10. The spread keeps
    // the mark out of the shared table rows.
    this.groupContent0.items = Game.ConfigData.getTableArray(CfgHead.arena_reward_data).map(
      (row): Bracket => ({ ...row, isOwn: row.rankMin <= rank && rank <= row.rankMax }),
    );
    this.onTap(this.btnClose0, this.Release);
  }
}

class BracketRow extends skinned(ItemRenderer<Bracket>, "ui_arena_reward_list") {
  override dataChanged(): void {
    const { rankMin, rankMax, isOwn } = this.data;
    this.state = isOwn ? "own" : "normal";
    this.rank.text =
      rankMin === rankMax ? text("monopoly.rank_2", rankMin) : `${rankMin}~${rankMax}${text("rank.ming")}`;
    showPrizes(
      [
        [this.icon1, this.number1],
        [this.icon2, this.number2],
        [this.icon3, this.number3],
      ],
      bracketDrops(this.data),
    );
  }
}
