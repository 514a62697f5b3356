import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { type DseRankList, MsgHead, type RankPlayer } from "#protocol";
import { MOLE_RANKING } from "#protocol/requests/patrol";
import { User } from "#rules";
import { openPanel, send, text } from "#runtime";
import { Dialog } from "#uikit";

const medals = ["first", "second", "third"] as const;

/** A hunter of moles, with the best score. */
@registered("game.ui.town.TownHamsterRankItem")
export class TownHamsterRankItem extends skinned(ItemRenderer<RankPlayer>, "rank_row") {
  override dataChanged(): void {
    const { rank, uid, name, head, level, headframe, guildname, param } = this.data;
    const isOwn = uid === User.User().info.uid;
    this.state = medals[rank - 1] ?? (isOwn ? "own" : "normal");
    this.rankOwn.visible = isOwn;
    this.rankPlace.text = String(rank);
    this.rankHead.SetHeadData(head, level, headframe);
    this.rankName.text = name;
    this.rankGuild.text = guildname || text("rank.noGuild");
    this.rankValue.text = String(param);
  }
}

/** The best scores against the moles. */
@registered("game.ui.town.TownHamsterRank")
export class TownHamsterRank extends skinned(Dialog, "ui_landmice_rank") {
  override OnLoad(): void {
    super.OnLoad();
    this.list.items = [];
    this.listRows(this.list, TownHamsterRankItem, { rankHead: this.showPlayer });
    this.listen(MsgHead.DseRankList, this.draw);
    send(MsgHead.DceRankList, { type: MOLE_RANKING });
  }

  private draw({ type, ranklist }: DseRankList): void {
    if (type !== MOLE_RANKING) return;
    this.list.items = ranklist?.ranklist ?? [];
    this.scroller.scrollV = 0;
  }

  private showPlayer({ uid }: RankPlayer): void {
    if (uid === User.User().info.uid) openPanel("game.ui.user.UserMain");
    else openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid }));
  }
}
