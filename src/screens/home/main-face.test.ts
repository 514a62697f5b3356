/*
 * Plays through the home screen with a simulated game: messages go in by game.receive, time moves
 * by game.stage.step, and taps by game.stage.tap. What comes out is read from labels, from
 * game.sent(), which also empties the list of requests, and from opened. The setup before each
 * test builds fresh tables, a player of level 1 and a loaded face that has already run its first
 * update, and throws away the requests made so far. Tests about a second visit call Release and
 * Load on that same face.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Button } from "#engine";
import { Config, Dates, DragonBones, State } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { told } from "../testing";
import { CoverGirl } from "./entries/cover-girl";
import { MainFace } from "./main-face";
import { MenuType } from "./menu-type";

// Loading these modules eagerly lets their classes register themselves before a face is built. The
// constructor of MainFace skips a name without a class silently, so an entry that isn't loaded
// here would just be absent.
import.meta.glob(["./entries/*.ts", "!**/*.test.ts"], { eager: true });

/**
 * Integer keys are enumerated in ascending order, so 15, 16, 17 and 37 get the ranks 0 to 3 in the
 * setup, however they are written here.
 */
const levels = {
  [MenuType.RECHARGE]: "充值",
  [MenuType.SHOP]: "商店",
  [MenuType.TASK]: "委托",
  [MenuType.MAIL]: "邮箱",
};

let game: TestGame;
let face: MainFace;
/**
 * The paths handed to Game.mayOpenPanel since the test began, without their undefined parts.
 */
let opened: unknown[];

/**
 * Fields in info win over the default; 7 is the one row that spirits_model has in the setup.
 */
const player = (info: object) =>
  game.receive(MsgHead.DseUserInfo, { info: { screenspirits: 7, ...info }, currency: {} });
/**
 * Reads the icons as a player would by rank: the rightmost column first, since further columns go
 * on to the left, and each column from top to bottom.
 */
const namesIn = (group: MainFace["leftGroup"]) =>
  [...group.children].sort((a, b) => b.x - a.x || a.y - b.y).map((slot) => (slot as unknown as Button).label);

beforeEach(() => {
  // Spies of the test before have to go before the new game is built, or its setup would run
  // through them.
  vi.restoreAllMocks();
  // The first two entries hang on level_function 1, which level 1 opens, the other two on
  // level_function 2, which needs level 5.
  game = createTestGame({
    main_activity: Object.fromEntries(
      Object.entries(levels).map(([id, name_l], rank) => [
        id,
        { id: Number(id), rank, levelId: rank < 2 ? 1 : 2, menu: "Left1Menu", icon: "entry/mail", name_l },
      ]),
    ),
    level_function: {
      1: { id: 1, Level: 1, Tips1_l: "" },
      2: { id: 2, Level: 5, Tips1_l: "" },
      5: { id: 5, Level: 5, Tips1_l: "no guild before level 5" },
      12: { id: 12, Level: 1, Tips1_l: "" },
      33: { id: 33, Level: 5, Tips1_l: "" },
    },
    online_reward_data: { 1: { id: 1, unlockTime: 60 } },
    modul_guide_chapter: { 1: { Chapter_l: "一", ChapterTitle_l: "借火", LimitRemarks_l: "not yet" } },
    modul_guide_task: {
      1: { Remarks_l: "buy a lamp", Jumpto: ["game.ui.shop.ShopPanelUI", "2"] },
      2: { Remarks_l: "light it" },
      3: { Remarks_l: "three lamps", Progress: 1, Task_goalN: 3 },
      4: { Remarks_l: "a lamp of level 5", Progress: 2, Task_goalN: 1, Task_goalX: 5 },
    },
    study_data: { 3: { id: 3, Name_l: "灯油" } },
    first_recharge: {},
    level_data: { 1: { exp: 10 }, 5: { exp: 10 } },
    user_head_data: { 101: {} },
    picture_frame: { 1: {} },
    spirits_model: { 7: { SpiritsModel: "a7" } },
  });
  opened = [];
  // Answering false keeps panels shut, so a test sees where a tap would lead without having to
  // build that panel.
  vi.spyOn(Game, "mayOpenPanel").mockImplementation((path) => {
    opened.push(path.filter((part) => part !== undefined));
    return false;
  });
  // The face reads the player's head and gates while it loads, so the player has to be known
  // first.
  player({ level: 1 });
  // The flag is static and would carry over from one test to the next.
  CoverGirl.isShowMainSpirit = false;
  face = MainFace.Instance;
  face.Load();
  game.stage.addChild(face);
  // The first frame after SetEnabled(true) updates at once; later updates wait for more than 1500
  // ms.
  game.stage.step(100);
  game.sent();
  // Vitest runs a function returned from beforeEach as the clean-up after the test.
  return () => face.Release();
});

