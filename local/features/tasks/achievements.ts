/*
 * Keeps chains of achievements, where claiming one step brings up the next, and pays out their
 * rewards. The state of a chain is worked out from the number of steps claimed and a count of the
 * player's feats. Steps of the second category also open boxes, and finishing the third brings one
 * last gift. Claims return their things, or nothing, and the handler turns an empty result into a
 * refusal.
 */
import type { DceAchievementOpt } from "#protocol";
import { Refusal, TaskState } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { AchievementOpt } from "#protocol/requests/tasks";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../../game/feature";
import { kept, type Player, workedOut } from "../../game/player";
import { refuse } from "../../game/refusal";
import { option, row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { type Count, feats } from "../../own/feats";
import { gift, merged, type Thing } from "../../own/things";

/** The task of a finished chain. */
const NONE = -1;

/** Claimed steps by chain, and the boxes opened. */
const achievementsOf = kept("achievements", () => ({
  steps: {} as Record<number, number>,
  boxes: [] as number[],
  hasAllStars: false,
}));

/**
 * An id is made of category, chain and step: 20304 is category 2, chain 3, step 4. Claimed steps
 * are stored under the chain number alone, so a number must not be used in two categories.
 */
const chainOf = (id: number) => Math.floor(id / 100) % 100;
const categoryOf = (id: number) => Math.floor(id / 10000);

/** Each chain with the step that it has come to. */
const chains = workedOut((player) => {
  const { steps } = achievementsOf(player);
  return rows("challenge_task")
    .filter(({ id }) => id % 100 === 1)
    .map(({ id }) => {
      const groupid = chainOf(id);
      // The id of step 1 plus the steps claimed gives the current one: 20301 with 2 claimed reads
      // 20303. Steps must therefore be numbered without gaps, because a missing row ends the
      // chain.
      const task = row("challenge_task", id + (steps[groupid] ?? 0));
      const category = categoryOf(id);
      if (!task) return { groupid, category, taskid: NONE, param: 0, state: TaskState.Claimed };
      // A count name that feats does not have gives 0, so its task stays running.
      const count = (feats as Record<string, Count>)[task.Counts]?.(player) ?? 0;
      const state = count >= task.Number ? TaskState.Done : TaskState.Running;
      return { groupid, category, taskid: task.id, param: count, state };
    });
});

/** With the later steps of a chain that are done already, as far as they fit. */
function claim(player: Player, fits: (chain: ReturnType<typeof chains>[number]) => boolean): Thing[] {
  const { steps } = achievementsOf(player);
  // Holds at most one step of a chain, the current one, which is why claim calls itself for those
  // after it.
  const done = chains(player).filter((chain) => chain.state === TaskState.Done && fits(chain));
  if (!done.length) return [];
  const things = done.flatMap(({ groupid, taskid }) => {
    steps[groupid] = (steps[groupid] ?? 0) + 1;
    return gift(row("challenge_task", taskid)?.Reward);
  });
  // With 50 reached and goals of 10, 30 and 100, the first pass takes 10, the second 30, and the
  // third finds nothing and stops. When fits asks for one task id, the next step has another id,
  // so a single step is claimed.
  return [...things, ...claim(player, fits)];
}

/** Steps done in the second category, claimed or not: they open its boxes. */
function starsOf(player: Player): number {
  const { steps } = achievementsOf(player);
  const second = chains(player).filter(({ category }) => category === 2);
  // With two steps claimed and the third done, a chain gives 3. A finished chain is in state
  // Claimed and adds just its claimed steps.
  return second.reduce(
    (sum, { groupid, state }) => sum + (steps[groupid] ?? 0) + (state === TaskState.Done ? 1 : 0),
    0,
  );
}

function fullBoxes(player: Player, stars: number) {
  const { boxes } = achievementsOf(player);
  return rows("challenge_task_star").filter(({ id, ReqStar }) => ReqStar <= stars && !boxes.includes(id));
}

function openBoxes(player: Player, stars: number, fits: (id: number) => boolean): Thing[] {
  const { boxes } = achievementsOf(player);
  // fullBoxes has returned a finished list, so adding to boxes inside the loop does not disturb
  // it.
  return fullBoxes(player, stars).flatMap(({ id, Reward }) => {
    if (!fits(id)) return [];
    boxes.push(id);
    return gift(Reward);
  });
}

function mayClaimAllStars(player: Player): boolean {
  const third = chains(player).filter(({ category }) => category === 3);
  // The gift waits until all chains of the third category have run out of tasks, which means
  // claimed and not merely done.
  return !achievementsOf(player).hasAllStars && third.every(({ taskid }) => taskid === NONE);
}

function claimAllStars(player: Player): Thing[] {
  if (!mayClaimAllStars(player)) return [];
  // Set before the gift is returned, so a second request gets an empty list and is refused.
  achievementsOf(player).hasAllStars = true;
  return gift(option(Option.AllStarsGift));
}

function claimed(player: Player, { type, param }: DceAchievementOpt): Thing[] {
  // the steps done now count for the boxes, whether they are claimed with them or not
  const stars = starsOf(player);
  if (type === AchievementOpt.Claim) return claim(player, ({ taskid }) => taskid === param);
  if (type === AchievementOpt.ClaimFirstCategory) return claim(player, ({ category }) => category === 1);
  if (type === AchievementOpt.ClaimSecondCategory) {
    return [...claim(player, ({ category }) => category === 2), ...openBoxes(player, stars, () => true)];
  }
  if (type === AchievementOpt.OpenBox) return openBoxes(player, stars, (id) => id === param);
  return type === AchievementOpt.ClaimAllStars ? claimAllStars(player) : refuse(Refusal.Invalid);
}

const isDone = (player: Player, category: number) =>
  chains(player).some((chain) => chain.category === category && chain.state === TaskState.Done);

export default {
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_ACHIEVEMENT_1]: (player) => isDone(player, 1),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_ACHIEVEMENT_2]: (player) =>
      isDone(player, 2) || fullBoxes(player, starsOf(player)).length > 0,
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_ACHIEVEMENT_3]: (player) => isDone(player, 3) || mayClaimAllStars(player),
  },
  fills: {
    DseAchievementOpt: { achievementdata: "always" },
  },
  on: {
    DceAchievementOpt(player, request) {
      const { type, param } = request;
      const act = () => {
        // Asking for the state returns early, since an empty list would otherwise be refused
        // below.
        if (type === AchievementOpt.State) return [];
        const things = claimed(player, request);
        return things.length ? merged(things) : refuse(Refusal.ConditionMissing);
      };
      // The last function receives what act returned, so the chains and boxes it reads already
      // include the claim.
      answer(player, "DseAchievementOpt", { type }, act, (droplist) => {
        const { boxes, hasAllStars } = achievementsOf(player);
        return {
          param: type === AchievementOpt.Claim ? param : 0,
          achievementdata: { achievementlist: chains(player), isopend: hasAllStars, stargear: boxes, droplist },
        };
      });
    },
  },
} satisfies Feature;
