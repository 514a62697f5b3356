/*
 * Drives the hunting panels through a simulated game: server messages go in through game.receive,
 * taps through game.stage, and the tests check what is sent, shown or told. Before a test runs,
 * the clock is pinned and the same start is built: a beast at city 500 that costs 10 power an
 * attack, a player with 35 power, and a guild at city 45. The helpers enter, land and hold send
 * one server message with changed fields, so a test states just what differs from that start.
 * game.sent() hands over the messages since its last call and forgets them, so it also serves to
 * drop what opening a panel has sent.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type Component, type Label, registerClass } from "#engine";
import { Dates } from "#framework";
import { type DseGuildBigEarthData, type MessageFields, MsgHead } from "#protocol";
import { SingleValue } from "#protocol/requests/player";
import { WorldMap } from "#rules";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { Panel } from "#uikit";
import { answer, openPanel, told } from "../testing";
import { HuntingTimeUI } from "./hunting-time-ui";
import { WorldBossExchangeConfirm } from "./world-boss-exchange-confirm";
import { WorldBossExchangeMain } from "./world-boss-exchange-main";
import { WorldBossHuntingTimesUI } from "./world-boss-hunting-times-ui";
import { WorldBossInfoUI } from "./world-boss-info-ui";
import { WorldBossIntelligenceUI } from "./world-boss-intelligence-ui";
import { WorldBossMissionMain } from "./world-boss-mission-main";
import { WorldBossRecordMain } from "./world-boss-record-main";
import { WorldMapPreviewUI } from "./world-map-preview-ui";
import { WorldSearchUI } from "./world-search-ui";
import { WorldSpeedupUI } from "./world-speedup-ui";

/** Panels of other features that hunters are led to. */
const others = [
  "game.scene.world.WorldMainUI",
  "game.scene.world.component.WorldLandOptionUI",
  "game.scene.world.component.WorldLandOption4UI",
  "game.ui.mail.MailPanel",
  "game.ui.powerBuy.LinePowerBuyUi",
  "game.ui.user.UserChangeName",
] as const;
// The screens under test open these by name, so an empty panel under the same name is enough to
// see whether it came on stage.
for (const name of others) registerClass(name, class extends Panel {} as never);
const isOpen = (name: (typeof others)[number]) => Game.Module.GetModule(name).onStage;

/**
 * Module-level state that outlives a single test, which is why beforeEach lays the grid, the
 * player and the beasts anew.
 */
const { territory, worldView } = WorldMap;
const NOW = 1_700_000_000;
const ME = "3000000001";
const [CITY, HOME] = [500, 45];
const WHIP = 1154;
const TROPHY = 1161;
/**
 * Times and hit points come as strings, as in the server messages. The beast stays for 900 more
 * seconds and has 80 of 100 points left.
 */
const boss = { bossid: "b7", tblid: 1, cityno: CITY, expiretime: String(NOW + 900), maxhp: "100", nowhp: "80" };
let game: TestGame;

