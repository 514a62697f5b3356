/*
 * Rewards what a player has done today, first by task and then by boxes that open at certain
 * points. Points are not stored with the claims: they are added up from the tasks claimed today,
 * so claiming must come before opening. Both lists of claims belong to the day, and the deeds come
 * from the shared tally. The handler refuses a claim that yields nothing.
 */
import { Refusal } from "#protocol/requests/common";
import { BOX_POINTS, DailyMissionOpt } from "#protocol/requests/tasks";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { recordOf } from "../../own/record";
import { type Deed, did, doneToday, tallyOf } from "../../own/tally";
import { gift, merged, type Thing } from "../../own/things";

const claimedToday = keptToday("daily-tasks", () => ({ tasks: [] as number[], boxes: [] as number[] }));

function missions(player: Player) {
  const { tasks } = claimedToday(player);
  return rows("everyday_task_reward").map((task) => {
    const times = doneToday(player, task.Counts as Deed);
    const reward = tasks.includes(task.id);
    // A task can be claimed when it is unclaimed, its count is reached and the player's level is
    // high enough. Below that level progress is still shown.
    const isDone = !reward && times >= task.Count && recordOf(player).level >= task.Levellimit;
    // Progress is capped for display: 5 deeds for a task that asks for 3 are shown as 3.
    return { id: task.id, times: Math.min(times, task.Count), reward, isDone, task };
  });
}

/**
 * Adds the points of claimed tasks alone; a task that is done but not claimed gives none.
 */
const activeness = (player: Player) =>
  missions(player).reduce((sum, { reward, task }) => sum + (reward ? task.Socre : 0), 0);

function claimTasks(player: Player, isWanted: (id: number) => boolean): Thing[] {
  // The list is fixed before the ids are noted below; from then on missions reports these tasks as
  // claimed.
  const done = missions(player).filter(({ id, isDone }) => isDone && isWanted(id));
  claimedToday(player).tasks.push(...done.map(({ id }) => id));
  // Also counts the points as a deed in the tally, apart from the sum that opens the boxes.
  for (const { task } of done) did(player, "activeness", task.Socre);
  return done.flatMap(({ task }) => gift(task.Giftid));
}

function openableBoxes(player: Player) {
  const { boxes } = claimedToday(player);
  const points = activeness(player);
  // Box ids start at 1 and the list of points at 0, so box 2 reads entry 1. A box whose points are
  // exactly reached can be opened.
  return rows("everyday_task_scoregift").filter(({ id }) => BOX_POINTS[id - 1] <= points && !boxes.includes(id));
}

function openBoxes(player: Player, isWanted: (id: number) => boolean): Thing[] {
  const { boxes } = claimedToday(player);
  const full = openableBoxes(player).filter(({ id }) => isWanted(id));
  // Noting the ids keeps these boxes from being openable again today.
  boxes.push(...full.map(({ id }) => id));
  return full.flatMap(({ Giftid }) => gift(Giftid));
}

function claim(player: Player, type: number, param: number): Thing[] {
  if (type === DailyMissionOpt.Claim) return claimTasks(player, (id) => id === param);
  if (type === DailyMissionOpt.OpenBox) return openBoxes(player, (id) => id === param);
  if (type !== DailyMissionOpt.ClaimAll) refuse(Refusal.Invalid);
  // the tasks first: their points fill the boxes
  return [...claimTasks(player, () => true), ...openBoxes(player, () => true)];
}

const missiondata = (player: Player) => ({
  missionlist: missions(player).map(({ id, times, reward }) => ({ id, times, reward })),
  activeness: activeness(player),
  activereward: claimedToday(player).boxes,
});

export default {
  commands: {
    setdeeds(player, count) {
      // The tally takes additions, so the difference is added: to reach 5 with 2 done it adds 3,
      // and to reach 1 it adds -1. Deeds without an entry in the tally are passed over.
      for (const deed in tallyOf(player)) did(player, deed as Deed, count - doneToday(player, deed as Deed));
    },
  },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILYMISSION_REWARD]: (player) =>
      missions(player).some(({ isDone }) => isDone) || openableBoxes(player).length > 0,
  },
  fills: {
    DseDailyMissionOpt: { missiondata: "always", droplist: [2, 3, 4] },
  },
  on: {
    DceDailyMissionOpt(player, { type, param }) {
      const act = () => {
        // Reading the state must succeed without things, so it leaves before the empty check.
        if (type === DailyMissionOpt.State) return [];
        const things = claim(player, type, param);
        return things.length ? merged(things) : refuse(Refusal.ConditionMissing);
      };
      answer(player, "DseDailyMissionOpt", { type, param }, act, (droplist) => ({
        droplist,
        missiondata: missiondata(player),
      }));
    },
  },
} satisfies Feature;
