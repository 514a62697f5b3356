/*
 * Lists the day's tasks and the boxes their points open. Requests go out through refresh and ask,
 * and the answers come back to answered, which replaces the missions and redraws; a tap changes no
 * counts by itself. The order of the rows is state of its own: drawTasks keeps to it while it is
 * filled, and sorts by state and rank once it has been emptied.
 */
import { registered, skinned } from "#engine";
import { NewLogin } from "#framework";
import { CfgHead, type DailyMissionData, type DseDailyMissionOpt, MsgHead } from "#protocol";
import { BOX_POINTS, DailyMissionOpt } from "#protocol/requests/tasks";
import { User } from "#rules";
import { Game, refused, send } from "#runtime";
import { giftTrack, TabPage } from "#uikit";
import { askEachDay } from "../each-day";
import { goTo } from "../go-to";
import { askIfRefused } from "../reward-row";
import { type DailyTask, TaskDailyItemUI } from "./task-daily-item-ui";

/**
 * The place in this array is the sort key, so claimable tasks come first.
 */
const ORDER: DailyTask["state"][] = ["claim", "go", "claimed"];

/** Their ways lead to where other tasks are done as well. */
const SHARED_WAYS = [1, 2, 5, 6, 8, 15];

/** The tasks of the day. Their points fill a bar with boxes. */
@registered("game.ui.task.TaskDailyUI")
export class TaskDailyUI extends skinned(TabPage, "ui_task_everyday") {
  private missions: DailyMissionData | null = null;
  /** The tasks' ids as they lie in the list. They stay there after a claim, until all of them are sorted anew. */
  private order: number[] = [];
  private drawTrack!: ReturnType<typeof giftTrack>;

  override OnLoad(): void {
    super.OnLoad();
    this.order = [];
    this.allgetBtn.enabled = false;
    this.listRows(this.list, TaskDailyItemUI, { btnClaim: this.act });
    const boxes = [this.box_0, this.box_1, this.box_2, this.box_3];
    this.drawTrack = giftTrack(this, this.pointBar, boxes, ({ id }) => this.ask(DailyMissionOpt.OpenBox, id));
    // No answer is needed for this: without missions the boxes are drawn for 0 points with none
    // taken.
    this.drawBoxes();
    this.onTap(this.allgetBtn, () => this.ask(DailyMissionOpt.ClaimAll));
    this.listen(MsgHead.DseDailyMissionOpt, this.answered);
    this.onReturn(this.refresh);
    this.listen(NewLogin, () => {
      this.order = [];
    });
    askEachDay(this, this.refresh);
  }

  private refresh(): void {
    send(MsgHead.DceDailyMissionOpt, { type: DailyMissionOpt.State });
  }

  private ask(type: DailyMissionOpt, param?: number): void {
    send(MsgHead.DceDailyMissionOpt, { type, param }, askIfRefused(this, this.refresh));
  }

  private answered({ res, type, missiondata }: DseDailyMissionOpt): void {
    if (refused(res, MsgHead.DseDailyMissionOpt, type)) return;
    if (!missiondata) return;
    // This has to run before the missions are replaced, because isNewDay compares the old ones
    // with the new.
    if (type === DailyMissionOpt.ClaimAll || isNewDay(this.missions, missiondata)) this.order = [];
    this.missions = missiondata;
    if (type !== DailyMissionOpt.OpenBox) this.drawTasks();
    this.drawBoxes();
  }

  private drawTasks(): void {
    const { level } = User.User().info;
    const missions = this.missions?.missionlist ?? [];
    const tasks = Game.ConfigData.getTableArray(CfgHead.everyday_task_reward).flatMap((row, place): DailyTask[] => {
      // Missions are matched to table rows by place, so rows may be left out only after this
      // lookup; a filter before it would shift the pairs.
      const mission = missions[place];
      if (!mission || row.Levellimit > level) return [];
      const { times, reward } = mission;
      return [{ row, times, state: times < row.Count ? "go" : reward ? "claimed" : "claim" }];
    });
    tasks.sort((a, b) => ORDER.indexOf(a.state) - ORDER.indexOf(b.state) || a.row.Rank - b.row.Rank);
    const { order } = this;
    // Ids that the remembered order lacks get -1 and move to the front, where they keep the
    // sorting by state and rank.
    if (order.length) tasks.sort((a, b) => order.indexOf(a.row.id) - order.indexOf(b.row.id));
    this.order = tasks.map(({ row }) => row.id);
    this.list.items = tasks;
    this.allgetBtn.enabled = tasks.some(({ state }) => state === "claim");
  }

  private drawBoxes(): void {
    const { activeness = 0, activereward = [] } = this.missions ?? {};
    this.point.text = String(activeness);
    const rows = Game.ConfigData.getTableArray(CfgHead.everyday_task_scoregift);
    const gifts = BOX_POINTS.map((goal, place) => {
      const isTaken = activeness >= goal && activereward.includes(place + 1);
      return { id: place + 1, goal, gift: rows[place]?.Giftid ?? 0, isTaken };
    });
    // This can switch the button on but not off, so drawTasks, which sets it either way, has to
    // come first.
    if (this.drawTrack(activeness, gifts)) this.allgetBtn.enabled = true;
  }

  private act({ row, state }: DailyTask): void {
    if (state === "claim") this.ask(DailyMissionOpt.Claim, row.id);
    else if (state === "go" && goTo(row.Jumpto) && SHARED_WAYS.includes(row.id)) this.order = [];
  }
}

/** Counts only fall at midnight. */
function isNewDay(old: DailyMissionData | null, { missionlist }: DailyMissionData): boolean {
  // Without an old answer nothing counts as a new day. Times going from 2 to 0, or a reward that
  // is no longer marked, does.
  return missionlist.some(({ times, reward }, place) => {
    const before = old?.missionlist[place];
    return !!before && (times < before.times || (before.reward && !reward));
  });
}
