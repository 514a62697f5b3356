import { CfgHead, type DseMonsterManualOpt, MsgHead, type TableRow } from "#protocol";
import { Game, keepWhenRefused } from "#runtime";
import { StoryStage } from "./stages/story-stage";

// The torn book: chapters of three spirits, each drawn on four or six pages that are found one by one.

keepWhenRefused(MsgHead.DseMonsterManualOpt, "manuallist", "monsterlist", "chapterlist");

type Book = Pick<DseMonsterManualOpt, "manuallist" | "monsterlist" | "chapterlist">;

export interface DemonPage {
  row: TableRow<"all_demon_set_debris">;
  /** A page that was found must still be laid into the book. */
  state: "missing" | "found" | "laid";
}

export interface DemonSpirit {
  row: TableRow<"all_demon_set_spirit">;
  pages: DemonPage[];
  laid: number;
  reward: "closed" | "ready" | "taken";
  /** Something can be done here. */
  hasNews: boolean;
}

export interface DemonChapter {
  row: TableRow<"all_demon_set_chapter">;
  spirits: DemonSpirit[];
  percent: number;
  gift: "closed" | "ready" | "taken";
  hasPages: boolean;
  hasNews: boolean;
  isDone: boolean;
}

/** The chapters that the player has reached on the road, as the book has them now. */
export function demonChapters(
  book: Book | undefined = Game.GameData.getValue(MsgHead.DseMonsterManualOpt),
): DemonChapter[] {
  const reached = Math.max(1, Math.floor((StoryStage.Instance.LastStage ?? 0) / 10000));
  const laid = new Map(book?.manuallist.map(({ manualid, award }) => [manualid, award]));
  return Game.ConfigData.getTableArray(CfgHead.all_demon_set_chapter)
    .filter(({ id }) => id <= reached)
    .map((row) => chapterOf(row, laid, book));
}

function chapterOf(row: DemonChapter["row"], laid: Map<number, boolean>, book: Book | undefined): DemonChapter {
  const spirits = Game.ConfigData.getTableArray(CfgHead.all_demon_set_spirit)
    .filter(({ chapter }) => chapter === row.id)
    .map((spirit) => spiritOf(spirit, laid, book));
  const pages = spirits.flatMap((spirit) => spirit.pages);
  const count = pages.filter(({ state }) => state === "laid").length;
  const isTaken = !!book?.chapterlist.includes(row.id);
  const isWhole = pages.length > 0 && count === pages.length;
  const hasAll = pages.length > 0 && pages.every(({ state }) => state !== "missing");
  return {
    row,
    spirits,
    percent: Math.round((100 * count) / Math.max(1, pages.length)),
    gift: isTaken ? "taken" : isWhole ? "ready" : "closed",
    hasPages: pages.some(({ state }) => state !== "missing"),
    hasNews: spirits.some(({ hasNews }) => hasNews) || (hasAll && !isTaken),
    isDone: isTaken && spirits.every(({ reward }) => reward === "taken"),
  };
}

function spiritOf(row: DemonSpirit["row"], laid: Map<number, boolean>, book: Book | undefined): DemonSpirit {
  const pages = Game.ConfigData.getTableArray(CfgHead.all_demon_set_debris)
    .filter(({ spirit }) => spirit === row.id)
    .map((page): DemonPage => {
      const isLaid = laid.get(page.id);
      return { row: page, state: isLaid === undefined ? "missing" : isLaid ? "laid" : "found" };
    });
  const count = pages.filter(({ state }) => state === "laid").length;
  const isWhole = count === row.number_pieces;
  const reward = book?.monsterlist.includes(row.id) ? "taken" : isWhole ? "ready" : "closed";
  const hasNews = reward === "ready" || pages.some(({ state }) => state === "found");
  return { row, pages, laid: count, reward, hasNews };
}

/** The spirit of a chapter to show first: the first one where something can be done. */
export function firstDemonSpirit({ spirits }: DemonChapter): number {
  return Math.max(
    0,
    spirits.findIndex(({ hasNews }) => hasNews),
  );
}

/** The chapter to open the book at: the first with something to do, else the last one if it has been begun. */
export function firstDemonChapter(chapters: readonly DemonChapter[]): number {
  const news = chapters.findIndex(({ hasPages, hasNews }) => hasPages && hasNews);
  if (news >= 0) return news;
  return chapters.some(({ hasPages }) => hasPages) ? chapters.length - 1 : 0;
}
