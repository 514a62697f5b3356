import { type Label, registered, withPieces } from "#engine";
import { skinned } from "#framework";
import { type DseRankList, MsgHead, type RankPlayer } from "#protocol";
import { Board } from "#protocol/requests/rankings";
import { User } from "#rules";
import { send, text } from "#runtime";
import { openCard } from "#uikit";
import { BoardPage } from "./board-page";
import { type Ranked, RankTowerItem } from "./rank-tower-item";

/** A board that ranks by one number. */
abstract class PlainBoard extends withPieces(BoardPage, "rank_board") {
  protected abstract readonly board: Board;
  protected abstract readonly valueLabel: Label;

  /** What the board ranks by; without an entry, of the player who isn't on it. */
  protected abstract override valueOf(entry?: RankPlayer): number | string;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, RankTowerItem, { userhead: ({ uid }) => openCard(uid) });
    this.list.items = [];
    this.listen(MsgHead.DseRankList, this.answered);
    send(MsgHead.DceRankList, { type: this.board });
  }

  private answered({ type, ranklist }: DseRankList): void {
    const { board } = this;
    if (type !== board) return;
    const { ranklist: all = [], selfrank = 0 } = ranklist ?? {};
    const own = all[selfrank - 1];
    this.list.items = all.map((entry): Ranked => ({ ...entry, board, isOwn: entry.rank === selfrank }));
    this.scroller.scrollV = 0;
    this.myRank.text = own ? String(own.rank) : text("rank.noNameOnList");
    this.valueLabel.text = String(this.valueOf(own));
    this.showHeroes(
      all.slice(0, 3).map((hero) => ({ ...hero, model: hero.bestskin, value: String(this.valueOf(hero)) })),
    );
  }
}

@registered("game.ui.rank.RankTowerPanel")
export class RankTowerPanel extends skinned(PlainBoard, "ui_rank_tower") {
  protected readonly board = Board.Tower;
  protected override get valueLabel() {
    return this.doneLevel;
  }
  protected valueOf(entry?: RankPlayer) {
    return entry?.param ?? text("rank.noScore");
  }
}

@registered("game.ui.rank.RankPowerPanel")
export class RankPowerPanel extends skinned(PlainBoard, "ui_rank_power") {
  protected readonly board = Board.Power;
  protected override get valueLabel() {
    return this.powerNumber;
  }
  protected valueOf(entry?: RankPlayer) {
    return entry?.param ?? User.User().info.power;
  }
}

@registered("game.ui.rank.RankLevelPanel")
export class RankLevelPanel extends skinned(PlainBoard, "ui_rank_level") {
  protected readonly board = Board.Level;
  protected override get valueLabel() {
    return this.levelNumberTxt;
  }
  protected valueOf(entry?: RankPlayer) {
    return entry?.level ?? text("rank.noScore");
  }
}