// The config tables and the grid come first, then the messages that fill the state. A test may
// send any of those messages again to change its part.
beforeEach(() => {
  vi.spyOn(Dates, "GetServerTime").mockReturnValue(NOW);
  vi.spyOn(Dates, "GetServerAccurateTime").mockReturnValue(NOW);
  game = createTestGame({
    guild_world_base: { 1: { time: 5, hunting_limits: 5 } },
    guild_world_boss: {
      1: {
        type: 1,
        level: 1,
        Name_l: "beast",
        boss_static: "boss_1",
        power: 10,
        damage: 500,
        PreviewType: [],
        PreviewItem: [],
      },
    },
    guild_world_boss_exchange: {
      3: { id: 3, fromtype: 1, fromid: TROPHY, fromcount: 5, totype: 1, toid: WHIP, tocount: 1 },
    },
    guild_world_boss_mission: { 4: { describe_l: "hunt", giftid: 9, times: 3 } },
    hunting_time_task: Object.fromEntries(
      [5, 3, 9, 1].map((Rank, i) => [i + 1, { id: i + 1, Taskname_l: `task ${i + 1}`, Count: 10, Rank, Giftid: 9 }]),
    ),
    hunting_time_rank_reward: { 1: { id: 1, rank: 1, rank_1: 1, gift: 9 }, 4: { id: 4, rank: 4, rank_1: 10, gift: 9 } },
    item: { [WHIP]: { id: WHIP, Type: 9, Name_l: "whip" }, [TROPHY]: { id: TROPHY, Type: 5, Name_l: "horn" } },
    err_code: {
      5: { ErrorWords_l: "too few" },
      1000032: { ErrorWords_l: "no guild" },
      1000037: { ErrorWords_l: "no place" },
    },
  });
  // 40 by 40 places, so coordinates run from 0 to 39 and the search for 40 below is refused.
  territory.grid = new WorldMap.Grid(40, 40, 288, 144);
  enter({});
  game.receive(MsgHead.DseGuildData, { id: "8", name: "ours" });
  game.receive(MsgHead.DseGuildBigEarthBossTypeData, { bosstypelevelinfo: [{ bosstype: 1, canbeatlevel: 1 }] });
  land({});
  hold();
  // Zero lies far before NOW, so no map change is near and attacks go out without a question
  // unless a test sets another time.
  game.receive(MsgHead.DseUserSingleData, { type: SingleValue.NextMapChange, param: "0" });
  // Whatever the preparation sent or told is thrown away, so a test sees its own effects only.
  game.sent();
  told();
});

/**
 * The default player has a name already and can pay for three attacks at 10 power. Fields in info
 * override the defaults, and power is set apart from them.
 */
const enter = (info: object, power = 35) =>
  game.receive(MsgHead.DseUserInfo, {
    info: { uid: ME, ifchangename: true, ...info },
    currency: { action_power: power, cash: 1000 },
  });
/**
 * The given fields replace the defaults as a whole: land({ mydata: { apdeper: 100 } }) leaves
 * speeddeper out instead of keeping its 0.
 */
const land = (fields: MessageFields<DseGuildBigEarthData>) =>
  game.receive(MsgHead.DseGuildBigEarthData, {
    bosslist: [boss],
    guildlist: [{ guildid: "8", name: "ours", cityno: HOME }],
    mydata: { apdeper: 0, speeddeper: 0 },
    ...fields,
  });
/**
 * Called without items it sends an empty storage, so the player owns neither whip nor trophy.
 */
const hold = (...items: [tid: number, amount: number][]) =>
  game.receive(MsgHead.DseStorageList, { type: 1, items: items.map(([tid, amount]) => ({ tid, amount })) });
/**
 * By default the march set out 10 seconds ago, reaches the beast in 20 and ends in 60. The extra
 * fields come last and so win.
 */
const march = (uid: string, fields: object = {}) => ({
  ...{ uid, name: `<${uid}>`, homecity: HOME, targetcity: CITY },
  ...{ starttime: String(NOW - 10), attacktime: String(NOW + 20), finishtime: String(NOW + 60), ...fields },
});
/**
 * The message expected for an attack on the beast at CITY, as WorldBossInfoUI sends it with 1 and
 * WorldBossHuntingTimesUI with the chosen number.
 */
const attack = (times: number) => ["DceGuildBigEarthOpt", { type: 1, param: CITY, strparam: "b7", times }];

/**
 * With apdeper at 12000 an attack costs nothing, so even a player with 0 power may set out. The
 * refusal at the end must not bring the price back.
 */
function enterForNothing(): void {
  enter({}, 0);
  land({ mydata: { apdeper: 12000 } });
  // what is known holds over a refusal
  game.receive(MsgHead.DseGuildBigEarthData, { res: 2 });
}

