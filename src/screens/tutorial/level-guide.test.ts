/*
 * Plays the level-up guide against a test stage and server, with two small views and a two-row
 * walk for level 20. begin sets the level and loads the guide, show opens a view and announces it,
 * and stepping the stage moves the clock. The guide is one shared instance, so each test has to
 * leave it released.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { Group, Label, registerClass } from "#engine";
import { BaseControl, State } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { announceView } from "#uikit";
import "../testing";
import { NewPlayerLevelUpGuide } from "./new-player-level-up-guide";

let game: TestGame;
const guide = NewPlayerLevelUpGuide.Ins;

class Home extends Group {
  readonly moreBtn = button(100, 1200);
}
class More extends Group {
  readonly guardians = button(300, 600);
}
registerClass("game.ui.mainFace.MainFace", Home);

/**
 * Holds the callback of the last conversation, so that a test decides when the talk ends.
 */
let endTalk = () => {};
class Talk extends BaseControl {
  setContent(_story: number, _owner: unknown, ended: () => void): void {
    endTalk = ended;
  }
}
registerClass("game.ui.storyDialogue.StoryDialogueUI", Talk);

function button(x: number, y: number): Group {
  const part = new Group();
  Object.assign(part, { x, y, width: 80, height: 80, touchEnabled: true, touchThrough: false });
  return part;
}

/** A view that lies on the screen, as when it has just been opened. */
function show<V extends Group>(view: V): V {
  // Fields become children here, but only Groups: a string or some other kind of part stays off
  // the screen unless the test adds it.
  for (const part of Object.values(view)) if (part instanceof Group && part !== view.parent) view.addChild(part);
  Game.Layer.Uilayout.addChild(view);
  announceView(view);
  // The guide looks every 100 ms, so this leaves time for several looks.
  game.stage.step(400);
  return view;
}

const step = (Sub_step: number, BtnID: string) => ({ Level: 20, Step: 5, Sub_step, Classify: 2, BtnID, Tips_l: "…" });

beforeEach(() => {
  game = createTestGame({
    newplayer_levelup_guide: { 1: { id: 1, ...step(1, "moreBtn") }, 2: { id: 2, ...step(2, "guardians") } },
  });
  return () => guide.Release();
});

function begin(level: number): void {
  game.receive(MsgHead.DseUserInfo, { info: { level } });
  State.Guide.IsLevelGuide = true;
  guide.Load();
  game.stage.step(100);
  // Reading the sent messages also empties the list, so tests see only what follows the start.
  game.sent();
}

test("it leads from view to view, and the server hears of each step", () => {
  begin(20);
  show(new Home());
  expect([guide.mode, guide.area]).toEqual(["point", { x: 100, y: 1200, width: 80, height: 80 }]);
  expect(game.sent()).toEqual([]);
  show(new More());
  expect(guide.area).toMatchObject({ x: 300, y: 600 });
  // Step 1 is reported when the next view arrives, not when its button is pointed at.
  expect(game.sent()).toEqual([["DceLevelupGuide", { chapter: 5, step: 1 }]]);
  // the player does what was pointed at
  guide.setCover(false);
  expect(game.sent()).toEqual([["DceLevelupGuide", { chapter: 5, step: 2 }]]);
  expect([State.Guide.IsLevelGuide, guide.onStage]).toEqual([false, false]);
});

test("a conversation on the way counts as a step", () => {
  const talk = { id: 1, ...step(1, ""), Classify: 1, StoryID: 7 };
  useTables({ newplayer_levelup_guide: { 1: talk, 2: { id: 2, ...step(2, "moreBtn") } } });
  begin(20);
  show(new Home());
  endTalk();
  game.stage.step(400);
  expect([guide.mode, guide.area.x]).toEqual(["point", 100]);
  expect(game.sent()).toEqual([["DceLevelupGuide", { chapter: 5, step: 1 }]]);
});

test("a row may wait, and place the mascot and its words", () => {
  const row = { Bailang_direc: 1, Ifword: 1, Delay: 1000, Bailang_pos: [40, -300], Word_pos: [200, 10] };
  useTables({ newplayer_levelup_guide: { 1: { id: 1, ...step(1, "moreBtn"), ...row } } });
  begin(20);
  show(new Home());
  expect(guide.mode).toBe("hold");
  // With the 400 ms from show, the row's pause of 1000 ms is now over.
  game.stage.step(1000);
  const { mode, bailangGroup, dialogueGroup } = guide;
  expect([mode, bailangGroup.x, bailangGroup.y]).toEqual(["point", 140, 900]);
  // The mascot is placed from the button: 100 + 40 = 140 and 1200 - 300 = 900. The words are
  // placed from the mascot: 140 + 200 = 340 and 900 + 10 = 910.
  expect([dialogueGroup.x, dialogueGroup.y]).toEqual([340, 910]);
});

test("a view with nothing to do there ends it", () => {
  begin(20);
  // The string stands where a control would, and makes the guide give up at its first look instead
  // of waiting ten seconds.
  show(Object.assign(new Home(), { moreBtn: "stop" }));
  expect([State.Guide.IsLevelGuide, guide.onStage]).toEqual([false, false]);
});

test("a level without a walk leaves the screen alone", () => {
  begin(21);
  show(new Home());
  expect([State.Guide.IsLevelGuide, guide.onStage, game.sent()]).toEqual([false, false, []]);
});

test.each([
  { control: "isn't there", after: 10 },
  { control: "is covered", after: 40 },
])("it ends when the control $control for $after seconds", ({ control, after }) => {
  begin(20);
  const home = show(new Home());
  if (control === "is covered") {
    const cover = Object.assign(new Group(), { width: 720, height: 1440, touchEnabled: true, touchThrough: false });
    Game.Layer.Uilayout.addChild(cover);
    onTestFinished(() => cover.removeFromParent());
  } else home.moreBtn.visible = false;
  game.stage.step(400);
  expect(guide.mode).toBe("hold");
  // The 400 ms above count too: for the missing control the wait is 9.4 s after this loop, just
  // short of the limit, and 10.4 s after the last step.
  for (let second = 1; second < after; second++) game.stage.step(1000);
  expect(guide.onStage).toBe(true);
  game.stage.step(1000);
  expect([State.Guide.IsLevelGuide, guide.onStage]).toEqual([false, false]);
});

test("whoever doesn't do what the hand shows can do everything else after a while", () => {
  begin(20);
  const home = show(new Home());
  const other = home.addChild(button(300, 300));
  const isTouched = () => game.stage.touchedAt(340, 340) === other;
  expect(isTouched()).toBe(false);
  // The covers go after 30 s of pointing at one unmoved place, while the hand and the mode stay.
  for (let second = 0; second < 31; second++) game.stage.step(1000);
  expect([guide.mode, isTouched()]).toEqual(["point", true]);
});

test("words that say where to tap leave the rest of the screen free", () => {
  begin(20);
  const home = new Home();
  const moreBtn = Object.assign(new Label(), { text: "…", x: 100, y: 1200, width: 80, height: 80, touchEnabled: true });
  const other = button(300, 300);
  for (const part of [moreBtn, other]) home.addChild(part);
  // The label replaces the field before show, so the original button never gets onto the screen.
  show(Object.assign(home, { moreBtn }));
  expect([guide.mode, game.stage.touchedAt(340, 340) === other]).toEqual(["point", true]);
});
