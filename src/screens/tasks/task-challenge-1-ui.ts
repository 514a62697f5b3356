/*
 * Lists the chains of category 1 with their progress, rewards and a way to claim or to go there.
 * Claims only send a request; the list changes when the answer passes through answered to draw,
 * which rebuilds the tasks, sorts them and refreshes the totals. The order kept between draws
 * holds the rows in place, until a successful claim of the whole category or a new load empties
 * it.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { reportException } from "#framework";
import { type AchievementData, type DseAchievementOpt, MsgHead } from "#protocol";
import { AchievementOpt } from "#protocol/requests/tasks";
import { Drop } from "#rules";
import { send, text } from "#runtime";
import { Dialog } from "#uikit";
import { goTo } from "../go-to";
import { type Chain, chainKey, chainSteps, chainsOf, FINISHED, fraction, showWon, totals } from "./challenges";

interface Task extends Chain {
  state: "claim" | "go" | "claimed";
}

const ORDER: Task["state"][] = ["claim", "go", "claimed"];

/** The chain of fighting power counts up without an end that would be worth telling. */
const POWER = 108;

export class TaskChallengeItem1UI extends skinned(ItemRenderer<Task>, "ui_task_challenge_1_item") {
  override dataChanged(): void {
    const { row, info, state } = this.data;
    this.state = state;
    this.taskName.text = row.TaskName_l;
    this.taskDes.text = row.TaskRemark_l;
    const isPower = chainKey(row.id) === POWER;
    // The power chain shows its bare param; others show a fraction, such as 3/10 for a param of 3
    // and a Number of 10.
    const count = isPower ? info.param : fraction(this.data);
    this.progress.text = `${text(isPower ? "task.nowpower" : "task.progress")} ${count}`;
    this.progress.visible = state !== "claimed";
    const rewards = Drop.getGiftDropItem(row.Reward);
    [this.reward_1, this.reward_2].forEach((cell, i) => {
      // There are two cells: a third reward isn't shown, and a cell without a reward is hidden and
      // gets no data.
      cell.visible = i < rewards.length;
      if (cell.visible) cell.SetData(rewards[i]);
    });
  }
}

/** The first kind of challenges: a list. */
@registered("game.ui.task.TaskChallenge1UI")
export class TaskChallenge1UI extends skinned(Dialog, "ui_task_challenge_1") {
  /**
   * Declares the type without creating a field, so a value that is already set isn't overwritten.
   */
  declare data: AchievementData;
  /** The chains as they lie in the list. They stay there after a claim, until all of them are sorted anew. */
  private order: number[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.order = [];
    this.listRows(this.list, TaskChallengeItem1UI, { btnClaim: this.act });
    this.onTap(this.allgetBtn, () => this.ask(AchievementOpt.ClaimFirstCategory));
    this.listen(MsgHead.DseAchievementOpt, this.answered);
    this.onReturn(() => send(MsgHead.DceAchievementOpt, { type: AchievementOpt.State }));
    this.draw(this.data);
  }

  private ask(type: AchievementOpt, param?: number): void {
    send(MsgHead.DceAchievementOpt, { type, param });
  }

  /** The page below tells refusals. */
  private answered({ res, type, achievementdata }: DseAchievementOpt): void {
    if (res || !achievementdata) return;
    // Must come before draw, which would otherwise keep the claimed rows where they were.
    if (type === AchievementOpt.ClaimFirstCategory) this.order = [];
    this.draw(achievementdata);
    showWon(achievementdata);
  }

  private draw({ achievementlist }: AchievementData): void {
    // Chains and list entries are matched by place, so entries past the last chain have no rows in
    // the table. A finished one among them is reported, and drawing goes on.
    const unknown = achievementlist.slice(chainSteps().length);
    if (unknown.some(({ taskid }) => taskid === FINISHED)) {
      reportException("arr.id is null ,TaskChallenge1UI Class updatePanelItem3");
    }
    const tasks = chainsOf(1, achievementlist).map((chain): Task => {
      const { taskid, state } = chain.info;
      return { ...chain, state: taskid === FINISHED ? "claimed" : state === 1 ? "claim" : "go" };
    });
    const { order } = this;
    // What can be claimed comes first, then what is still to do, then what is claimed; Rank
    // decides within each state.
    tasks.sort((a, b) => ORDER.indexOf(a.state) - ORDER.indexOf(b.state) || a.row.Rank - b.row.Rank);
    // An earlier order overrides that sort: a row that was third stays third after its claim. A
    // chain missing from the order gets -1 and moves to the front.
    if (order.length) tasks.sort((a, b) => order.indexOf(chainKey(a.row.id)) - order.indexOf(chainKey(b.row.id)));
    this.order = tasks.map(({ row }) => chainKey(row.id));
    this.list.items = tasks;
    this.allgetBtn.enabled = tasks.some(({ state }) => state === "claim");
    const { done, all } = totals(tasks);
    this.progress.text = `${done}/${all}`;
    // With 12 of 48 steps done, the bar is 25 percent wide.
    this.progressBar.percentWidth = (100 * done) / all;
  }

  private act({ row, state }: Task): void {
    if (state === "claim") this.ask(AchievementOpt.Claim, row.id);
    else if (state === "go") goTo(row.Jumpto);
  }
}
