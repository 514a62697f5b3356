/*
 * Runs the championship's panels inside a simulated game whose server messages, clock and taps
 * come from the tests. beforeEach builds a fresh game with small config tables, and their numbers
 * reappear in the expectations. The usual path is to set the clock with atDay, open the main panel
 * with openMain, which also feeds it a state answer, and then tap or receive messages and compare
 * what is visible with what was sent. game.sent() hands over the requests made since its last
 * call, so a bare call clears the list before the part that matters.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Button, Image, Label } from "#engine";
import { audio, Config, Dates } from "#framework";
import { type DseChamptionShipsOpt, type MessageFields, MsgHead } from "#protocol";
import { ChampionshipOpt } from "#protocol/requests/championship";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { openPanel, told } from "../testing";
import { ChamptionBattleBaoUI } from "./chamption-battle-bao-ui";
import { ChamptionGongXiZhiShengUI } from "./chamption-gong-xi-zhi-sheng-ui";
import { ChamptionNewMessageUI } from "./chamption-new-message-ui";
import { ChamptionRewardUI } from "./chamption-reward-ui";
import { ChamptionRewardYuLan } from "./chamption-reward-yu-lan";
import { ChamptionshipsBattleEnd } from "./champtionships-battle-end";
import { ChamptionshipsDuanWeiYuLan } from "./champtionships-duan-wei-yu-lan";
import { ChamptionshipsJinBiaoMainUI } from "./champtionships-jin-biao-main-ui";
import { BandRow, MemberRow } from "./group-rows";

const OWN = "3000000001";
const RIVAL = "3000000002";
const NPC = "7";
/**
 * Serves as directGradeUp in every grade below, so a run of 2 stays in the grade and a run of 3
 * leads out of it.
 */
const WINS = 3;
/**
 * Local midnight on 1 March 2030, because Date counts months from 0. It is divided by 1000 because
 * starttime and the server clock are handled in seconds here.
 */
const start = new Date(2030, 2, 1).getTime() / 1000;
let game: TestGame;

/**
 * The picture prefixes tell the three pictures apart: the last test recognises a grade still
 * locked by "off" in its source. rankGifts holds gift ids, one for each band of ranks.
 */
const grade = (id: number) => ({
  id,
  level_name_l: `grade ${id}`,
  picture_1: `g${id}`,
  picture_2: `w${id}`,
  picture_3: `off${id}`,
  directGradeUp: WINS,
  rankGifts: [1, 2, 3],
  rankInterval: [6, 15, 20],
});
/**
 * Rows are grouped by GiftID, not by id: rows 4 and 5 share GiftID 4, so that gift brings two
 * prizes, 20 and 5.
 */
const gift = (id: number, GiftID: number, Count: number) => ({ id, GiftID, Type: 9, Item: 11, Count });