test("icons come with the player's level, in the order of their rank", () => {
  expect(namesIn(face.leftGroup)).toEqual(["充值", "商店"]);
  player({ level: 5 });
  // 1600 ms exceed the update interval of 1500, so the menus have compared the statuses again by
  // now.
  game.stage.step(1600);
  expect(namesIn(face.leftGroup)).toEqual(["充值", "商店", "委托", "邮箱"]);
  expect(face.challenge.visible).toBe(true);
});

test("a second visit hears every message once, and asks how far the player has come", () => {
  face.Release();
  const updates = vi.spyOn(face.RightMenu, "OnUpdate");
  // Long enough for an update, had the frame listener outlived Release.
  game.stage.step(2000);
  expect(updates).not.toHaveBeenCalled();
  face.Load();
  game.stage.addChild(face);
  game.stage.step(100);
  expect(game.sent().filter(([name]) => name === "DceModuleGuide")).toHaveLength(1);
  game.stage.tap(face.storyBtn);
  // A tap listener left over from the first visit would show here as a second request.
  expect(game.sent()).toEqual([["DceStageFightRewardOpt", { optype: 1 }]]);
  expect(opened).toEqual([["game.ui.missionStage.MissionStageFace", "1"]]);
});

test("the strip leads to the task, claims its reward and then the chapter's", () => {
  // Sends the state of the chapter; the tasks get the ids 1, 2 and so on by their place in states,
  // and more overrides fields of the message.
  const guide = (states: number[], more = {}) => {
    const tasklist = states.map((state, index) => ({ id: index + 1, state }));
    game.receive(MsgHead.DseModuleGuide, { type: 1, chapter: 1, state: 1, tasklist, ...more });
  };
  const act = () => {
    game.stage.tap(face.module_guide_getGroup);
    return game.sent();
  };
  guide([0, 0]);
  expect(face.taskname.text).toBe("buy a lamp");
  expect(act()).toEqual([]);
  // A task that is still running leads to the panel in its Jumpto and sends nothing.
  expect(opened).toEqual([["game.ui.shop.ShopPanelUI", "2"]]);

  const shownCount = (id: number) => {
    game.receive(MsgHead.DseModuleGuide, { type: 1, chapter: 1, state: 1, tasklist: [{ id, state: 0, count: 2 }] });
    return face.taskcount.text;
  };
  // Both tasks arrive with a count of 2. Task 3 has a goal of 3 and reads "2/3"; task 4, with
  // another Progress and a Task_goalN of 1, shows no count.
  expect([3, 4].map(shownCount)).toEqual(["2/3", ""]);

  // Task 2 can be claimed, so it is shown ahead of task 1, which is still running.
  guide([0, 1]);
  expect([face.taskname.text, face.taskcount.text]).toEqual(["light it", ""]);
  // The first tap claims task 2; the second comes before an answer and sends nothing, so a reward
  // isn't asked for twice.
  expect([act(), act()]).toEqual([[["DceModuleGuide", { type: 2, param: 2 }]], []]);

  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  // With both tasks at state 2 the strip turns from tasks to the chapter, whose own reward the
  // next tap claims with param 1, the chapter's number.
  guide([2, 2], { type: 2, droplist: { drops: [{ type: 1, index: 1, amount: 1 }] } });
  expect(rewards).toHaveBeenCalledOnce();
  expect([face.taskGroup.visible, face.chapter.text]).toEqual([false, "【一】借火"]);
  expect(act()).toEqual([["DceModuleGuide", { type: 3, param: 1 }]]);
  // The answer to the chapter's claim makes the strip ask for the state anew.
  guide([], { type: 3 });
  expect(game.sent()).toEqual([["DceModuleGuide", { type: 1 }]]);

  guide([0], { state: 0 });
  act();
  game.stage.tap(face.module_guideBtn);
  expect(told()).toEqual(["not yet", "not yet"]);
  // Chapter 0 means that there is nothing to lead to, and the strip goes.
  guide([], { chapter: 0 });
  expect(face.module_guideGroup.visible).toBe(false);
});

