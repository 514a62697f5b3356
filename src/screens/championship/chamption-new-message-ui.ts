/*
 * Shows one kind of news per opening and chains to the next. OnLoad picks the kind from the panel
 * parameters, draws its part of the skin, and lets kindAfter find the next kind that has content.
 * goOn then opens the same dialog again with that kind and the same news, so the chain does not
 * depend on the season's latest answer.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned, UIValueType } from "#framework";
import { CfgHead, type ChamptionShipsInfo, type ChamptionShipsPlayer } from "#protocol";
import { Championship, Drop, User } from "#rules";
import { Game, openPanel, text } from "#runtime";
import { Dialog, showPrizes, toggle } from "#uikit";

/** What happened while the player was away. */
enum News {
  LastGroup = 1,
  Promotions = 2,
  Defences = 3,
}

const PAUSE = 500;

/** The championship's news, one kind after the other. */
@registered("game.ui.champtionships.ChamptionNewMessageUI")
export class ChamptionNewMessageUI extends skinned(Dialog, "ui_champtionships_ascension_main") {
  /** What the kind before belonged to: newer answers hold no news any more. */
  declare data: ChamptionShipsInfo | null;

  override OnLoad(): void {
    super.OnLoad();
    const kind: News = this.GetValue(UIValueType.panelType)?.[0] ?? News.Defences;
    // The first dialog of a chain has no data and reads the season; the following ones use what
    // was handed to them.
    const news = this.data ?? Championship.season.upJinBiaoMsg?.champtionships;
    // Cleared after reading, so that a later opening without data of its own does not show old
    // news.
    this.SetValue(UIValueType.data, null);
    this.onTap(this.receive, this.Release);
    toggle(this.receive1, kind === News.LastGroup);
    toggle(this.record, kind === News.Promotions);
    toggle(this.defensiveGroup, kind !== News.LastGroup && kind !== News.Promotions);
    for (const list of [this.sliding0, this.sliding]) list.renderer = NewsRow;
    if (kind === News.LastGroup) this.drawGroup(news?.lastgroupinfo?.grade ?? 1, news?.lastgroupinfo?.playerlist ?? []);
    else if (kind === News.Promotions) this.sliding.items = news?.gradeuplist ?? [];
    else this.drawDefences(news?.defendinfo?.defendrecords.length ?? 0);
    const next = news && kindAfter(kind, news);
    if (next) this.own(() => setTimeout(() => goOn(next, news), PAUSE));
  }

  private drawGroup(grade: number, list: readonly ChamptionShipsPlayer[]): void {
    const row = Championship.gradeRow(grade);
    // A list without the player gives rank 0, for which the verdict below stays empty.
    const rank = list.find(({ uid }) => uid === User.User().info.uid)?.rank ?? 0;
    const isAhead = rank <= (row?.rankInterval[0] ?? 0);
    this.helicopter0.visible = isAhead;
    this.helicopter.visible = !isAhead;
    // In the last grade there is no row for grade + 1, so even a leading rank gets the plain text.
    const isUp = isAhead && !!Championship.gradeRow(grade + 1);
    this.verdict.text = rank ? text(isUp ? "jinbiaosai.lastRankUp" : "jinbiaosai.lastRank", rank) : "";
    // Ranks 1 to 6 take the first gift, 7 to 15 the second and later ones the third.
    const gift = row?.rankGifts[rank < 7 ? 0 : rank <= 15 ? 1 : 2] ?? 0;
    showPrizes(
      [
        [this.icon1, this.reward0],
        [this.icon2, this.reward1],
        [this.icon3, this.reward2],
      ],
      Drop.getGiftDropItem(gift),
    );
    this.sliding0.items = list;
  }

  private drawDefences(times: number): void {
    this.defensive_number.text = `你成功防守了${times}次`;
    const { attackLoseGift = 0 } = Game.ConfigData.getValue(CfgHead.champtionships_base, 1) ?? {};
    const [first, second] = Drop.getGiftDropItem(attackLoseGift);
    // The gift is given per defence: three defences at 20 make X60. A gift with fewer than two
    // prizes shows X0 for the missing one.
    this.award1.text = `X${times * (first?.count ?? 0)}`;
    this.award2.text = `X${times * (second?.count ?? 0)}`;
  }
}

/**
 * Kinds without entries are skipped: after the last group, an empty gradeuplist leads straight to
 * the defences. Undefined ends the chain, as it does after the defences.
 */
function kindAfter(kind: News, { gradeuplist, defendinfo }: ChamptionShipsInfo): News | undefined {
  if (kind === News.LastGroup && gradeuplist.length) return News.Promotions;
  const isBeforeDefences = kind === News.LastGroup || kind === News.Promotions;
  return isBeforeDefences && defendinfo?.defendrecords.length ? News.Defences : undefined;
}

/** Not in the middle of a fight that has closed everything. */
function goOn(kind: News, news: ChamptionShipsInfo): void {
  // The main panel being on stage is the sign that the player is still in the championship;
  // otherwise the rest of the news is dropped.
  if (!Game.Module.GetModule("game.ui.champtionships.ChamptionshipsJinBiaoMainUI").onStage) return;
  openPanel("game.ui.champtionships.ChamptionNewMessageUI", { panelType: [kind], data: news });
}

class NewsRow extends skinned(
  ItemRenderer<Pick<ChamptionShipsPlayer, "uid" | "name" | "region" | "medal"> & { rank?: number }>,
  "ui_champtionships_ascension_item",
) {
  override dataChanged(): void {
    const { uid, rank, name, region, medal } = this.data;
    this.state = uid === User.User().info.uid ? "own" : "normal";
    this.rank.text = String(rank ?? "");
    this.pl_name.text = name;
    this.server.text = region + text("jinbiaosai.sever");
    this.flag.text = String(medal);
  }
}
