/*
 * Builds a small book of two chapters and checks what demonChapters makes of the server's three
 * lists, and where the book then opens. Chapters and spirits in the expected values are indexes
 * from 0, while the ids in the tables start at 1.
 */
import { beforeEach, expect, test } from "vitest";
import { createTestGame } from "#runtime/testing/index";
import { demonChapters, firstDemonChapter, firstDemonSpirit } from "./demon-set";
import { StoryStage } from "./stages/story-stage";
import { byId } from "./testing";

const [SPIRITS, PAGES] = [3, 4];
const spirits = [1, 2].flatMap((chapter) =>
  Array.from({ length: SPIRITS }, (_, i) => ({
    id: (chapter - 1) * SPIRITS + i + 1,
    chapter,
    order: i + 1,
    number_pieces: PAGES,
  })),
);
/**
 * Ids run on across spirits: spirit 1 has pages 1 to 4, chapter 1 ends at page 12, and page 14
 * belongs to spirit 4, the first of chapter 2.
 */
const pages = spirits.flatMap(({ id, chapter }) =>
  Array.from({ length: PAGES }, (_, i) => ({ id: (id - 1) * PAGES + i + 1, chapter, spirit: id, parts: i + 1 })),
);

beforeEach(() => {
  createTestGame({
    all_demon_set_chapter: byId([{ id: 1 }, { id: 2 }]),
    all_demon_set_spirit: byId(spirits),
    all_demon_set_debris: byId(pages),
  });
  // 20101 / 10000 rounds down to 2, so both chapters are within reach.
  StoryStage.Instance.LastStage = 20101;
});

const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

// Eight of twelve pages are 66.7, rounded to 67; eleven give 92. With pages but no news the book
// opens at its last chapter, hence index 1. A gift that waits is news of the chapter but of no
// spirit, so the spirit falls back to 0.
test.each([
  ["an empty book", [], [], [], [], { open: [0, 0], percent: 0, gift: "closed", news: false }],
  ["a page to lay in", [], [14, 18], [], [], { open: [1, 0], percent: 0, gift: "closed", news: false }],
  [
    "a reward of the second spirit",
    range(1, 8),
    [],
    [1],
    [],
    { open: [0, 1], percent: 67, gift: "closed", news: true },
  ],
  ["one page short", range(1, 11), [], [1, 2], [], { open: [1, 0], percent: 92, gift: "closed", news: false }],
  ["a gift to take", range(1, 12), [], [1, 2, 3], [], { open: [0, 0], percent: 100, gift: "ready", news: true }],
  ["a finished chapter", range(1, 12), [], [1, 2, 3], [1], { open: [1, 0], percent: 100, gift: "taken", news: false }],
])("%s", (_name, laid, found, monsterlist, chapterlist, expected) => {
  // An entry with award true is a laid page, with false a found one; a page without an entry is
  // missing.
  const entry = (award: boolean) => (manualid: number) => ({ manualid, award });
  const manuallist = [...laid.map(entry(true)), ...found.map(entry(false))];
  const chapters = demonChapters({ manuallist, monsterlist, chapterlist } as Parameters<typeof demonChapters>[0]);
  const chapter = firstDemonChapter(chapters);
  const { percent, gift, hasNews } = chapters[0];
  expect({ open: [chapter, firstDemonSpirit(chapters[chapter])], percent, gift, news: hasNews }).toEqual(expected);
});

test("chapters beyond the road that was walked stay shut", () => {
  // 10606 rounds down to chapter 1, which leaves out chapter 2.
  StoryStage.Instance.LastStage = 10606;
  expect(demonChapters()).toHaveLength(1);
});