beforeEach(() => {
  // attackLoseGift points at the gift with two prizes. The two step rewards lie on different days
  // and grades, which lets the preview test tell its tabs apart by the grade's name alone.
  game = createTestGame({
    champtionships_base: { 1: { id: 1, countRank: [22], groupNum: 15, attackLoseGift: 4 } },
    champtionships_grade: { 1: grade(1), 2: grade(2), 3: grade(3) },
    champtionships_npc: { 7: { id: 7, name_l: "tea seller", head: "h", frame: "f", level: 5 } },
    champtionships_step_reward: {
      1: { id: 1, day: 5, grade: 2, gradereward: 1 },
      2: { id: 2, day: 10, grade: 3, gradereward: 2 },
    },
    gift_data: { 1: gift(1, 1, 90), 2: gift(2, 2, 60), 3: gift(3, 3, 30), 4: gift(4, 4, 20), 5: gift(5, 4, 5) },
    err_code: { 6624: { ErrorWords_l: "beaten already" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { uid: OWN, level: 40, power: 100 } });
  told();
});

/** The server's clock, at an hour of a day of the season. */
function atDay(day: number, hour: number): void {
  // Adds the difference between the wanted time and the present server time, so it can be called
  // again within a test. Day 10 at 12:00 is start + 9 * 86400 + 12 * 3600, that is start + 820800.
  Config.ServerTimer += start + (day - 1) * 86400 + hour * 3600 - Dates.GetServerTime();
}

/**
 * The name holds an unclosed tag on purpose: it must come out as written and not be taken for
 * markup. Fields in more come last and win over the defaults.
 */
const member = (uid: string, rank: number, more: object = {}) => ({ uid, name: `<b>${uid}`, region: 2, rank, ...more });
const group = [member(RIVAL, 1, { medal: 4 }), member(NPC, 2), member(OWN, 3)];

/**
 * groupinfo is merged field by field, but info is spread last and replaces whole fields, so a
 * groupinfo inside info would discard the default group.
 */
function state(info: object = {}, groupinfo: object = {}): MessageFields<DseChamptionShipsOpt> {
  const champtionships = {
    groupinfo: { playerlist: group, grade: 2, ...groupinfo },
    starttime: String(start),
    ...info,
  };
  return { type: ChampionshipOpt.Refresh, champtionships };
}

/**
 * The type is set after the spread, turning the Refresh of state() into the State answer. The
 * requests made on opening are then dropped, so tests see only what they cause themselves.
 */
function openMain(info?: object, groupinfo?: object): ChamptionshipsJinBiaoMainUI {
  const panel = openPanel(game, ChamptionshipsJinBiaoMainUI);
  game.receive(MsgHead.DseChamptionShipsOpt, { ...state(info, groupinfo), type: ChampionshipOpt.State });
  game.sent();
  return panel;
}

/**
 * The list's children mix band rows with member rows. Filtering gives indexes that follow the
 * members' places: 0 is the first place, whatever bands stand above it.
 */
const rowsOf = (panel: ChamptionshipsJinBiaoMainUI) =>
  panel.sliding.children.filter((row): row is MemberRow => row instanceof MemberRow);

const hasButton = (panel: ChamptionshipsJinBiaoMainUI) => rowsOf(panel).map(({ challenge }) => challenge.visible);

test.each([
  { day: 10, hour: 12, shows: "countdown", fights: true },
  { day: 10, hour: 22, shows: "over", fights: false },
  { day: 25, hour: 23, shows: "over", fights: false },
  { day: 26, hour: 9, shows: "over", fights: false },
  // a group of the second grade on the first day
  { day: 1, hour: 12, shows: "prepare", fights: true },
] as const)("on day $day at $hour:00 the contest shows $shows", ({ day, hour, shows, fights }) => {
  // A hundredth of an hour is 36 seconds, which keeps the clock off the exact hour.
  atDay(day, hour + 0.01);
  const panel = openMain();
  expect(panel.schedule.text).toBe(`第${day}天`);
  const { countdown, over, prepare } = panel;
  // An invisible part yields an empty array, which flatMap drops. The comparison therefore demands
  // that exactly one of the three parts is visible, not merely that the expected one is.
  expect(Object.entries({ countdown, over, prepare }).flatMap(([name, part]) => (part.visible ? name : []))).toEqual([
    shows,
  ]);
  expect(hasButton(panel)[0]).toBe(fights);
});

test("members stand in their order, free places are numbered, and each band has its gift above it", () => {
  atDay(10, 12);
  // The rival is already beaten and the second member is new but unbeaten, so only the second gets
  // a button; the player's own row and the free fourth place have none.
  const list = [member(RIVAL, 1, { iswin: 1 }), member(NPC, 2, { isnew: 1 }), member(OWN, 3)];
  const panel = openMain({}, { playerlist: list });
  const rows = rowsOf(panel);
  expect(rows.slice(0, 3).map(({ nametext }) => nametext.text)).toEqual([`<b>${RIVAL}`, "tea seller", `<b>${OWN}`]);
  expect(hasButton(panel).slice(0, 4)).toEqual([false, true, false, false]);
  expect(rows.map(({ me }) => me.visible).indexOf(true)).toBe(2);
  expect([rows[3].Looking_for.visible, rows[3].rankIdTxt.text]).toEqual([true, "4"]);
  // Places count all children, band rows included: the second band stands at 7 because the first
  // band and six further rows come before it.
  const bands = panel.sliding.children.flatMap((row, place) =>
    row instanceof BandRow ? [[place, row.reward1.text]] : [],
  );
  expect(bands).toEqual([
    [0, "90"],
    [7, "60"],
    [14, "30"],
  ]);
});

test("a lamp burns for each win since the last defeat", () => {
  atDay(10, 12);
  // The only defeat is second in the list and two wins follow it, so two of the three lamps burn.
  // The win before the defeat no longer counts.
  const attacklist = [true, false, true, true].map((iswin) => ({ uid: RIVAL, iswin }));
  const panel = openMain({}, { attacklist });
  expect(panel.runLamps.rows.map(({ state }) => state)).toEqual(["selected", "selected", "up"]);
});

test("the end of the day and midnight pass while the panel is open", () => {
  // 21.99 hours is 36 seconds before 22:00, so the step of 40 seconds crosses the end of the day's
  // fights.
  atDay(25, 21.99);
  const panel = openMain();
  expect(hasButton(panel)[0]).toBe(true);
  game.stage.step(40_000);
  // Closing time is handled by the panel alone: the button goes and nothing is sent. Midnight, 3.6
  // seconds after the next clock setting, does lead to a request for the state.
  expect([hasButton(panel)[0], panel.over.visible, game.sent()]).toEqual([false, true, []]);
  atDay(25, 23.999);
  game.stage.step(8000);
  expect(game.sent()).toEqual([["DceChamptionShipsOpt", { type: ChampionshipOpt.State }]]);
  // a new season has begun
  game.receive(MsgHead.DseChamptionShipsOpt, state({ starttime: String(start + 25 * 86400) }, { grade: 1 }));
  // The new season starts 25 days after the old one, so the moment that would have been day 26
  // counts as day 1.
  expect([panel.schedule.text, panel.countdown.visible, hasButton(panel)[0]]).toEqual(["第1天", true, true]);
});

const won = { type: ChampionshipOpt.Challenge, uid: RIVAL, attackinfo: { iswin: true, continuewin: 1, battleid: "b" } };

test.each(["its animation is missing", "it is skipped"])("a duel ends with its result when %s", async (reason) => {
  atDay(10, 12);
  const panel = openMain();
  const [first] = rowsOf(panel);
  game.stage.tap(first.challenge);
  // the state of the group answers another question
  game.receive(MsgHead.DseChamptionShipsOpt, state());
  // This second tap must send nothing, since the challenge is still waiting for its own answer.
  // The single request expected below proves that the Refresh answer did not release it.
  game.stage.tap(first.challenge);
  expect(game.sent()).toEqual([["DceChamptionShipsOpt", { type: ChampionshipOpt.Challenge, uid: RIVAL }]]);
  game.receive(MsgHead.DseChamptionShipsOpt, won);
  // A won duel makes the panel ask for the group again at once, while the result itself waits for
  // the end of the duel's animation.
  expect(game.sent()).toEqual([["DceChamptionShipsOpt", { type: ChampionshipOpt.Refresh }]]);
  const result = () => Game.Module.Get(ChamptionshipsBattleEnd);
  expect([panel.duelStage.visible, result().onStage]).toEqual([true, false]);
  // The tap ends the duel early and 100 ms are enough for the result. Without it the test waits
  // 2000 ms for the panel to go on by itself.
  if (reason === "it is skipped") game.stage.tap(360, 1000);
  await game.stage.wait(reason === "it is skipped" ? 100 : 2000);
  expect([panel.duelStage.visible, result().onStage, result().row.text]).toEqual([false, true, "连胜 1"]);
});

test("after a fight has closed everything, the panel comes back as it was", () => {
  atDay(10, 12);
  // Releasing the panel and opening it again checks that the second opening is fully usable: its
  // challenge button must still send the request.
  openMain().Release();
  game.stage.step(100);
  const panel = openMain();
  game.stage.tap(rowsOf(panel)[0].challenge);
  expect(game.sent()).toEqual([["DceChamptionShipsOpt", { type: ChampionshipOpt.Challenge, uid: RIVAL }]]);
});

test("a refused challenge says why, and changes nothing", () => {
  atDay(10, 12);
  const panel = openMain();
  game.stage.tap(rowsOf(panel)[0].challenge);
  // The res code is looked up in err_code, whose row 6624 supplies the words the player is told.
  game.receive(MsgHead.DseChamptionShipsOpt, { type: ChampionshipOpt.Challenge, res: 6624 });
  expect([told(), panel.duelStage.visible, rowsOf(panel)[0].someone.visible]).toEqual([
    ["beaten already"],
    false,
    true,
  ]);
  // Empties the list of the first, refused challenge. The one request counted afterwards shows
  // that a refusal leaves the button free for another try.
  game.sent();
  game.stage.tap(rowsOf(panel)[0].challenge);
  expect(game.sent()).toHaveLength(1);
});

test.each([
  { iswin: true, continuewin: WINS - 1, shows: "victory", promotes: false },
  { iswin: true, continuewin: WINS, shows: "helicopter", promotes: true },
  { iswin: false, continuewin: 4, shows: "increaseTips1", promotes: false },
  { iswin: false, continuewin: 0, shows: undefined, promotes: false },
])("a result with $continuewin wins in a row shows $shows", async ({ iswin, continuewin, shows, promotes }) => {
  atDay(10, 12);
  openMain();
  const reward = { drops: [{ type: 9, index: 11, amount: 8 }] };
  const panel = openPanel(game, ChamptionshipsBattleEnd, {
    data: [{ ...won, attackinfo: { iswin, continuewin, battleid: "b", reward } } as unknown as DseChamptionShipsOpt],
  });
  const { victory, helicopter, increaseTips1 } = panel;
  const parts = Object.entries({ victory, helicopter, increaseTips1 });
  // The last case, a defeat with no run behind it, shows none of the three parts, so find gives
  // undefined, which is what the table expects there.
  expect(parts.find(([, part]) => part.visible)?.[0]).toBe(shows);
  expect(panel.repeatBtn.visible).toBe(!iswin);
  // the new grade comes after the result
  game.receive(MsgHead.DseChamptionShipsOpt, state({}, { grade: 3 }));
  // The grade was 3 only after the result had been drawn, so these texts show that the promotion
  // is drawn anew: grade 3 now, and the one below it before.
  if (promotes) expect([panel.row2.text, panel.row3.text]).toEqual(["段位 grade 2", "段位 grade 3"]);
  await game.stage.wait(1100);
  game.stage.tap(panel.btnCity);
  await game.stage.wait(400);
  // Leaving the result opens the congratulation only when the run was long enough; the other three
  // cases must close without it.
  expect(Game.Module.Get(ChamptionGongXiZhiShengUI).onStage).toBe(promotes);
});

test("a lost fight can be seen again", async () => {
  const panel = openPanel(game, ChamptionshipsBattleEnd, {
    data: [{ ...won, attackinfo: { iswin: false, continuewin: 2, battleid: "b" } } as unknown as DseChamptionShipsOpt],
  });
  await game.stage.wait(1100);
  game.stage.tap(panel.repeatBtn);
  // Both effects belong together: the result closes itself and then asks for the recording under
  // the id of the fight just lost.
  expect([panel.onStage, game.sent()]).toEqual([false, [["DceBattleReview", { battleid: "b" }]]]);
});

test("neither the result's music stays when it closes, nor the challenges' when the championship does", () => {
  const music = vi.spyOn(audio.getManager(), "play");
  const panels = [
    openMain(),
    openPanel(game, ChamptionshipsBattleEnd, { data: [won as unknown as DseChamptionShipsOpt] }),
  ];
  // The result is closed first, while the main panel is still open. Clearing the mock before each
  // release makes sure that the track read afterwards was started by that very release.
  const after = panels.toReversed().map((panel) => {
    music.mockClear();
    panel.Release();
    return music.mock.lastCall?.[1];
  });
  expect(after).toEqual(["main.mp3", "main.mp3"]);
});

test("a result without a fight holds nobody up", async () => {
  // An answer without attackinfo has nothing to draw, so the dialog releases itself right away.
  const panel = openPanel(game, ChamptionshipsBattleEnd, { data: [{} as DseChamptionShipsOpt] });
  await game.stage.wait(100);
  expect(panel.onStage).toBe(false);
});

// The ranks sit on both sides of each band's edge: 6 is the last with gift 1 (90), 7 to 15 bring
// gift 2 (60), and 16 begins gift 3 (30). Only the first band leads upwards.
test.each([
  [6, "90", true],
  [7, "60", false],
  [15, "60", false],
  [16, "30", false],
])("rank %i of the last group brings %s", (rank, points, isAhead) => {
  atDay(10, 12);
  openMain({ lastgroupinfo: { grade: 2, playerlist: [member(OWN, rank)] } });
  const news = Game.Module.Get(ChamptionNewMessageUI);
  expect([news.receive1.visible, news.reward0.text, news.helicopter0.visible]).toEqual([true, points, isAhead]);
});

test("all news come one after the other, also when a newer answer holds none", async () => {
  atDay(10, 12);
  // Three defences at 20 and 5 each give the X60 and X15 expected at the end.
  const defendinfo = { defendrecords: [1, 2, 3].map((uid) => ({ uid: String(uid) })) };
  const info = { lastgroupinfo: { grade: 2, playerlist: group }, gradeuplist: [member(RIVAL, 0)], defendinfo };
  openMain(info);
  const news = Game.Module.Get(ChamptionNewMessageUI);
  const shown = () => [news.receive1.visible, news.record.visible, news.defensiveGroup.visible].indexOf(true);
  const seen = [];
  // This newer answer holds no news and arrives while the first kind is on screen. The other two
  // must still follow, because each dialog hands its own data to the next.
  game.receive(MsgHead.DseChamptionShipsOpt, state());
  while (news.onStage) {
    await game.stage.wait(400);
    seen.push(shown());
    game.stage.tap(news.receive);
    // The wait has to be longer than the dialog's pause of 500 ms before the next kind; with less,
    // onStage would be false too early and the loop would stop.
    await game.stage.wait(700);
  }
  expect(seen).toEqual([0, 1, 2]);
  expect([news.award1.text, news.award2.text]).toEqual(["X60", "X15"]);
});

test("reports come newest first, with names as they are written", () => {
  atDay(10, 12);
  // The first name looks like markup and must stay text; the second is empty and is replaced by
  // the NPC's name from the table. A missing iswin counts as a defeat.
  const records = [
    { uid: RIVAL, name: "<i>", battleid: "one", iswin: true, region: 3 },
    { uid: NPC, name: "", battleid: "two", region: 1 },
  ];
  openMain({}, { attacklist: records });
  const panel = openPanel(game, ChamptionBattleBaoUI);
  game.receive(MsgHead.DseChamptionShipsOpt, { ...state({}, { attacklist: records }), type: ChampionshipOpt.State });
  const rows = panel.sliding.rows as unknown as { challenge: Label; camera: Button }[];
  expect(rows.map(({ challenge }) => challenge.text)).toEqual(["负　1镇 · tea seller", "胜　3镇 · <i>"]);
  game.sent();
  // The order is reversed for display, so row 1 is the older fight, "one".
  game.stage.tap(rows[1].camera);
  expect(game.sent()).toEqual([["DceBattleReview", { battleid: "one" }]]);
});

test("a step is claimed once and shows what it brought", () => {
  // Replacing the method keeps the reward window from opening and records what it would have been
  // given.
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  const panel = openPanel(game, ChamptionRewardUI);
  const answer = (type: ChampionshipOpt, isget: boolean, more = {}) => {
    const stepreward = [
      { day: 5, grade: 2, isget },
      { day: 10, grade: 3, isget: true },
    ];
    game.receive(MsgHead.DseChamptionShipsOpt, { type, steprewardinfo: { stepreward, ...more } });
  };
  answer(ChampionshipOpt.Steps, false);
  game.sent();
  const rows = panel.sliding.rows as unknown as { getBtn: Button }[];
  expect(rows.map(({ getBtn }) => getBtn.visible)).toEqual([true, false]);
  game.stage.tap(rows[0].getBtn);
  // The second tap comes before any answer and must not send a second claim.
  game.stage.tap(rows[0].getBtn);
  expect(game.sent()).toEqual([["DceChamptionShipsOpt", { type: ChampionshipOpt.ClaimStep, param: 5 }]]);
  answer(ChampionshipOpt.ClaimStep, true, { reward: { drops: [{ type: 9, index: 11, amount: 90 }] } });
  expect(rows[0].getBtn.visible).toBe(false);
  expect(rewards.mock.lastCall?.[0]).toMatchObject([{ id: 11, count: 90 }]);
  // The same answer without a reward opens nothing, so the count of calls stays at one.
  answer(ChampionshipOpt.ClaimStep, true);
  expect(rewards).toHaveBeenCalledTimes(1);
});

test("the preview tells each day's gifts in its own tab", () => {
  const panel = openPanel(game, ChamptionRewardYuLan);
  const grades = () => (panel.sliding0.rows as unknown as { level: Label }[]).map(({ level }) => level.text);
  // Read before any tap, so it also checks that the first tab, day 5, is filled on opening.
  const first = grades();
  game.stage.tap(panel.ranking_reward0);
  expect([first, grades()]).toEqual([["grade 2"], ["grade 3"]]);
});

// Passes count from the first grade. In the last case the only record names grade 2 but stands at
// place 0, so it does not match the first grade, while the number of records still makes the
// second one current.
test.each([
  { passrecords: [], states: ["now", "off", "off"] },
  {
    passrecords: [
      { grade: 1, passtye: 1 },
      { grade: 2, passtye: 2, param: 4 },
    ],
    states: ["run", "排名4", "now"],
  },
  { passrecords: [{ grade: 2, passtye: 1 }], states: ["off", "now", "off"] },
])("the way so far: $states", ({ passrecords, states }) => {
  atDay(10, 12);
  openMain({ passrecords });
  const { sliding } = openPanel(game, ChamptionshipsDuanWeiYuLan);
  const rows = sliding.rows as unknown as { current: Label; helicopter: Label; rank: Label; level: Image }[];
  // Reduces each cell to one word in order of precedence. A cell that is neither current nor
  // passed must show its "off" picture; the question mark makes any other picture fail the
  // comparison.
  const told = rows.map(({ current, helicopter, rank, level }) =>
    current.visible
      ? "now"
      : helicopter.visible
        ? "run"
        : rank.text || (String(level.source).includes("off") ? "off" : "?"),
  );
  expect(told).toEqual(states);
});