test("the strip lights up once the tutorial has ended, which lets nobody touch it before", () => {
  const lights = () => face.module_guideGroup.children.filter((child) => child instanceof DragonBones).length;
  State.Guide.IsNewPlayer2 = true;
  game.receive(MsgHead.DseModuleGuide, { type: 1, chapter: 11, state: 1, tasklist: [{ id: 1, state: 1 }] });
  expect(lights()).toBe(0);
  State.Guide.IsNewPlayer2 = false;
  // Loads the guide's tips a second time on a face that is already loaded; there has to be one
  // light afterwards, not two.
  face.updateBones();
  expect(lights()).toBe(1);
});

test.each([
  [0, "normal"],
  [1, "get"],
])("with its task in state %i the strip's light plays '%s'", (state, clip) => {
  const play = vi.spyOn(DragonBones.prototype, "play").mockReturnValue(true);
  game.receive(MsgHead.DseModuleGuide, { type: 1, chapter: 11, state: 1, tasklist: [{ id: 1, state }] });
  expect(play.mock.lastCall).toEqual([clip, 0]);
});

test("the online gift counts down, and can be opened when its time has come", () => {
  game.receive(MsgHead.DseDailyOlineAwardData, { awardboxid: 1, onlinetime: "50", times: 0, luckytimes: 5 });
  // 60 seconds less the 50 already spent online leave 10; after 1.6 of them about 8.4 remain,
  // shown as 00:08.
  game.stage.step(1600);
  expect(face.restTime.text).toBe("00:08");
  game.stage.tap(face.onlineBtn1);
  expect(told()).toHaveLength(1);
  game.stage.step(10_000);
  expect(face.restTime.visible).toBe(false);
  game.stage.tap(face.onlineBtn1);
  expect(opened).toEqual([["game.ui.activity.OnLineAwardPanel", 0]]);
  // the last of the day is a better one
  for (const [times, isBetter] of [[3, false] as const, [4, true] as const]) {
    // With 5 gifts a day, times 3 still offers the plain button, while times 4 means that the next
    // one is the fifth and last.
    game.receive(MsgHead.DseDailyOlineAwardData, { awardboxid: 1, onlinetime: "50", times, luckytimes: 5 });
    expect([face.onlineBtn1.visible, face.onlineBtn2.visible]).toEqual([!isBetter, isBetter]);
  }
  game.receive(MsgHead.DseDailyOlineAwardData, { awardboxid: -1 });
  game.stage.step(1600);
  expect(face.onlineBtn1.onStage).toBe(false);
});

