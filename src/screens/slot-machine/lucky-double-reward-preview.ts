/*
 * Fills a dialog of four tabs from config tables. Each tap on a tab goes through showTab, which
 * picks the skin state and hands either drop icons to itemGroup or goal rows to scoGroup. The
 * renderers are set before tabButtons, so that they are in place when the first items arrive.
 */
import { registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { SLOT_TIMES } from "#protocol/requests/games";
import { Drop } from "#rules";
import { Game, text } from "#runtime";
import { Dialog, DropItemIcon } from "#uikit";
import { type Goal, GoalRow } from "../goal-row";

/**
 * Indexed by tab: the first two share one layout and differ only in the goods they list.
 */
const STATES = ["pool", "pool", "ranks", "points"] as const;
const POINTS = 3;

/** What the reels hold, and what places and points bring. */
@registered("game.ui.activity.LuckyDoubleRewardPreview")
export class LuckyDoubleRewardPreview extends skinned(Dialog, "ui_luck_double_preview") {
  override OnLoad(): void {
    super.OnLoad();
    this.timesTxt.text = text("activity.luckyDoubleTimes", SLOT_TIMES.two, SLOT_TIMES.three, SLOT_TIMES.jackpot);
    this.itemGroup.renderer = DropItemIcon;
    this.scoGroup.renderer = GoalRow;
    this.tabButtons([this.tab_0, this.tab_1, this.tab_2, this.tab_3], this.showTab);
  }

  private showTab(tab: number): void {
    this.state = STATES[tab];
    this.goals.scrollV = 0;
    if (this.state === "pool") {
      // The modes count from 1 and the tabs from 0, so tab 0 lists mode 1 and tab 1 lists mode 2.
      this.itemGroup.items = Game.ConfigData.getTableArray(CfgHead.luck_double_client_drop)
        .filter(({ mode }) => mode === tab + 1)
        .map(({ type, item, count }) => Drop.getDropItem(type, item, count));
    } else this.scoGroup.items = tab === POINTS ? pointGoals() : rankGoals();
  }
}

const rankGoals = () =>
  Game.ConfigData.getTableArray(CfgHead.luck_double_rank).map(
    ({ id, giftid }): Goal => ({ label: text("monopoly.rank_2", id), place: id, gift: giftid }),
  );

/**
 * The points table holds rows of other event groups too, hence the filter.
 */
const pointGoals = () =>
  Game.ConfigData.getTableArray(CfgHead.limit_activity_points)
    .filter(({ activitygroup }) => activitygroup === EventGroup.SlotMachine)
    .map(({ points, giftId }): Goal => ({ label: points + text("common.jifen"), gift: giftId }));
