/*
 * Drives the line-up screen through a simulated game: server messages go in, heads are tapped, and
 * the tests read the panel's fields, what the player was told and what was sent. The tab classes
 * registered here only write down the spirits they are given, which shows which tab was loaded and
 * when it was told again. Every test starts with Fox in slot 0, Wolf in slot 3 and Crane owned but
 * not placed.
 */
import { beforeEach, expect, test } from "vitest";
import { registerClass } from "#engine";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { chooseSpirit } from "../go-to";
import { SpiritMainBasePart } from "../spirit-main-base-part";
import { openPanel, told } from "../testing";
import { SpiritsLineup } from "./spirits-lineup";
import { SpiritsMain } from "./spirits-main";

/** What the tabs are told, by their names. */
const shown: [part: string, tid: number][] = [];

/**
 * Registers a tab under the name by which the screen looks it up. The screen leaves out a tab
 * whose class isn't registered.
 */
function registerPart(name: string, what: string): void {
  registerClass(
    name,
    class extends SpiritMainBasePart {
      override OnLoad() {
        super.OnLoad();
        // The screen sets `data` before it loads a tab, so the first spirit is recorded here;
        // later ones reach `setCurSpirits` directly.
        this.setCurSpirits(this.data);
      }
      override setCurSpirits({ tid }: { tid: number }) {
        shown.push([what, tid]);
      }
    },
  );
}
registerPart("game.ui.spiritsSystem.SpiritsInfoPart", "info");
registerPart("game.ui.spiritsSystem.SpiritsFatePart", "fate");

let game: TestGame;
const [Fox, Wolf, Crane] = [7, 8, 9];

beforeEach(() => {
  const spirit = { SpiritsModelId: 70, Talent: "1", Quality: "4", FateID: [Crane] };
  const option = (Num: number) => ({ Num, Des_l: "" });
  // Slots 0 to 6 go with options 11 to 17, so at level 25 only slot 4 (option 15, level 30) is
  // closed. The fate tab needs level 20.
  game = createTestGame({
    spirits_data: { [Fox]: spirit, [Wolf]: spirit, [Crane]: spirit },
    spirits_model: { 70: {} },
    talent: { 1: {} },
    global_options: {
      11: option(1),
      12: option(1),
      13: option(1),
      14: option(1),
      15: option(30),
      16: option(1),
      17: option(1),
    },
    spirits_info_type: {
      1: { id: 1, infoPosition: 2, levelId: 1, infoName_l: "info", redId: 100 },
      3: { id: 3, infoPosition: 1, levelId: 3, infoName_l: "fate", redId: "" },
    },
    equipment: { 11: { Type: 1, Quality: 1 }, 23: { Type: 2, Quality: 1 } },
    equip_strengthen: { 1: { upCost: 100 } },
    equip_type_coefficient: { 1: { coefficient: 1 } },
    equip_quality_coefficient: { 1: { coefficient: 1 } },
    level_function: { 3: { Level: 20, Tips1_l: "" } },
    err_code: { 207: { ErrorWords_l: "at level {0}" }, 4: { ErrorWords_l: "not now" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 25 } });
  game.receive(MsgHead.DseAllSpiritInfo, {
    soldiers: [Fox, Wolf, Crane].map((tid) => ({ tid, skin: 70, power: 100 })),
  });
  lineUp(Fox, 0, 0, Wolf);
  shown.length = 0;
});

/**
 * Sends a whole formation. Positions count from 1 and slots from 0, and places that aren't named
 * get 0, which means empty: the fourth argument ends up at `pos` 4, slot 3.
 */
const lineUp = (...tids: number[]) =>
  game.receive(MsgHead.DseFormationInfo, {
    forms: Array.from({ length: 7 }, (_, i) => ({ pos: i + 1, tid: tids[i] ?? 0 })),
  });

const tapSlot = (panel: SpiritsMain, slot: number) => {
  const head = panel.headList?.[slot];
  if (head) game.stage.tap(head);
};

const heads = (panel: SpiritsMain) => (panel.headList ?? []).map((head) => head.data?.data.tid ?? 0);

test.each([
  [undefined, 1],
  [[Number.NaN], 1],
  [[0], 1],
  [[37], 1],
  [[13], 3],
])("opened with %o", (panelType, tab) => {
  // Without a usable `panelType` the screen falls back to 11. 37 names neither the other player's
  // line-up nor a known tab, so it gives one's own and tab 1. The power is 100 for Fox and 100 for
  // Wolf.
  const panel = openPanel(game, SpiritsMain, { panelType: panelType ?? (null as never) });
  expect([panel.dataSource, panel.tabView, panel.teamPower.text]).toEqual([1, tab, "200"]);
});

test("the first spirit from the front is chosen; another one stays chosen while it stands there", () => {
  const panel = openPanel(game, SpiritsMain, { panelType: [11] });
  expect(heads(panel)).toEqual([Fox, 0, 0, Wolf, 0, 0, 0]);
  // Slots are searched in the order 2, 1, 3, 0. The first two are empty, so Wolf in slot 3 comes
  // before Fox in slot 0.
  expect([panel.index, shown]).toEqual([3, [["info", Wolf]]]);
  tapSlot(panel, 0);
  expect(shown.at(-1)).toEqual(["info", Fox]);
  // Crane's slot 1 comes before slot 0 in that search, yet the choice stays at 0 because Fox still
  // stands there. The panel redraws on the accepted switch, not on the formation itself.
  lineUp(Fox, Crane, 0, Wolf);
  game.receive(MsgHead.DseSwitchFormation, { code: 0 });
  expect([heads(panel)[1], panel.index]).toEqual([Crane, 0]);
  // a tab may ask the server for what it shows, and mustn't do so after each answer
  shown.length = 0;
  game.receive(MsgHead.DseIncanterGearUp);
  expect(shown).toEqual([]);
  game.receive(MsgHead.DseSwitchFormation, { code: 4 });
  expect(told()).toEqual(["not now"]);
  openPanel(game, SpiritsLineup);
  game.receive(MsgHead.DseSwitchFormation, { code: 4 });
  expect(told()).toEqual(["not now"]);
});

test("the red dots of all follow what happens while the line-up is open", () => {
  const panel = openPanel(game, SpiritsMain);
  const dots = () => {
    game.stage.step(40);
    return panel.headList?.flatMap(({ dot }, slot) => (dot.visible ? [slot] : []));
  };
  expect(dots()).toEqual([]);
  // Fox and Wolf both lack the fate with Crane, so one collected entry marks both slots. Once Fox
  // has it, only slot 3 is left.
  game.receive(MsgHead.DseCollectOpt, { collect_id_list: [10 * Crane] });
  expect(dots()).toEqual([0, 3]);
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid: Fox, skin: 70, fate: [Crane] }] });
  expect(dots()).toEqual([3]);
});

