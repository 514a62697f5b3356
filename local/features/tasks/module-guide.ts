/*
 * Leads a player through chapters of tasks, with a reward for each task and a gift for finishing a
 * chapter. Progress is not stored: it is worked out from stages, spirits, equipment and other
 * records whenever it is needed. Just the current chapter and the claimed task ids are kept.
 * Claiming all tasks makes the chapter done, and claiming its gift moves on to the next, or to 0
 * after the last.
 */
import type { TableRow } from "#protocol";
import { Refusal, TaskState } from "#protocol/requests/common";
import { GuideChapter, ModuleGuide } from "#protocol/requests/tasks";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { equipmentOf } from "../../own/equipment";
import { type Count, feats, spirits } from "../../own/feats";
import { recordOf } from "../../own/record";
import { researchOf } from "../../own/research";
import { lineUpOf, spiritsOf } from "../../own/spirits";
import { stagesOf } from "../../own/stages";
import { claimableFirst, taskState } from "../../own/states";
import { type Deed, tallyOf } from "../../own/tally";
import { gift, type Thing } from "../../own/things";
import { friendsOf } from "../../people/friends";
import { guildOf } from "../../people/guilds";

/**
 * Players who are not beginners start at chapter 6, so the earlier chapters are not asked of them.
 */
const guideOf = kept("module-guide", ({ isBeginner }) => ({ chapter: isBeginner ? 1 : 6, claimed: [] as number[] }));

/**
 * Makes a counter from a deed's name that reads the tally itself, not the part done today.
 */
const done =
  (deed: Deed): Count =>
  (player) =>
    tallyOf(player)[deed];

/**
 * Needs at least one spirit, since Math.max of nothing is -Infinity.
 */
const bestLevel: Count = (player) => Math.max(...spiritsOf(player).list.map(({ level }) => level));
const fielded: Count = (player) => Object.keys(lineUpOf(player).places).length;
/** SR and above. */
const isRare = (tid: number) => (row("spirits_data", tid)?.Grade ?? 0) >= 3;
/**
 * Counts places, not pieces: two pieces at place 1 and one at place 2 make 2. Pieces at a place
 * where no spirit stands are left out.
 */
const dressed: Count = (player) =>
  new Set(equipmentOf(player).pieces.flatMap(({ pos }) => (lineUpOf(player).places[pos] ? [pos] : []))).size;

/** What counts for the tasks that ask for no stage. */
const counts: Record<number, Count> = {
  // One spirit is taken off, so a player with a single one has 0.
  101: (player) => spiritsOf(player).list.length - 1,
  102: fielded,
  104: (player) => equipmentOf(player).pieces.filter(({ pos }) => pos > 0).length,
  106: bestLevel,
  // The first summon is not counted: 1 gives 0 and 4 gives 3. With none at all, the result is held
  // at 0.
  108: (player) => Math.max(0, tallyOf(player).summoned - 1),
  109: fielded,
  111: bestLevel,
  200: fielded,
  202: done("explored"),
  204: dressed,
  205: spirits(({ level }) => level >= 6),
  207: feats.enhanced,
  208: (player) => friendsOf(player).friends.length,
  210: spirits(({ breakthrough, upgraded }) => breakthrough + upgraded > 0),
  300: fielded,
  302: feats.codex,
  303: spirits(({ tid }) => isRare(tid)),
  304: spirits(({ level }) => level >= 10),
  306: (player) => Object.values(lineUpOf(player).places).filter(isRare).length,
  309: done("arenaFights"),
  402: spirits(({ level }) => level >= 12),
  406: spirits(({ star }) => star > 0),
  502: spirits(({ level }) => level >= 16),
  504: done("diceThrown"),
  506: feats.guardians,
  602: (player) => (guildOf(player) ? 1 : 0),
  604: feats.refined,
  606: (player) => Object.keys(researchOf(player).levels).length,
  608: feats.floor,
  609: feats.power,
};

/**
 * A task with a stage counts 1 once that stage has an entry among the stars, else 0. Rows without
 * a stage need an entry in counts under their id, or the call fails.
 */
