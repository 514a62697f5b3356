/*
 * Turns the wheel, the list with blank ends and the ring on a test stage and checks where they
 * stand, which item counts as selected and what they announce. A fresh game, container and
 * `announced` list come before each test, and the helpers build their scrollers around that shared
 * container. Time passes by `game.stage.step`, so a check on a resting place has to follow a step
 * long enough for the way.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Component, Group, Scroller, UIEvent } from "#engine";
import { audio, GRenderBase, GScrollRender, TouchMoveCtrl } from "#framework";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { ExtraScroller } from "./extra-scroller";
import { GCircleList } from "./g-circle-list";
import { GScroller } from "./g-scroller";

/** 100 high; "x" can't be chosen. */
class Item extends GScrollRender<string> {
  constructor() {
    super();
    this.width = 300;
    this.height = 100;
  }

  override SelectEnabled() {
    return this.GetData() !== "x";
  }
}

class TallItem extends Item {
  constructor() {
    super();
    this.height = 200;
  }
}

let game: TestGame;
let container: Group;
let announced: unknown[];

beforeEach(() => {
  game = createTestGame();
  container = game.stage.addChild(new Group());
  announced = [];
});

/**
 * Sorted by index, because the wheel swaps children to bring the nearest on top, so their order in
 * the container says nothing. The copy keeps the sort off the container's own list.
 */
const offsets = () =>
  [...(container.children as unknown as Item[])]
    .sort((a, b) => a.GetIndex() - b.GetIndex())
    .map((render) => Number(render.GetOffset().toFixed(2)));

function wheel(items: string, bounces = false): GScroller<string> {
  const scroller = new GScroller<string>(container, Item, "vertical", bounces);
  // Listens before `SetData`, since that already announces: a new wheel puts its first item in
  // `announced`.
  scroller.on(UIEvent.Change, (item: string) => announced.push(item));
  scroller.SetData([...items]);
  return scroller;
}

// Five items of 100 reach from 0 to -400; bouncing adds 0.3 of an item, so 30 to -430. The wheel
// stands at -50 first, and a refused value leaves it there.
test.each([
  [true, 30, 30],
  [true, 31, -50],
  [true, -430, -430],
  [true, -431, -50],
  [false, 1, -50],
  [false, -400, -400],
  [false, -401, -50],
])("a wheel of five (bounces: %s) asked for %i stands at %i", (bounces, value, expected) => {
  const scroller = wheel("abcde", bounces);
  scroller.ScrollV = -50;
  scroller.ScrollV = value;
  expect(scroller.ScrollV).toBe(expected);
});

// At -150 the place is -1.5, which `Math.round` takes up to -1, so item 1 is selected; -151 gives
// -2. In "axxxe", -290 selects item 3, yet letting go walks back over each "x" to item 0.
test.each([
  ["abcde", 0, 0, "a", [0, 1, 2, 3, 4]],
  ["abcde", -150, 1, "b", [-1.5, -0.5, 0.5, 1.5, 2.5]],
  ["abcde", -151, 2, "c", [-1.51, -0.51, 0.49, 1.49, 2.49]],
  ["abcxe", -310, 3, "c", [-3.1, -2.1, -1.1, -0.1, 0.9]],
  ["axxxe", -290, 3, "a", [-2.9, -1.9, -0.9, 0.1, 1.1]],
])("the wheel %s let go at %i", (items, position, selected, rest, expected) => {
  const scroller = wheel(items);
  scroller.ScrollV = position;
  expect([offsets(), scroller.SelectedIndex]).toEqual([expected, selected]);
  scroller.ScrollEnd();
  game.stage.step(400);
  expect([Math.abs(scroller.ScrollV), announced.at(-1)]).toEqual([100 * items.indexOf(rest), rest]);
});

