/*
 * Plays both grounds on their real panels, with messages in and requests out. Each test opens a
 * panel, tells it the state of its kinds and lets the stage run until the pictures rest, then taps
 * and looks at labels, notices or what was sent. The game is made anew for each test; sent() and
 * told() are emptied by reading, so a bare call clears what the opening caused.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { Node } from "#engine";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../../testing";
import { ExerciseArea } from "./exercise-area";
import { ExerciseAwaken } from "./exercise-awaken";

let game: TestGame;

// Area 201 has the lower sort, so its kind stands before that of 101 to 105, whatever the order in
// the message. Option 42 gives the paths 5 tries.
beforeEach(() => {
  const area = (id: number, sort: number) => ({
    id,
    sort,
    name_l: `area ${id}`,
    costSpirit: 10,
    PreviewType: [],
    bgPic: String(id),
  });
  const path = (id: number, type: number) => ({ id, type, name_l: `path ${id}`, showItemId: [], bookId: [] });
  game = createTestGame({
    dungeons_data: byId([101, 102, 103, 104, 105].map((id) => area(id, 2)).concat(area(201, 1))),
    awaken_data: byId([path(101, 1), path(102, 1)]),
    global_options: { 42: { id: 42, Num: 5 } },
    err_code: { 602: { ErrorWords_l: "no tries" }, 1508: { ErrorWords_l: "no more to buy" } },
  });
  const currency = { vitality: 100, cash: 50 };
  game.receive(MsgHead.DseUserInfo, { info: { uid: "me", level: 60 }, currency });
});

/**
 * The default type 0 is taken by either ground; tests about telling them apart pass their own.
 */
const tell = (alldugeon: object[], more: object = {}, type = 0) =>
  game.receive(MsgHead.DseDugeonOpt, { type, dugeondata: { alldugeon, ...more } });
const STAGES = [101, 102, 103, 104, 105];

// The step after the last one passed is chosen: 2 passed give the third. With all 5 passed it
// stays at the last, which can then be swept. The kind without stages gets no tab.
test.each([
  [0, "area 101", false],
  [2, "area 103", false],
  [5, "area 105", true],
])("with %i steps passed a ground stands at %s", (process, name, isSwept) => {
  const panel = openPanel(game, ExerciseArea, { panelType: [2] });
  tell([{ process, remaintimes: 2, totaltimes: 2, stageids: STAGES }, { stageids: [201] }, { stageids: [] }]);
  // 400 ms outlast the slide of 200.
  game.stage.step(400);
  expect([panel.labelName.text, panel.btnSweep.enabled, panel.groupKinds.children.length]).toEqual([name, isSwept, 2]);
});

// Both tries go into a single request, and the second tap, made before any answer, adds none.
test("a sweep takes all tries of its ground at once", () => {
  const panel = openPanel(game, ExerciseArea, { panelType: [1] });
  tell([{ process: 5, remaintimes: 2, totaltimes: 2, stageids: STAGES }]);
  game.stage.step(400);
  game.sent();
  game.stage.tap(panel.btnSweep);
  game.stage.tap(panel.btnSweep);
  expect(game.sent()).toEqual([["DceBattleSweep", { type: 4, targetID: "105", times: 2 }]]);
});

// The third step is swept, so index 2 is held. The refusal has to let go of it, or the other
// ground, with nothing passed, wouldn't stand at its first step, 104.
test("after a refused sweep the other grounds stand where they stood", () => {
  const panel = openPanel(game, ExerciseArea, { panelType: [2] });
  const ground = (process: number, stageids: number[]) => ({ process, remaintimes: 0, totaltimes: 2, stageids });
  tell([ground(3, [101, 102, 103]), ground(0, [104, 105, 201])]);
  game.stage.step(400);
  game.stage.tap(panel.groupStages.children[2] as Node);
  game.stage.tap(panel.btnSweep);
  game.receive(MsgHead.DseBattleSweep, { res: 602 });
  game.stage.tap(panel.groupKinds.children[0] as Node);
  expect([panel.labelName.text, told()]).toEqual(["area 104", ["no tries"]]);
});

// The second tap comes 100 ms into a slide of 200, so the first slide is cut off halfway. Its end
// may not put the picture of the left step over the right one.
test("whoever turns back at once sees the picture that belongs to the step", () => {
  const panel = openPanel(game, ExerciseArea, { panelType: [1] });
  tell([{ process: 3, remaintimes: 2, totaltimes: 2, stageids: STAGES }]);
  game.stage.step(400);
  const before = panel.imageBg.source;
  game.stage.tap(panel.groupStages.children[0] as Node);
  game.stage.step(100);
  game.stage.tap(panel.groupStages.children[3] as Node);
  game.stage.step(400);
  expect(panel.imageBg.source).toBe(before);
});

// The count reads 0/5 although the message says 9 in all: the paths take their total from the
// option.
test.each([
  ["a try can be bought", 1, [["DceDugeonOpt", { type: 3 }]], []],
  ["nothing is left to buy", 0, [], ["no more to buy"]],
])("without tries the way onto a path leads to the purchase: %s", async (_name, remainbuy, sent, words) => {
  const panel = openPanel(game, ExerciseAwaken, { panelType: [1] });
  tell([{ process: 1, remaintimes: 0, totaltimes: 9 }], { buycost: 20, remainbuy });
  game.stage.step(400);
  game.sent();
  game.stage.tap(panel.btnChallenge);
  // The question is put only if something can be bought; otherwise the notice comes at once.
  if (remainbuy) await answer(game, true);
  expect([game.sent(), told(), panel.labelCount.text]).toEqual([sent, words, "0/5"]);
});

// Type 1 belongs to the grounds, 2 and 3 to the paths. Each panel gets its own news first and then
// the other's, which would change its count if it were let in.
test("news of the practice grounds leave the paths alone, and those of the paths the grounds", () => {
  const [area, path] = [[{ process: 1, totaltimes: 2, remaintimes: 2, stageids: STAGES }], [{ remaintimes: 4 }]];
  const paths = openPanel(game, ExerciseAwaken, { panelType: [1] });
  tell(path, { buycost: 20 }, 2);
  tell(area, {}, 1);
  const grounds = openPanel(game, ExerciseArea, { panelType: [1] });
  tell(area, {}, 1);
  tell(path, {}, 3);
  expect([paths.labelCount.text, grounds.labelCount.text]).toEqual(["4/5", "2/2"]);
});

test("a ground that is open at midnight asks for the new day's tries", () => {
  // The clock is faked before the panel opens, so the timers it starts obey the test; it is given
  // back even if the test fails.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  Config.ServerTimer = Date.UTC(2027, 0, 1, 23, 59) / 1000;
  openPanel(game, ExerciseArea);
  game.sent();
  // 58 s after 23:59 the day hasn't turned yet; 6 s more carry it past midnight, and one request
  // follows.
  vi.advanceTimersByTime(58_000);
  expect(game.sent()).toEqual([]);
  vi.advanceTimersByTime(6000);
  expect(game.sent()).toEqual([["DceDugeonOpt", { type: 1 }]]);
});
