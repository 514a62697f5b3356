/*
 * Drives the task panels through a test game: small tables are set up anew before each test,
 * server answers are fed in with game.receive, and what the panels show and send is compared. Both
 * game.sent and told hand over what has gathered since they were last called, so a bare call
 * clears the past before the step under test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Config } from "#framework";
import { type AchievementInfo, type DailyMissionOne, type MessageFields, MsgHead } from "#protocol";
import { AchievementOpt, DailyMissionOpt } from "#protocol/requests/tasks";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { CommonPreviewUI } from "#uikit";
import { openPanel, told } from "../testing";
import { TaskChallenge1UI, type TaskChallengeItem1UI } from "./task-challenge-1-ui";
import { TaskChallenge2UI } from "./task-challenge-2-ui";
import type { TaskDailyItemUI } from "./task-daily-item-ui";
import type { TaskDailyUI } from "./task-daily-ui";
import { TaskPanelUI } from "./task-panel-ui";

let game: TestGame;

const daily = (id: number, Rank: number, Levellimit = 1) => ({ id, Rank, Levellimit, Count: 2, Taskname_l: `t${id}` });
/**
 * Each step needs 5, and its start level is just the one the player gets below.
 */
const step = (id: number, Pretask: number[] = []) => ({
  ...{ id, Pretask, StartLevel: 20, Rank: id, progress: 1, Number: 5, TaskName_l: `c${id}` },
});

