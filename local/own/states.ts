import { GiftState, TaskState } from "#protocol/requests/common";

export const taskState = (isClaimed: boolean, isDone: boolean): TaskState =>
  isClaimed ? TaskState.Claimed : isDone ? TaskState.Done : TaskState.Running;

export const giftState = (isTaken: boolean, isThere: boolean): GiftState =>
  isTaken ? GiftState.Taken : isThere ? GiftState.Waiting : GiftState.Coming;

/** For lists that clients show as they come: nobody has to look for what can be claimed. */
export const claimableFirst = <T extends { state: TaskState }>(tasks: T[]): T[] => [
  ...tasks.filter(({ state }) => state === TaskState.Done),
  ...tasks.filter(({ state }) => state !== TaskState.Done),
];
