/*
 * Shows one goal with its three tasks, its reward and the seven places of the line-up, and lets
 * the player claim the reward. OnLoad draws at once from the tables and then asks for the state;
 * the answer is kept in `progress` and everything is drawn again with it. A claim that goes
 * through shows what was gained and closes the panel. New spirit data also causes a redraw.
 */
import { type Component, type Image, type Label, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { skinned } from "#framework";
import { CfgHead, type DseSpiritTargetChallenge, MsgHead, type TableRow } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { SpiritTarget } from "#protocol/requests/spirits";
import { Drop, type SpiritData, Spirits, User } from "#rules";
import { floatText, Game, openPanel, refused, send, text } from "#runtime";
import { Dialog, DropLayout, showGained } from "#uikit";

type Slot = Component & SkinParts["spirit_target_slot"];

const SLOTS = [0, 1, 2, 3, 4, 5, 6];
const TASKS = [0, 1, 2];
const PROGRESS = 0xf85e9f;
const DONE = 0x8fed63;
const FREE = "assets/common/btn_add.png";
const LOCKED = "assets/ui/spirit_target/ui_spirit_target_lock.png";

/** A goal of the line-up: three tasks, who counts for them, and the reward. `panelType` holds its number. */
@registered("game.ui.spiritsSystem.SpiritTargetMain")
export class SpiritTargetMain extends skinned(Dialog, "ui_spirit_target") {
  override isSinglePanel = true;
  curID = -1;
  private progress: DseSpiritTargetChallenge | null = null;

  override OnLoad(): void {
    super.OnLoad();
    // Set before anything is drawn or asked, since both the table row and the requests use it.
    this.curID = this.wantedTab;
    this.progress = null;
    // The listeners come before the first request, so its answer finds them in place.
    this.listen(MsgHead.DseSpiritTargetChallenge, this.answered);
    this.listen(MsgHead.DseAllSpiritInfo, this.draw);
    for (const slot of SLOTS) this.onTap(this.slotView(slot), () => this.tapSlot(slot));
    this.onTap(this.getBtn, () => this.ask(SpiritTarget.Claim));
    this.draw();
    this.ask(SpiritTarget.State);
  }

  private ask(type: SpiritTarget): void {
    send(MsgHead.DceSpiritTargetChallenge, { type, param: this.curID });
  }

  private answered(answer: DseSpiritTargetChallenge): void {
    const { res, type, droplist } = answer;
    if (refused(res, MsgHead.DseSpiritTargetChallenge, type)) return;
    // An answer about the state fills the panel; any other type is taken as a claim that went
    // through.
    if (type === SpiritTarget.State) {
      this.progress = answer;
      this.draw();
    } else {
      showGained(droplist);
      this.Release();
    }
  }

  private draw(): void {
    const goal = Game.ConfigData.getValue(CfgHead.spirit_target, this.curID);
    // A number without a row in the table leaves the panel undrawn.
    if (!goal) return;
    // The button stays off until an answer has come and says that the goal is done.
    this.getBtn.enabled = this.progress?.state === TaskState.Done;
    this.dropItemList.refreshData(Drop.getGiftPorp(goal.giftId), DropLayout.StillRow);
    this.targetNumTxt.text = text("common.stageCount", this.curID);
    for (const task of TASKS) this.drawTask(goal, task);
    for (const slot of SLOTS) this.drawSlot(slot);
  }

  private drawTask({ spiritNumber, targetCondition, conditionNumber }: TableRow<"spirit_target">, task: number): void {
    const message = this.getPart<Label>(`labelMessage${task}`) as Label;
    const number = this.getPart<Label>(`labelNum${task}`) as Label;
    const condition = text(`activity.targetCondition_${targetCondition[task]}`);
    message.text = text("activity.spiritTargetDes", spiritNumber[task], condition, conditionNumber[task]);
    // Tasks count from 0 here and from 1 in the answer, so task 0 looks for taskid 1.
    const known = this.progress?.rewardlist.find(({ taskid }) => taskid === task + 1);
    const needed = spiritNumber[task];
    // With 4 needed, a finished task reads 4/4 in one colour, whatever count was sent. An open one
    // with 2 reads 2/4 with just the 2 coloured, and before the answer it is 0/4.
    number.runs =
      known?.state === TaskState.Done
        ? [{ text: `${needed}/${needed}`, color: DONE }]
        : [{ text: String(known?.param ?? 0), color: PROGRESS }, { text: `/${needed}` }];
  }

  // ---- the line-up: its spirits in their order, then what is free, then what is still closed

  private slotView = (slot: number) => this.getPart(`item_${slot}`) as Slot;

  /**
   * A slot is a place in the team's list and not the spirit's `pos`; beyond the end of the list it
   * is empty.
   */
  private spiritAt(slot: number): SpiritData | undefined {
    return Spirits.getTeamSpiritArray()[slot];
  }

  private isLocked(slot: number): boolean {
    // Only the number of open places counts: with 4 open, slots 0 to 3 are free to use and 4 to 6
    // are locked.
    const open = Spirits.getTeamLockArray(User.User().info.level).filter(({ isActive }) => isActive);
    return slot >= open.length;
  }

  private drawSlot(slot: number): void {
    const view = this.slotView(slot);
    const spirit = this.spiritAt(slot);
    // An empty slot gets the background for quality 0.
    const quality = spirit?.config.curQuality ?? 0;
    view.touchChildren = false;
    view.itemBackgroundImg.source = `assets/frames/item_${quality}.png`;
    view.itemImg.source = spirit?.config.headIcon ?? null;
    view.itemFrameImg.source = spirit?.config.itemFrameImgUrl ?? null;
    view.add.visible = !spirit;
    view.add.source = this.isLocked(slot) ? LOCKED : FREE;
    const mark = this.getPart<Image>(`get_${slot}`) as Image;
    // Marks a spirit that the answer names as counting; with no answer yet there are no marks.
    mark.visible = !!spirit && !!this.progress?.spiritid.includes(spirit.data.tid);
  }

  private tapSlot(slot: number): void {
    const spirit = this.spiritAt(slot);
    // The lock matters only for an empty slot. The panel then stays open, while the other two ways
    // lead to another panel and close this one.
    if (!spirit && this.isLocked(slot)) {
      floatText(text("common.unlock"));
      return;
    }
    if (spirit) {
      openPanel("game.ui.spiritsSystem.SpiritsMain", { panelType: [11] }, (panel) => {
        // `pos` counts from 1 and the index from 0, so the spirit at pos 3 is opened at index 2.
        panel.index = spirit.pos - 1;
      });
    } else openPanel("game.ui.spiritsSystem.SpiritsLineup");
    this.Release();
  }
}
