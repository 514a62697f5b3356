/*
 * Shows the star ranking of the championship as a podium over a list, with the player's own rank
 * and stars. The page asks once on loading and fills itself when the answer to that question
 * arrives; other answers under the same message head are ignored. The podium's heroes are kept in
 * a field that the taps on the heads read later.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { type ChamptionShipsPlayer, type DseChamptionShipsOpt, MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { openPanel, send, text } from "#runtime";
import { EffectPlayer, openCard, showPlace, TabPage } from "#uikit";

type Star = ChamptionShipsPlayer & { isOwn: boolean };

/** Who has won the most stars in this season. It shows when its answer has come. */
@registered("game.ui.rank.RankJinBiaoSaiPanel")
export class RankJinBiaoSaiPanel extends skinned(TabPage, "ui_rank_championship") {
  private firstThree: readonly ChamptionShipsPlayer[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.visible = false;
    this.listRows(this.list, RankJinBiaoItem, {
      userhead: ({ uid }) => openCard(uid),
      chakan: ({ uid }) => openCard(uid),
    });
    // In order of place: userhead1 is the first, userhead0 the second, userhead2 the third.
    // showPodium uses the same order, and the two must agree or a head would open somebody else's
    // card.
    for (const [place, head] of [this.userhead1, this.userhead0, this.userhead2].entries())
      this.onTap(head, () => {
        // Empty until a podium has been shown; a tap before that does nothing.
        const hero = this.firstThree[place];
        if (hero) openCard(hero.uid);
      });
    this.onTap(this.btnClose0, () => openPanel("game.ui.user.UserChangeHead"));
    new EffectPlayer(this, this.firstNB, "ui_champtionships_halo").playLoop("mormal");
    this.listen(MsgHead.DseChamptionShipsOpt, this.answered);
    send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.Stars });
  }

  private answered({ res, type, starrank }: DseChamptionShipsOpt): void {
    // A refusal is told by RankPanel, which listens to the same message, so here it only leaves
    // the page as it was.
    if (res || type !== ChampionshipOpt.Stars) return;
    this.visible = true;
    const { ranklist = [], selfrank = 0, selfstar = 0 } = starrank ?? {};
    this.list.items = ranklist.map((one): Star => ({ ...one, isOwn: one.rank === selfrank }));
    this.championshipList.scrollV = 0;
    const own = ranklist[selfrank - 1];
    // Two labels take turns: rank holds the number, myrank the text for a player who isn't on the
    // list.
    this.rank.visible = !!own;
    this.myrank.visible = !own;
    this.rank.text = String(own?.rank ?? "");
    this.myrank.text = text("rank.noNameOnList");
    this.stars2.text = String(selfstar);
    // showPodium reads three heroes without checking, so a shorter list leaves the podium and its
    // taps with the former three.
    if (ranklist.length >= 3) this.showPodium(ranklist.slice(0, 3));
  }

  private showPodium(heroes: readonly ChamptionShipsPlayer[]): void {
    this.firstThree = heroes;
    // The numbers in the part names don't follow the places: the first place takes userhead1, but
    // player0 and stars0.
    const stands = [
      [this.userhead1, this.player0, this.stars0, this.server1],
      [this.userhead0, this.player, this.stars, this.server],
      [this.userhead2, this.player1, this.stars1, this.server2],
    ] as const;
    for (const [place, [head, name, stars, server]] of stands.entries()) {
      const hero = heroes[place];
      head.SetHeadData(hero.head, hero.level, hero.headframe);
      name.text = hero.name;
      stars.text = String(hero.star);
      server.text = hero.region + text("rank.rign");
    }
  }
}

@registered("game.ui.rank.RankJinBiaoItem")
export class RankJinBiaoItem extends skinned(ItemRenderer<Star>, "ui_rank_championship_item") {
  override dataChanged(): void {
    const { rank, name, region, star, power, head, level, headframe, isOwn } = this.data;
    showPlace(this, rank);
    this.me.visible = isOwn;
    // Shades every other row: ranks 1 and 3 have the background, rank 2 doesn't.
    this.bgcolor.visible = rank % 2 === 1;
    this.userhead.SetHeadData(head, level, headframe);
    this.plname.text = name;
    this.server.text = region + text("jinbiaosai.sever");
    this.stars.text = String(star);
    this.Combat_effectiveness.text = String(power);
  }
}
