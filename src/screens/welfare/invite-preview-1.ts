/*
 * Lists the rewards for invited friends or for their tasks, whichever wantedTab names. The goals
 * come from the config tables, the counts from the last DseInviteShare, and reward makes a row of
 * both. Nothing is claimed here, so the rows get no handler.
 */
import { registered, skinned } from "#engine";
import { CfgHead, MsgHead } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog } from "#uikit";
import { type Reward, RewardRow } from "../reward-row";

export enum PreviewOf {
  Friends = 0,
  Tasks = 1,
}

/** What comes by mail for friends who followed an invitation, and for how far they get. */
@registered("game.ui.fuLiCenter.InvitePreview1")
export class InvitePreview1 extends skinned(Dialog, "ui_welfare_invite_preview_1") {
  /**
   * Gives the type alone and makes no field, which could overwrite with undefined what the base
   * class has set.
   */
  declare wantedTab: PreviewOf;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.itemGroup, RewardRow);
    this.drawOn(this.draw, MsgHead.DseInviteShare);
  }

  private draw(): void {
    this.itemGroup.items = this.wantedTab === PreviewOf.Tasks ? this.tasks() : this.friends();
  }

  private friends(): Reward[] {
    const { invitenum = 0 } = Game.GameData.getValue(MsgHead.DseInviteShare) ?? {};
    return Game.ConfigData.getTableArray(CfgHead.invite_gift_in).map(({ id, Count, Reward }) =>
      reward(id, text("common.inviteFriendCount", Count), Reward, invitenum, Count),
    );
  }

  private tasks(): Reward[] {
    const { tasklist = [] } = Game.GameData.getValue(MsgHead.DseInviteShare) ?? {};
    // If a task is told more than once the last entry counts; one not told counts as 0.
    return Game.ConfigData.getTableArray(CfgHead.invite_gift_task).map(({ id, Remarks, GiftID, Times }) =>
      reward(id, Remarks, GiftID, tasklist.findLast(({ taskid }) => taskid === id)?.gettimes ?? 0, Times),
    );
  }
}

function reward(id: number, task: string, gift: number, count: number, goal: number): Reward {
  // 3 of 5 is waiting with "3/5"; 5 of 5 is claimed and shows no progress.
  const isDone = count >= goal;
  return { id, task, gift, state: isDone ? "claimed" : "waiting", progress: isDone ? "" : `${count}/${goal}` };
}
