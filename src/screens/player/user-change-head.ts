/*
 * Lets the player pick a head on one tab and a frame on the other, previews both together and
 * sends them with one button. Loading only asks the server for the frames; its answer, like each
 * change of tab, runs `refreshData`, which fills the list, selects what is worn and hands over to
 * `choose`. The picks outlive a change of tab, and `use` turns them into requests whose order
 * `answered` relies on.
 */
import { registered } from "#engine";
import { DAY, skinned } from "#framework";
import { type DseSetRole, MsgHead } from "#protocol";
import { PlayerRefusal, SetRole } from "#protocol/requests/player";
import { User } from "#rules";
import { floatError, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { UserHeadItem } from "./user-head-item";

/** Chooses the player's head and its frame. */
@registered("game.ui.user.UserChangeHead")
export class UserChangeHead extends skinned(Dialog, "ui_user_change_head") {
  /** The tab of the frames is open. It stays so for the next opening, like what was chosen. */
  private isFrames = false;
  /**
   * Null until a head has been chosen; the preview then shows the worn one and `use` sends no
   * head.
   */
  private curUserHeadData: User.HeadData | null = null;
  private curUserFrameData: User.HeadFrameData | null = null;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.groupContent, UserHeadItem, {}, this.choose);
    this.listen(MsgHead.DseHeadFrameList, this.refreshData);
    this.listen(MsgHead.DseSetRole, this.answered);
    this.onTap(this.frameBtn, () => this.changeTab(true));
    this.onTap(this.headBtn, () => this.changeTab(false));
    this.onTap(this.useBtn, this.use);
    send(MsgHead.DceHeadFrameList);
  }

  private changeTab(isFrames: boolean): void {
    this.isFrames = isFrames;
    this.refreshData();
  }

  /**
   * Also puts the open tab's pick back to what is worn, if the list has it: a head picked before a
   * visit to the frames is replaced on the way back.
   */
  private refreshData(): void {
    const { isFrames, groupContent } = this;
    this.titleTxt.text = text(isFrames ? "user.changeFrame" : "user.changeHead");
    this.state = isFrames ? "frames" : "heads";
    const records = isFrames ? User.getUserFrameArray() : User.getUserHeadArray();
    const current = isFrames ? User.User().info.headframe : User.getMyHeadData().id;
    this.scroller.scrollV = 0;
    groupContent.items = records;
    // The index is -1 when the worn one isn't in the list; `choose` then finds no record and just
    // redraws the preview.
    groupContent.selectedIndex = records.findIndex(({ id }) => id === current);
    this.choose();
  }

  private choose(): void {
    const record = this.groupContent.selectedItem;
    // The casts hold because `changeTab` sets the flag and refills the list in one go.
    if (record && this.isFrames) this.chooseFrame(record as User.HeadFrameData);
    else if (record) this.chooseHead(record as User.HeadData);
    const { info } = User.User();
    this.preview.SetHead(this.curUserHeadData?.id ?? info.head);
    this.preview.SetHeadFrame(this.curUserFrameData?.id ?? info.headframe);
  }

  private chooseHead(head: User.HeadData): void {
    this.curUserHeadData = head;
    this.headNameTxt.text = head.config?.headName_l ?? "";
    this.unlockTxt.text = head.config?.unlock_l ?? "";
    this.haveTimeTxt.text = head.config?.haveTime_l ?? "";
  }

  private chooseFrame(frame: User.HeadFrameData): void {
    this.curUserFrameData = frame;
    this.headNameTxt.text = frame.config.name_l;
    this.unlockTxt0.text = text("common.unlockCondition") + frame.config.describe_l;
    const days = daysOf(frame);
    this.haveTimeTxt0.text = days === -1 ? text("common.everlasting") : days + text("common.day");
  }

  /**
   * The frame goes out last and even when unchanged, because its answer is what closes the panel.
   * With head 102 picked and no frame, the requests are head 102 and the worn frame.
   */
  private use(): void {
    if (this.curUserHeadData) send(MsgHead.DceSetRole, { type: SetRole.Head, param: this.curUserHeadData.id });
    // a locked frame that was only looked at is no reason to refuse a head
    const frame = this.isFrames || this.curUserFrameData?.isActive ? this.curUserFrameData : null;
    send(MsgHead.DceSetRole, { type: SetRole.Frame, param: frame?.id ?? User.User().info.headframe });
  }

  /** The frame's answer is the last one. */
  private answered({ type, res }: DseSetRole): void {
    // a refusal may not say what it refuses
    const isWorn = type !== SetRole.Head && res === PlayerRefusal.FrameWorn;
    // Any other refusal is told and leaves the panel open for another try. A head's success does
    // nothing here, since the frame's answer is still to come.
    if (res && !isWorn) floatError(res, MsgHead.DseSetRole, type);
    else if (isWorn || type === SetRole.Frame) this.Release();
  }
}

/** How long a frame stays once the player has it; -1 for ever. */
function daysOf({ data, config }: User.HeadFrameData): number {
  if (!data) return config.validity_period;
  if (data.days === -1) return -1;
  // Both times are strings of seconds. From 86400 to 691200 makes 604800, so 7 days; a part of a
  // day is dropped.
  return Math.floor((Number.parseInt(data.end_time, 10) - Number.parseInt(data.add_time, 10)) / DAY);
}
