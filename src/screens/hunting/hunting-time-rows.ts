/*
 * Draws the three kinds of rows in the hunting lists: rewards for places, guilds in the ranking,
 * and tasks. The list sets data, and dataChanged then fills in the whole row, so a row can be used
 * again for other data. Place rows take a table row as it is, while the other two take pairs that
 * the panel puts together.
 */
import { ItemRenderer, skinned } from "#engine";
import type { GrowUpInfo, RankPlayer, TableRow } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { Drop } from "#rules";
import { text } from "#runtime";
import { fillCells, showPlace } from "#uikit";
import { TASK_STATES } from "../reward-row";

/** What a span of places brings. */
export class PlaceRow extends skinned(
  ItemRenderer<TableRow<"hunting_time_rank_reward">>,
  "ui_hunting_time_rank_reward_item",
) {
  override dataChanged(): void {
    const { id, rank, rank_1, gift } = this.data;
    // A span from 4 to 10 reads "4-10", while one that begins and ends at 3 reads just "3".
    const places = rank === rank_1 ? String(rank) : `${rank}-${rank_1}`;
    showPlace(this, id, places);
    this.labelTitle.text = text("activity.huntingTimeRewardTitle", places);
    fillCells([this.reward0, this.reward1, this.reward2, this.reward3], Drop.getGiftDropItem(gift));
  }
}

export interface RankedGuild {
  guild: RankPlayer;
  /**
   * Worked out by the panel, as the guild's record doesn't say whose it is.
   */
  isOwn: boolean;
}

export class GuildRow extends skinned(ItemRenderer<RankedGuild>, "ui_hunting_time_rank_item") {
  override dataChanged(): void {
    const { guild, isOwn } = this.data;
    showPlace(this, guild.rank);
    this.me.visible = isOwn;
    this.labelName.text = guild.guildname;
    this.labelScore.text = text("activity.huntingTimeScore", guild.param);
  }
}

export interface HuntingTask {
  /**
   * The player's progress; the panel changes param and state in place and then draws again.
   */
  record: GrowUpInfo;
  row: TableRow<"hunting_time_task">;
}

export class TaskRow extends skinned(ItemRenderer<HuntingTask>, "ui_hunting_time_achievement_item") {
  override dataChanged(): void {
    const { record, row } = this.data;
    this.state = TASK_STATES[record.state];
    this.labelTitle.text = row.Taskname_l;
    this.labelProgress.text = `${record.param}/${row.Count}`;
    fillCells([this.reward0, this.reward1, this.reward2, this.reward3], Drop.getGiftDropItem(row.Giftid));
    // The place in this array is compared with the number of the state, so the parts have to stand
    // in the order of the TaskState values.
    for (const [state, part] of [this.groupGoto, this.groupGet, this.imgComplete].entries()) {
      part.visible = state === record.state;
    }
    this.labelProgress.visible = record.state !== TaskState.Claimed;
  }
}
