import { ItemRenderer, registered, skinned } from "#engine";

import { MsgHead, type RankPlayer } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog } from "#uikit";
import { placeText } from "./event";

const MEDALS = ["first", "second", "third"] as const;

interface Angler extends RankPlayer {
  isOwn: boolean;
}

class AnglerRow extends skinned(ItemRenderer<Angler>, "rank_row") {
  override dataChanged(): void {
    const { rank, name, param, head, level, headframe, isOwn } = this.data;
    this.state = MEDALS[rank - 1] ?? (isOwn ? "own" : "normal");
    this.rankPlace.text = String(rank);
    this.rankHead.SetHeadData(head, level, headframe);
    this.rankOwn.visible = isOwn;
    this.rankName.text = name;
    this.rankGuild.text = "";
    this.rankValue.text = text("activity.fishing_3") + param;
  }
}

@registered("game.ui.activity.MasterFishingScoreRankUI")
export class MasterFishingScoreRankUI extends skinned(Dialog, "ui_master_fishing_rank") {
  override OnLoad(): void {
    super.OnLoad();
    this.groupContent.renderer = AnglerRow;
    const { ranklist, score = 0 } = Game.GameData.getValue(MsgHead.DseHokkaidoFishingOpt) ?? {};
    const { selfrank = 0, ranklist: players = [] } = ranklist ?? {};
    this.labelDamage.text = String(score);
    this.labelRank.text = placeText(selfrank);
    this.groupContent.items = players.map((player): Angler => ({ ...player, isOwn: player.rank === selfrank }));
  }
}
