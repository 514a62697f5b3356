/*
 * Drives the two level-up panels through user info messages, as the server would. A first message
 * sets the level to compare with, and a later one with a higher level makes the panel appear. The
 * tests cover the compared values, what may be touched, the way to a newly opened feature, a rise
 * during battle and the VIP bar's course.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Controller, ObjectState, Scenes } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { LoadingScene } from "#uikit";
import { openPanel } from "../testing";
import { UserLevelup } from "./user-levelup";
import { UserVIPLevelup } from "./user-vip-levelup";

let game: TestGame;

const player = (info: { level?: number; vipLevel?: number; totalbuy?: number }, vitality = 0) =>
  game.receive(MsgHead.DseUserInfo, { info, currency: { vitality } });

beforeEach(() => {
  vi.restoreAllMocks();
  // Total needed for VIP levels 0 to 3; the bar's expected percentages follow from the gaps of 10,
  // 20 and 30.
  const thresholds = [0, 10, 30, 60];
  game = createTestGame({
    level_data: {
      4: { id: 4, vitalityLimit: 80, desc_img: [], nextFunction: 6, exp: 10 },
      5: { id: 5, vitalityLimit: 90, desc_img: [], nextFunction: 6, exp: 10 },
      6: {
        id: 6,
        vitalityLimit: 100,
        desc_img: ["guild", "tower"],
        jumpView1: ["game.ui.guild.GuildMain", "2"],
        desc_l: "公会",
        nextFunction: -1,
        exp: 10,
      },
    },
    vip_level: Object.fromEntries(thresholds.map((exp, id) => [id, { id, exp }])),
    newplayer_levelup: { 1: { Level: 6, Classify: 1 } },
    err_code: { 1000004: { ErrorWords_l: "{0}级：{1}" } },
  });
  // The instances are shared between tests, so whatever an earlier test left open is released
  // first.
  for (const panel of [UserLevelup.Ins, UserVIPLevelup.Ins]) {
    panel.Release();
    panel.isShow = true;
  }
  // The starting point: level 4 with vitality 70, which the next message is compared with.
  player({ level: 4 }, 70);
});

test("a new level is compared with the one before", () => {
  player({ level: 5 }, 90);
  const panel = UserLevelup.Ins;
  const parts = ["level", "vitalaty", "spiritLevel", "equipLevel"] as const;
  expect(parts.map((part) => [panel[`${part}NowTxt`].text, panel[`${part}NextTxt`].text])).toEqual([
    ["4", "5"],
    ["70/80", "90/90"],
    ["4", "5"],
    ["12", "15"],
  ]);
  // Level 5 names level 6 as its nextFunction, so the text is filled with 6 and that row's desc_l.
  expect(panel.nextOpenTxt.text).toBe("6级：公会");
  // Level 5 has no desc_img, so there is nothing new to show.
  expect([panel.openNewGroup.visible, panel.touchGroup.visible]).toEqual([false, false]);
});

test.each([
  ["a number", (panel: UserLevelup) => game.stage.middleOf(panel.levelNextTxt)],
  ["the sky above", () => ({ x: 360, y: 320 })],
  ["the screen's edge", () => ({ x: 20, y: 1400 })],
])("a tap on %s closes it", (_where, place) => {
  player({ level: 5 });
  const panel = UserLevelup.Ins;
  game.stage.step(1000);
  // The place is worked out after the step, so a label that has moved is hit where it now stands.
  const { x, y } = place(panel);
  game.stage.tap(x, y);
  expect(panel.State).toBe(ObjectState.Initial);
});

test("where a level opens something, only the way there can be touched", () => {
  player({ level: 6 });
  const panel = UserLevelup.Ins;
  // Stubbed so that the call is recorded and no guild panel is opened.
  const opened = vi.spyOn(Game, "mayOpenPanel").mockReturnValue(false);
  vi.spyOn(Scenes, "isStringScene").mockReturnValue(true);
  // The middle child is skipped. Level 6 has two pictures but just a jumpView1, so the second
  // leads nowhere.
  const [first, , second] = panel.openNewGroup.children as unknown as Parameters<typeof game.stage.middleOf>[0][];
  const beside = game.stage.middleOf(second);
  game.stage.tap(beside.x, beside.y);
  game.stage.tap(20, 1400);
  // Neither the picture without a way nor the screen's edge closes the panel.
  expect(panel.State).toBe(ObjectState.Ready);
  game.stage.tap(first);
  expect(opened).toHaveBeenCalledWith(["game.ui.guild.GuildMain", "2"]);
  expect(panel.State).toBe(ObjectState.Initial);
});

test("from another scene the way leads over the home screen, once", () => {
  vi.spyOn(Scenes, "isStringScene").mockReturnValue(false);
  vi.spyOn(Scenes, "openMainScene").mockReturnValue();
  // mockClear drops calls counted earlier, so the count below belongs to this test.
  const opened = vi.spyOn(Game, "mayOpenPanel").mockReturnValue(false).mockClear();
  player({ level: 6 });
  const [first] = UserLevelup.Ins.openNewGroup.children as unknown as Parameters<typeof game.stage.middleOf>[0][];
  game.stage.tap(first);
  expect(opened).not.toHaveBeenCalled();
  // The door event is sent twice, yet the panel may open once: the wait for the home screen must
  // end with the first.
  for (let scenes = 0; scenes < 2; scenes++) Controller.SendName(LoadingScene.OpenDoorEvent);
  expect(opened).toHaveBeenCalledOnce();
});

test("a rise in a battle waits for its result", () => {
  // Pretends that the battle scene is the current one while the level rises.
  const battle = vi.spyOn(Scenes, "isStringScene").mockImplementation((name) => name === "game.scene.BattleScenes");
  player({ level: 5 });
  battle.mockRestore();
  // Leaving the battle does not open the panel by itself; show does.
  expect(UserLevelup.Ins.State).toBe(ObjectState.Initial);
  UserLevelup.Ins.show();
  // The old level was kept through the battle, so the comparison still starts at 4.
  expect(UserLevelup.Ins.levelNowTxt.text).toBe("4");
  UserLevelup.Ins.Release();
  UserLevelup.Ins.show();
  // The rise has been shown, so a second show has nothing left to open.
  expect(UserLevelup.Ins.State).toBe(ObjectState.Initial);
});

// The end is the share of the way to the next level: a total of 45 at level 2 gives (45 - 30) /
// (60 - 30) = 50 percent. At the highest level the bar is full.
test.each([
  { rise: "two levels", before: [0, 5], now: [2, 45], seen: ["0", "1", "2"], end: 50 },
  { rise: "exactly a level", before: [0, 0], now: [1, 10], seen: ["0", "1"], end: 0 },
  { rise: "the highest level", before: [2, 40], now: [3, 70], seen: ["2", "3"], end: 100 },
  { rise: "nothing", before: [1, 10], now: [1, 20], seen: ["1"], end: 50 },
])("the VIP bar shows a rise by $rise and frees the screen", ({ before, now, seen, end }) => {
  player({ level: 4, vipLevel: before[0], totalbuy: before[1] });
  // The first message may itself count as a rise, so its panel is closed before the one under
  // test.
  UserVIPLevelup.Ins.Release();
  player({ level: 4, vipLevel: now[0], totalbuy: now[1] });
  const panel = UserVIPLevelup.Ins;
  // the tutorial shows it without a rise
  if (panel.State === ObjectState.Initial) openPanel(game, UserVIPLevelup, { cacheUser: undefined });
  // A set keeps labels in the order first seen, so a skipped level or one out of order fails the
  // test. The label before the first step counts too.
  const levels = new Set([panel.labelVip.text]);
  for (let i = 0; i < 60; i++) {
    game.stage.step(100);
    levels.add(panel.labelVip.text);
  }
  expect([...levels]).toEqual(seen);
  expect(panel.progress.percentWidth).toBeCloseTo(end);
  expect(panel.cover_0.visible).toBe(false);
});
