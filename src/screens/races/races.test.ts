/*
 * Drives the race and contract panels through a test game: server messages go in with receive,
 * taps go through the stage, and the tests check what was sent, told and drawn. Small tables made
 * with byId replace the real configuration. Both sent and told hand over what has gathered so far,
 * so a test calls them beforehand to drop what it does not want to check.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { EventOpt, SpiritContract } from "#protocol/requests/events";
import { byId, createTestGame } from "#runtime/testing/index";
import { Button, ConfirmUI } from "#uikit";
import type { RewardRow } from "../reward-row";
import { answer, openPanel, told } from "../testing";
import { PowerGanUI } from "./power-gan-ui";
import { allPlacesOf, placesOf } from "./ranking-rows";
import { SpiritContractMain } from "./spirit-contract-main";
import { SprintRankStarExplain } from "./sprint-rank-star-explain";
import { SprintRankingMain } from "./sprint-ranking-main";

/**
 * Codes 4 and 21 are the refusals used below, with short words that are easy to find again in
 * told.
 */
const errors = { err_code: { 4: { ErrorWords_l: "not yet" }, 21: { ErrorWords_l: "over" } } };
const states = (rows: unknown) => (rows as { state: string }[]).map(({ state }) => state);

// Drops messages that an earlier test left behind.
beforeEach(() => void told());

/**
 * Tasks 1 to 4 ask for a power of 100 to 400; gift 0 keeps rewards out of the picture.
 */
const power = {
  fighting_power_rush_rank_award: byId([{ id: 1, rank: 1, rank_1: 1, scope: 0, gift: 0 }]),
  fighting_power_rush_award: byId([1, 2, 3, 4].map((id) => ({ id, power: id * 100, gift: 0 }))),
};

// The places are fixed 79,200 seconds before the end. 100,000 leaves 20,800 seconds, or 5 hours 46
// minutes; 79,230 leaves 30 seconds, too few for a minute to be shown; 79,100 is past the mark and
// counts to the end, 21 hours 58 minutes; 50 is under the last minute.
test.each([
  [100_000, "离定榜5时46分", false],
  [79_230, "离定榜", false],
  [79_100, "离收场21时58分", true],
  [50, "就要收摊了", true],
])("%i seconds before the end of the race for power", (left, time, isDecided) => {
  const game = createTestGame(power);
  // The extra second makes up for the rounding down and for time that passes before the panel
  // reads the clock, so that the shown minutes do not slip.
  const endtime = String(Math.floor(Dates.GetServerTime()) + left + 1);
  // The event must be known before the panel opens, as OnLoad reads its end at once.
  game.receive(MsgHead.DseFuncSwitch, { funcswitch: [{ id: 251001, starttime: "1", endtime, showposition: 1 }] });
  const panel = openPanel(game, PowerGanUI);
  expect([panel.time.text, panel.tip.visible]).toEqual([time, isDecided]);
});

test("gifts for power: what waits comes first, is claimed once, and outlives a refusal", () => {
  const game = createTestGame({ ...power, ...errors });
  const panel = openPanel(game, PowerGanUI);
  // Makes task 1 claimed, task 3 ready to claim, and tasks 2 and 4 waiting, so the expected order
  // differs from that of the list.
  const growuplist = [2, 0, 1, 0].map((state, place) => ({ taskid: place + 1, state }));
  game.receive(MsgHead.DseFightCompetitionOpt, { growuplist, ranklist: { ranklist: [], selfrank: 0 } });
  expect([states(panel.gifts.rows), panel.powerAwardDot.visible]).toEqual([
    ["claim", "waiting", "waiting", "claimed"],
    true,
  ]);
  // Opens the page of gifts, which has to be visible for its button to be tapped.
  game.stage.tap(panel.power_reward);
  // Drops the request that the panel sent on opening, so that only claims are counted below.
  game.sent();
  const [gift] = panel.gifts.rows as RewardRow[];
  game.stage.tap(gift.btnClaim);
  // The second tap comes before any answer and must not send another claim.
  game.stage.tap(gift.btnClaim);
  expect(game.sent()).toEqual([["DceFightCompetitionOpt", { type: EventOpt.Claim, param: 3 }]]);
  game.receive(MsgHead.DseFightCompetitionOpt, { res: 4 });
  // The refusal is told in its own words, and the four rows stay.
  expect([told(), panel.gifts.rows.length]).toEqual([["not yet"], 4]);
});