const countOf = (player: Player, { id, stage }: TableRow<"modul_guide_task">) =>
  stage ? Number(stage in stagesOf(player).stars) : counts[id](player);

/** The kind of tasks that ask for so many spirits in the line-up. */
const LINE_UP = 2;

function tasks(player: Player) {
  const { chapter, claimed } = guideOf(player);
  // Used for the order alone: a task that cannot be done yet is still listed. Line-up tasks also
  // need enough spirits owned, whether or not they are placed.
  const canDo = ({ Level = 0, Task_type, Task_goalN }: TableRow<"modul_guide_task">) =>
    recordOf(player).level >= Level && (Task_type !== LINE_UP || spiritsOf(player).list.length >= Task_goalN);
  return rows("modul_guide_task")
    .filter((task) => task.chapter === chapter)
    .sort((a, b) => Number(canDo(b)) - Number(canDo(a)))
    .map((task) => {
      // Progress chooses the column that holds the goal: 2 takes Task_goalX, 3 takes Task_goalY,
      // and others take Task_goalN. An empty choice falls back to Task_goalN and then to 1.
      const goal = { 2: task.Task_goalX, 3: task.Task_goalY }[task.Progress] ?? task.Task_goalN ?? 1;
      const count = countOf(player, task);
      // The shown count stops at the goal, so 7 of 5 is sent as 5.
      return { id: task.id, count: Math.min(count, goal), state: taskState(claimed.includes(task.id), count >= goal) };
    });
}

function chapterState(player: Player): number {
  const { chapter } = guideOf(player);
  if (recordOf(player).level < (row("modul_guide_chapter", chapter)?.Level ?? 0)) return GuideChapter.Locked;
  // Tasks must be claimed, not merely done, before the chapter counts as done.
  return tasks(player).every(({ state }) => state === TaskState.Claimed) ? GuideChapter.Done : GuideChapter.Open;
}

function claimTask(player: Player, id: number): Thing[] {
  // Searches the current chapter alone, so an id from another chapter is refused like one that is
  // running or already claimed.
  if (tasks(player).find((task) => task.id === id)?.state !== TaskState.Done) refuse(Refusal.ConditionMissing);
  guideOf(player).claimed.push(id);
  return gift(row("modul_guide_task", id)?.Reward);
}

function claimChapter(player: Player, chapter: number): Thing[] {
  const guide = guideOf(player);
  // The chapter must be the current one, so a repeated request is refused once the guide has moved
  // on.
  if (chapter !== guide.chapter || chapterState(player) !== GuideChapter.Done) refuse(Refusal.ConditionMissing);
  // after the last one there is none
  guide.chapter = row("modul_guide_chapter", chapter + 1) ? chapter + 1 : 0;
  // Uses the chapter that was asked for, because guide.chapter already points to the next.
  return gift(row("modul_guide_chapter", chapter)?.ChapterGift);
}

function progress(player: Player) {
  const { chapter } = guideOf(player);
  return {
    chapter,
    state: chapter ? chapterState(player) : GuideChapter.Locked,
    tasklist: claimableFirst(tasks(player)),
  };
}

export default {
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_MODULE_GUIDE]: (player) => {
      const { state, tasklist } = progress(player);
      const isWaiting = tasklist.some((task) => task.state === TaskState.Done);
      // Finished tasks in a locked chapter light no dot; a chapter whose gift is waiting does.
      return state === GuideChapter.Done || (state === GuideChapter.Open && isWaiting);
    },
  },
  fills: {
    DseModuleGuide: { chapter: "always", tasklist: "always", droplist: [2, 3] },
  },
  on: {
    DceModuleGuide(player, { type, param }) {
      const act = () => {
        if (type === ModuleGuide.ClaimTask) return claimTask(player, param);
        if (type === ModuleGuide.ClaimChapter) return claimChapter(player, param);
        return type === ModuleGuide.State ? [] : refuse(Refusal.Invalid);
      };
      // progress is read after act has run, so the answer to a chapter claim already shows the
      // next chapter and its tasks.
      answer(player, "DseModuleGuide", { type, param }, act, (droplist) => ({ ...progress(player), droplist }));
    },
  },
} satisfies Feature;
