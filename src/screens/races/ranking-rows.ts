import { ItemRenderer, skinned } from "#engine";
import { Drop } from "#rules";
import { text } from "#runtime";
import { fillCells } from "#uikit";

const FIRST_THREE = ["first", "second", "third"];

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
