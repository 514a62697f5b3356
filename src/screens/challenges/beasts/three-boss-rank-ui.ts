/*
 * Shows the ranking of one beast and, on a second tab, the prizes for its places. The beast's
 * number comes in as wantedTab, which picks the gifts, the request and the own score. Prizes are
 * filled at once from the tables, while the ranking waits for the answer; until then both tab
 * buttons stay hidden.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseHeianThreeBossOpt, MsgHead, type TableRow } from "#protocol";
import { ThreeBossOpt } from "#protocol/requests/challenges";
import { Drop } from "#rules";
import { Game, send, text } from "#runtime";
import { Dialog, fillCells, medalOf, toggle } from "#uikit";
import { RankRow } from "../../rank-row";
import { striker } from "./rank-row";

/** What a row of the prizes gives for one of the beasts. */
export const giftFor = (row: TableRow<"three_boss_rank">, boss: number) =>
  [row.giftone, row.gifttwo][boss - 1] ?? row.giftthree;

interface Prize {
  row: TableRow<"three_boss_rank">;
  /**
   * Index in the prize table from 0, so the place shown is one more.
   */
  place: number;
  isLast: boolean;
  gift: number;
}

class PrizeRow extends skinned(ItemRenderer<Prize>, "ui_three_boss_reward_item") {
  override dataChanged(): void {
    const { row, place, isLast, gift } = this.data;
    // The medal goes by the row's position in the table, not by its rank column; rows without one
    // show their range as text.
    const medal = medalOf(place + 1);
    this.rankIdImg.visible = !!medal;
    this.rankIdTxt.visible = !medal;
    if (medal) {
      this.rankIdImg.source = medal;
      this.desTxt.text = text("activity.rankHuodong", place + 1);
    } else if (isLast) {
      // The last row is open-ended and names only where it starts.
      this.rankIdTxt.text = `${row.rank}${text("activity.mingyihou")}`;
      this.desTxt.text = text("activity.mingyihoujiangli", row.rank);
    } else {
      this.rankIdTxt.text = `${row.rank}~${row.rank_1}`;
      this.desTxt.text = text("activity.huldongjiangli", row.rank, row.rank_1);
    }
    fillCells([this.item0, this.item1, this.item2], Drop.getGiftDropItem(gift));
  }
}

/** Who has hurt one of the three beasts most, and what each place brings. */
@registered("game.ui.sanDaYao.ThreeBossRankUI")
export class ThreeBossRankUI extends skinned(Dialog, "ui_three_boss_rank") {
  private showTab!: (tab: number) => void;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.groupContent, RankRow);
    // those of another beast, until the answer comes
    this.groupContent.items = [];
    this.labelRank.text = this.labelDamage.text = "";
    this.listRows(this.prizes, PrizeRow);
    this.prizes.items = Game.ConfigData.getTableArray(CfgHead.three_boss_rank).map((row, place, { length }) => ({
      row,
      place,
      isLast: place === length - 1,
      gift: giftFor(row, this.wantedTab),
    }));
    // The order of the buttons sets the numbers: tab_2 is tab 0 with the ranking, tab_0 is tab 1
    // with the prizes.
    this.showTab = this.tabButtons([this.tab_2, this.tab_0], (tab) => {
      this.itempanel.visible = tab === 0;
      this.prizePanel.visible = tab === 1;
      // Looks at the items at the moment of the switch, so the list has to be filled before
      // showTab is called.
      toggle(this.noPerson, tab === 0 && !this.groupContent.items.length);
    });
    this.tab_0.visible = this.tab_2.visible = false;
    toggle(this.noPerson, false);
    this.listen(MsgHead.DseHeianThreeBossOpt, this.answered);
    send(MsgHead.DceHeianThreeBossOpt, { optype: ThreeBossOpt.Ranking, param: this.wantedTab });
  }

  private answered({ res, optype, ranklist, score }: DseHeianThreeBossOpt): void {
    // Done before the checks, so that a refused answer also brings the tabs back and the prizes
    // can be reached.
    this.tab_0.visible = this.tab_2.visible = true;
    // Other requests are answered with the same message, and their answers carry no ranking meant
    // for this list.
    if (res || optype !== ThreeBossOpt.Ranking) return;
    const { ranklist: list = [], selfrank = 0 } = ranklist ?? {};
    // An empty board has a text of its own, different from the one for a player who is missing
    // from a filled board.
    this.labelRank.text = list.length
      ? selfrank
        ? String(selfrank)
        : text("rank.noNameOnList")
      : text("activity.weishangbang");
    this.labelDamage.text = list.length ? String(score[this.wantedTab - 1] ?? 0) : text("activity.zanwu");
    // Places are numbered by position in the list, but the own row is found by comparing the told
    // rank with selfrank.
    this.groupContent.items = list.map((player, i) => striker(player, i + 1, player.rank === selfrank));
    this.showTab(0);
  }
}