test("the team's power follows its spirits, whose news come after those of what they wear", () => {
  const panel = openPanel(game, SpiritsMain);
  game.receive(MsgHead.DseUpdateEquipmentInfo);
  // The new power comes with the spirit's own message: 250 for Fox and the unchanged 100 for Wolf
  // make 350.
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid: Fox, skin: 70, power: 250 }] });
  expect(panel.teamPower.text).toBe("350");
});

test("a closed place tells its level", () => {
  const panel = openPanel(game, SpiritsMain);
  tapSlot(panel, 4);
  expect(told()).toEqual(["at level 30"]);
});

test("a tab that isn't open yet is not there", () => {
  // One level short of the fate tab: only the info tab is built, the wanted tab 3 isn't found and
  // the first one is shown. The guide points at the second button, so it gets null.
  game.receive(MsgHead.DseUserInfo, { info: { level: 19 } });
  const panel = openPanel(game, SpiritsMain, { panelType: [13] });
  expect([panel.tabGroup.children.length, panel.tabView, panel.newPlayerGetChild]).toEqual([1, 1, null]);
});

test("another player's line-up can only be looked at, whatever one's own was in need of", () => {
  game.receive(MsgHead.DseCollectOpt, { collect_id_list: [10 * Crane] });
  Config.IsShowDot = false;
  expect(openPanel(game, SpiritsMain, { panelType: [11] }).headList?.[0].dot.visible).toBe(false);
  Config.IsShowDot = true;
  expect(openPanel(game, SpiritsMain, { panelType: [11] }).headList?.[0].dot.visible).toBe(true);
  shown.length = 0;
  // No other player has been asked for yet, so that team is empty and the panel releases itself,
  // which clears `headList`.
  expect(openPanel(game, SpiritsMain, { panelType: [24] }).headList).toBeNull();
  game.receive(MsgHead.DseQueryUserInfo, {
    level: 25,
    spiritlist: [{ spiritinfo: { tid: Crane, skin: 70, power: 50 } }],
  });
  const panel = openPanel(game, SpiritsMain, { panelType: [23] });
  expect([heads(panel)[0], panel.headList?.[0].dot.visible, shown]).toEqual([Crane, false, [["fate", Crane]]]);
  // Slot 4 is closed and slot 1 is open but empty. In one's own line-up the first would tell a
  // level and the second would open the list of spirits.
  tapSlot(panel, 4);
  tapSlot(panel, 1);
  expect([told(), game.sent()]).toEqual([[], []]);
});

test("a way to gear leads to whoever has most to put on, or to strengthen", () => {
  game.receive(MsgHead.DseUserInfo, { info: { level: 25 }, currency: { gold: "1000" } });
  game.receive(MsgHead.DseAllEquipmentInfo, {
    infos: [
      { oid: "1", tid: 11, pos: 1, enhanceLevel: 1 },
      { oid: "2", tid: 11 },
      { oid: "3", tid: 23 },
    ],
  });
  const placeFor = (level?: number) => {
    chooseSpirit(["game.ui.spiritsSystem.SpiritsMain", 12, level]);
    return Game.Module.GetModule("game.ui.spiritsSystem.SpiritsMain").index;
  };
  // Wolf wears nothing and can put on both spare items, while Fox already has one of type 1: slot
  // 3. To strengthen, something must be worn already, which leaves Fox in slot 0.
  expect([placeFor(), placeFor(10)]).toEqual([3, 0]);
});
