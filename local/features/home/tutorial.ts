import { Refusal } from "#protocol/requests/common";
import { LAST_CHAPTER, TutorialOpt } from "#protocol/requests/tutorial";
import type { Feature } from "../../game/feature";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { stagesOf } from "../../own/stages";

/** The stage that a chapter wins, which is over with it. */
const FIGHTS: Record<number, number> = { 8: 10101, 12: 10102, 16: 10103 };
/** The chapter of the torn book ends with its last page, though its key is the first. */
const BOOK = 17;
/** Panels hold the screen while they open, and count on a network that takes its time. */
const ANSWER_TIME = 200;

/** The last sub-step reported. */
const tutorialOf = kept("tutorial", ({ isBeginner }) => ({ chapter: 0, step: 0, isFinished: !isBeginner }));

const lastStep = (chapter: number) => rows("newplayer_guide").filter(({ Step }) => Step === chapter).length;

/** Where a login finds the player: always at a sub-step that the main face can show. */
function resumePoint(player: Player): { chapter: number; step: number } {
  const { chapter, step } = tutorialOf(player);
  if (chapter === 0) return { chapter, step };
  if (chapter === 1 || (chapter === 2 && step < 4)) return { chapter: 1, step: 1 };
  if (chapter === 2) return { chapter: 3, step: 1 };
  const { KeyStep = 1 } = row("newplayer_guide_step", chapter) ?? {};
  const isOver =
    chapter === BOOK ? step >= lastStep(BOOK) : step >= KeyStep || FIGHTS[chapter] in stagesOf(player).stars;
  if (isOver) return { chapter, step: KeyStep };
  return chapter === 3 ? { chapter, step: 1 } : { chapter: chapter - 1, step: lastStep(chapter - 1) };
}

function finishedChapters(player: Player): number[] {
  const { chapter, step, isFinished } = tutorialOf(player);
  const count = isFinished ? LAST_CHAPTER : step >= lastStep(chapter) ? chapter : chapter - 1;
  return Array.from({ length: Math.max(0, count) }, (_, i) => i + 1);
}

export default {
  start(player) {
    const tutorial = tutorialOf(player);
    const { isFinished } = tutorial;
    // a login doesn't play the second cut-scene again
    if (tutorial.chapter === 2 && tutorial.step === 4) tutorial.step = 5;
    const point = isFinished ? { chapter: LAST_CHAPTER, step: 1 } : resumePoint(player);
    const chapterlist = finishedChapters(player);
    player.send("DseTutorialOpt", { res: 0, type: TutorialOpt.State, ...point, chapterlist, finish: isFinished });
  },
  commands: {
    /** The end, or the sub-step that was reported last. */
    settutorial(player, chapter, step, isFinished) {
      if (chapter > LAST_CHAPTER) refuse(Refusal.Invalid);
      Object.assign(tutorialOf(player), { chapter, step, isFinished: isFinished === 1 });
    },
  },
  fills: {
    DseTutorialOpt: { chapter: "always", step: "always", chapterlist: "always", finish: "always" },
  },
  on: {
    DceTutorialOpt(player, { chapter, step }) {
      if (chapter < 1 || chapter > LAST_CHAPTER) {
        player.send("DseTutorialOpt", { res: Refusal.Invalid, type: TutorialOpt.Reached });
        return;
      }
      const tutorial = tutorialOf(player);
      // the second cut-scene ends chapter 2, though it reports the start of chapter 3
      const endsChapter2 = chapter === 3 && step === 1 && tutorial.chapter === 2 && tutorial.step === 4;
      const point = endsChapter2 ? { chapter: 2, step: 5 } : { chapter, step };
      const isLater =
        point.chapter > tutorial.chapter || (point.chapter === tutorial.chapter && point.step > tutorial.step);
      if (isLater) Object.assign(tutorial, point);
      if (chapter === LAST_CHAPTER) tutorial.isFinished = true;
      const chapterlist = finishedChapters(player);
      const finish = tutorial.isFinished;
      player.world.after(ANSWER_TIME, () =>
        player.send("DseTutorialOpt", { res: 0, type: TutorialOpt.Reached, ...point, chapterlist, finish }),
      );
    },
  },
} satisfies Feature;