const look = { ground: "fair", host: 1, showPic: "", showLabel_l: "", foot: "#000000", sash: "#000000", motif: "coin" };
const place = { 1: { id: 1, rank: 1, rank_1: 1, scope: 0, gift: 0 } };
/**
 * Both races get gifts at 3, 10 and 50, and differ in how the number is read: points for race 1, a
 * place for race 5.
 */
const sprint = {
  start_rank_base: byId([
    { id: 1, rankType: 1, funGroup: 26, ...look },
    { id: 5, rankType: 5, funGroup: 30, ...look },
  ]),
  start_rank_spirits_rank: place,
  start_rank_arena_rank: place,
  limit_activity_points: byId([
    ...[26, 30].flatMap((activitygroup) =>
      [3, 10, 50].map((points) => ({ id: activitygroup * 100 + points, activitygroup, points, giftId: 0 })),
    ),
  ]),
  ...errors,
};

// Race 1 with 10 points has reached 3 and 10 but not 50; with 3 taken, 10 is left to claim. In
// race 5, place 10 is good enough for 10 and 50 but not for 3, so with 50 taken one gift can be
// claimed.
test.each([
  [1, 10, [], ["claim", "claim", "waiting"]],
  [1, 10, [3], ["claim", "waiting", "claimed"]],
  // the arena tells a place: 0 is none, and a smaller one is better
  [5, 0, [], ["waiting", "waiting", "waiting"]],
  [5, 10, [50], ["claim", "waiting", "claimed"]],
])("race %i: with %i and %j taken", (type, param, rewardpoint, gifts) => {
  const game = createTestGame(sprint);
  const panel = openPanel(game, SprintRankingMain, { panelType: [type] });
  expect(game.sent()).toEqual([["DceOpenrank", { type, opttype: EventOpt.State }]]);
  // Leaves the type out, so the same news can be sent again for another race.
  const news = {
    opttype: EventOpt.State,
    param,
    pointreward: { rewardpoint },
    ranklist: { ranklist: [], selfrank: 0 },
  };
  game.receive(MsgHead.DseOpenrank, { type, ...news });
  expect([states(panel.pointGifts.rows), panel.redpoint.visible]).toEqual([gifts, gifts.includes("claim")]);
  // news of another race are none of its business
  game.receive(MsgHead.DseOpenrank, { type: 3, ...news, param: 5000 });
  // Had race 1 accepted 5000 points, the gift at 50 would no longer be waiting.
  expect(states(panel.pointGifts.rows)).toEqual(gifts);
});

test("a table names single places and bands; in the eight races its last row stands for all that follow", () => {
  // A scope of 0 marks a single place; otherwise both ends of the band are named.
  const band = (rank: number, rank_1: number) => ({ rank, rank_1, scope: rank === rank_1 ? 0 : 1, gift: 0 });
  const rows = [band(1, 1), band(2, 50), band(51, 99)];
  expect(placesOf(rows).map(({ words }) => words)).toEqual(["1", "2-50", "51-99"]);
  // The last row starts at 51, so it reads as all places after 50.
  expect(allPlacesOf(rows).map(({ words }) => words)).toEqual(["1", "2-50", "50名以后"]);
});

test("a race that is over closes its panel, unless a gift was asked for", () => {
  const game = createTestGame(sprint);
  const panel = openPanel(game, SprintRankingMain, { panelType: [1] });
  // The same code 21 comes twice: as the answer to a claim it is merely told, as the answer to a
  // question about the state it also closes the panel.
  game.receive(MsgHead.DseOpenrank, { res: 21, type: 1, opttype: EventOpt.Claim });
  expect(panel.stage).not.toBeNull();
  game.receive(MsgHead.DseOpenrank, { res: 21, type: 1, opttype: EventOpt.State });
  // Lets time pass on the stage, so the panel can finish closing before its parent is checked.
  game.stage.step(500);
  expect([panel.parent, told()]).toEqual([null, ["over", "over"]]);
});

