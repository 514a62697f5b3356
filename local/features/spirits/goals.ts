/*
 * Keeps the goals that ask a line-up for raised spirits: which are open, how far each has come,
 * and whether its gift was claimed. Progress is never stored but counted from the fielded spirits
 * whenever it is needed, and only the claimed ids are kept. Claiming an id takes it off the open
 * goals, which lets a later row of the table move up.
 */
import { Refusal } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { SpiritTarget, TargetCondition } from "#protocol/requests/spirits";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { showWhole } from "../../game/show";
import { row, rows } from "../../game/tables";
import { tryToGain } from "../../own/answers";
import { mayUse, recordOf } from "../../own/record";
import { lineUpOf, type Spirit, spiritsOf } from "../../own/spirits";
import { gift, type Thing } from "../../own/things";

/** So many goals wait side by side. */
const OPEN = 3;

const claimsOf = kept("spirit-goals", () => ({ claimed: [] as number[] }));

/** A goal is told of when spirits can soon be raised so far. */
const AHEAD = 5;

/** The first one asks for a breakthrough. */
const openGoals = (player: Player) =>
  rows("spirit_target")
    .filter(({ id }) => mayUse(player, Gate.Breakthroughs) && !claimsOf(player).claimed.includes(id))
    .filter(({ conditionNumber: [level] }) => level <= recordOf(player).level + AHEAD)
    .slice(0, OPEN);

function valueFor(spirit: Spirit, condition: TargetCondition): number {
  // An upgrade weighs as much as five breakthroughs: one upgrade and 3 breakthroughs make 8.
  if (condition === TargetCondition.Breakthrough) return spirit.breakthrough + 5 * spirit.upgraded;
  if (condition === TargetCondition.Star) return spirit.star;
  if (condition === TargetCondition.Quality) return qualityOf(spirit);
  // Reform 2 reads row 1. A reformed spirit counts with that row's level if its present one is
  // lower.
  const before = spirit.reformed ? (row("spirits_reform", spirit.reformed - 1)?.Level ?? 0) : 0;
  return Math.max(spirit.level, before);
}

function qualityOf({ tid, upgraded }: Spirit): number {
  // With a Quality of "3|4|5", a spirit upgraded once has 4. A missing part becomes NaN, which
  // meets no condition.
  return Number(String(row("spirits_data", tid)?.Quality).split("|")[upgraded]);
}

/** Who of the line-up counts for each task of a goal. */
function progress(player: Player, id: number) {
  const goal = row("spirit_target", id) ?? refuse(Refusal.Invalid);
  const fielded = new Set(Object.values(lineUpOf(player).places));
  const team = spiritsOf(player).list.filter(({ tid }) => fielded.has(tid));
  const tasks = goal.targetCondition.map((condition, i) => {
    // The three lists of a goal run side by side: entry i of each belongs to the same task.
    const counted = team.filter((spirit) => valueFor(spirit, condition) >= goal.conditionNumber[i]);
    return { counted, isDone: counted.length >= goal.spiritNumber[i] };
  });
  return { goal, tasks, isDone: tasks.every(({ isDone }) => isDone) };
}

function state(player: Player, id: number) {
  const { tasks, isDone } = progress(player, id);
  // One set of ids per task, so that only spirits who count for all tasks of the goal are listed
  // in the end.
  const all = tasks.map(({ counted }) => new Set(counted.map(({ tid }) => tid)));
  return {
    state: isDone ? 1 : 0,
    rewardlist: tasks.map((task, i) => ({ taskid: i + 1, param: task.counted.length, state: task.isDone ? 1 : 0 })),
    spiritid: [...all[0]].filter((tid) => all.every((counted) => counted.has(tid))),
  };
}

function claim(player: Player, id: number): Thing[] {
  const { claimed } = claimsOf(player);
  // Has to come before the check for open goals, which leaves claimed ones out and would give the
  // wrong reason.
  if (claimed.includes(id)) refuse(Refusal.AlreadyTaken);
  const { goal, isDone } = progress(player, id);
  // Compares row objects, not ids, so both table lookups must hand out the same object for a goal.
  if (!isDone || !openGoals(player).includes(goal)) refuse(Refusal.ConditionMissing);
  claimed.push(id);
  return gift(goal.giftId);
}

export default {
  shows: [
    showWhole("DseSpiritTargetInfo", (player) => {
      const ids = openGoals(player).map(({ id }) => id);
      return { id: ids, reddot: ids.map((id) => progress(player, id).isDone) };
    }),
  ],
  fills: {
    DseSpiritTargetChallenge: { droplist: [2] },
  },
  on: {
    DceSpiritTargetChallenge(player, { type, param }) {
      const { res, gained } = tryToGain(player, () => {
        if (type === SpiritTarget.Claim) return claim(player, param);
        return type === SpiritTarget.State ? [] : refuse(Refusal.Invalid);
      });
      // Read after the claim. An unknown id is kept away from the progress count, which would
      // refuse it outside the guarded call.
      const known = row("spirit_target", param) ? state(player, param) : {};
      player.send("DseSpiritTargetChallenge", { ...known, type, param, res, droplist: gained });
    },
  },
} satisfies Feature;
