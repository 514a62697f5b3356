/*
 * Draws the player's score, place and the ranked players once, from the fishing answer already
 * stored; it sends no request, and without an answer it shows score 0 and an empty list.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog, toggle } from "#uikit";
import { RankRow } from "../rank-row";
import { placeText } from "./event";

@registered("game.ui.activity.MasterFishingScoreRankUI")
export class MasterFishingScoreRankUI extends skinned(Dialog, "ui_master_fishing_rank") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.groupContent, RankRow);
    const { ranklist, score = 0 } = Game.GameData.getValue(MsgHead.DseHokkaidoFishingOpt) ?? {};
    const { selfrank = 0, ranklist: players = [] } = ranklist ?? {};
    this.labelDamage.text = String(score);
    this.labelRank.text = placeText(selfrank);
    // The player's own row is found by its rank, not by an id.
    this.groupContent.items = players.map((player) => ({
      player,
      isOwn: player.rank === selfrank,
      value: text("activity.fishing_3") + player.param,
    }));
    toggle(this.nobody, !players.length);
  }
}