test("who went to gather points and comes back to the race asks what they are worth", () => {
  const game = createTestGame({ ...sprint, start_rank_star_base: {} });
  openPanel(game, SprintRankingMain, { panelType: [1] });
  const above = openPanel(game, SprintRankStarExplain);
  // Forgets the requests of opening, so what follows can only come from releasing the panel above.
  game.sent();
  above.Release();
  expect(game.sent()).toEqual([["DceOpenrank", { type: 1, opttype: EventOpt.State }]]);
});

// Tasks 1 and 4 are claimable and claimed whatever the contract. The unfinished tasks 2 and 3 are
// unsigned without a contract; with one, level 20 opens task 2 but not task 3, which asks for 99.
test.each([
  [0, ["claim", "unsigned", "unsigned", "claimed"]],
  [1, ["claim", "go", "locked", "claimed"]],
])("the tasks of a contract in state %i", (contract, tasks) => {
  const jump = ["game.ui.bagSystem.BagMain", 2] as const;
  const row = { times: 5, remarks_l: "", reawardid: [0], jump };
  const rows = [1, 2, 3, 4].map((id) => ({ id, level: id === 3 ? 99 : 1, ...row }));
  const game = createTestGame({ spirit_contract_challenge: byId(rows) });
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
  const panel = openPanel(game, SpiritContractMain);
  // Until the server answers, no button may suggest a state of the contract.
  expect([panel.signedBtn1, panel.receiveBtn1, panel.receiveGroup].some(({ visible }) => visible)).toBe(false);
  // Begins with the claimed task and ends with the claimable one, so the expected order proves the
  // sorting.
  const rewardlist = [
    { taskid: 4, state: 2, param: 5 },
    { taskid: 2, state: 0, param: 1 },
    { taskid: 3, state: 0, param: 1 },
    { taskid: 1, state: 1, param: 9 },
  ];
  game.receive(MsgHead.DseSpiritContractChallenge, { type: SpiritContract.State, contract, rewardlist });
  expect(states(panel.itemGroup.rows)).toEqual(tasks);
  expect([panel.signedBtn1.visible, panel.receiveBtn1.visible]).toEqual([contract === 0, contract === 1]);
  // The spy keeps the jump from opening a real panel and records where it would lead.
  const goTo = vi.spyOn(Button, "gotoPanel").mockReset().mockReturnValue();
  game.stage.tap(panel.tab_1);
  for (const row of panel.itemGroup.rows as unknown as { state: string; btnAct: Button }[])
    if (row.state === "go") game.stage.tap(row.btnAct);
  expect(goTo.mock.calls).toEqual(tasks.includes("go") ? [["game.ui.bagSystem.BagMain", 2]] : []);
});

test("a contract is signed after a question, once", async () => {
  const game = createTestGame({ ...errors });
  // Enough cash for the price of 980, so that the question is asked at all.
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 }, currency: { cash: 5000 } });
  const panel = openPanel(game, SpiritContractMain);
  game.receive(MsgHead.DseSpiritContractChallenge, { type: SpiritContract.State, contract: 0 });
  game.sent();
  game.stage.tap(panel.signedBtn1);
  // Gives the question time to appear before the panel is released under it.
  await game.stage.wait(400);
  // the event may end meanwhile
  panel.Release();
  // Releasing the panel must take its question along.
  expect(ConfirmUI.Ins.onStage).toBe(false);
  // The same panel is loaded again and needs a fresh state before its button shows.
  panel.Load();
  game.sent();
  game.receive(MsgHead.DseSpiritContractChallenge, { type: SpiritContract.State, contract: 0 });
  game.stage.tap(panel.signedBtn1);
  expect(await answer(game, true)).toBe("用980灵玉与它结缘？");
  // Exactly one request: the withdrawn question has sent nothing.
  expect(game.sent()).toEqual([["DceSpiritContractChallenge", { type: SpiritContract.Sign }]]);
  game.receive(MsgHead.DseSpiritContractChallenge, { type: SpiritContract.Sign, contract: 1 });
  expect([told(), panel.receiveBtn1.visible]).toEqual([["缘分已成"], true]);
});