// A row holds the preparation, the messages expected after the tap and the panel expected instead
// of them. 9 power falls one short of the cost of 10.
test.each([
  ["attacks", () => {}, [attack(1)], undefined],
  ["needs a name first", () => enter({ ifchangename: false }), [], "game.ui.user.UserChangeName"],
  ["needs power", () => enter({}, 9), [], "game.ui.powerBuy.LinePowerBuyUi"],
  ["attacks for nothing", enterForNothing, [attack(1)], undefined],
] as const)("who taps on attack %s", (_case, prepare, sent, opened) => {
  prepare();
  const panel = openPanel(game, WorldBossInfoUI, { data: CITY });
  game.sent();
  game.stage.tap(panel.btnKill);
  expect(game.sent()).toEqual(sent);
  if (opened) expect(isOpen(opened)).toBe(true);
});

// The question comes from 1 to 300 seconds before the change: 300 still asks and 301 doesn't. The
// row with -1 sends a bare -1 as the time, which also goes ahead unasked.
test.each([
  [300, true],
  [301, false],
  [-1, false],
])("with %i s until the map changes the player is asked: %s", async (left, isAsked) => {
  game.receive(MsgHead.DseUserSingleData, {
    type: SingleValue.NextMapChange,
    param: String(left < 0 ? -1 : NOW + left),
  });
  const panel = openPanel(game, WorldBossInfoUI, { data: CITY });
  game.stage.tap(panel.btnKill);
  expect(game.sent()).toHaveLength(isAsked ? 0 : 1);
  if (!isAsked) return;
  // The attack leaves only after a yes, and it is the same message as without the question.
  await answer(game, true);
  expect(game.sent()).toEqual([attack(1)]);
});

test("what can be done about a beast depends on what is known of it, and on the own march", () => {
  // Opens the panel afresh for each check, because the groups are chosen when it loads.
  const shown = () => {
    const { groupKill, groupStudy, labelHunting, btnKillMore, btnAction } = openPanel(game, WorldBossInfoUI, {
      data: CITY,
    });
    return [groupKill, groupStudy, labelHunting, btnKillMore, btnAction].map(({ visible }) => visible);
  };
  // The guild can beat level 1 of type 1, no own march is out, and 35 power pays for two attacks,
  // so both ways to attack show.
  expect(shown()).toEqual([true, false, false, true, false]);
  // 19 power is one short of two attacks at 10, so the button for more power takes the place of
  // the one for several attacks.
  enter({}, 19);
  expect(shown()).toEqual([true, false, false, false, true]);
  land({ playerlist: [march(ME)] });
  expect(shown().slice(0, 3)).toEqual([false, false, true]);
  // Without a level that can be beaten, the hint to study wins, even though the own march is still
  // on its way.
  game.receive(MsgHead.DseGuildBigEarthBossTypeData, { bosstypelevelinfo: [] });
  expect(shown().slice(0, 3)).toEqual([false, true, false]);
});

// 35 power pays for 3 attacks at 10. 90 would pay for 9, but hunting_limits stops at 5. 20 pays
// for just the 2 that are the least.
test.each([
  [35, 3],
  [90, 5],
  [20, 2],
])("with %i power a march attacks up to %i times", (power, most) => {
  enter({}, power);
  const panel = openPanel(game, WorldBossHuntingTimesUI, { data: territory.bosses.get(CITY) });
  expect(panel.labelTimes.text).toBe(String(most));
  game.stage.tap(panel.plusBtn);
  expect(panel.labelTimes.text).toBe(String(most));
  // Five taps are more than enough to reach the lower bound, so this also shows that the count
  // stays at 2.
  for (let i = 0; i < 5; i++) game.stage.tap(panel.minusBtn);
  expect(panel.labelTimes.text).toBe("2");
  game.stage.tap(panel.confirmBtn);
  expect(game.sent()).toEqual([attack(2)]);
});

