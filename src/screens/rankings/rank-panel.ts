/*
 * Holds a row of tabs built from the table rank_title and, below them, the page of the chosen
 * board. Choosing a tab redraws the tabs and puts a newly made page in place, and that page sends
 * its own request when it loads.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseChamptionShipsOpt, MsgHead, type TableRow } from "#protocol";
import { Board } from "#protocol/requests/rankings";
import { floatError, Game } from "#runtime";
import { CommonTop, FullPanel, type TabPage, TopCommonId } from "#uikit";
import { RankLevelPanel, RankPowerPanel, RankTowerPanel } from "./plain-boards";
import { RankJinBiaoSaiPanel } from "./rank-jin-biao-sai-panel";
import { RankYanWuPanel } from "./rank-yan-wu-panel";

const boards: Record<number, (new () => TabPage) | undefined> = {
  [Board.Arena]: RankYanWuPanel,
  [Board.Tower]: RankTowerPanel,
  [Board.Power]: RankPowerPanel,
  [Board.Level]: RankLevelPanel,
  [Board.Championship]: RankJinBiaoSaiPanel,
};

/** All rankings, one tab each. A tap on a tab asks for its board anew. */
@registered("game.ui.rank.RankPanel")
export class RankPanel extends skinned(FullPanel, "ui_rank") {
  /**
   * 0 stands for no wish; OnLoad then opens the arena.
   */
  declare wantedTab: Board | 0;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.RANK);
    this.listRows(this.slidingGroup, BoardTab, {}, ({ id }) => this.select(id));
    // The championship page passes over refusals silently, so they are told here.
    this.listen(MsgHead.DseChamptionShipsOpt, ({ res }: DseChamptionShipsOpt) => {
      if (res) floatError(res);
    });
    this.select(this.wantedTab || Board.Arena);
  }

  private select(board: number): void {
    this.slidingGroup.items = Game.ConfigData.getTableArray(CfgHead.rank_title).map((row) => ({
      ...row,
      isChosen: row.id === board,
    }));
    const Page = boards[board];
    // The page is made anew even for the tab already chosen, which is what asks again. A table row
    // without an entry in boards only moves the mark.
    if (Page) this.showPage(new Page(), this.groupContent);
  }
}

class BoardTab extends skinned(ItemRenderer<TableRow<"rank_title"> & { isChosen: boolean }>, "ui_rank_item") {
  override dataChanged(): void {
    // Disabling marks the chosen tab; a tap on its row still selects it.
    this.arena.enabled = !this.data.isChosen;
    this.rankName.source = `assets/ui/rank/${this.data.resources}.png`;
  }
}
