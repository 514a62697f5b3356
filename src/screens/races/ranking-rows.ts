/*
 * Turns the rows of a prize table into display rows and draws them. placesOf words each row by
 * itself; allPlacesOf builds on it and rewords the last row as an open end. PlaceRow draws either
 * result.
 */
import { ItemRenderer, skinned } from "#engine";
import { Drop } from "#rules";
import { text } from "#runtime";
import { fillCells } from "#uikit";
import { FIRST_THREE } from "../rank-row";

interface Places {
  rank: number;
  words: string;
  title: string;
  gift: number;
}

/** What the places of a table bring. */
export function placesOf(rows: readonly { rank: number; rank_1: number; scope: number; gift: number }[]): Places[] {
  return rows.map(({ rank, rank_1, scope, gift }) => {
    // Rank 2, rank_1 50 and a scope give "2-50"; with a scope of 0 only rank counts.
    const words = scope ? `${rank}-${rank_1}` : String(rank);
    return { rank, words, title: text("rank.startRankReward", words), gift };
  });
}

/** The same where the last row stands for all that follow. */
export function allPlacesOf(rows: Parameters<typeof placesOf>[0]): Places[] {
  const places = placesOf(rows);
  const last = places.at(-1);
  if (last) {
    // A last row from 51 on becomes "50" with the words for all that follow. The change touches
    // the fresh objects from placesOf, not the table, and an empty table stays empty.
    last.words = `${last.rank - 1}${text("rank.rankyihou")}`;
    last.title = text("rank.startRankReward1", last.words);
  }
  return places;
}

export class PlaceRow extends skinned(ItemRenderer<Places>, "ui_start_rank_item_reward") {
  override dataChanged(): void {
    const { rank, words, title, gift } = this.data;
    // Rank 1 takes the first entry; a rank beyond the list falls back to the normal look.
    this.state = FIRST_THREE[rank - 1] ?? "normal";
    this.rankIdTxt.text = words;
    this.desTxt.text = title;
    fillCells([this.gift0, this.gift1, this.gift2], Drop.getGiftPorp(gift));
  }
}
