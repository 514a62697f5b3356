import { ItemRenderer, skinned } from "#engine";
import type { RankPlayer } from "#protocol";
import { Drop, User } from "#rules";
import { text } from "#runtime";
import { fillCells } from "#uikit";

const FIRST_THREE = ["first", "second", "third"];

interface Ranked {
  player: RankPlayer;
  /** What the list ranks by. */
  measure: string;
}

export class RankingRow extends skinned(ItemRenderer<Ranked>, "rank_row") {
  override dataChanged(): void {
    const { player, measure } = this.data;
    const isOwn = player.uid === User.User().info.uid;
    this.state = FIRST_THREE[player.rank - 1] ?? (isOwn ? "own" : "normal");
    this.rankPlace.text = String(player.rank);
    this.rankName.text = player.name;
    this.rankGuild.text = player.guildname ?? "";
    this.rankOwn.visible = isOwn;
    this.rankHead.SetHeadData(player.head, player.level, player.headframe);
    this.rankValue.text = `${measure} ${player.param}`;
  }
}

interface Places {
  rank: number;
  words: string;
  gift: number;
}

/** What the places of a table bring. The last row stands for all that follow. */
export function placesOf(rows: readonly { rank: number; rank_1: number; scope: number; gift: number }[]): Places[] {
  return rows.map(({ rank, rank_1, scope, gift }, place) => {
    const isLast = scope && place === rows.length - 1;
    const words = isLast ? `${rank - 1}${text("rank.rankyihou")}` : scope ? `${rank}-${rank_1}` : String(rank);
    return { rank, words, gift };
  });
}

export class PlaceRow extends skinned(ItemRenderer<Places>, "ui_start_rank_item_reward") {
  override dataChanged(): void {
    const { rank, words, gift } = this.data;
    this.state = FIRST_THREE[rank - 1] ?? "normal";
    this.rankIdTxt.text = words;
    fillCells([this.gift0, this.gift1, this.gift2], Drop.getGiftPorp(gift));
  }
}
