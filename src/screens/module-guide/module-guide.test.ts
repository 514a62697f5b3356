/*
 * Runs the guide panel in a simulated game with one chapter of four tasks, answering as the server
 * would and comparing what is sent. Reading the sent requests empties them, so the bare calls
 * discard those made on opening.
 */
import { beforeEach, expect, test } from "vitest";
import { type MessageFields, type ModuleGuideTask, MsgHead } from "#protocol";
import { ModuleGuide } from "#protocol/requests/tasks";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import type { ModuleGuideItemUI } from "./module-guide-item-ui";
import { ModuleGuidePanelUI } from "./module-guide-panel-ui";

let game: TestGame;

/**
 * The three goals differ, so a wrong column shows up: Progress 1 expects 3, 2 expects 5, 3 expects
 * 7, and -1 expects the fallback of 1.
 */
const task = (id: number, Progress: number, Task_type = 4) => ({
  ...{ id, Progress, Task_type, Remarks_l: `t${id}`, Reward: 1 },
  ...{ Task_goalN: 3, Task_goalX: 5, Task_goalY: 7 },
});

beforeEach(() => {
  game = createTestGame({
    modul_guide_chapter: { 2: { id: 2, Chapter_l: "二", ChapterTitle_l: "邻居", ChapterStory_l: "…", ChapterGift: 1 } },
    modul_guide_task: byId([task(1, -1), task(2, 1), task(3, 2), task(4, 3)]),
  });
});

/**
 * The last argument is the chapter's state: 1 leaves its gift button off, 2 turns it on.
 */
const tell = (type: ModuleGuide, tasklist: MessageFields<ModuleGuideTask>[], state = 1) =>
  game.receive(MsgHead.DseModuleGuide, { type, chapter: 2, state, tasklist });

const rowsOf = (panel: ModuleGuidePanelUI) => panel.taskGroup.rows as ModuleGuideItemUI[];

test("tasks count against their own goals, and are claimed once", () => {
  const panel = openPanel(game, ModuleGuidePanelUI);
  // The tasks without a state count as undone, and those are the rows where the count itself is
  // shown.
  tell(ModuleGuide.State, [
    { id: 1, state: 1, count: 1 },
    { id: 2, count: 2 },
    { id: 3, count: 2 },
    { id: 4, state: 2, count: 7 },
  ]);
  game.stage.step(50);
  expect(rowsOf(panel).map((row) => `${row.state} ${row.progress.text}`)).toEqual([
    "done 1/1",
    "undone 2/3",
    "undone 2/5",
    "claimed 7/7",
  ]);
  game.sent();
  // Tapping twice must send a single claim.
  for (let i = 0; i < 2; i++) game.stage.tap(rowsOf(panel)[0].getBtn);
  // The chapter is not done, so this tap must send nothing.
  game.stage.tap(panel.getBtn);
  expect(game.sent()).toEqual([["DceModuleGuide", { type: ModuleGuide.ClaimTask, param: 1 }]]);
});

test("a chapter's gift closes it; a refusal asks how things stand", () => {
  const panel = openPanel(game, ModuleGuidePanelUI);
  tell(ModuleGuide.State, [{ id: 1, state: 2, count: 1 }], 2);
  game.sent();
  game.stage.tap(panel.getBtn);
  expect(game.sent()).toEqual([["DceModuleGuide", { type: ModuleGuide.ClaimChapter, param: 2 }]]);
  game.receive(MsgHead.DseModuleGuide, { type: ModuleGuide.ClaimChapter, res: 3 });
  // The new request after a refused claim is scheduled with a delay of 0, so the stage has to
  // advance before it is seen.
  game.stage.step(100);
  expect([panel.onStage, game.sent()]).toEqual([true, [["DceModuleGuide", { type: ModuleGuide.State }]]]);

  // one that can't be told isn't asked for in a rush
  for (const type of [ModuleGuide.State, 0]) game.receive(MsgHead.DseModuleGuide, { type, res: 3 });
  // Well short of PATIENCE, so neither of the two refusals may have led to a request yet.
  game.stage.step(1000);
  expect(game.sent()).toEqual([]);

  game.stage.tap(panel.getBtn);
  // A claimed chapter closes the panel without drawing, so the empty task list does not matter.
  tell(ModuleGuide.ClaimChapter, []);
  expect(panel.onStage).toBe(false);
});
