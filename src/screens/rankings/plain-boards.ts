/*
 * Three boards share one base that asks for its list, puts the first three on the stands and shows
 * the player's own place and number. A subclass adds only its board number, its skin and the label
 * that takes the own value. The board number goes out with the request, filters the answers and
 * decides which field is the measure.
 */
import { registered, withPieces } from "#engine";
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
  protected abstract showOwn(value: string): void;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, RankTowerItem, { userhead: ({ uid }) => openCard(uid) });
    this.list.items = [];
    // The hero is looked up at the tap, so after a new answer the stand opens the card of whoever
    // stands there now.
    for (const [place, stand] of this.stands.entries()) this.onTap(stand, () => openCard(this.heroes[place].uid));
    this.listen(MsgHead.DseRankList, this.answered);
    send(MsgHead.DceRankList, { type: this.board });
  }

  private answered({ type, ranklist }: DseRankList): void {
    const { board } = this;
    if (type !== board) return;
    const { ranklist: all = [], selfrank = 0 } = ranklist ?? {};
    // Ranks count from 1, so selfrank 2 picks all[1]. Both 0 and a rank past the end of the list
    // give undefined, and the player then counts as not listed.
    const own = all[selfrank - 1];
    this.list.items = all.map((entry): Ranked => ({ ...entry, board, isOwn: entry.rank === selfrank }));
    this.scroller.scrollV = 0;
    this.myRank.text = own ? String(own.rank) : text("rank.noNameOnList");
    this.showOwn(this.measureOf(own));
    this.showHeroes(all.slice(0, 3).map((hero) => ({ ...hero, model: hero.bestskin, value: this.measureOf(hero) })));
  }

  /** What the board ranks by; without an entry, of the player who isn't on it. */
  private measureOf(entry?: RankPlayer): string {
    if (entry) return String(this.board === Board.Level ? entry.level : entry.param);
    // Power is known from the player's own data even off the list; the other boards have only a
    // text to show.
    return this.board === Board.Power ? String(User.User().info.power) : text("rank.noScore");
  }
}

@registered("game.ui.rank.RankTowerPanel")
export class RankTowerPanel extends skinned(PlainBoard, "ui_rank_tower") {
  protected readonly board = Board.Tower;
  protected showOwn(value: string) {
    this.doneLevel.text = value;
  }
}

@registered("game.ui.rank.RankPowerPanel")
export class RankPowerPanel extends skinned(PlainBoard, "ui_rank_power") {
  protected readonly board = Board.Power;
  protected showOwn(value: string) {
    this.powerNumber.text = value;
  }
}

@registered("game.ui.rank.RankLevelPanel")
export class RankLevelPanel extends skinned(PlainBoard, "ui_rank_level") {
  protected readonly board = Board.Level;
  protected showOwn(value: string) {
    this.levelNumberTxt.text = value;
  }
}
