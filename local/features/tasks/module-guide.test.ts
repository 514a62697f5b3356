/*
 * Checks where the guide puts a line-up task, depending on level and number of spirits. The
 * handler runs on a player without a server, and the sent list is caught and turned into the
 * tasks' remarks.
 */
import { beforeAll, expect, test } from "vitest";
import type { DseModuleGuide } from "#protocol";
import { ModuleGuide } from "#protocol/requests/tasks";
import { refreshTables, row } from "../../game/tables";
import { recordOf } from "../../own/record";
import { newSpirit, spiritsOf } from "../../own/spirits";
import { lonePlayer } from "../../testing/player";
import guide from "./module-guide";

beforeAll(refreshTables);

test("a place of the line-up is asked for first once it is open and somebody can stand there, and last before", () => {
  // Starts in chapter 3, because the guide lists the tasks of the current chapter alone.
  const player = lonePlayer("newcomer", { "module-guide": { chapter: 3, claimed: [] } });
  const order = (level: number, spirits: number) => {
    recordOf(player).level = level;
    // Gives the spirits different ids: 30200, 30300 and so on.
    spiritsOf(player).list = Array.from({ length: spirits }, (_, i) => newSpirit(30200 + 100 * i));
    let tasks: (string | undefined)[] = [];
    player.send = (_name, fields) => {
      tasks = (fields as DseModuleGuide).tasklist.map(({ id }) => row("modul_guide_task", id)?.Remarks_l);
    };
    guide.on.DceModuleGuide(player, { type: ModuleGuide.State } as never);
    return tasks;
  };
  const task = "让5位灵怪上阵";
  // Level 9 is too low and four spirits are too few, so both put the task last. At level 10 with
  // five spirits it comes first.
  expect([order(9, 5).at(-1), order(10, 4).at(-1), order(10, 5)[0]]).toEqual([task, task, task]);
});
