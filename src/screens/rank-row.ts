import { ItemRenderer, skinned } from "#engine";
import type { RankPlayer } from "#protocol";

/** States of a place on a board. */
export const FIRST_THREE = ["first", "second", "third"];

export interface Ranked {
  player: RankPlayer;
  isOwn: boolean;
  /** What the board ranks by. */
  value?: string;
  /** Stands below the name in place of the guild. */
  below?: string;
}

/** Somebody on the board of an event. */
export class RankRow extends skinned(ItemRenderer<Ranked>, "rank_row") {
  override dataChanged(): void {
    const { player, isOwn, value = "", below } = this.data;
    this.state = FIRST_THREE[player.rank - 1] ?? (isOwn ? "own" : "normal");
    this.rankPlace.text = String(player.rank);
    this.rankName.text = player.name;
    this.rankGuild.text = below ?? player.guildname ?? "";
    this.rankName.top = this.rankGuild.text ? 22 : 42;
    this.rankOwn.visible = isOwn;
    this.rankHead.SetHeadData(player.head, player.level, player.headframe);
    this.rankValue.text = value;
  }
}