test("a finger turns the wheel, whose nearest item lies on top", () => {
  const area = game.stage.addChild(new Component());
  Object.assign(area, { width: 720, height: 1440 });
  const scroller = wheel("abcde");
  const control = new TouchMoveCtrl(area);
  control.BindYChange(scroller, "ScrollV");
  control.BindMoveBeginFunc(scroller, scroller.ScrollBegin);
  control.BindMoveEndFunc(scroller, scroller.ScrollEnd);
  game.stage.drag({ x: 300, y: 900 }, { x: 300, y: 680 });
  game.stage.step(400);
  const top = container.children.at(-1) as unknown as Item;
  expect([scroller.ScrollV, announced, top.GetData()]).toEqual([-200, ["a", "c"], "c"]);
  // Two items reach only to -100, so the wheel moves there from -200 and announces "b". The empty
  // list after it announces nothing, and letting go of it does nothing.
  scroller.SetData(["a", "b"]);
  expect([scroller.SelectedItem?.GetData(), container.children.length]).toEqual(["b", 2]);
  scroller.SetData([]);
  scroller.ScrollEnd();
  expect(announced).toEqual(["a", "c", "b"]);
});

function extra(items: string): ExtraScroller<string> {
  const view = game.stage.addChild(new Scroller());
  Object.assign(view, { width: 720, height: 600 });
  Object.assign(container, { width: 720, height: 1600 });
  view.viewport = container;
  const scroller = new ExtraScroller<string>(view, container, TallItem);
  scroller.on(UIEvent.Change, (item: string) => announced.push(item));
  scroller.SetData([...items]);
  return scroller;
}

// Items are 200 high and offsets fall with the index, the other way round from the wheel: 290 /
// 200 puts the first at 1.45. Asked for 700, the first stands at 3.49 and not 3.5, with item 3
// still selected.
test.each([
  [0, 0, [0, -1, -2, -3]],
  [-90, 0, [0, -1, -2, -3]],
  [290, 1, [1.45, 0.45, -0.55, -1.55]],
  [300, 2, [1.5, 0.5, -0.5, -1.5]],
  [700, 3, [3.49, 2.49, 1.49, 0.49]],
])("a list with blank ends at %i", (position, selected, expected) => {
  const scroller = extra("abcd");
  scroller.viewportScrollV = position;
  const [before, ...items] = container.children as unknown as Item[];
  const after = items.pop();
  expect(items.map((item) => Number(item.GetOffset().toFixed(2)))).toEqual(expected);
  expect([scroller.GetSelectedIndex(), before.GetOffset(), after?.GetOffset()]).toEqual([selected, 1, -1]);
});

test("a drag in a list with blank ends comes to rest on an item that may be chosen", () => {
  const scroller = extra("axcd");
  scroller.SetPaddingTop(350);
  expect([scroller.viewportScrollV, (container.parent as unknown as Scroller).scrollV]).toEqual([0, 350]);
  game.stage.drag({ x: 300, y: 500 }, { x: 300, y: 90 });
  game.stage.step(600);
  expect([scroller.viewportScrollV, announced]).toEqual([400, ["c"]]);
  // Item 1 is "x", so the list goes on to item 0.
  scroller.scrollToTarget(1);
  game.stage.step(600);
  expect([scroller.viewportScrollV, announced]).toEqual([0, ["c", "a"]]);
  scroller.Release();
  expect(container.children).toHaveLength(0);
});

class Mark extends GRenderBase<number> {}

// A mark is 30 degrees, turned backwards: 13.6 and 25.6 both leave 1.6 after whole rounds, so -48
// and mark 1. Going from 4 to 4.95 stays on mark 4 and adds no tick.
test.each<[value: number, selected: number, ticks: number, angle: number]>([
  [0, 0, 2, 0],
  [13.6, 1, 2, -48],
  [25.6, 1, 2, -48],
  [4.9, 4, 1, -147],
  [-1, 1, 2, 30],
])("a ring of twelve turned to %d", (value, selected, ticks, angle) => {
  const play = vi.spyOn(audio, "play").mockReturnValue();
  const ring = new GCircleList<number>(container, Mark, true);
  const background = game.stage.addChild(new Group());
  ring.SetBackground(background, 400, 400);
  ring.SetData(Array.from({ length: 12 }, (_, index) => index));
  ring.SelectedIndex = 4;
  ring.SelectedIndex = value + 0.05;
  ring.SelectedIndex = value;
  const marks = container.children as unknown as Mark[];
  expect(marks.flatMap((mark, index) => (mark.GetSelected() ? [index] : []))).toEqual([selected]);
  expect([play.mock.calls.length, background.angle + 0]).toEqual([ticks, expect.closeTo(angle)]);
  play.mockRestore();
  ring.SetData([1, 2]);
  expect(marks.map((mark) => [mark.GetData(), mark.GetSelected()])).toEqual([
    [1, false],
    [2, false],
  ]);
});
