import { ItemRenderer, skinned } from "#engine";
import type { RankPlayer } from "#protocol";
import { text } from "#runtime";

const PLACES = ["normal", "first", "second", "third"];

export interface Ranked {
  player: RankPlayer;
  /** Where it stands on the board. */
  place: number;
  isOwn: boolean;
}

/** Somebody who has struck a beast, by the damage. */
export class DamageRow extends skinned(ItemRenderer<Ranked>, "rank_row") {
  override dataChanged(): void {
    const { player, place, isOwn } = this.data;
    this.state = PLACES[place] ?? (isOwn ? "own" : "normal");
    this.rankPlace.text = String(place);
    this.rankHead.SetHeadData(player.head, player.level, player.headframe);
    this.rankOwn.visible = isOwn;
    this.rankName.text = player.name;
    this.rankGuild.text = text("activity.demonDisruptTotalDamage", player.param);
    this.rankValue.text = "";
  }
}
