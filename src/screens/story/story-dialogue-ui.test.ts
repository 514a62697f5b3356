/*
 * Tests the story talk from outside: what is typed, what taps do, and when the caller hears of the
 * end. The table holds three small groups, and each talk is started through one helper. Time moves
 * only by explicit steps, so a test can stop in the middle of a line.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Load, ObjectState } from "#framework";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { StoryDialogueUI } from "./story-dialogue-ui";

let game: TestGame;
let panel: StoryDialogueUI;

/**
 * Group 1 goes from a speaker on the left to a line without a portrait. Group 2 is a question
 * whose second option leads to group 3.
 */
const lines = [
  { DialogueGroup: 1, Context_l: "灯灭了！", Role_pos: 1, Role_res: "girl", look: 4, look_locate: [430, 520] },
  { DialogueGroup: 1, Context_l: "走吧", Role_pos: 0 },
  {
    DialogueGroup: 2,
    Context_l: "听谁的？",
    Role_pos: 2,
    Role_res: "wolf",
    If_choose: 1,
    option2_l: "狼",
    option2next: 3,
  },
  { DialogueGroup: 3, Context_l: "嗷" },
];

/**
 * Releasing first ends a talk that may still be open. The content is set before Load, which takes
 * it up, and the step lets the opening animation run.
 */
function start(group: number | string, ended?: () => void): void {
  panel = Game.Module.Get(StoryDialogueUI);
  panel.Release();
  panel.setContent(group, null, ended);
  panel.Load();
  game.stage.step(400);
}

const shown = () => panel.storyContent.text;

beforeEach(() => {
  game = createTestGame({
    story_data: Object.fromEntries(
      lines.map((line, i) => [i + 1, { id: i + 1, Role_name_l: "", Bg_pic: "", ...line }]),
    ),
  });
});

test("lines are typed; a tap completes one, the next goes on, the last ends the talk", () => {
  const ended = vi.fn();
  start(1, ended);
  // One character takes 50 ms, so the line of four is begun but not complete.
  game.stage.step(50);
  const begun = shown();
  expect("灯灭了！".startsWith(begun) && begun.length > 0 && begun.length < 4).toBe(true);
  game.stage.tap(panel.continue);
  expect([shown(), panel.model_left.visible, panel.story_look.visible]).toEqual(["灯灭了！", true, true]);
  game.stage.tap(panel.continue);
  // The second line has position 0, which belongs to neither side, so portrait and look both go.
  expect([panel.model_left.visible, panel.story_look.visible]).toEqual([false, false]);
  // Two characters need 100 ms, so this line completes without a tap.
  game.stage.step(300);
  expect(shown()).toBe("走吧");
  expect(ended).not.toHaveBeenCalled();
  game.stage.tap(panel.continue);
  expect(ended).toHaveBeenCalledOnce();
  expect(panel.State).toBe(ObjectState.Initial);
});

test("an answer leads to its own group, and the end is still the first caller's", () => {
  const ended = vi.fn();
  start(2, ended);
  game.stage.step(500);
  expect([shown(), panel.option2Btn.label]).toEqual(["听谁的？", "狼"]);
  game.stage.tap(panel.option2Btn);
  game.stage.step(600);
  expect([shown(), panel.optionGroup.visible]).toEqual(["嗷", false]);
  game.stage.tap(panel.skipBtn);
  // Group 3 was reached through the answer, yet the callback given for group 2 is called, and only
  // once.
  expect(ended).toHaveBeenCalledOnce();
});

test("taps that hurry a question don't go past it", () => {
  const ended = vi.fn();
  start(2, ended);
  game.stage.step(50);
  // Taps a point of the screen, not a chosen button. The first tap completes the question; the
  // other two must not end the talk.
  for (let taps = 0; taps < 3; taps++) game.stage.tap(360, 300);
  expect([shown(), panel.optionGroup.visible, ended.mock.calls.length]).toEqual(["听谁的？", true, 0]);
  // The pause of 1000 ms is over. The question is the last line of its group, so a tap now ends
  // the talk.
  game.stage.step(1000);
  game.stage.tap(panel.continue);
  expect(ended).toHaveBeenCalledOnce();
});

test("a talk that the end of another asks for follows it", () => {
  // The callback runs while the first talk is still ending, so the new one must survive the
  // release that follows.
  start(1, () => {
    panel.setContent(3);
    panel.Load();
  });
  game.stage.tap(panel.skipBtn);
  game.stage.step(700);
  expect([panel.State, shown()]).toEqual([ObjectState.Ready, "嗷"]);
});

test.each([0, 99])("group %i, which has no lines, ends at once", (group) => {
  const ended = vi.fn();
  start(group, ended);
  expect(ended).toHaveBeenCalledOnce();
  // The panel ends itself during loading and must not stay on the stage.
  expect([panel.State, panel.parent]).toEqual([ObjectState.Initial, null]);
});

test("a talk that is given up while its pictures load leaves nothing to undo", () => {
  const fresh = new StoryDialogueUI();
  // The stub starts no loading, so the panel is released before OnLoad has run.
  const load = vi.spyOn(Load.Ins(), "load").mockReturnValue(0);
  fresh.Load();
  fresh.Release();
  load.mockRestore();
  expect(fresh.State).toBe(ObjectState.Initial);
});
