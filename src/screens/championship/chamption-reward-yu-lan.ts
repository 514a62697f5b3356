/*
 * Previews the step rewards straight from the config table, without asking the server. Each tab
 * filters the table by its day, and each row shows one grade with its gift.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Championship, Drop } from "#rules";
import { Game } from "#runtime";
import { Dialog, fillCells } from "#uikit";

/**
 * The index is the tab's number, so the order must match the buttons in OnLoad: tab 1 shows day
 * 10.
 */
const DAYS = [5, 10, 15, 24];

/** What each grade will bring on the days that are rewarded. */
@registered("game.ui.champtionships.ChamptionRewardYuLan")
export class ChamptionRewardYuLan extends skinned(Dialog, "ui_champtionships_report_reward") {
  override OnLoad(): void {
    super.OnLoad();
    this.sliding0.renderer = GradeRow;
    const tabs = [this.ranking_reward, this.ranking_reward0, this.ranking_reward1, this.ranking_reward2];
    this.tabButtons(tabs, (tab) => {
      // Without this a new tab would open at the previous one's scroll position.
      this.scroll.scrollV = 0;
      const all = Game.ConfigData.getTableArray(CfgHead.champtionships_step_reward);
      this.sliding0.items = all.filter(({ day }) => day === DAYS[tab]);
    });
  }
}

class GradeRow extends skinned(
  ItemRenderer<TableRow<"champtionships_step_reward">>,
  "ui_champtionships_report_reward_item",
) {
  override dataChanged(): void {
    this.level.text = Championship.gradeRow(this.data.grade)?.level_name_l ?? "";
    fillCells([this.item0, this.item1, this.item2], Drop.getGiftDropItem(this.data.gradereward));
  }
}
