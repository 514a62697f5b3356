/*
 * Lists the group's fights and asks for a recording when a row's camera is tapped. Opening sends a
 * State request; answers that carry championship data refill the list through draw, and each row
 * builds its line from the record.
 */
import { ItemRenderer, registered } from "#engine";
import { HTMLParser, Strings, skinned } from "#framework";
import { type ChamptionShipsBattleRecord, type DseBattleReview, type DseChamptionShipsOpt, MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { Championship } from "#rules";
import { floatError, send, text } from "#runtime";
import { Dialog, toggle } from "#uikit";

/** The fights of the player's group, the newest first. */
@registered("game.ui.champtionships.ChamptionBattleBaoUI")
export class ChamptionBattleBaoUI extends skinned(Dialog, "ui_champtionships_grand") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.sliding, ReportRow, {
      camera: ({ battleid }) => send(MsgHead.DceBattleReview, { battleid }),
    });
    this.showReports([]);
    // showReports([]) has just turned on the note for an empty list; it stays hidden until an
    // answer proves there are no fights.
    this.none.visible = false;
    this.listen(MsgHead.DseChamptionShipsOpt, this.draw);
    this.listen(MsgHead.DseBattleReview, ({ res }: DseBattleReview) => {
      if (res) floatError(res);
    });
    send(MsgHead.DceChamptionShipsOpt, { type: ChampionshipOpt.State });
  }

  private draw({ champtionships }: DseChamptionShipsOpt): void {
    // toReversed makes a copy, so the received attacklist keeps its order.
    if (champtionships) this.showReports((champtionships.groupinfo?.attacklist ?? []).toReversed());
  }

  private showReports(reports: ChamptionShipsBattleRecord[]): void {
    this.sliding.items = reports;
    toggle(this.none, reports.length === 0);
  }
}

class ReportRow extends skinned(ItemRenderer<ChamptionShipsBattleRecord>, "ui_champtionships_grand_item") {
  override dataChanged(): void {
    const { iswin, region } = this.data;
    // The line is parsed as HTML below, so a name such as "<i>" must be escaped first.
    const name = Strings.escapeText(Championship.nameOf(this.data));
    const line = text(iswin ? "jinbiaosai.dahuoquansheng" : "jinbiaosai.dahuoshibai", region, name);
    this.challenge.runs = HTMLParser.parse(line);
  }
}
