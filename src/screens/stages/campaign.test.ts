/*
 * Plays the campaign screens against a made-up world of three chapters, each with six scenes of
 * six stages. `beforeEach` builds the tables and resets the state that outlives a game, `reach`
 * plays the server telling how far the player has come, and small helpers find the map, the stage
 * list and the chosen card. The tests then tap, move the stage's clock by hand and check screens,
 * messages and requests. Time passes only through `step`, so animations need explicit steps before
 * their results can be read.
 */
import { beforeEach, expect, test } from "vitest";
import { DragonBones, ObjectState } from "#framework";
import { type ChapterInfo, type MessageFields, MsgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { StoryStage, StoryStageSpecial } from "#rules";
import { Game } from "#runtime";
import { byId, createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { StoryStageChapter } from "./map/story-stage-chapter";
import { MissionStageFace } from "./mission-stage-face";
import { MissionStageRewardChapter } from "./rewards/mission-stage-reward-chapter";
import { claimBox } from "./rewards/star-boxes";
import { StoryStageFight } from "./rewards/story-stage-fight";
import { StoryStageChooseFight } from "./story-stage-choose-fight";
import type { StoryStageFightItem } from "./story-stage-fight-item";
import { StoryStageModel, View } from "./story-stage-model";
import { StoryStageSpecialChooseFight } from "./story-stage-special-choose-fight";

let game: TestGame;

const CHAPTERS = [1, 2, 3];
/**
 * The digits hold the place: chapter 2, scene 3, stage 4 is 20304. The 108 ids come out in
 * ascending order, which `reqStage` and `reach` rely on for the stage before.
 */
const stageIds = CHAPTERS.flatMap((chapter) =>
  [1, 2, 3, 4, 5, 6].flatMap((scene) => [1, 2, 3, 4, 5, 6].map((stage) => chapter * 10000 + scene * 100 + stage)),
);

beforeEach(() => {
  const free = { vitality: 6, dayAtkCount: -1, resetCount: 0, resetCost: [], background: [1, 1], bookShowTime: [0] };
  const prizes = { exp: 10, expSweep: 5, gold: 7, FirstGift: -1, PreviewType: [], PreviewItem: [] };
  // Each stage requires the one before it, across scenes and chapters too: 10201 requires 10106.
  // The very first has none and gets 0.
  const rows = stageIds.map((id, i) => ({
    id,
    name_l: `stage ${id}`,
    reqStage: stageIds[i - 1] ?? 0,
    ...free,
    ...prizes,
  }));
  // Scene ids are chapter * 100 + scene, so they run from 101 to 306.
  const scenes = CHAPTERS.flatMap((chapter) => [1, 2, 3, 4, 5, 6].map((scene) => chapter * 100 + scene));
  // Six points in one column, from y 1050 for the first scene up to 300 for the sixth.
  const places = Object.fromEntries([0, 1, 2, 3, 4, 5].map((i) => [`coordinate${i}`, [250, 1050 - i * 150]]));
  game = createTestGame({
    level_function: { [Gate.EliteStages]: { id: Gate.EliteStages, Level: 10, Extra: 2 } },
    stage_data: byId(rows),
    stage_special_data: { 1010101: { id: 1010101, name_l: "moor", ...free, ...prizes } },
    area_data: byId(CHAPTERS.map((id) => ({ id, name_l: `chapter ${id}`, ...places }))),
    campaign_data: byId(scenes.map((id) => ({ id, name_l: `scene ${id}`, levelLimit: id === 103 ? 9 : 1 }))),
    stage_fight_reward: { 1: { id: 1, tipChoose: 0, noTip: "a surprise" }, 2: { id: 2, tipChoose: 1 } },
    global_options_array: { 6: { Num: [10606, 6] } },
    err_code: {
      1000001: { ErrorWords_l: "after {0}" },
      1000003: { ErrorWords_l: "locked" },
      3: { ErrorWords_l: "no such" },
    },
  });
  // These instances live on the classes, not in the test game. Without dropping them the progress
  // of one test would show up in the next.
  Object.assign(StoryStage, { instance: undefined });
  Object.assign(StoryStageSpecial, { instance: undefined });
  // The model keeps its instance, so its fields are put back one by one, in particular the view
  // and the chapter that a test left chosen.
  Object.assign(StoryStageModel.Instance, {
    CurrViewStatus: View.Newest,
    CurrChapterId: 0,
    CurrSceneId: 0,
    CurrStageId: -1,
    CurrIsSpecial: false,
  });
  // A test may end with the campaign still open; it is closed before the new player's data
  // arrives.
  Game.Module.Get(MissionStageFace).Release();
  // Level 5 is below the 9 of scene 103 and the 10 of the elite gate. Tests that need more send
  // their own level.
  game.receive(MsgHead.DseUserInfo, { info: { level: 5 }, currency: { vitality: 100, cash: 100 } });
  // Type 2 is the road after dark, which starts here with nothing won; `reach` sends type 1, the
  // road by day.
  game.receive(MsgHead.DseStageInfo, {
    type: 2,
    allchapter: [{ chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 0 }],
  });
});

/** Everything before that stage has three stars. */
function reach(nextstageid: number): void {
  // For the first stage the index is -1 and the result 0, meaning that none has been won.
  const last = stageIds[stageIds.indexOf(nextstageid) - 1] ?? 0;
  // Only chapters up to that of the next stage are sent: 10204 gives chapter 1 alone, 20101 gives
  // 1 and 2.
  const reached = Math.floor(nextstageid / 10000);
  const allchapter = CHAPTERS.slice(0, reached).map((chapterid): MessageFields<ChapterInfo> => {
    // Here `sceneid` counts from 1 within the chapter, unlike the table's ids. For 10204 scene 1
    // sums to 18 stars, scene 2 to 9 from its three won stages, and the rest to 0.
    const scenelist = [1, 2, 3, 4, 5, 6].map((sceneid) => {
      const ids = stageIds.filter((id) => Math.floor(id / 100) === chapterid * 100 + sceneid);
      const stagelist = ids.map((stageid) => ({ stageid, star: stageid < nextstageid ? 3 : 0 }));
      return { sceneid, scenestar: stagelist.reduce((sum, { star }) => sum + star, 0), awardstate: -1, stagelist };
    });
    return { chapterid, nextstageid, lastjuniorstageid: last, scenelist };
  });
  game.receive(MsgHead.DseStageInfo, { type: 1, allchapter });
}

/**
 * Looked up on each call, because every test has a game of its own and a stored panel would belong
 * to an earlier one.
 */
const map = () => Game.Module.Get(StoryStageChapter);
const list = () => Game.Module.Get(StoryStageChooseFight);
/**
 * The map's group has other children as well; those with `GetData` are the scenes.
 */
const icons = () =>
  map().groupMap.children.filter((child) => "GetData" in child) as unknown as { GetData(): { sceneid: number } }[];
const tapScene = (sceneid: number) =>
  game.stage.tap(icons().find((icon) => icon.GetData().sceneid === sceneid) as never);
const isOpen = (panel: { State: ObjectState }) => panel.State === ObjectState.Ready;
/**
 * The card whose `groupCurr` shows is the chosen one. If no card is chosen the result is
 * undefined, hence the `?.` in the tests.
 */
const chosen = () =>
  (list().groupItems.children as unknown as StoryStageFightItem[]).find(({ groupCurr }) => groupCurr.visible);

test("the map leads into a scene, and a stage of it into a fight", () => {
  reach(10204);
  openPanel(game, MissionStageFace, { panelType: [1] });
  expect([map().titleTxt.text, icons().length]).toEqual(["chapter 1", 6]);
  // The next stage is in scene 102, so 104 is still out of reach and only tells so.
  tapScene(104);
  expect(told()).toEqual(["locked"]);
  tapScene(102);
  // Gives the move from the map to the list time to end before the chosen card is read.
  game.stage.step(3500);
  expect(chosen()?.labelNameCurr.text).toBe("stage 10204");
  // Cards that aren't chosen carry their name in `labelNamePrev`, so this finds a card by that
  // label, then lets the list roll to it.
  const tapCard = (name: string) => {
    const cards = list().groupItems.children as unknown as StoryStageFightItem[];
    game.stage.tap(cards.find(({ labelNamePrev }) => labelNamePrev.text === name) as StoryStageFightItem);
    game.stage.step(1000);
  };
  // 10205 comes after the next stage and is refused, while 10203 has been won and may be fought
  // again.
  tapCard("stage 10205");
  expect(told()).toEqual(["locked"]);
  tapCard("stage 10203");
  // Reading `sent` also empties it, so the check below sees the fight's request alone.
  game.sent();
  game.stage.tap(list().btnFight);
  expect(game.sent()).toEqual([["DceBattleStart", { type: 1, targetID: "10203" }]]);
});

test("the next stage opens as soon as the server has told which one it is", () => {
  game.sent();
  openPanel(game, MissionStageFace, { panelType: [3] });
  // One request for each road, with -1 in place of a chapter.
  const roads = [1, 2].map((type) => ["DceStageInfo", { chapterid: -1, type }]);
  expect(game.sent()).toEqual(roads);
  // Both roads are answered before the clock moves, since the opening asked for both.
  reach(10204);
  game.receive(MsgHead.DseStageInfo, {
    type: 2,
    allchapter: [{ chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 10203 }],
  });
  game.stage.step(1500);
  expect([isOpen(list()), chosen()?.labelNameCurr.text]).toEqual([true, "stage 10204"]);
});

// The pairs cross ever larger borders: 10204 to 10205 stays in scene 102, 10206 to 10301 changes
// the scene, and 10606 to 20101 the chapter.
test.each([
  ["in the same scene the list returns, and rolls on", 10204, 10205, false],
  ["a new scene is unlocked on the map", 10206, 10301, true],
  ["a new chapter is unlocked on the map, which goes on to it", 10606, 20101, true],
])("after a victory %s", (_what, before, after, isOnMap) => {
  reach(before);
  openPanel(game, MissionStageFace, { panelType: [3] });
  game.stage.step(1500);
  expect(isOpen(list())).toBe(true);
  // Stands for the fight: the screens are put away, progress arrives meanwhile, and the restored
  // campaign has to notice the difference by itself.
  Game.Module.closeModule();
  reach(after);
  Game.Module.restorationModule();
  game.stage.step(1000);
  expect([isOpen(map()), isOpen(list())]).toEqual([isOnMap, !isOnMap]);
  // Long enough for the unlocking to play out; after the first second only the right screen is
  // expected, not yet its final state.
  game.stage.step(9000);
  if (!isOnMap) expect(chosen()?.labelNameCurr.text).toBe(`stage ${after}`);
  else expect([map().titleTxt.text, map().isOpen]).toEqual([`chapter ${Math.floor(after / 10000)}`, true]);
  // Touches are held back while something is unlocked, and must be given back at the end.
  expect(Game.Module.Get(MissionStageFace).touchChildren).toBe(true);
});

/** Reaches a milestone, so that the unlock has more to show and takes the touches. */
function passMilestone(): void {
  // The first message sets the goal at 1 of 2, the second completes it, so a change is seen and
  // not just a finished goal.
  for (const progress of [1, 2]) {
    const datalist = [{ id: 1, progress, total: 2, state: progress }];
    game.receive(MsgHead.DseStageFightRewardOpt, { optype: 1, datalist });
  }
}

/**
 * From 0 to 4500 ms in steps of 300, to cut the animation at many different points.
 */
const moments = Array.from({ length: 16 }, (_, i) => i * 300);

test.each([
  ["a stage arrives", 10204, 10205],
  ["a scene is unlocked", 10206, 10301],
  ["a chapter is unlocked", 10606, 20101],
])("who leaves at any moment while %s leaves nothing behind", (_what, before, after) => {
  // All moments share one game, so each round goes back to `before` first; anything left by one
  // round would also spoil those after it.
  for (const moment of moments) {
    reach(before);
    passMilestone();
    const face = openPanel(game, MissionStageFace, { panelType: [3] });
    game.stage.step(1500);
    Game.Module.closeModule();
    reach(after);
    Game.Module.restorationModule();
    game.stage.step(moment);
    Game.Module.closeModule(false);
    // The clock runs on after leaving, so that a timer or animation still pending would fire now
    // and be noticed.
    game.stage.step(6000);
    const left = [Game.Layer.Uilayout.children.length, face.touchChildren, told()];
    // The moment is part of the comparison only so that a failure names it.
    expect([moment, ...left]).toEqual([moment, 0, true, []]);
  }
});

test("another screen's visit ends with the way back", () => {
  reach(20301);
  const visit = {
    CurrViewStatus: View.Visit,
    CurrChapterId: 1,
    CurrSceneId: 102,
    CurrStageId: 10203,
    CurrIsSpecial: false,
  };
  // Another screen sets the model itself and then opens the campaign without a `panelType`.
  Object.assign(StoryStageModel.Instance, visit);
  const face = openPanel(game, MissionStageFace);
  game.stage.step(1500);
  expect(chosen()?.labelNameCurr.text).toBe("stage 10203");
  // During a visit, back closes the whole campaign instead of going from the list to the map.
  game.stage.tap(list().btnBack);
  expect(isOpen(face)).toBe(false);
});

test("a stage after dark tells what its first victory brings, and how others have won", () => {
  const list = () => Game.Module.Get(StoryStageSpecialChooseFight);
  // Sets the player's level and the stars of the one stage after dark, then reads both buttons.
  // They may not exist before the panel is loaded, hence the `?.`.
  const shows = (level: number, star: number) => {
    game.receive(MsgHead.DseUserInfo, { info: { level } });
    const scenelist = [{ sceneid: 1, stagelist: [{ stageid: 1010101, star }] }];
    const chapter = { chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 10106, scenelist };
    game.receive(MsgHead.DseStageInfo, { type: 2, allchapter: [chapter] });
    return [list().btnFirst?.visible, list().btnStrategy?.visible];
  };
  reach(10204);
  // Sends the data before the campaign opens; the result is of no use yet.
  shows(20, 0);
  const visit = { CurrViewStatus: View.Visit, CurrChapterId: 1, CurrSceneId: 101, CurrIsSpecial: true };
  Object.assign(StoryStageModel.Instance, visit);
  openPanel(game, MissionStageFace);
  expect([shows(20, 0), shows(13, 3)]).toEqual([
    [true, true],
    [false, false],
  ]);
});

test("the ways to other chapters", () => {
  reach(20301);
  openPanel(game, MissionStageFace, { panelType: [1] });
  game.stage.step(500);
  game.stage.tap(map().btnRight);
  // Chapter 3 lies behind two chapters of six scenes each, which gives the 12.
  expect(told()).toEqual(["after 12"]);
  game.stage.tap(map().btnLeft);
  game.stage.step(500);
  // The first chapter has nothing to its left, so the button is gone.
  expect([map().titleTxt.text, map().btnLeft.visible]).toEqual(["chapter 1", false]);
});

test("the next chapter after dark waits for this one, however far the player is by day", () => {
  reach(20301);
  const scenelist = [{ sceneid: 1, stagelist: [{ stageid: 1010101 }] }];
  const chapter = { chapterid: 1, nextstageid: 1010101, lastjuniorstageid: 20206, scenelist };
  // By day the player is in chapter 2, but after dark still at the first stage, so the way right
  // must be judged by the road on display.
  game.receive(MsgHead.DseStageInfo, { type: 2, allchapter: [chapter] });
  openPanel(game, MissionStageFace, { panelType: [2] });
  game.stage.step(500);
  // Empties the messages so far, so that only the tap's own is compared.
  told();
  game.stage.tap(map().btnRight);
  expect(told()).toEqual(["after 6"]);
});

test("a hand points at the road after dark from its level on, until the first look", () => {
  // The hand is a DragonBones animation among the button's children; the tag beside it is checked
  // separately because it outlasts the hand.
  const calls = () => {
    const { btnSpecialStage, specialTag } = map();
    return [btnSpecialStage.children.some((child) => child instanceof DragonBones), specialTag.visible];
  };
  const openAt = (level: number) => {
    game.receive(MsgHead.DseUserInfo, { info: { level } });
    // Releasing the map makes it load again, now with the new level.
    map().Release();
    openPanel(game, MissionStageFace, { panelType: [1] });
    game.stage.step(500);
    return calls();
  };
  reach(20301);
  // The elite gate opens at level 10, so 9 is the last level without hand and tag.
  expect([openAt(9), openAt(10)]).toEqual([
    [false, false],
    [true, true],
  ]);
  game.stage.tap(map().btnSpecialStage);
  expect(calls()).toEqual([false, true]);
});

/** The server has told of the second chapter only, and is asked for the first. */
function askForFirst(): void {
  // A single `chapterinfo` instead of `allchapter`, so the first chapter stays unknown to the
  // client and going left needs a request.
  game.receive(MsgHead.DseStageInfo, { type: 1, chapterinfo: { chapterid: 2, nextstageid: 20301 } });
  openPanel(game, MissionStageFace, { panelType: [1] });
  game.stage.step(500);
  game.sent();
  game.stage.tap(map().btnLeft);
}
const firstChapter = ["DceStageInfo", { chapterid: 1, type: 1 }];

test("a chapter whose answer was lost is asked for again after the new login, which may tell of all", () => {
  askForFirst();
  expect(game.sent()).toEqual([firstChapter]);
  game.receive(MsgHead.DseMainScreenReady);
  // Other requests may go out after the login too, so this one only has to be among them.
  expect(game.sent()).toContainEqual(firstChapter);
  // The answer comes as the whole list rather than the single chapter asked for, and must end the
  // wait just the same.
  reach(20301);
  game.stage.step(500);
  expect([map().titleTxt.text, map().isOpen, told()]).toEqual(["chapter 1", true, []]);
});

test("a map that waits for an answer can be left, and takes taps again when there is none", () => {
  askForFirst();
  // An answer about chapter 2 again, not the first one asked for: the wait ends with a message and
  // the map stays open.
  game.receive(MsgHead.DseStageInfo, { type: 1, chapterinfo: { chapterid: 2, nextstageid: 20301 } });
  game.stage.step(500);
  expect([told(), map().isOpen]).toEqual([["no such"], true]);
  // Asks once more and leaves before any answer, so a wait must not block the way back.
  game.stage.tap(map().btnLeft);
  game.stage.tap(map().btnBack);
  expect(isOpen(Game.Module.Get(MissionStageFace))).toBe(false);
});

test("a chapter that nobody knows is told, and the campaign can be opened again", () => {
  reach(10101);
  // No table has a chapter 9, so the answer below can't contain it and the campaign closes.
  Object.assign(StoryStageModel.Instance, { CurrChapterId: 9, CurrViewStatus: View.Map });
  const face = openPanel(game, MissionStageFace);
  game.receive(MsgHead.DseStageInfo, {
    type: 1,
    chapterinfo: { chapterid: 1, nextstageid: 10101, lastjuniorstageid: 0 },
  });
  expect([told(), isOpen(face)]).toEqual([["no such"], false]);
  // The unknown chapter must not stick in the model, or this opening would fail as well.
  expect(isOpen(openPanel(game, MissionStageFace, { panelType: [1] }))).toBe(true);
});

test("a goal's own hint is told once, and ends with the goal", () => {
  // The states belong to goals 1, 2 and so on by their position.
  const tell = (...states: number[]) => {
    const datalist = states.map((state, i) => ({ id: i + 1, progress: 1, total: 2, state }));
    game.receive(MsgHead.DseStageFightRewardOpt, { optype: 1, datalist });
  };
  tell(1, 1);
  const panel = openPanel(game, StoryStageFight);
  // The same states again: a repeated message must not have the hint told twice.
  tell(1, 1);
  game.stage.tap(panel.itemShow);
  expect(told()).toEqual(["a surprise"]);
  // Goal 1 ends and goal 2 takes over, whose row has `tipChoose` 1 and no `noTip`, so the tap
  // tells nothing.
  tell(3, 1);
  game.stage.tap(panel.itemShow);
  expect(told()).toEqual([]);
  panel.Release();
});

test("a gift that is refused keeps nobody, and can be asked for again", () => {
  const datalist = [{ id: 1, progress: 2, total: 2, state: 2 }];
  game.receive(MsgHead.DseStageFightRewardOpt, { optype: 1, datalist });
  const panel = openPanel(game, StoryStageFight);
  game.sent();
  // The second round proves that the refusal made the button usable again, as each tap has to send
  // its own request.
  for (let attempt = 0; attempt < 2; attempt++) {
    game.stage.tap(panel.btnGet);
    expect(game.sent()).toEqual([["DceStageFightRewardOpt", { optype: 2, param: 1 }]]);
    // `res` 3 is the refusal, whose words come from entry 3 of `err_code`.
    game.receive(MsgHead.DseStageFightRewardOpt, { res: 3 });
    game.stage.step(100);
  }
  game.stage.tap(panel.btnSure);
  expect([told(), panel.onStage]).toEqual([["no such", "no such"], false]);
});

test("a box is asked for by its scene's number within the chapter", () => {
  // The box holds the table's id 102, but the request wants the 2 within chapter 1.
  claimBox({ isSpecial: false, chapterid: 1, sceneid: 102 } as never);
  expect(game.sent().at(-1)).toEqual(["DceStageAward", { type: 1, chapterid: 1, sceneid: 2 }]);
});

test("after a box is opened, the next one is in sight", () => {
  // With 20101 next, all six scenes of chapter 1 have their full 18 stars.
  reach(20101);
  const panel = openPanel(game, MissionStageRewardChapter, { data: StoryStage.Instance.GetChapterInfo(1) });
  const { scroller, list } = panel;
  expect(scroller.scrollV).toBe(0);
  game.receive(MsgHead.DseStageAward, { type: 1, chapterid: 1, sceneid: 1 });
  // Scene 1 is done, so the list moves down by exactly one row and the second comes to the top.
  expect(scroller.scrollV).toBe(list.rows[0]?.height);
});
