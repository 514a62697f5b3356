/*
 * Runs the book of demon pages against a test game with two chapters of three spirits, and feeds
 * it the server's answers by hand. The tests follow where the book opens, what a tap on a chapter
 * does, which answers show a reward, and when the book is asked for again.
 */
import { beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { MonsterManualOpt } from "#protocol/requests/demon-set";
import { StoryStage } from "#rules";
import { Game } from "#runtime";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";
import { MultipleRewards } from "#uikit";
import { openPanel, told } from "../testing";
import { DemonSetUI } from "./demon-set-ui";

let game: TestGame;

/** Chapters of three spirits, each on one page; the ids of chapter 2 begin at 21. */
const ids = [1, 2].flatMap((chapter) => [1, 2, 3].map((order) => ({ id: 10 * chapter + order, chapter, order })));

beforeEach(() => {
  game = createTestGame({
    all_demon_set_chapter: { 1: { id: 1, title_l: "one" }, 2: { id: 2, title_l: "two" } },
    all_demon_set_spirit: byId(ids.map((row) => ({ ...row, number_pieces: 1 }))),
    all_demon_set_debris: byId(ids.map(({ id, chapter }) => ({ id, chapter, spirit: id, parts: 1 }))),
    err_code: { 4: { ErrorWords_l: "not now" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  StoryStage.Instance.LastStage = 20101;
});

/**
 * A page told with false is one that the book opens at; with true it is passed over.
 */
const tell = (pages: Record<number, boolean>) =>
  game.receive(MsgHead.DseMonsterManualOpt, {
    res: 0,
    type: MonsterManualOpt.State,
    manuallist: Object.entries(pages).map(([id, award]) => ({ manualid: Number(id), award })),
  });
const shown = (panel: DemonSetUI) => [panel.chapterName.text, panel.spiritList.selectedIndex];

test("the book opens where a page waits, each time anew", () => {
  const panel = openPanel(game, DemonSetUI);
  tell({ 22: false });
  // Id 22 is chapter 2, order 2, and the list counts from 0, hence index 1.
  expect(shown(panel)).toEqual(["two", 1]);
  openPanel(game, DemonSetUI);
  // Now 22 no longer waits and 11 does, so a chapter remembered from the first opening would show
  // here.
  tell({ 22: true, 11: false });
  expect(shown(panel)).toEqual(["one", 0]);
});

test("the shown chapter's own tab leaves the spirit that is looked at", () => {
  const panel = openPanel(game, DemonSetUI);
  tell({ 11: false, 22: false });
  game.stage.tap(panel.spiritList.rows[2]);
  // The first tab belongs to the chapter already shown, so index 2 stays. The other tab goes to
  // the waiting page 22, at index 1.
  game.stage.tap(panel.chapterGroup.rows[0]);
  expect(shown(panel)).toEqual(["one", 2]);
  game.stage.tap(panel.chapterGroup.rows[1]);
  expect(shown(panel)).toEqual(["two", 1]);
});

test.each([
  [MonsterManualOpt.State, false],
  [MonsterManualOpt.ClaimSpirit, true],
])("an answer to request %i shows what it brings: %s", (type, isShown) => {
  openPanel(game, DemonSetUI);
  // Both cases carry the same reward and no res, which counts as success; the type alone makes the
  // difference.
  game.receive(MsgHead.DseMonsterManualOpt, { type, reward: { drops: [{ type: 3, amount: 100 }] } });
  const rewards = Game.Module.Get(MultipleRewards);
  expect(rewards.onStage).toBe(isShown);
  rewards.Release();
});

test("a refused page is followed by the whole book, a refused book by nothing", () => {
  openPanel(game, DemonSetUI);
  const ask = ["DceMonsterManualOpt", { type: MonsterManualOpt.State }];
  expect(game.sent()).toEqual([ask]);
  game.receive(MsgHead.DseMonsterManualOpt, { res: 4 });
  // This refusal meets the request made on opening, so the error is told and nothing is sent. An
  // earlier call of sent() has already taken that first request out of the record.
  expect([told(), game.sent()]).toEqual([["not now"], []]);
  tell({ 11: false });
  // The book has been answered by now, so this refusal is taken for that of another request and
  // the book is asked for once more. The refusal after it meets that very request and ends the
  // chain.
  game.receive(MsgHead.DseMonsterManualOpt, { res: 4 });
  expect(game.sent()).toEqual([ask]);
  game.receive(MsgHead.DseMonsterManualOpt, { res: 4 });
  expect(game.sent()).toEqual([]);
});
