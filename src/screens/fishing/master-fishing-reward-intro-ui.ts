/*
 * Explains the event's rewards in two independent sets of tabs: one picks a bait and lists its
 * drop pool, the other switches the skin between fishing, points and ranks. The goal rows are
 * built from the config tables whenever their tab is chosen.
 */
import { registered, skinned } from "#engine";
import { CfgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { ActivityRegistry, Drop } from "#rules";
import { Game, text } from "#runtime";
import { Dialog, DropItemIcon } from "#uikit";
import { type Goal, GoalRow } from "../goal-row";

const STATES = ["fishing", "points", "ranks"] as const;

/** What bites on which bait, and what points and places bring. */
@registered("game.ui.activity.MasterFishingRewardIntroUI")
export class MasterFishingRewardIntroUI extends skinned(Dialog, "ui_master_fishing_reward") {
  override OnLoad(): void {
    super.OnLoad();
    this.slidingGroup.renderer = DropItemIcon;
    this.scoGroup1.renderer = GoalRow;
    this.tabButtons([this.tab_4, this.tab_5, this.tab_6], this.showPool);
    this.tabButtons([this.tab_1, this.tab_2, this.tab_3], this.showTab);
  }

  private showTab(tab: number): void {
    this.state = STATES[tab];
    this.goals.scrollV = 0;
    // Tab 0 has no goals and leaves the rows as they were; the skin's state decides what is seen.
    if (tab) this.scoGroup1.items = tab === 1 ? pointGoals() : rankGoals();
  }

  private showPool(bait: number): void {
    // The bait tabs count from 0, the pools lie at 1 to 3: the first bait reads param[1]. Without
    // a pool the list is empty.
    const pool = ActivityRegistry.getActivityData(1, EventGroup.Fishing).param?.[bait + 1];
    this.pool.scrollV = 0;
    this.slidingGroup.items = pool ? Drop.getDropDataByDropId(Number(pool)) : [];
  }
}

const pointGoals = () =>
  Game.ConfigData.getTableArray(CfgHead.hokkaido_fishing_score_reward).map(
    ({ score, gift }): Goal => ({ label: score + text("world.desc_6"), gift }),
  );

const rankGoals = () =>
  Game.ConfigData.getTableArray(CfgHead.hokkaido_fishing_rank).map(
    ({ scope, rank, rank_1, gift }, i): Goal =>
      scope
        ? { label: text("activity.demonDisruptRankFormat", rank, rank_1), gift }
        : { label: text("activity.demonDisruptRankSingle", rank), place: i + 1, gift },
  );
