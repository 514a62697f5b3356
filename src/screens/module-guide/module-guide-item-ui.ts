/*
 * Draws one row of the guide from a task's progress and its table row: the goal, how far it has
 * come and the rewards. Without a table row it falls back to an empty text, a goal of 1 and gift
 * 0.
 */
import { type Image, ItemRenderer, type Label, registered, skinned } from "#engine";
import { CfgHead, type ModuleGuideTask, type TableRow } from "#protocol";
import { Drop } from "#rules";
import { Game } from "#runtime";

/**
 * Indexed by the task's state number, so the order is fixed: 0, 1, 2.
 */
const STATES = ["undone", "done", "claimed"] as const;

/** One thing to do, and what it brings. */
@registered("game.ui.moduleGuide.ModuleGuideItemUI")
export class ModuleGuideItemUI extends skinned(ItemRenderer<ModuleGuideTask>, "ui_module_guide_item") {
  override dataChanged(): void {
    const { id, count, state } = this.data;
    const row = Game.ConfigData.getValue(CfgHead.modul_guide_task, id);
    this.state = STATES[state];
    this.taskgoal.text = row?.Remarks_l ?? "";
    const goal = row ? goalOf(row) : 1;
    // Any state but 0 shows the goal as met, whatever the count says: a done task with a goal of 5
    // reads "5/5".
    this.progress.text = `${state ? goal : count}/${goal}`;
    const rewards = Drop.getGiftDropItem(row?.Reward ?? 0);
    // Reward places are numbered from 1, and the loop ends at the first number the skin lacks.
    // Places beyond the rewards are hidden, and rewards beyond the places are not shown.
    for (let place = 1; ; place++) {
      const icon = this.getPart<Image>(`rewardicon${place}`);
      const amount = this.getPart<Label>(`rewardcount${place}`);
      if (!icon || !amount) return;
      const reward = rewards[place - 1];
      icon.visible = amount.visible = !!reward;
      icon.source = reward?.icon ?? null;
      amount.text = `X${reward?.count}`;
    }
  }
}

/** -1 is done or not; the others say in which column the goal stands. */
function goalOf({ Progress, Task_goalN, Task_goalX, Task_goalY }: TableRow<"modul_guide_task">): number {
  // Progress 2 takes Task_goalX; -1 matches no key and gives 1.
  return { 1: Task_goalN, 2: Task_goalX, 3: Task_goalY }[Progress] ?? 1;
}
