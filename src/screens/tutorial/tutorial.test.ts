/*
 * Runs the tutorial guide against the table rows of the built config archive, on a test game whose
 * clock moves only when a test steps it. Tests hand the guide panel events through `act` or
 * directly, and server messages through `confirm` and `state`; then they read its chapter, step
 * and mode. `reports` takes what the guide has sent since the last call, so a second call right
 * after the first finds nothing. The guide, its flag and the spies are made anew before each test
 * and undone after it.
 */
import { readFileSync } from "node:fs";
import { strFromU8, unzipSync } from "fflate";
import { beforeEach, expect, test, vi } from "vitest";
import { classByName, Group, registerClass, UIEvent } from "#engine";
import { Config, ObjectState, Scenes, State } from "#framework";
import { type DceTutorialOpt, MsgHead, messageType, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { announceView, Dot, Loading } from "#uikit";
import { answer } from "../testing";
import { NewPlayerGuideUI2 } from "./new-player-guide";
import { type GuideEvent, type Hook, plan, type View } from "./plan";

/**
 * The archive is read from the working directory while the module loads, so without a built config
 * no test here can start.
 */
const archive = unzipSync(readFileSync("build/resource/cfg/config.zip"));
const { newplayer_guide, newplayer_guide_step } = JSON.parse(strFromU8(archive["allcfg.json"]));
/**
 * `eventOf` takes the first of these that a hook names, which is enough because each hook in the
 * plan names exactly one.
 */
const EVENTS = ["opened", "closed", "acted", "sent"] as const;

type Row = TableRow<"newplayer_guide">;

let game: TestGame;
let guide: NewPlayerGuideUI2;

/** Something that looks like the panel of that name to the tutorial. */
function view(name: string): object {
  // A name without a class gets an empty one. The object is then made from the prototype alone, so
  // no constructor runs and no skin has to load, while the class can still be told from it.
  if (!classByName(name as View)) registerClass(name, class {});
  return Object.create((classByName(name as View) as unknown as { prototype: object }).prototype);
}

beforeEach(() => {
  game = createTestGame({ newplayer_guide, newplayer_guide_step });
  vi.spyOn(Game.Module, "GetModule").mockImplementation(((name: string) => view(name)) as never);
  State.Guide.IsNewPlayer2 = true;
  guide = new NewPlayerGuideUI2();
  // Code that reaches the guide through `Ins` has to meet the same instance that the test holds.
  vi.spyOn(NewPlayerGuideUI2, "Ins", "get").mockReturnValue(guide);
  guide.Load();
  game.stage.step(400);
  // Vitest runs the returned function after each test. The flag is shared state and would
  // otherwise reach the next one.
  return () => {
    guide.Release();
    State.Guide.IsNewPlayer2 = false;
    vi.restoreAllMocks();
  };
});

type Report = Pick<DceTutorialOpt, "chapter" | "step">;

/**
 * A report travels alone or as the first part of a combined message, ahead of the request it goes
 * with. Both count here, and only that first part is decoded.
 */
function reports(): Report[] {
  return game.sent().flatMap(([name, fields]): Report[] => {
    if (name === "DceTutorialOpt") return [fields as unknown as Report];
    if (name !== "DceCombineProto") return [];
    const [report] = (fields as { proto_list: Uint8Array[] }).proto_list;
    return [messageType("DceTutorialOpt").decode(report)];
  });
}

/**
 * Type 2 answers a report, while `state` below sends type 1, as after a login. Chapter 19 is the
 * plan's last, so its answer also says that the tutorial is over.
 */
function confirm({ chapter, step }: Report): void {
  const finish = chapter === 19;
  game.receive(MsgHead.DseTutorialOpt, { type: 2, chapter, step, finish });
}

const eventOf = (hook: Hook): GuideEvent => EVENTS.find((event) => hook[event]) as GuideEvent;

/** The player does what the sub-step wants. */
function act(hook: Hook): void {
  const event = eventOf(hook);
  const panel = view(hook[event] as View);
  // Only this event carries a message besides the panel.
  if (event === "sent") guide.send(panel, Game.getNewMsg(MsgHead.DceModuleGuide, { type: 2 }));
  else guide[event](panel);
}

test.each([
  ["at once", 0],
  ["late", 3],
])("the whole plan leads to the end, answered %s, and then red dots show", (_, lateness) => {
  Config.IsShowDot = false;
  const dot = game.stage.addChild(Object.assign(new Dot(), { data: "3" }));
  game.receive(MsgHead.DseRedDotInfo, { reddotfunclist: [{ index: 3, state: true }] });
  guide.isOpenMainface = true;
  confirm({ chapter: 2, step: 5 });
  // Answers wait here until their turn: with a lateness of 3, a report from turn 10 is confirmed
  // in turn 13.
  const answers: (Report & { due: number })[] = [];
  const walked = new Set<number>();
  let isKeptWaiting = false;
  let at = { chapter: 0, step: 0, next: 0 };
  // The limit turns a guide that is stuck into a failed expectation instead of an endless loop.
  for (let turn = 0; turn < 300 && State.Guide.IsNewPlayer2; turn++) {
    const { chapter, step } = guide;
    walked.add(chapter);
    if (at.chapter !== chapter) at = { chapter, step: 0, next: 0 };
    if (guide.mode === "message") game.stage.tap(360, 700);
    // what is pointed at can be done once; after it comes what the player meets on the way
    else if (at.step !== step || !answers.length) {
      // A hook fits if it comes after the last one used, finishes this sub-step or a later one,
      // and isn't bound to another by `at`. In chapter 10 at step 3 the first two hooks finish
      // steps 1 and 2 and drop out, so the third is taken; at step 4 the search begins behind it
      // and finds the fourth.
      const fits = (hook: Hook, place: number) =>
        place >= at.next && (hook.step ?? 0) >= step && (hook.at ?? step) === step;
      const place = plan[chapter].findIndex(fits);
      // When nothing fits, `place` is -1 and the next search starts from the first hook again.
      at = { chapter, step, next: place + 1 };
      if (place >= 0) act(plan[chapter][place]);
    }
    answers.push(...reports().map((report) => ({ ...report, due: turn + lateness })));
    // With no answers left, `undefined <= turn` is false and ends the loop.
    while (answers[0]?.due <= turn) confirm(answers.shift() as Report);
    isKeptWaiting ||= Loading.Ins.State === ObjectState.Ready;
    game.stage.step(100);
  }
  // Chapters 3 to 19, in the order in which they were first entered.
  expect([...walked]).toEqual(Array.from({ length: 17 }, (_, i) => i + 3));
  expect([State.Guide.IsNewPlayer2, dot.visible]).toEqual([false, true]);
  // and the player sees that
  expect([isKeptWaiting, Loading.Ins.State]).toEqual([lateness > 0, ObjectState.Initial]);
});

test("whoever skips the tutorial is asked first, and sees the red dots, too", async () => {
  Config.IsShowDot = false;
  guide.isOpenMainface = true;
  guide.SkipBtn.emit(UIEvent.Tap);
  expect(State.Guide.IsNewPlayer2).toBe(true);
  await answer(game, true);
  expect([State.Guide.IsNewPlayer2, Config.IsShowDot]).toEqual([false, true]);
});

class Street extends Group {
  lineupBtn = new Group();
}
registerClass("game.ui.mainFace.MainFace", Street);

test.each([
  { control: "is covered", modes: ["hold ", "aside ", "aside "] },
  { control: "isn't there", modes: ["hold ", "aside 6.4", "aside "] },
])("a control that $control gives the screen back; only what the view hasn't got is passed over", (row) => {
  const street = new Street();
  Object.assign(street.lineupBtn, { width: 80, height: 80, touchEnabled: true, touchThrough: false });
  // `isAbsent` counts a hidden control as one the view hasn't got, so hiding the button is enough
  // for the second case.
  street.lineupBtn.visible = row.control === "is covered";
  // It takes every touch over the street and has no button that leads back, so the guide can't
  // offer a way to the control.
  const cover = Object.assign(new Group(), { width: 720, height: 1440, touchEnabled: true, touchThrough: false });
  street.addChild(street.lineupBtn);
  Game.Layer.Scenelayout.addChild(street);
  Game.Layer.Uilayout.addChild(cover);
  announceView(street);
  confirm({ chapter: 5, step: 2 });
  // The waits add up to 5, 15 and 75 seconds. Each entry is the mode and whatever was reported
  // since the one before: "aside 6.4" means that step 4 of chapter 6 was reported between 5 and 15
  // seconds.
  const modes = [5, 10, 60].map((seconds) => {
    for (let left = 10 * seconds; left > 0; left--) game.stage.step(100);
    return `${guide.mode} ${reports().map(({ chapter, step }) => `${chapter}.${step}`)}`;
  });
  // Removed before the expectation, so that a failure doesn't leave them on the layers.
  for (const view of [street, cover]) view.removeFromParent();
  expect(modes).toEqual(row.modes);
});

test("a lost stage is fought again", () => {
  guide.isOpenMainface = true;
  confirm({ chapter: 11, step: 2 });
  guide.acted(view("game.ui.missionStage.StoryStageChooseFight"));
  expect(reports()).toEqual([expect.objectContaining({ chapter: 12, step: 2 })]);
  guide.failed(view("game.ui.battle.Results"));
  expect([guide.chapter, guide.step, reports()]).toEqual([12, 1, []]);
});

const state = (chapter: number, step: number) => game.receive(MsgHead.DseTutorialOpt, { type: 1, chapter, step });
const place = () => [guide.chapter, guide.step];

test("a login always finds the player at something that the home screen has", () => {
  const sources = ["resource/skins/home/ui_main.xml", "src/screens/home/main-face.ts"];
  const home = sources.map((file) => readFileSync(file, "utf8")).join();
  const rows = Object.values(newplayer_guide as Record<number, Row>);
  // Each chapter is entered where a login would resume it, at its `KeyStep`. Rows of the kinds in
  // `goesOn` are passed over, and the first other row from there on must name something on the
  // home screen.
  const found = [3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18].flatMap((chapter) => {
    state(chapter, newplayer_guide_step[chapter].KeyStep);
    const goesOn = [4, 6, 8];
    const first = rows.find(({ Step, Sub_step, Classify }) => {
      return Step === guide.chapter && Sub_step >= guide.step && !goesOn.includes(Classify);
    });
    // Kind 1 needs no control and adds nothing. A missing row yields "nothing", which the home
    // screen hasn't got, so the test fails.
    return first?.Classify === 1 ? [] : (first?.BtnID ?? "nothing").split(" ")[0];
  });
  const isThere = (name: string) => home.includes(`id="${name}"`) || home.includes(`get ${name}()`);
  expect(found.filter((name) => !isThere(name))).toEqual([]);
  // Of the 16 chapters exactly one starts with kind 1; the count keeps the check above from
  // passing on an empty list.
  expect(found.length).toBe(15);
});

test("a report that was lost with the connection is made good, one that arrived isn't repeated", () => {
  guide.isOpenMainface = true;
  confirm({ chapter: 8, step: 6 });
  act(plan[9][0]);
  // The server still names 8.6, so the report from chapter 9 never reached it. Further down the
  // same message comes after 9.2 was confirmed, and must not move the guide back.
  state(8, 6);
  expect(place()).toEqual([9, 1]);
  confirm({ chapter: 9, step: 2 });
  expect(place()).toEqual([10, 1]);
  state(8, 6);
  expect(place()).toEqual([10, 1]);
});

test("what the last step opens is the player's, however late the answer comes", () => {
  // The conversation ends as soon as it gets its content, so the guide goes on without a tap.
  const story = { SetValues() {}, Load() {}, setContent: (_id: number, _owner: unknown, ended: () => void) => ended() };
  const name = "game.ui.storyDialogue.StoryDialogueUI";
  vi.spyOn(Game.Module, "GetModule").mockReturnValue(Object.assign(view(name), story) as never);
  const street = new Street();
  Game.Layer.Scenelayout.addChild(street);
  announceView(street);
  confirm({ chapter: 18, step: 4 });
  act(plan[19][0]);
  // Two seconds pass without any answer to the report.
  for (let turn = 0; turn < 20; turn++) game.stage.step(100);
  street.removeFromParent();
  expect(guide.mode).toBe("aside");
});

test("a login that says it is over ends it, whatever chapter it names", () => {
  guide.isOpenMainface = true;
  confirm({ chapter: 18, step: 4 });
  game.receive(MsgHead.DseTutorialOpt, { type: 1, chapter: 3, step: 1, finish: true });
  expect([State.Guide.IsNewPlayer2, guide.onStage]).toEqual([false, false]);
});

test("whoever comes home in the middle of a chapter begins it again", () => {
  const street = new Street();
  Game.Layer.Scenelayout.addChild(street);
  state(12, 2);
  announceView(street);
  expect(place()).toEqual([12, 2]);
  game.stage.step(11_000);
  street.removeFromParent();
  expect([place(), reports()]).toEqual([[12, 1], []]);
});

test("kind 8 celebrates a VIP level at 3.1, and goes on elsewhere", () => {
  guide.isOpenMainface = true;
  const vip = { isShow: true, show: vi.fn() };
  registerClass("game.ui.user.UserVIPLevelup", Object.assign(class {}, { Ins: vip }));
  const rows = newplayer_guide as Record<number, Row>;
  // Sub-step 1 of every chapter becomes kind 8, so that chapter 3 can be compared with chapter 6,
  // which has to move on to step 2 without a second celebration.
  const marked = Object.fromEntries(
    Object.entries(rows).map(([id, row]) => [
      id,
      row.Sub_step === 1 ? { ...row, Classify: 8, StoryID: undefined } : row,
    ]),
  );
  useTables({ newplayer_guide: marked, newplayer_guide_step });
  confirm({ chapter: 2, step: 5 });
  expect([place(), vip.isShow, vip.show.mock.calls.length]).toEqual([[3, 1], false, 1]);
  confirm({ chapter: 5, step: 2 });
  expect([place(), vip.show.mock.calls.length]).toEqual([[6, 2], 1]);
});

test("a new chapter passes over the rows that ask for it, but not after a login", () => {
  guide.isOpenMainface = true;
  const rows = newplayer_guide as Record<number, Row>;
  const marked = Object.fromEntries(
    Object.entries(rows).map(([id, row]) => [id, row.Step === 6 && row.Sub_step < 3 ? { ...row, Is_perform: 0 } : row]),
  );
  useTables({ newplayer_guide: marked, newplayer_guide_step });
  confirm({ chapter: 5, step: 2 });
  expect([place(), reports()]).toEqual([[6, 3], []]);
  // The same rows are marked, but now the message comes as a login before the home screen is open,
  // and the chapter starts at its first step.
  guide.isOpenMainface = false;
  state(5, 2);
  expect(place()).toEqual([6, 1]);
});

test("a connection that comes back in a fight begins the game anew", () => {
  guide.isOpenMainface = true;
  // Replaced so that the call can be counted without the test game being torn down.
  const leave = vi.spyOn(Game, "Release").mockReturnValue();
  vi.spyOn(Scenes, "isStringScene").mockImplementation((name) => name === "game.scene.BattleScenes");
  state(8, 6);
  expect(leave).toHaveBeenCalledOnce();
});

test.each([
  ["a refused report", () => game.receive(MsgHead.DseTutorialOpt, { res: 3 }), 0],
  ["an answer that never comes", () => {}, 11],
])("%s gives the screen back", (_, happens, seconds) => {
  guide.isOpenMainface = true;
  // Takes the screen from the player first; otherwise "aside" at the end would prove nothing.
  guide.setBattle(false);
  happens();
  for (let left = 10 * seconds; left > 0; left--) game.stage.step(100);
  expect(guide.mode).toBe("aside");
});

test("what opens below a talk doesn't cover it", () => {
  // Every module now claims to be on the stage, the talk among them.
  vi.spyOn(Game.Module, "GetModule").mockReturnValue({ onStage: true } as never);
  announceView(view("game.ui.mainFace.MainFace"));
  expect(guide.mode).toBe("aside");
});
