import { GiftState, TaskState } from "#protocol/requests/common";

export const taskState = (isClaimed: boolean, isDone: boolean): TaskState =>
  isClaimed ? TaskState.Claimed : isDone ? TaskState.Done : TaskState.Running;

export const giftState = (isTaken: boolean, isThere: boolean): GiftState =>
  isTaken ? GiftState.Taken : isThere ? GiftState.Waiting : GiftState.Coming;
