import { registered, skinned } from "#engine";
import { CfgHead, type DailyMissionData, type DseDailyMissionOpt, MsgHead } from "#protocol";
import { DailyMissionOpt } from "#protocol/requests/tasks";
import { Drop, User } from "#rules";
import { floatError, Game, openPanel, send } from "#runtime";
import { BagManager, fillTrack, TabPage } from "#uikit";
import { goTo } from "../go-to";
import { type DailyTask, TaskDailyItemUI } from "./task-daily-item-ui";

/** Points that open each box. */
const BOXES = [30, 60, 100, 150];

const ORDER: DailyTask["state"][] = ["claim", "go", "claimed"];

/** Their ways lead to where other tasks are done as well. */
const SHARED_WAYS = [1, 2, 5, 6, 8, 15];

/** The tasks of the day. Their points fill a bar with boxes. */
@registered("game.ui.task.TaskDailyUI")
export class TaskDailyUI extends skinned(TabPage, "ui_task_everyday") {
  private missions: DailyMissionData | null = null;
  /** The tasks' ids as they lie in the list. They stay there after a claim, until all of them are sorted anew. */
  private order: number[] = [];

  override OnLoad(): void {
    super.OnLoad();
    this.order = [];
    this.allgetBtn.enabled = false;
    this.listRows(this.list, TaskDailyItemUI, { btnClaim: this.act });
    for (const [place, box] of this.boxes.entries()) this.onTap(box, () => this.touchBox(place));
    this.drawBoxes();
    this.onTap(this.allgetBtn, () => this.ask(DailyMissionOpt.ClaimAll));
    this.listen(MsgHead.DseDailyMissionOpt, this.answered);
    const refresh = () => send(MsgHead.DceDailyMissionOpt, { type: DailyMissionOpt.State });
    this.onReturn(refresh);
    refresh();
  }

  private get boxes() {
    return [this.box_0, this.box_1, this.box_2, this.box_3];
  }

  private ask(type: DailyMissionOpt, param?: number): void {
    this.requestOnce(MsgHead.DseDailyMissionOpt, () => send(MsgHead.DceDailyMissionOpt, { type, param }));
  }

  private answered({ res, type, missiondata, droplist }: DseDailyMissionOpt): void {
    if (res) {
      floatError(res, MsgHead.DseDailyMissionOpt, type);
      return;
    }
    if (!missiondata) return;
    if (type === DailyMissionOpt.ClaimAll || isNewDay(this.missions, missiondata)) this.order = [];
    this.missions = missiondata;
    if (type !== DailyMissionOpt.OpenBox) this.drawTasks();
    this.drawBoxes();
    const drops = Drop.getDropDataList(droplist);
    if (drops.length) BagManager.OpenMultipleRewards(drops);
  }

  private drawTasks(): void {
    const { level } = User.User().info;
    const missions = this.missions?.missionlist ?? [];
    const tasks = Game.ConfigData.getTableArray(CfgHead.everyday_task_reward).flatMap((row, place): DailyTask[] => {
      const mission = missions[place];
      if (!mission || row.Levellimit > level) return [];
      const { times, reward } = mission;
      return [{ row, times, state: times < row.Count ? "go" : reward ? "claimed" : "claim" }];
    });
    tasks.sort((a, b) => ORDER.indexOf(a.state) - ORDER.indexOf(b.state) || a.row.Rank - b.row.Rank);
    const { order } = this;
    if (order.length) tasks.sort((a, b) => order.indexOf(a.row.id) - order.indexOf(b.row.id));
    this.order = tasks.map(({ row }) => row.id);
    this.list.items = tasks;
    this.allgetBtn.enabled = tasks.some(({ state }) => state === "claim");
  }

  private drawBoxes(): void {
    const { activeness = 0, activereward = [] } = this.missions ?? {};
    this.point.text = String(activeness);
    fillTrack(this.pointBar, this.boxes, activeness, BOXES, (place) => activereward.includes(place + 1));
    if (this.boxes.some(({ state }) => state === "ready")) this.allgetBtn.enabled = true;
  }

  private touchBox(place: number): void {
    const { state } = this.boxes[place];
    if (state === "ready") {
      this.ask(DailyMissionOpt.OpenBox, place + 1);
      return;
    }
    const gift = Game.ConfigData.getTableArray(CfgHead.everyday_task_scoregift)[place]?.Giftid ?? 0;
    openPanel("game.ui.alert.CommonPreviewUI", { data: [Drop.getGiftDropItem(gift), state === "taken" ? 1 : 0, 0] });
  }

  private act({ row, state }: DailyTask): void {
    if (state === "claim") this.ask(DailyMissionOpt.Claim, row.id);
    else if (state === "go" && goTo(row.Jumpto) && SHARED_WAYS.includes(row.id)) this.order = [];
  }
}

/** Counts only fall at midnight. */
function isNewDay(old: DailyMissionData | null, { missionlist }: DailyMissionData): boolean {
  return missionlist.some(({ times, reward }, place) => {
    const before = old?.missionlist[place];
    return !!before && (times < before.times || (before.reward && !reward));
  });
}