test("what a march costs is told without crumbs", () => {
  // An apdeper of 100 takes one hundredth off: 9.9 an attack, and 35 power pays for 3 of them.
  // Plain floating point may leave a tail on that product, but the button must say 29.7.
  land({ mydata: { apdeper: 100 } });
  expect(openPanel(game, WorldBossHuntingTimesUI, { data: territory.bosses.get(CITY) }).confirmBtn.label).toBe(
    "出征 29.7",
  );
});

test("whoever attacks for nothing may do so without any power", () => {
  enterForNothing();
  const panel = openPanel(game, WorldBossHuntingTimesUI, { data: territory.bosses.get(CITY) });
  // A cost of 0 can't be divided by, so the limit of 5 from the config counts alone.
  expect(panel.labelTimes.text).toBe("5");
});

test("the list of those on the way names them as they are, and follows one", () => {
  // This march has attacked already, 5 seconds ago, so it is no longer on the way. The third one
  // heads for the neighbouring city 501. Both must stay off the list.
  const back = { isattack: true, attacktime: String(NOW - 5) };
  land({ playerlist: [march("1"), march("2", back), march("3", { targetcity: CITY + 1 })] });
  const panel = openPanel(game, WorldBossIntelligenceUI, { data: territory.bosses.get(CITY) });
  const texts = panel.list.rows.map((row) => ((row as Component).getPart("labelText") as Label).text);
  expect(texts).toEqual(["[ours] <1>，还有20秒就到"]);
  game.stage.tap(panel.list.rows[0]);
  expect([worldView.followed, panel.onStage]).toEqual(["1", false]);
});

test("a whip that is there is used, one that isn't is offered", () => {
  land({ playerlist: [march(ME)] });
  // Opens the panel, taps the button of the first row and returns what that sent.
  const use = () => {
    const panel = openPanel(game, WorldSpeedupUI, { data: ME });
    const button = (panel.groupContent.rows[0] as Component).getPart("buyBtn") as Component;
    game.stage.tap(button);
    return game.sent();
  };
  expect(use()).toEqual([]);
  const offer = Game.Module.GetModule("game.ui.alert.BuyAndUseUI");
  expect(offer.onStage).toBe(true);
  offer.Release();
  // The same tap now finds one whip in the storage and uses it at once, with type 2 and the item's
  // id.
  hold([WHIP, 1]);
  expect(use()).toEqual([["DceGuildBigEarthOpt", { type: 2, param: WHIP }]]);
});

test("a tap on the whole map goes there, but not beyond its edge", () => {
  const panel = openPanel(game, WorldMapPreviewUI);
  // The points are measured on the map image, while the stage takes global ones, so they are
  // converted first.
  const tapAt = (x: number, y: number) => {
    const point = panel.imageMap.localToGlobal(x, y);
    game.stage.tap(point.x, point.y);
  };
  // This point lies within the image but off the map's edge, so the panel stays open. The next one
  // hits the place 20, 20 and closes it.
  tapAt(20, 40);
  expect(panel.onStage).toBe(true);
  tapAt(327, 327);
  expect([panel.onStage, worldView.centre]).toEqual([false, { x: 20, y: 20 }]);
});

// Two places that open different land panels, then two inputs that lead nowhere: 40 lies just past
// the last column and "east" is no number. Both are answered with the same words and leave the
// panel open.
test.each([
  ["4", "5", "game.scene.world.component.WorldLandOptionUI"],
  ["5", "1", "game.scene.world.component.WorldLandOption4UI"],
  ["40", "5", undefined],
  ["east", "5", undefined],
] as const)("the search for %s, %s opens %s", (x, y, opened) => {
  const panel = openPanel(game, WorldSearchUI);
  expect(panel.inputTxtX.text).toBe("20");
  panel.inputTxtX.text = x;
  panel.inputTxtY.text = y;
  game.stage.tap(panel.btnGoto);
  if (opened) expect([isOpen(opened), worldView.centre]).toEqual([true, { x: Number(x), y: Number(y) }]);
  else expect([told(), panel.onStage]).toEqual([["no place"], true]);
});

