import { ItemRenderer, type Label, skinned } from "#engine";
import { type BaseControl, Dates, HTMLParser, ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { Activity, ActivityRegistry, Drop } from "#rules";
import { text } from "#runtime";
import { countDown, fillCells } from "#uikit";
import { atMidnight } from "./each-day";

/**
 * A gift for something done: `go` leads to where it is done, `waiting` has no such way, and a tap on what is `locked` tells
 * who may have it; `missed` and `later` belong to other days.
 */
export interface Reward {
  /** What a claim names. */
  id: number;
  state: "go" | "waiting" | "locked" | "claim" | "claimed" | "missed" | "later";
  task: string;
  progress?: string;
  gift: number;
}

/** The state of a task's row, by its `TaskState`. */
export const TASK_STATES = ["go", "claim", "claimed"] as const;

/** Its button is `btnClaim` in every state. Other looks: a skin with this piece, as the list's `rendererSkin`. */
export class RewardRow extends skinned(ItemRenderer<Reward>, "reward_row") {
  override dataChanged(): void {
    const { state, task, progress = "", gift } = this.data;
    this.state = state;
    this.rewardTask.runs = HTMLParser.parse(task);
    this.rewardProgress.runs = HTMLParser.parse(progress);
    fillCells([this.reward0, this.reward1, this.reward2, this.reward3], Drop.getGiftDropItem(gift));
  }
}

/** The rewards in these states, one state after the other. Those in any other state are left out. */
export const inOrder = (rewards: Reward[], ...states: Reward["state"][]) =>
  states.flatMap((state) => rewards.filter((reward) => reward.state === state));

/** "剩余1天2时3分" of the event of a group, as it is now. */
export function timeLeft(group: number): string {
  const { end } = ActivityRegistry.getActivityData(1, group);
  return text("activity.leftTime", Dates.Format2(end - Dates.GetServerTime(), 1));
}

/** Keeps telling the same, also when the server moves the event's end. */
export function showTimeLeft(panel: BaseControl, label: Label, group: number, write = Dates.Format2): void {
  panel.drawOn(() => {
    const end = Number(ActivityRegistry.getActOpenTimeItem(group)?.endtime ?? 0);
    countDown(label, end, undefined, (seconds) => text("activity.everydayGiftTime", write(seconds)));
  }, MsgHead.DseFuncSwitch);
}

/** "5月3日~5月9日24时": when the event of a group runs. */
export function showPeriod(panel: BaseControl, label: Label, group: number, separator?: string): void {
  panel.drawOn(() => {
    const { start, end } = ActivityRegistry.getActivityData(1, group);
    label.text = end ? Activity.getActivityTimeStr(start, end, separator) : text("activity.activityEnd");
  }, MsgHead.DseFuncSwitch);
}

/** Asks now, and again when a new day begins, other events run or something was paid for. */
export function keepAsking(panel: BaseControl, ask: () => void): void {
  panel.drawOn(ask, MsgHead.DseFuncSwitch, MsgHead.DseRechargeResult);
  atMidnight(panel, ask);
}

/** For `send`: whoever is refused has seen an old list, so the panel asks again. */
export const askIfRefused =
  (panel: BaseControl, ask: () => void) =>
  ({ res }: { res: number }): void => {
    if (res && panel.State === ObjectState.Ready) ask.call(panel);
  };
