import { GiftState, TaskState } from "#protocol/requests/common";

export const taskState = (isClaimed: boolean, isDone: boolean): TaskState =>
  isClaimed ? TaskState.Claimed : isDone ? TaskState.Done : TaskState.Running;

export const giftState = (isTaken: boolean, isThere: boolean): GiftState =>
  isTaken ? GiftState.Taken : isThere ? GiftState.Waiting : GiftState.Coming;

const SHOWN = [TaskState.Done, TaskState.Running, TaskState.Claimed];

/** For lists that clients show as they come: nobody has to look for what can be claimed, or what is still to do. */
export const claimableFirst = <T extends { state: TaskState }>(tasks: T[]): T[] =>
  tasks.toSorted((a, b) => SHOWN.indexOf(a.state) - SHOWN.indexOf(b.state));
