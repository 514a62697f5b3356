import { ItemRenderer, registered } from "#engine";
import { State, skinned, UIValueType } from "#framework";
import { CfgHead, type ChamptionShipsPlayer, type DseChamptionShipsOpt } from "#protocol";
import { Championship, Drop, User } from "#rules";
import { Game, openPanel, text } from "#runtime";
import { Dialog, showPrizes } from "#uikit";

/** What happened while the player was away, one kind after the other. */
enum News {
  LastGroup = 1,
  Promotions = 2,
  Defences = 3,
}

const PAUSE = 500;

@registered("game.ui.champtionships.ChamptionNewMessageUI")
export class ChamptionNewMessageUI extends skinned(Dialog, "ui_champtionships_ascension_main") {
  private kind = News.LastGroup;

  override OnLoad(): void {
    super.OnLoad();
    this.kind = this.GetValue(UIValueType.panelType)?.[0] ?? News.Defences;
    this.onTap(this.receive, this.Release);
    this.receive1.visible = this.kind === News.LastGroup;
    this.record.visible = this.kind === News.Promotions;
    this.defensiveGroup.visible = this.kind === News.Defences;
    for (const list of [this.sliding0, this.sliding]) list.renderer = NewsRow;
    const { champtionships } = (State.JinBiaoSai.upJinBiaoMsg as DseChamptionShipsOpt | null) ?? {};
    const { lastgroupinfo, gradeuplist = [], defendinfo } = champtionships ?? {};
    if (this.kind === News.LastGroup) this.drawGroup(lastgroupinfo?.grade ?? 1, lastgroupinfo?.playerlist ?? []);
    else if (this.kind === News.Promotions) this.sliding.items = gradeuplist;
    else this.drawDefences(defendinfo?.defendrecords.length ?? 0);
    this.own(() => setTimeout(() => followUp(this.kind, champtionships), PAUSE));
  }

  private drawGroup(grade: number, list: readonly ChamptionShipsPlayer[]): void {
    const row = Championship.gradeRow(grade);
    const rank = list.find(({ uid }) => uid === User.User().info.uid)?.rank ?? 0;
    const isUp = rank <= (row?.rankInterval[0] ?? 0);
    this.helicopter0.visible = isUp;
    this.helicopter.visible = !isUp;
    this.verdict.text = `昨天第${rank}名${isUp ? "，晋级了！" : ""}`;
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
    this.award1.text = `X${times * (first?.count ?? 0)}`;
    this.award2.text = `X${times * (second?.count ?? 0)}`;
  }
}

function followUp(kind: News, news: DseChamptionShipsOpt["champtionships"] | undefined): void {
  const next =
    kind === News.LastGroup && news?.gradeuplist.length
      ? News.Promotions
      : kind !== News.Defences && news?.defendinfo?.defendrecords.length
        ? News.Defences
        : 0;
  if (next) openPanel("game.ui.champtionships.ChamptionNewMessageUI", { panelType: [next] });
}

class NewsRow extends skinned(
  ItemRenderer<Pick<ChamptionShipsPlayer, "name" | "region" | "medal"> & { rank?: number }>,
  "ui_champtionships_ascension_item",
) {
  override dataChanged(): void {
    const { rank, name, region, medal } = this.data;
    this.rank.text = String(rank ?? "");
    this.pl_name.text = name;
    this.server.text = region + text("jinbiaosai.sever");
    this.flag.text = String(medal);
  }
}