/**
 * The expected request. An id of -1 stands for all trophies at once.
 */
const exchange = (id: number) => ["DceGuildBigEarthExchangeOpt", { id, times: 1 }];

test("trophies are exchanged once at a time, and a refusal is told", () => {
  const panel = openPanel(game, WorldBossExchangeMain);
  const part = (name: string) => (panel.groupContent.rows[0] as Component).getPart(name) as Label;
  game.stage.tap(part("btnExchange"));
  // With no trophy at all, the tap is stopped in the panel and nothing is sent.
  expect([part("labelAmount").text, game.sent()]).toEqual(["剩余信物：0", []]);
  // the new count may come at any time
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 1, index: TROPHY, amount: 4 }] } });
  // Two taps in a row send one request, as the first has no answer yet. The 4 trophies are fewer
  // than the 5 asked, yet the request goes out and the server decides.
  for (let i = 0; i < 2; i++) game.stage.tap(part("btnExchange"));
  expect([part("labelAmount").text, game.sent()]).toEqual(["剩余信物：4", [exchange(3)]]);
  game.receive(MsgHead.DseGuildBigEarthExchangeOpt, { res: 5 });
  expect(told()).toEqual(["too few"]);
  // The refusal counts as an answer too, so the next tap sends again.
  game.stage.tap(part("btnExchange"));
  expect(game.sent()).toEqual([exchange(3)]);
});

test.each([
  ["btnClose", []],
  ["btnConfirm", [exchange(-1)]],
] as const)("everything is exchanged after a question: %s", (button, sent) => {
  const panel = openPanel(game, WorldBossExchangeMain);
  game.stage.tap(panel.btnExchangeAll);
  game.stage.step(400);
  // The first tap only asks. What is sent depends on the button tapped in the confirmation.
  expect(game.sent()).toEqual([]);
  game.stage.tap(Game.Module.Get(WorldBossExchangeConfirm)[button]);
  expect(game.sent()).toEqual(sent);
});

test("a mission is claimed when it is done, once", () => {
  const panel = openPanel(game, WorldBossMissionMain);
  const button = () => (panel.groupContent.rows[0] as Component).getPart("btnGet") as Component;
  // Sends the list anew with the mission in another state: 0 is still open, 1 is done and 2 is
  // claimed.
  const tell = (state: number) =>
    game.receive(MsgHead.DseGuildBigEarthChallengeOpt, { tasklist: [{ taskid: 4, param: 3, state }] });
  expect(game.sent()).toEqual([["DceGuildBigEarthChallengeOpt", { type: 1 }]]);
  tell(0);
  game.stage.tap(button());
  expect(game.sent()).toEqual([]);
  tell(1);
  // The second tap falls before the answer and must not claim again.
  for (let i = 0; i < 2; i++) game.stage.tap(button());
  expect(game.sent()).toEqual([["DceGuildBigEarthChallengeOpt", { type: 2, param: 4 }]]);
  tell(2);
  expect(button().parent?.visible).toBe(false);
});

/**
 * Given out of order on purpose, to show the sorting by battletime. City 9999 lies outside the
 * map's 1600 places, and that record has no battleid.
 */
const records = [
  { battletime: "200", recordtype: 1, dmgrate: 2550, cityno: CITY, battleid: "x200" },
  { battletime: "100", recordtype: 2, cityno: 9999 },
  { battletime: "300", recordtype: 0, cityno: CITY, battleid: "x300" },
].map((record) => ({ tblid: 1, ...record }));

/**
 * Opens the panel, hands it the records and drops the request it sent, so a test sees only what
 * its taps cause.
 */
