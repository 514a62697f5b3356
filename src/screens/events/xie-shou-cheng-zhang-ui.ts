/*
 * Lists gifts for logging in and for activity, and offers a questionnaire where the platform has
 * one. The edition found on loading picks the label image, the questionnaire and the gift in each
 * row, so it has to be set before the first reply is drawn. Accepted replies rebuild the list,
 * which is also asked for again on returning from the task panel. Opening the questionnaire starts
 * a timer that reports it as answered.
 */
import { registered, skinned } from "#engine";
import { PlatformType, platform } from "#framework";
import { CfgHead, type DseGrowUpOpt, type GrowUpInfo, MsgHead } from "#protocol";
import { TaskState } from "#protocol/requests/common";
import { EventGroup, GrowUpOpt } from "#protocol/requests/events";
import { ActivityRegistry } from "#rules";
import { Game, refused, send, text } from "#runtime";
import { Button, CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, keepAsking, type Reward, RewardRow } from "../reward-row";

/**
 * Claimed tasks stand before running ones here, so what is still to be done comes last.
 */
const ORDER = [TaskState.Done, TaskState.Claimed, TaskState.Running];
const LOGIN = 1;
/** Whoever stays away so long has answered the questions. */
const ANSWERED_AFTER = 10_000;

const EDITIONS = [222001, 222002];
/**
 * An edition needs both an entry in the registry and a row in the config table.
 */
const isOpen = (id: number) =>
  !!ActivityRegistry.getActById(id) && Game.ConfigData.contains(CfgHead.funcswitch_client, id);

/** Gifts for coming and for being active. The event has two editions with gifts of their own. */
@registered("game.ui.activity.XieShouChengZhangUI")
export class XieShouChengZhangUI extends skinned(FullPanel, "ui_hand_grow_main") {
  /**
   * Counts from 1, so lists with an entry per edition are read at `edition - 1`.
   */
  private edition = 0;
  private hasReported = false;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.Growth);
    this.shine.play();
    // The first open edition wins. When none is open, `findIndex` gives -1 and the edition becomes
    // 0.
    this.edition = EDITIONS.findIndex(isOpen) + 1;
    this.tally.source = `assets/ui/hand_grow/ui_hand_grow_bq${this.edition}.png`;
    this.hasReported = false;
    // Shown only in the app, and only if this edition has a questionnaire.
    this.btnClose1.visible = platform.platformType === PlatformType.App && !!this.questionnaire;
    this.onTap(this.btnClose1, this.askQuestions);
    this.listRows(this.rewardGroup, RewardRow, { btnClaim: this.act });
    this.listen(MsgHead.DseGrowUpOpt, this.answered);
    keepAsking(this, this.ask);
    this.onReturn(this.ask);
  }

  private ask(): void {
    send(MsgHead.DceGrowUpOpt, { type: GrowUpOpt.State });
  }

  private get questionnaire(): string | undefined {
    return platform.questionnaires?.[this.edition - 1];
  }

  private answered({ res, type, growuplist, droplist }: DseGrowUpOpt): void {
    // Done before the check, so even a refused reply takes the list back to the top.
    this.scrollerList.scrollV = 0;
    if (refused(res)) return;
    if (type === GrowUpOpt.Claim) showGained(droplist);
    const tasks = ORDER.flatMap((wanted) => growuplist.filter(({ state }) => state === wanted));
    this.rewardGroup.items = tasks.flatMap((task) => this.rewardOf(task));
  }

  private rewardOf({ taskid, param, state }: GrowUpInfo): Reward[] {
    const row = Game.ConfigData.getValue(CfgHead.growup_data, taskid);
    if (!row) return [];
    // A login has no amount to count towards, and a claimed task no longer needs its count.
    const isCounted = row.type !== LOGIN && state !== TaskState.Claimed;
    const progress = isCounted ? `${text("activity.xieshouchengzhang", row.liveness)} ${param}/${row.liveness}` : "";
    // for another day one can only wait
    const open = row.type === LOGIN ? "waiting" : "go";
    // The state is the index: 0 is still open, 1 can be claimed, 2 is claimed.
    const shown = ([open, "claim", "claimed"] as const)[state];
    return [{ id: taskid, state: shown, task: row.title_l, progress, gift: row.giftid[this.edition - 1] }];
  }

  private act({ id, state }: Reward): void {
    if (state === "go") Button.gotoPanel("game.ui.task.TaskPanelUI");
    else {
      send(MsgHead.DceGrowUpOpt, { type: GrowUpOpt.Claim, param: id }, askIfRefused(this, this.ask));
    }
  }

  private askQuestions(): void {
    platform.openHelp?.(this.questionnaire);
    // Once a report has gone out, the questions can be opened again without sending another.
    if (this.hasReported) return;
    // also when the panel has been closed by then
    setTimeout(() => {
      this.hasReported = true;
      send(MsgHead.DceGrowUpOpt, { type: GrowUpOpt.Answered });
    }, ANSWERED_AFTER);
  }
}
