/*
 * Answers every achievement request with the same untouched list, and reports success only for a
 * query.
 */
import type { Feature } from "../../game/feature";
import { rows } from "../../game/tables";

const NOT_DONE = 4;
const QUERY = 1;

/** The chains of the table all stand at their first task. */
export default {
  on: {
    DceAchievementOpt(player, { type, param }) {
      // Ids like 101 and 201 open a chain, and their order here gives the group numbers.
      const first = rows("challenge_task").filter(({ id }) => id % 100 === 1);
      const achievementlist = first.map(({ id }, i) => ({ groupid: i + 1, taskid: id, param: 0, state: 0 }));
      const achievementdata = { achievementlist, isopend: false };
      player.send("DseAchievementOpt", { res: type === QUERY ? 0 : NOT_DONE, type, param, achievementdata });
    },
  },
} satisfies Feature;