test.each([
  { research: "none", left: 0, sent: [], opens: [["game.ui.study.StudyMain"]] },
  { research: "under way", left: 300, sent: [], opens: [["game.ui.study.StudyUseSpeedCard"]] },
  { research: "nearly done", left: 299, sent: [["DceInstituteOpt", { type: 3, instituteid: 3 }]], opens: [] },
  { research: "with a guild", left: 500, guild: "7", sent: [["DceGuildHelp", { type: 2 }]], opens: [] },
])("the institute's strip with research: $research", ({ left, guild = "0", sent, opens }) => {
  // With the clock fixed at 1000, finishtime is 1000 + left. A freesec of 300 is a strict limit:
  // 300 seconds left still open the speed-up panel, 299 can be finished for free.
  vi.spyOn(Dates, "GetServerTime").mockReturnValue(1000);
  game.receive(MsgHead.DseGuildData, { id: guild });
  const institute = { instituteid: left ? 3 : 0, finishtime: String(1000 + left), freesec: 300 };
  game.receive(MsgHead.DseInstituteOpt, { res: 0, type: 1, institute });
  expect(face.studyNameTxt.text).toBe(left ? "灯油" : "研究所空闲");
  expect(face.freeBtn.visible).toBe(sent[0]?.[0] === "DceInstituteOpt");
  game.sent();
  game.stage.tap(face.studyGroup);
  expect([game.sent(), opened]).toEqual([sent, opens]);
  // A second tap must not repeat the free finish or the call for help.
  game.stage.tap(face.studyGroup);
  expect(game.sent()).toEqual([]);
});

test("what fails on the street leaves the rest of it standing", () => {
  face.Release();
  vi.spyOn(console, "error").mockReturnValue();
  vi.spyOn(globalThis, "reportError").mockReturnValue();
  for (const hook of ["OnLoad", "SetEnabled"] as const) {
    // The spies sit on the prototype because the face already holds its CoverGirl. She stands in
    // the middle of the entries, so those after her show whether the loop went on.
    vi.spyOn(CoverGirl.prototype, hook).mockImplementation(() => {
      throw new TypeError("a part is missing");
    });
  }
  face.Load();
  expect([face.GetEnabled(), namesIn(face.leftGroup)]).toEqual([true, ["充值", "商店"]]);
});

test("a spirit that was woken stands there at the next visit", () => {
  const seal = face.groupSpirits.children.at(-1) as Button;
  game.stage.tap(seal.getPart("wolf") as Button);
  expect(game.sent()).toEqual([["DceSetRole", { type: 5 }]]);
  face.Release();
  face.Load();
  // The old seal is gone for good, and a DragonBones figure has taken the last place in the group.
  expect(seal.destroyed).toBe(true);
  expect(face.groupSpirits.children.at(-1)).toBeInstanceOf(DragonBones);
});

test("the guild's lock says what is missing", () => {
  // The real check has to run here, since it is what tells the player the text of level_function
  // 5.
  vi.mocked(Game.mayOpenPanel).mockRestore();
  game.stage.tap(face.guildBtnLock);
  expect(told()).toEqual(["no guild before level 5"]);
});

test("the second of two hasty taps on the way back doesn't open what lies under it", () => {
  face.SetEnabled(false);
  face.SetEnabled(true);
  // Taps by coordinates, so that the touch meets whatever lies at that spot while the button
  // itself is deaf.
  const { x, y } = game.stage.middleOf(face.spiritsBtn);
  game.stage.tap(x, y);
  expect(opened).toEqual([]);
  // Longer than the 400 ms for which the button ignores touches.
  game.stage.step(500);
  game.stage.tap(face.spiritsBtn);
  expect(opened).toEqual([["game.ui.spiritsSystem.SpiritsMain"]]);
});

test("in review the offers are hidden", () => {
  // Has to be set before the face is built, because the constructor leaves out the rows marked
  // noAudit.
  Config.IsAudit = true;
  // its guide would listen on in the other tests
  const deaf = vi.spyOn(Game.SocketC, "Add").mockReturnValue();
  // Built directly, since Instance would hand back the face that the setup made without the flag.
  const shown = new MainFace();
  deaf.mockRestore();
  shown.Load();
  expect(namesIn(shown.leftGroup)).not.toContain("福利");
  expect([shown.labelVIP.visible, shown.monthcard.visible]).toEqual([false, false]);
  shown.Release();
  Config.IsAudit = false;
});
