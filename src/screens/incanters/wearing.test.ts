/*
 * Tests how spirits put on, exchange and develop incanters, by tapping the spirit's tab and the
 * panels that it opens and comparing the requests sent. The tab opens a chooser, the chooser sends
 * the request, and the server's answer makes the panels redraw or close. The tests change the
 * owned incanters first and send the answer afterwards, because the answer is what makes an open
 * panel read them again. In the test data the hundreds of a tid give the suit (1 is dew, 2 is
 * moon) and the last digit the type, so 203 is "moon 3".
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import type { TestGame } from "#runtime/testing/index";
import { answer, openPanel, told } from "../testing";
import { IncanterChooseMain } from "./incanter-choose-main";
import type { IncanterItem } from "./incanter-item";
import { IncanterOnMain } from "./incanter-on-main";
import { IncanterSelection } from "./incanter-selection";
import { IncanterTip } from "./incanter-tip";
import { SpiritsIncanterPart } from "./spirits-incanter-part";
import { createIncanterGame, Fox, ownIncanters, Wolf } from "./testing";

let game: TestGame;

beforeEach(() => {
  game = createIncanterGame();
});

// The tab was put on a layer by hand in `openTab`, so it is released by itself before the other
// modules are closed.
afterEach(() => {
  Game.Module.Get(SpiritsIncanterPart).Release();
  Game.Module.closeModule(false);
});

/**
 * A `dataSource` of 1 shows the player's own spirits, 2 those of another player who was queried
 * before.
 */
function openTab(tid: number, dataSource = 1): SpiritsIncanterPart {
  const tab = openPanel(game, SpiritsIncanterPart, { data: { tid }, dataSource });
  Game.Layer.Uilayout.addChild(tab);
  game.stage.step(400);
  return tab;
}

/**
 * These are functions because the chooser's rows change with every filter and tick; a stored list
 * would go stale.
 */
const chooser = () => Game.Module.Get(IncanterSelection);
const rows = () => chooser().list.rows as IncanterItem[];
const offered = () => rows().map((row) => row.incanterName.text);
/**
 * Compared as a partial object, so a request with further fields such as `pos` still matches.
 * `gearUps` also empties the list of sent requests, including those that it leaves out.
 */
const SHOWN = { type: 5 };
/** Without those that only tell which spirit is shown. */
const gearUps = () => game.sent().filter((request) => !expect.objectContaining(SHOWN).asymmetricMatch(request[1]));

test("an empty place takes a free incanter of a type that isn't worn there", () => {
  // Only id "3" (tid 102) fits: 101 is worn here, 201 is of the same type 1, and 103 is worn by
  // the spirit at `pos` 2.
  ownIncanters(game, { tid: 101, pos: 1, part: 0 }, { tid: 201 }, { tid: 102 }, { tid: 103, pos: 2 });
  const tab = openTab(Fox);
  game.stage.tap(tab.item_3);
  expect(told()).toEqual(["50级开启"]);
  game.stage.tap(tab.item_1);
  game.stage.step(400);
  expect(offered()).toEqual(["dew 2"]);
  // Confirming without a chosen row sends nothing.
  game.stage.tap(chooser().confirmBtn);
  expect(gearUps()).toEqual([]);
  game.stage.tap(rows()[0]);
  game.stage.tap(chooser().confirmBtn);
  expect(gearUps()).toEqual([["DceIncanterGearUp", { type: 1, pos: 1, oid: "3", part: 1 }]]);

  // Neither a refusal nor a successful answer of type 5 may close the chooser. Only the success of
  // type 1, the request that it sent, does.
  game.receive(MsgHead.DseIncanterGearUp, { res: 4, type: 1 });
  game.receive(MsgHead.DseIncanterGearUp, { res: 0, type: 5 });
  expect([told(), chooser().State]).toEqual([["not now"], ObjectState.Ready]);
  game.receive(MsgHead.DseIncanterGearUp, { res: 0, type: 1 });
  expect(chooser().State).toBe(ObjectState.Initial);
});

test("the server hears once which spirit is shown, however often the line-up shows it", () => {
  const tab = openTab(Fox);
  for (const tid of [Fox, Fox, Wolf]) tab.setCurSpirits({ tid });
  // The fox is shown three times, once by `openTab` and twice by the loop, and is reported once;
  // the change to the wolf adds the second request.
  expect(game.sent()).toEqual([1, 2].map((pos) => ["DceIncanterGearUp", { type: 5, pos }]));
});

test("what another spirit wears is taken over only after a question", async () => {
  ownIncanters(game, { tid: 102 }, { tid: 103, pos: 2 });
  const tab = openTab(Fox);
  game.stage.tap(tab.item_0);
  game.stage.step(400);
  // The tick adds incanters that other spirits wear, so "dew 3" joins the free "dew 2" and stands
  // first.
  game.stage.tap(chooser().checkRight);
  expect(offered()).toEqual(["dew 3", "dew 2"]);
  // The refusal comes first and must send nothing. The same row can then be chosen again, and the
  // yes sends one request.
  for (const isYes of [false, true]) {
    game.stage.tap(rows()[0]);
    game.stage.tap(chooser().confirmBtn);
    expect(await answer(game, isYes)).toContain("wolf");
    expect(gearUps()).toHaveLength(isYes ? 1 : 0);
  }
});

