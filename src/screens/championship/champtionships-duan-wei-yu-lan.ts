/*
 * Shows the ladder of grades by matching the config table with the season's pass records by
 * position. OnLoad turns each grade into a Step, and GradeCell draws it as passed, current or
 * still locked.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type ChamptionShipsPassRecord, type TableRow } from "#protocol";
import { Championship } from "#rules";
import { Game } from "#runtime";
import { Dialog } from "#uikit";

const BY_RUN = 1;

interface Step {
  row: TableRow<"champtionships_grade">;
  passed?: ChamptionShipsPassRecord;
  isNow: boolean;
}

/** All grades: how the player passed the first ones, and what is still to come. */
@registered("game.ui.champtionships.ChamptionshipsDuanWeiYuLan")
export class ChamptionshipsDuanWeiYuLan extends skinned(Dialog, "ui_champtionships_level_preview") {
  override OnLoad(): void {
    super.OnLoad();
    this.sliding.renderer = GradeCell;
    const passes = Championship.season.upJinBiaoMsg?.champtionships?.passrecords ?? [];
    this.sliding.items = Game.ConfigData.getTableArray(CfgHead.champtionships_grade).map((row, place): Step => {
      // A record counts only if it stands at the grade's place and also names that grade.
      const passed = passes[place]?.grade === row.id ? passes[place] : undefined;
      // The first place after the records is the current grade: two records make the third one
      // current, none the first.
      return { row, passed, isNow: place === passes.length };
    });
  }
}

class GradeCell extends skinned(ItemRenderer<Step>, "ui_champtionships_level_preview_item") {
  override dataChanged(): void {
    const { row, passed, isNow } = this.data;
    const isKnown = isNow || !!passed;
    this.state = isNow ? "now" : "normal";
    this.level.source = Championship.gradePicture(isKnown ? row.picture_1 : row.picture_3);
    this.level1.source = Championship.gradePicture(row.picture_2);
    this.level1.visible = isKnown;
    this.gradeName.text = row.level_name_l;
    this.current.visible = isNow;
    this.ranksum.visible = !!passed;
    this.helicopter.visible = passed?.passtye === BY_RUN;
    // A pass by run shows the helicopter instead, so the rank is written only for other kinds of
    // pass.
    this.rank.text = passed && passed.passtye !== BY_RUN ? `排名${passed.param}` : "";
  }
}
