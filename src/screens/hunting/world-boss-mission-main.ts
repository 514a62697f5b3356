/*
 * Shows the daily hunting missions with their progress and rewards, and claims those that are
 * done. Listing and claiming use the same message with another type, and answered takes both
 * answers: it shows what was gained and replaces the rows. The rows are thus drawn from what the
 * server last said.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseGuildBigEarthChallengeOpt, type GrowUpInfo, MsgHead } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { HuntMission } from "#protocol/requests/world-map";
import { Drop } from "#rules";
import { Game, refused, send } from "#runtime";
import { Dialog, fillCells, showGained } from "#uikit";
import { askEachDay } from "../each-day";
import { askIfRefused, TASK_STATES } from "../reward-row";

@registered("game.ui.worldActivities.WorldBossMissionItem")
export class WorldBossMissionItem extends skinned(ItemRenderer<GrowUpInfo>, "ui_guild_world_boss_mission_item") {
  override dataChanged(): void {
    const { taskid, param, state } = this.data;
    // The progress comes from the server, the text, goal and gift from the config. Without a row
    // the title is empty, the goal reads 0 and the reward cells get nothing.
    const row = Game.ConfigData.getValue(CfgHead.guild_world_boss_mission, taskid);
    this.state = TASK_STATES[state];
    this.labelTitle.text = row?.describe_l ?? "";
    this.labelTimes.text = `${param}/${row?.times ?? 0}次`;
    fillCells([this.reward0, this.reward1, this.reward2, this.reward3], row ? Drop.getGiftDropItem(row.giftid) : []);
    this.groupGot.visible = state === TaskState.Claimed;
    this.groupFull.visible = state !== TaskState.Claimed;
    this.btnGet.enabled = state === TaskState.Done;
  }
}

/** What the day asks of a hunter. */
@registered("game.ui.worldActivities.WorldBossMissionMain")
export class WorldBossMissionMain extends skinned(Dialog, "ui_guild_world_boss_mission_main") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.groupContent, WorldBossMissionItem, { btnGet: this.claim });
    // The list starts empty and is filled by the first answer.
    this.groupContent.items = [];
    // Listens before asking, so the answer finds its handler.
    this.listen(MsgHead.DseGuildBigEarthChallengeOpt, this.answered);
    askEachDay(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceGuildBigEarthChallengeOpt, { type: HuntMission.List });
  }

  private claim({ taskid, state }: GrowUpInfo): void {
    // The button is disabled in other states as well. This check keeps the claim itself to
    // missions that are done.
    if (state !== TaskState.Done) return;
    send(
      MsgHead.DceGuildBigEarthChallengeOpt,
      { type: HuntMission.Claim, param: taskid },
      askIfRefused(this, this.ask),
    );
  }

  private answered({ res, reward, tasklist }: DseGuildBigEarthChallengeOpt): void {
    // A refused answer leaves the old rows in place.
    if (refused(res, MsgHead.DseGuildBigEarthChallengeOpt)) return;
    showGained(reward);
    this.groupContent.items = tasklist;
  }
}
