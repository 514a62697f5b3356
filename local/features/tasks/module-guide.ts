import { Refusal, TaskState } from "#protocol/requests/common";
import { GuideChapter, ModuleGuide } from "#protocol/requests/tasks";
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
import { taskState } from "../../own/states";
import { type Deed, tallyOf } from "../../own/tally";
import { gift, type Thing } from "../../own/things";
import { friendsOf } from "../../people/friends";
import { guildOf } from "../../people/guilds";

const guideOf = kept("module-guide", ({ isBeginner }) => ({ chapter: isBeginner ? 1 : 6, claimed: [] as number[] }));

const passed =
  (stage: number): Count =>
  (player) =>
    stage in stagesOf(player).stars ? 1 : 0;

const done =
  (deed: Deed): Count =>
  (player) =>
    tallyOf(player)[deed];

const bestLevel: Count = (player) => Math.max(...spiritsOf(player).list.map(({ level }) => level));
const fielded: Count = (player) => Object.keys(lineUpOf(player).places).length;

/** What counts for each task. */
const counts: Record<number, Count> = {
  101: (player) => spiritsOf(player).list.length - 1,
  102: fielded,
  103: passed(10101),
  104: (player) => equipmentOf(player).pieces.filter(({ pos }) => pos > 0).length,
  105: passed(10102),
  106: bestLevel,
  107: passed(10103),
  108: (player) => Math.max(0, tallyOf(player).summoned - 1),
  109: fielded,
  110: passed(10106),
  111: bestLevel,
  201: passed(10206),
  202: done("explored"),
  203: passed(10306),
  204: fielded,
  205: spirits(({ level }) => level >= 6),
  206: passed(10406),
  207: feats.enhanced,
  208: (player) => friendsOf(player).friends.length,
  209: passed(10506),
  210: spirits(({ breakthrough, upgraded }) => breakthrough + upgraded > 0),
  211: passed(10606),
  301: passed(20106),
  302: fielded,
  303: spirits(({ level }) => level >= 10),
  304: feats.codex,
  305: feats.spirits,
  306: done("arenaFights"),
  307: passed(20606),
  401: spirits(({ star }) => star > 0),
  402: spirits(({ level }) => level >= 16),
  403: done("diceThrown"),
  404: passed(30606),
  501: feats.guardians,
  502: (player) => (guildOf(player) ? 1 : 0),
  503: feats.refined,
  504: passed(40606),
  601: (player) => Object.keys(researchOf(player).levels).length,
  602: feats.power,
  603: feats.floor,
  604: passed(50606),
};

function tasks(player: Player) {
  const { chapter, claimed } = guideOf(player);
  return rows("modul_guide_task")
    .filter((task) => task.chapter === chapter)
    .map((task) => {
      const goal = { 2: task.Task_goalX, 3: task.Task_goalY }[task.Progress] ?? task.Task_goalN ?? 1;
      const count = counts[task.id]?.(player) ?? 0;
      return { id: task.id, count: Math.min(count, goal), state: taskState(claimed.includes(task.id), count >= goal) };
    });
}

function chapterState(player: Player): number {
  const { chapter } = guideOf(player);
  if (recordOf(player).level < (row("modul_guide_chapter", chapter)?.Level ?? 0)) return GuideChapter.Locked;
  return tasks(player).every(({ state }) => state === TaskState.Claimed) ? GuideChapter.Done : GuideChapter.Open;
}

function claimTask(player: Player, id: number): Thing[] {
  if (tasks(player).find((task) => task.id === id)?.state !== TaskState.Done) refuse(Refusal.ConditionMissing);
  guideOf(player).claimed.push(id);
  return gift(row("modul_guide_task", id)?.Reward);
}

function claimChapter(player: Player, chapter: number): Thing[] {
  const guide = guideOf(player);
  if (chapter !== guide.chapter || chapterState(player) !== GuideChapter.Done) refuse(Refusal.ConditionMissing);
  // after the last one there is none
  guide.chapter = row("modul_guide_chapter", chapter + 1) ? chapter + 1 : 0;
  return gift(row("modul_guide_chapter", chapter)?.ChapterGift);
}

function progress(player: Player) {
  const { chapter } = guideOf(player);
  return { chapter, state: chapter ? chapterState(player) : GuideChapter.Locked, tasklist: tasks(player) };
}

export default {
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
      answer(player, "DseModuleGuide", { type, param }, act, (droplist) => ({ ...progress(player), droplist }));
    },
  },
} satisfies Feature;
