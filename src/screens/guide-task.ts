import type { TableRow } from "#protocol";

/** What a task of the guide counts against: -1 is done or not; the others say in which column the goal stands. */
export function goalOf({ Progress, Task_goalN, Task_goalX, Task_goalY }: TableRow<"modul_guide_task">): number {
  return { 1: Task_goalN, 2: Task_goalX, 3: Task_goalY }[Progress] ?? 1;
}