beforeEach(() => {
  // The ranks of the daily tasks run against their ids, so an order by rank can't be mistaken for
  // one by id. Task 4 wants level 99 while the player has 20, which keeps it off the list.
  game = createTestGame({
    everyday_task_reward: { 1: daily(1, 4), 2: daily(2, 3), 3: daily(3, 2), 4: daily(4, 1, 99) },
    everyday_task_scoregift: { 1: { id: 1 }, 2: { id: 2 } },
    challenge_task: Object.fromEntries(
      [step(10101), step(10102), step(10201), step(20301), step(20302), step(20401, [20301])].map((row) => [
        row.id,
        row,
      ]),
    ),
    challenge_task_star: { 1: { id: 1, ReqStar: 1 }, 2: { id: 2, ReqStar: 3 } },
    gift_data: { 1: { id: 1, GiftID: 1 } },
    err_code: { 4: { ErrorWords_l: "not yet" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  told();
});

const missions = (
  type: DailyMissionOpt,
  list: MessageFields<DailyMissionOne>[],
  activeness = 0,
  activereward: number[] = [],
  param = 0,
) => {
  game.receive(MsgHead.DseDailyMissionOpt, {
    type,
    param,
    missiondata: { missionlist: list, activeness, activereward },
  });
  // Gives the page time to redraw its rows before a test reads them.
  game.stage.step(50);
};

test("the tasks of the new day are asked for at midnight, while the panel is open", () => {
  // Ten seconds before midnight; the 14,000 stepped below carry the clock past it.
  Config.ServerTimer = Date.UTC(2027, 0, 2, 23, 59, 50) / 1000;
  openPanel(game, TaskPanelUI);
  game.sent();
  game.stage.step(14_000);
  expect(game.sent()).toEqual([["DceDailyMissionOpt", { type: DailyMissionOpt.State }]]);
});

test("a claimed task stays where it is until all are sorted anew", () => {
  const page = openPanel(game, TaskPanelUI).contentGroup.getChildAt(0) as TaskDailyUI;
  const shown = () => (page.list.rows as TaskDailyItemUI[]).map((row) => `${row.taskName.text} ${row.state}`);
  expect(game.sent()).toEqual([["DceDailyMissionOpt", { type: DailyMissionOpt.State }]]);
  // Tasks 3 and 1 have reached their count of 2 and can be claimed, 3 first by its lower rank;
  // task 2 is at 1. The fourth entry is dropped for its level.
  missions(DailyMissionOpt.State, [{ times: 2 }, { times: 1 }, { times: 5 }, { times: 2 }]);
  expect(shown()).toEqual(["t3 claim", "t1 claim", "t2 go"]);

  const first = (page.list.rows as TaskDailyItemUI[])[0];
  game.stage.tap(first.btnClaim);
  // The second tap must not send a second claim.
  game.stage.tap(first.btnClaim);
  expect(game.sent()).toEqual([["DceDailyMissionOpt", { type: DailyMissionOpt.Claim, param: 3 }]]);
  const claimed = [{ times: 2 }, { times: 1 }, { times: 5, reward: true }, { times: 2 }];
  // Task 3 is claimed now but keeps its place; the ClaimAll answer with the same list then sends
  // it to the end.
  missions(DailyMissionOpt.Claim, claimed, 35, [], 3);
  expect(shown()).toEqual(["t3 claimed", "t1 claim", "t2 go"]);
  missions(DailyMissionOpt.ClaimAll, claimed, 35);
  expect(shown()).toEqual(["t1 claim", "t2 go", "t3 claimed"]);

  // 35 points reach the first box but not the second.
  expect([page.box_0.state, page.box_1.state]).toEqual(["ready", "waiting"]);
  game.stage.tap(page.box_1);
  expect(game.sent()).toEqual([]);
  // The tap on the waiting box sent nothing and opened a preview, which has to go before the next
  // box is tapped.
  Game.Module.Get(CommonPreviewUI).Release();
  game.stage.tap(page.box_0);
  expect(game.sent()).toEqual([["DceDailyMissionOpt", { type: DailyMissionOpt.OpenBox, param: 1 }]]);
  game.receive(MsgHead.DseDailyMissionOpt, { res: 4, type: DailyMissionOpt.ClaimAll });
  expect(told()).toEqual(["not yet"]);
});

const chain = (taskid: number, param: number, state: number): MessageFields<AchievementInfo> => ({
  taskid,
  param,
  state,
});
const achievements = (...achievementlist: MessageFields<AchievementInfo>[]) => ({ achievementlist, stargear: [] });

test("a chain shows its next step after a claim", () => {
  const data = achievements(chain(10101, 5, 1), chain(10201, 3, 0)) as never;
  const panel = openPanel(game, TaskChallenge1UI, { data });
  const shown = () =>
    (panel.list.rows as TaskChallengeItem1UI[]).map((row) => `${row.taskName.text} ${row.progress.text} ${row.state}`);
  // Three steps of this kind exist: 10101, 10102 and 10201. The claimable one already counts as
  // done, hence 1/3.
  expect([shown(), panel.progress.text]).toEqual([["c10101 进度 5/5 claim", "c10201 进度 3/5 go"], "1/3"]);
  game.stage.tap((panel.list.rows as TaskChallengeItem1UI[])[0].btnClaim);
  expect(game.sent()).toEqual([["DceAchievementOpt", { type: AchievementOpt.Claim, param: 10101 }]]);
  // The first chain stands at its second step and the other is finished, so 10101 and 10201 are
  // done: 2/3.
  const achievementdata = achievements(chain(10102, 0, 0), chain(-1, 0, 2));
  game.receive(MsgHead.DseAchievementOpt, { type: AchievementOpt.Claim, param: 10101, achievementdata });
  game.stage.step(50);
  expect([shown()[0], panel.progress.text]).toEqual(["c10102 进度 0/5 go", "2/3"]);
});

test("a finished chain that no table knows is told to the exception log", () => {
  const log = vi.spyOn(console, "warn").mockReturnValue();
  const known = [chain(10101, 0, 0), chain(10201, 0, 0), chain(20301, 0, 0), chain(20401, 0, 0)];
  openPanel(game, TaskChallenge1UI, { data: achievements(...known) as never });
  expect(log.mock.calls).toEqual([]);
  // The tables hold four chains, so a fifth, finished entry, whose -1 names no step, finds no
  // match.
  openPanel(game, TaskChallenge1UI, { data: achievements(...known, chain(-1, 0, 2)) as never });
  expect(log.mock.calls).toEqual([["arr.id is null ,TaskChallenge1UI Class updatePanelItem3"]]);
});

test.each([
  ["before the first step", chain(20301, 0, 0), ["open", "locked"]],
  ["when it is reached", chain(20301, 5, 1), ["claim", "open"]],
  ["after all steps", chain(-1, 0, 2), ["done", "open"]],
])("a chain opens the next one: %s", (_, before, states) => {
  // A finished entry carries -1 instead of a step, so its place in the list tells the chain: the
  // third is that of 20301, the fourth that of 20401, which needs 20301.
  const data = achievements(chain(-1, 0, 2), chain(-1, 0, 2), before, chain(20401, 0, 0)) as never;
  const panel = openPanel(game, TaskChallenge2UI, { data });
  const nodes = panel.treeGroup.children.filter((node) => "taskName" in node) as unknown as { state: string }[];
  expect(nodes.map(({ state }) => state)).toEqual(states);
});

test("who did a task and comes back asks how it stands", () => {
  openPanel(game, TaskPanelUI);
  missions(DailyMissionOpt.State, [{ times: 1 }, { times: 1 }, { times: 1 }, { times: 1 }]);
  const above = openPanel(game, TaskChallenge1UI, { data: achievements(chain(10101, 5, 1)) as never });
  game.sent();
  // Closing the upper panel counts as coming back to the daily page, which then asks again.
  above.Release();
  game.stage.step(50);
  expect(game.sent()).toEqual([["DceDailyMissionOpt", { type: DailyMissionOpt.State }]]);
});
