/*
 * Checks the top bar in its two skins: which title and amounts a layout shows, and how they follow
 * messages from the server. `wear` builds a bar and adds it under a layout id, and the readers
 * below look at the latest one through `bar`. The player's data is received before each test, so a
 * bar has something to show from the start.
 */
import { beforeEach, expect, test } from "vitest";
import { Component, type Group, type Image, type Label, registerClass } from "#engine";
import { BaseControl, Config, UIValueType } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { Add, Remove, TopCommonId } from "./common-top";

const explained: unknown[] = [];
// Overrides `Load` to note the topic it was given instead of opening a view.
registerClass(
  "game.ui.user.CommonExplainPanel",
  class extends BaseControl {
    override Load() {
      explained.push(this.GetValue(UIValueType.panelType));
    }
  },
);

/**
 * Slot 2 is left out on purpose, so a bar that shows these must hide its second number.
 */
const slots = { dropType1: 4, itemId1: 0, dropType3: 9, itemId3: 1 };
const tables = {
  top_common_data: {
    4: { titleType: 1, ...slots },
    5: { titleType: 3, titleImage: "title_bag", explainBtn: 7, ...slots },
    6: { titleType: 2, ...slots },
    9: { titleType: 3, dropType1: 1, itemId1: 1014 },
    20: { titleType: 4, titleImage: "title_rank", ...slots },
    40: { titleType: 5, ...slots },
  },
  level_data: { 10: { exp: 200, vitalityLimit: 120 }, 11: { exp: -1, vitalityLimit: 130 } },
};

let game: TestGame;
let bar: Component;

beforeEach(() => {
  game = createTestGame(tables);
  explained.length = 0;
  // This flag is global and the home screen test turns it on, so it must be reset here.
  Config.IsAudit = false;
  player(10);
});

const player = (level: number) =>
  game.receive(MsgHead.DseUserInfo, {
    info: { name: "lamp", level, exp: 50, vipLevel: 3, power: 990 },
    currency: { gold: "250000", vitality: 80 },
  });

function wear(skin: "common_top" | "common_top_main", id?: TopCommonId): void {
  bar = game.stage.addChild(new Component());
  bar.skinName = skin;
  Add(bar, id);
}

const part = <T>(name: string) => bar.getPart(name) as T;
const texts = (...names: string[]) => names.map((name) => part<Label>(name).text);
/**
 * Lists visible slots only, each with its number, so that a hidden slot and a wrong text both show
 * up.
 */
const amounts = () =>
  [1, 2, 3]
    .filter((slot) => part<Group>(`number${slot}`).visible)
    .map((slot) => `${slot}: ${part<Label>(`tokenNember_${slot}`).text}`);

// Without an id the bar shows the player instead of a title picture. The ranking layout has slots
// in its table too, yet none of them may appear.
test.each<[id: TopCommonId | undefined, title: string, amounts: string[]]>([
  [undefined, "player", ["1: 25万", "3: 80/120"]],
  [TopCommonId.BAG_SYSTEM, "assets/icon/top_title/title_bag.png", ["1: 25万", "3: 80/120"]],
  [TopCommonId.RANK, "assets/icon/top_title/title_rank.png", []],
])("layout %s", (id, title, expected) => {
  wear("common_top", id);
  const shown = part<Group>("title_stage").visible ? "player" : part<Image>("titleName").source;
  expect([shown, amounts()]).toEqual([title, expected]);
  expect(part<Group>("title_depot").visible).toBe(title !== "player");
});

test("follows the player until it is removed", () => {
  wear("common_top");
  const state = () => [...texts("playerNameTxt", "playerLevelTxt"), part<Image>("experienceImg_2").width];
  // 50 of 200 experience is a quarter, so the bar is 28 + 35 = 63 wide. At level 11 the table's -1
  // stands for no further level, and the bar is full at 28 + 140 = 168.
  expect(state()).toEqual(["lamp", "10", 28 + 140 / 4]);
  player(11);
  expect([state(), amounts()]).toEqual([
    ["lamp", "11", 168],
    ["1: 25万", "3: 80/130"],
  ]);
  Remove(bar);
  player(10);
  // The level went back to 10 after the removal, so a text that still says 11 proves the bar no
  // longer listens.
  expect(texts("playerLevelTxt")).toEqual(["11"]);
});

test("counts what is in the bag when that is told anew", () => {
  const tell = (amount: number) => game.receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: 1014, amount }] });
  tell(5);
  wear("common_top", TopCommonId.SUMMON);
  // The first count arrived before the bar existed, so only this one tests the update of a bar
  // already shown.
  tell(3);
  expect(amounts()).toEqual(["1: 3"]);
});

test("the home screen has four currencies, and no VIP level under review", () => {
  wear("common_top_main", TopCommonId.MAIN_UI);
  expect(texts("playername", "level", "labelVip", "power")).toEqual(["lamp", "10", "3", "990"]);
  expect(texts("tokenNember_1", "tokenNember_3", "tokenNember_4")).toEqual(["25万", "80/120", "0"]);
  expect(part<Image>("expjindu").width).toBe(22 + 208 / 4);
  expect(part<Label>("labelVip").visible).toBe(true);
  Config.IsAudit = true;
  // The flag alone redraws nothing; the bar reads it when the player's data comes in again.
  player(10);
  expect(part<Label>("labelVip").visible).toBe(false);
});

test("the help button opens its topic once", () => {
  wear("common_top", TopCommonId.BAG_SYSTEM);
  // Adding the same bar twice must not leave two listeners, or one tap would note the topic twice.
  Add(bar, TopCommonId.BAG_SYSTEM);
  player(10);
  game.stage.tap(part("explain"));
  expect(explained).toEqual([[7]]);
  Add(bar, TopCommonId.DEFAULT);
  expect(part<Group>("explain").visible).toBe(false);
});
