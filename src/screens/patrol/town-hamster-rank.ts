/*
 * Asks the server for the mole ranking when the panel loads and fills the list from the answer.
 * Each row carries its player, and a tap on the head opens either the user's own page or that
 * player's card.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseRankList, MsgHead } from "#protocol";
import { MOLE_RANKING } from "#protocol/requests/patrol";
import { User } from "#rules";
import { openPanel, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { type Ranked, RankRow } from "../rank-row";

/** A hunter of moles, with the best score. */
@registered("game.ui.town.TownHamsterRankItem")
export class TownHamsterRankItem extends RankRow {}

/** The best scores against the moles. */
@registered("game.ui.town.TownHamsterRank")
export class TownHamsterRank extends skinned(Dialog, "ui_landmice_rank") {
  override OnLoad(): void {
    super.OnLoad();
    // Empties the list, so no rows of an earlier load stand there until the answer comes.
    this.list.items = [];
    this.listRows(this.list, TownHamsterRankItem, { rankHead: this.showPlayer });
    this.listen(MsgHead.DseRankList, this.draw);
    send(MsgHead.DceRankList, { type: MOLE_RANKING });
  }

  private draw({ type, ranklist }: DseRankList): void {
    // The same message can carry another ranking, which must not replace these rows.
    if (type !== MOLE_RANKING) return;
    this.list.items = (ranklist?.ranklist ?? []).map((player) => ({
      player,
      isOwn: player.uid === User.User().info.uid,
      value: String(player.param),
      below: player.guildname || text("rank.noGuild"),
    }));
    this.scroller.scrollV = 0;
  }

  private showPlayer({ player: { uid } }: Ranked): void {
    if (uid === User.User().info.uid) openPanel("game.ui.user.UserMain");
    else openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid }));
  }
}
