/*
 * Opens the reward pop-up through BagManager on a simulated stage and checks its layout, its
 * closing, the reveal of spirits, the talk with the tutorial and the flight of a reward. `game`
 * and `popUp` are set again before each test, while `revealed` gathers what the panel registered
 * here is given. Time passes when `game.stage.step` is called, so a test has to step before it
 * looks at something that moves.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { type Group, registerClass } from "#engine";
import { BaseControl, ObjectState, State, valueKey } from "#framework";
import { Drop, DropType } from "#rules";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { BagManager } from "./bag-manager";
import { DropItemIcon } from "./drop-item-icon";
import type { DropItemList } from "./drop-item-list";
import { FloatAward } from "./float-award";
import { MultipleRewards } from "./multiple-rewards";

const revealed: unknown[] = [];
registerClass(
  "game.ui.summon.SummonSpiritGetNormal",
  class extends BaseControl {
    override Load() {
      // The 21 has to match `SpiritsIds` in reveal-spirits.ts, since the test makes its own key
      // for the same value.
      revealed.push(this.GetValue(valueKey(21)));
    }
  },
);

/**
 * Id and grade are the same number, and the grades lie around `PLAIN_GRADE`: 2 is still plain, 3
 * and 4 are above it.
 */
const spirit = (Grade: number) => ({ Grade, SpiritsModelId: 1, Talent: "1", Quality: "3", Name_l: `grade ${Grade}` });
const tables = {
  drop_type: { 4: { Name_l: "gold", Icon: "icon_gold", quality: 3, Remarks_l: "" } },
  spirits_data: { 2: spirit(2), 3: spirit(3), 4: spirit(4) },
  spirits_model: { 1: {} },
  talent: { 1: {} },
};

let game: TestGame;
let popUp: MultipleRewards;

beforeEach(() => {
  game = createTestGame(tables);
  revealed.length = 0;
  // The tutorial test turns this on and leaves its class registered; without the reset,
  // `tutorial()` would find that driver in later tests.
  State.Guide.IsNewPlayer2 = false;
  BagManager.OpenMultipleRewards([]);
  popUp = Game.Module.Get(MultipleRewards);
  popUp.Release();
  Game.Layer.TipLayout.removeChildren();
});

function open(count: number): void {
  // The counts run 1, 2, 3 and so on, so a cell's count tells its place in the order.
  BagManager.OpenMultipleRewards(Array.from({ length: count }, (_, index) => Drop.getDropItem(4, 0, index + 1)));
  game.stage.step(2500);
}

const cells = () => (popUp.itemGroup.getChildAt(0) as DropItemList).cells;

// Four cells fill a row: 4 rewards take one row on the small background, 5 take two on the big
// one, and 17 / 4 rounds up to 5 rows.
test.each([
  [4, true, 1],
  [5, false, 2],
  [17, false, 5],
])("%i rewards", (count, isShort, rows) => {
  open(count);
  const shown = cells();
  expect(shown.map(({ dropData }) => dropData?.count)).toEqual(shown.map((_, index) => index + 1));
  expect([popUp.smallBgImg.visible, popUp.bigBgImg.visible]).toEqual([isShort, !isShort]);
  expect(new Set(shown.map(({ y }) => y)).size).toBe(rows);
  // the last one has come into view
  game.stage.tap(shown[count - 1]);
  expect([Game.Layer.TipLayout.children.length, popUp.State]).toEqual([1, ObjectState.Ready]);
});

test("what fits in two rows has its name below it", () => {
  const names = () => (popUp.itemGroup.getChildAt(1) as unknown as Group | undefined)?.children ?? [];
  open(6);
  // The gap from a cell's bottom to the top of its name. Place 5 lies in the second row, so equal
  // gaps at 0 and 5 show that both rows are treated alike.
  const under = (place: number) => names()[place].getBounds().y - cells()[place].getBounds().bottom;
  expect([names().length, under(0) > 0, Math.round(under(5) - under(0))]).toEqual([6, true, 0]);
  popUp.Release();
  open(9);
  // Nine rewards need a third row, so the list is the single child and there is no group of names.
  expect(popUp.itemGroup.children).toHaveLength(1);
});

test("a tap beside the rewards closes, and they fly off", () => {
  const opened = vi.fn();
  popUp.setCall(opened);
  open(3);
  BagManager.OpenMultipleRewards([]);
  // The empty list has left the three open rewards alone. The callback has run once and is spent:
  // the later opening with two rewards doesn't call it again.
  expect([cells().length, opened.mock.calls.length]).toEqual([3, 1]);
  game.stage.tap(360, 1000);
  expect([popUp.onStage, Game.Layer.TipLayout.children.length]).toEqual([false, 3]);
  game.stage.step(1000);
  expect(Game.Layer.TipLayout.children).toHaveLength(0);
  open(2);
  expect([cells().length, opened.mock.calls.length]).toEqual([2, 1]);
  game.stage.tap(popUp.point);
  expect(popUp.onStage).toBe(false);
});

test("spirits of high grade are revealed one by one", () => {
  const ids = [3, 2, 4, 3];
  BagManager.OpenMultipleRewards(ids.map((id) => Drop.getDropItem(DropType.Spirit, id, 1)));
  // One panel gets all great spirits in their order, the repeated 3 included; 2 is left out here
  // but still has its cell in the pop-up.
  expect(revealed).toEqual([[3, 4, 3]]);
  expect(cells()).toHaveLength(4);
});

test("the tutorial hears that they are shown and gone, and holds the screen in between", () => {
  const heard: string[] = [];
  const tell = (what: string) => () => heard.push(what);
  const Ins = { opened: tell("opened"), closed: tell("closed"), setBattle: tell("hold") };
  registerClass("game.ui.newPlayerGuide.NewPlayerGuideUI2", Object.assign(class {}, { Ins }));
  State.Guide.IsNewPlayer2 = true;
  open(1);
  game.stage.tap(360, 1000);
  expect(heard).toEqual(["opened", "hold", "closed"]);
});

test("a reward flies along its curve in steps of 50 ms", () => {
  const cell = new DropItemIcon();
  FloatAward.Ins.play(null, 0, 0, 9, 9);
  FloatAward.Ins.play(cell, 100, 500, 300, 1100);
  const places = new Set<string>();
  for (let i = 0; i < 60 && cell.onStage; i++) {
    game.stage.step(20);
    places.add(`${cell.x} ${cell.y}`);
  }
  // Samples come every 20 ms, closer than the flight's steps, so several fall on one place and the
  // set counts each place once.
  expect([places.size, cell.onStage]).toEqual([13, false]);
  expect(cell.scaleX).toBeCloseTo(1.2 * 0.04);
});