test("another player's incanters are only looked at", () => {
  game.receive(MsgHead.DseQueryUserInfo, {
    level: 60,
    spiritlist: [
      {
        spiritinfo: { tid: Wolf, skin: 70, incanterlimit: 4 },
        incanterlist: [{ oid: "9", tid: 203, level: 20, part: 1 }],
      },
    ],
  });
  const tab = openTab(Wolf, 2);
  expect([tab.allUpBtn.parent?.visible, tab.getBtn.visible, tab.item_1.redpoint.visible]).toEqual([
    false,
    false,
    false,
  ]);
  // The first place is empty, the eighth lies beyond the limit of 4, and the second holds the only
  // incanter. That one is tapped last, so its tip is the one that is read.
  for (const view of [tab.item_0, tab.item_7, tab.item_1]) game.stage.tap(view);
  // Unfiltered on purpose: for another player's spirit not even the request that tells which
  // spirit is shown may go out.
  expect(game.sent()).toEqual([]);
  expect(Game.Module.Get(IncanterTip).incanterName.text).toBe("moon 3");
  expect(Game.Module.Get(IncanterTip).incanterIcon.level.text).toBe("Lv.1");
});

test("four and eight of a suit bring their bonuses", () => {
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: Fox, skin: 70, incanterlimit: 8 }] });
  // Tids 101 to 108 fill parts 0 to 7 with one suit. The first three alone bring no bonus, while
  // all eight bring that of four as well as that of eight.
  const worn = [1, 2, 3, 4, 5, 6, 7, 8].map((type) => ({ tid: 100 + type, pos: 1, part: type - 1 }));
  ownIncanters(game, ...worn.slice(0, 3));
  const tab = openTab(Fox);
  expect(tab.noneTxt.visible).toBe(true);
  ownIncanters(game, ...worn);
  // The tab is already open when the other five are added, so it needs an answer to count again.
  game.receive(MsgHead.DseIncanterGearUp, { res: 0, type: 3 });
  expect([tab.suitbuff1.text, tab.suitbuff2.text]).toEqual(["dew四件：attack+50", "dew八件：a halo"]);
});

test("a worn incanter grows by levels and refinement, once for each answer", () => {
  ownIncanters(game, { tid: 101, pos: 1, part: 1 });
  // `data` holds the spirit's tid and the place, here the second one, counted from 0.
  const panel = openPanel(game, IncanterOnMain, { data: [Fox, 1] });
  game.stage.tap(panel.tab_1);
  expect([panel.levelTxt, panel.buffTxt, panel.addBuffTxt, panel.fiveLevelGoldTxt].map(({ text }) => text)).toEqual([
    "等级1/20",
    "attack+10",
    "+5",
    "300",
  ]);
  game.stage.tap(panel.confirmBtn5);
  game.stage.tap(panel.confirmBtn5);
  expect(game.sent()).toEqual([["DceIncanterDevelop", { id: "1", action: 1, param: 5 }]]);
  // The new level is in place before the answer comes. The announced "+5" then turns "attack+10"
  // into "attack+15", and with no further gain to announce its label is hidden.
  ownIncanters(game, { tid: 101, pos: 1, part: 1, level: 2, remouldlevel: 1 });
  game.receive(MsgHead.DseIncanterDevelop, { res: 0, id: "1", action: 1, param: 5 });
  expect([panel.buffTxt.text, panel.addBuffTxt.visible]).toEqual(["attack+15", false]);
  game.stage.tap(panel.tab_2);
  expect([panel.remouldBtn.parent?.visible, panel.refiningBuffTxt.text]).toEqual([false, "attack+1.5%"]);

  // The arrow leads on to the next place. An empty one offers to put something on instead of the
  // menu; one that isn't open yet is only told about.
  game.stage.tap(panel.rightBtn);
  expect([panel.incanterNameTxt.text, panel.onBtn.visible, panel.menuGroup.visible]).toEqual(["暂无", true, false]);
  game.stage.tap(panel.rightBtn);
  expect([told(), panel.page_2.visible]).toEqual([["这个位置还没有开启"], true]);
});

test("an incanter is replaced by another one, of its own type too", () => {
  ownIncanters(
    game,
    { tid: 101, pos: 1, part: 0 },
    { tid: 102, pos: 1, part: 1 },
    { tid: 201 },
    { tid: 202 },
    { tid: 103 },
  );
  const panel = openPanel(game, IncanterOnMain, { data: [Fox, 0] });
  game.stage.tap(panel.changeBtn);
  game.stage.step(400);
  // Replacing 101 frees type 1, so "moon 1" is offered. Type 2 stays taken by the worn 102, which
  // rules out 202.
  expect(offered()).toEqual(["moon 1", "dew 3"]);
  game.stage.tap(rows()[0]);
  game.stage.tap(chooser().confirmBtn);
  expect(gearUps()).toEqual([["DceIncanterGearUp", { type: 1, pos: 1, oid: "3", part: 0 }]]);
  // Both panels close as soon as the request is sent, without waiting for its answer.
  expect([panel.State, chooser().State]).toEqual([ObjectState.Initial, ObjectState.Initial]);
});

test("a list is narrowed by quality, type and suit; the filter begins with all", () => {
  ownIncanters(game, { tid: 201 }, { tid: 202 }, { tid: 101 });
  openPanel(game, IncanterSelection);
  // Opens the filter anew each time, taps the given parts and returns the names that are left.
  const narrow = (...parts: ("grade3" | "buff1" | "type1")[]) => {
    game.stage.tap(chooser().chooseBtn);
    game.stage.step(400);
    const filter = Game.Module.Get(IncanterChooseMain);
    for (const part of parts) game.stage.tap(filter[part]);
    game.stage.tap(filter.confirmBtn);
    return offered();
  };
  expect(narrow("grade3", "buff1")).toEqual(["moon 1"]);
  // "moon 1" is of type 1 too and yet is missing, so the button `type1` narrows by suit. The
  // choices of the round before no longer count, or "dew 1" would be hidden as well.
  expect(narrow("type1")).toEqual(["dew 1"]);
  expect(narrow()).toHaveLength(3);
});