function openRecords(shown?: (city: number) => void) {
  const panel = openPanel(game, WorldBossRecordMain, { data: shown });
  game.receive(MsgHead.DseGuildBigEarthAttackRecord, { attackrecords: records });
  game.sent();
  const part = (row: number, name: string) => (panel.itemGroup.rows[row] as Component).getPart(name) as Label;
  return { panel, part };
}

test("records tell the newest hunt first, lead to its place and to the letters", () => {
  const shown = vi.fn();
  const { panel, part } = openRecords(shown);
  // The text before the first full-width comma is cut off. The rest is joined again by join(), so
  // the expected lines have a plain comma there. The order is 300, 200, 100, and a dmgrate of 2550
  // reads as 25%.
  expect([0, 1, 2].map((row) => part(row, "labelTitle1").text.split("，").slice(1).join())).toEqual([
    "1级beast被赶跑了,谢礼在信里。",
    "1级beast挨了一顿,少了25%的力气。",
    "队伍赶到时,1级beast已经不在了。",
  ]);
  expect([part(1, "labelPosX0").text, part(2, "labelPosX0").text]).toEqual(["19", "0"]);
  // The title of the hunt that came too late leads nowhere, while that of a hunt with damage,
  // tapped below, opens the mail.
  game.stage.tap(part(2, "labelTitle1"));
  expect(panel.onStage).toBe(true);
  game.stage.tap(part(0, "skip"));
  expect([panel.onStage, shown.mock.calls]).toEqual([false, [[CITY]]]);
  const again = openRecords();
  game.stage.tap(again.part(1, "labelTitle1"));
  expect(isOpen("game.ui.mail.MailPanel")).toBe(true);
});

test("a hunt that can't be seen any more says so", () => {
  const { panel, part } = openRecords();
  game.stage.tap(part(1, "useBtn"));
  expect([panel.onStage, game.sent()]).toEqual([false, [["DceBattleReview", { battleid: "x200" }]]]);
  game.receive(MsgHead.DseBattleReview, { res: 5 });
  // A second refusal for the same request is no longer told, hence one message and not two.
  game.receive(MsgHead.DseBattleReview, { res: 5 });
  expect(told()).toEqual(["too few"]);
});

test("the hunting week lists tasks by what can be done, and hears of progress", () => {
  const panel = openPanel(game, HuntingTimeUI);
  // In order of taskid: task 1 is claimed, task 3 is done, and tasks 2 and 4 are still open.
  const states = [2, 0, 1, 0];
  game.receive(MsgHead.DseGuildEarthBossWar, {
    tasklist: states.map((state, i) => ({ taskid: i + 1, param: 2, state })),
    ranklist: { ranklist: [{ rank: 1, guildname: "theirs", param: 70 }], selfrank: 0 },
  });
  game.stage.tap(panel.hunting_achievement);
  const tasks = () =>
    panel.taskRows.rows.map((row) => {
      const part = (name: string) => (row as Component).getPart(name) as Label;
      return `${part("labelTitle").text} ${part("groupGet").visible ? "ready" : part("labelProgress").text}`;
    });
  // Done tasks come first and claimed ones last. Between them Rank decides: task 4 has 1 and task
  // 2 has 3.
  expect(tasks()).toEqual(["task 3 ready", "task 4 2/10", "task 2 2/10", "task 1 2/10"]);
  game.receive(MsgHead.DseUpdateGuildEarthBossWarInfo, { taskid: 2, param: 10 });
  // With 10 of 10 the task turns ready but keeps its third place, so this update alone doesn't
  // sort the rows again.
  expect(tasks()[2]).toBe("task 2 ready");
  expect(panel.labelMyRank.text).toBe("公会还没上榜");
});

test("the hunting week is for guilds", () => {
  // A guild id of "0" means no guild. The panel then leaves the stage at once and says why.
  game.receive(MsgHead.DseGuildData, { id: "0" });
  expect([openPanel(game, HuntingTimeUI).onStage, told()]).toEqual([false, ["no guild"]]);
});
