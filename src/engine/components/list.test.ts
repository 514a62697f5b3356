/*
 * Drives the list on a test stage, first by itself, where it has a row for each item, then as the
 * viewport of a scroller, where rows are reused. A helper builds the stage, shows the items for
 * one step and then empties the log of drawn names, so that a test reads only what its own changes
 * cause. The log and the count of rows made are shared by the tests, which rely on the helper to
 * reset them. The last test builds its own stage, because its rows have no fixed height.
 */
import { describe, expect, it, vi } from "vitest";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import { VerticalLayout } from "../layout/linear";
import { TileLayout } from "../layout/tile";
import { createTestStage } from "../testing";
import { Button } from "./button";
import { ItemCollection } from "./item-collection";
import { ItemRenderer } from "./item-renderer";
import { type ItemTapEvent, List } from "./list";
import { Scroller } from "./scroller";

interface Friend {
  name: string;
}

let made = 0;
let drawn: string[] = [];

/**
 * Sets its size in code, so the height counts as fixed and the list can compute places. With the
 * gap of 10 used below, a line takes 60 px.
 */
class Row extends ItemRenderer<Friend> {
  constructor() {
    super();
    made++;
    this.width = 200;
    this.height = 50;
  }

  override dataChanged(): void {
    drawn.push(this.data.name);
  }
}

function friends(count: number): Friend[] {
  return Array.from({ length: count }, (_, index) => ({ name: String(index) }));
}

/**
 * `made` is reset before the list exists and so includes the rows of the first display; `drawn` is
 * emptied after it. The items come last, once layout and renderer are set, so that no row of the
 * default class is built.
 */
function showList(items: ItemCollection<Friend> | Friend[], inScroller = false) {
  made = 0;
  const stage = createTestStage();
  const list = new List<Friend>();
  list.layout = new VerticalLayout({ gap: 10 });
  list.renderer = Row;
  const scroller = new Scroller();
  if (inScroller) {
    scroller.width = 200;
    scroller.height = 300;
    scroller.viewport = list;
    stage.addChild(scroller);
  } else {
    stage.addChild(list);
  }
  list.items = items;
  stage.step();
  drawn = [];
  return { stage, list, scroller };
}

const names = (list: List<Friend>) => list.rows.map((row) => row.data.name).join();

describe("a list", () => {
  it("shows the other rows when one can't be drawn", () => {
    const complain = vi.spyOn(console, "error").mockReturnValue();
    // The null item makes `dataChanged` throw when it reads the name; the error is logged once and
    // the row keeps its place between the others.
    const { list } = showList([{ name: "a" }, null as unknown as Friend, { name: "c" }]);
    expect(list.rows.map((row) => row.data?.name)).toEqual(["a", undefined, "c"]);
    expect(complain).toHaveBeenCalledTimes(1);
    complain.mockRestore();
  });

  it("draws only the rows that a change concerns", () => {
    const items = new ItemCollection(friends(4));
    const { stage, list } = showList(items);
    const [first] = items.items;
    first.name = "first";
    items.itemUpdated(first);
    items.replaceAt(2, { name: "new" });
    items.add({ name: "last" });
    items.removeAt(1);
    // Read before the next step, since the list answers a change at once. Removing item 1 draws
    // nothing: the rows behind it keep their data and only move up.
    expect(drawn.join()).toBe("first,new,last");
    stage.step();
    expect(names(list)).toBe("first,new,3,last");
    expect(list.rows.map((row) => row.y)).toEqual([0, 60, 120, 180]);
    // The very same objects, yet the four rows are drawn again, because their contents may have
    // changed unnoticed.
    items.replace(items.items);
    expect(drawn.length).toBe(3 + 4);
    items.clear();
    expect([names(list), list.children.length]).toEqual(["", 0]);
  });

  it("reports taps, and keeps the selection with its item", () => {
    const items = new ItemCollection(friends(3));
    const { stage, list } = showList(items);
    const log: unknown[] = [];
    list.on(UIEvent.Change, () => log.push("change"));
    list.on(UIEvent.ItemTap, ({ item, itemIndex }: ItemTapEvent<Friend>) => log.push([item.name, itemIndex]));
    list.selectedIndex = 0;
    // The first tap selects row 1 and reports both events; the second finds it selected and
    // reports only the tap. Setting the index in code reported nothing.
    stage.tap(list.rows[1]);
    stage.tap(list.rows[1]);
    expect(log).toEqual(["change", ["1", 1], ["1", 1]]);
    // Inserting at 1 pushes the selected item to 2; removing it there leaves no selection.
    items.add({ name: "x" }, 1);
    expect([list.selectedIndex, list.selectedItem?.name]).toEqual([2, "1"]);
    expect(list.rows.map((row) => row.selected)).toEqual([false, false, true, false]);
    items.removeAt(2);
    expect(list.selectedIndex).toBe(-1);
  });

  it("doesn't choose a row whose button is tapped", () => {
    const { stage, list } = showList(friends(2));
    const more = Object.assign(new Button(), { width: 40, height: 40 });
    list.rows[1].addChild(more);
    list.selectedIndex = 0;
    stage.tap(more);
    expect(list.selectedIndex).toBe(0);
  });

  it("changes its renderers at run time", () => {
    const { stage, list } = showList(friends(2));
    const [old] = list.rows;
    list.renderer = class extends Row {};
    stage.step();
    expect([old.destroyed, names(list)]).toEqual([true, "0,1"]);
    list.rendererSkin = { attrs: { width: 10, height: 20 } };
    expect(list.rows[0].skinName).toBe(list.rendererSkin);
  });

  it("lets go of its collection when it is destroyed", () => {
    const items = new ItemCollection(friends(2));
    const { list } = showList(items);
    list.destroy();
    expect(items.has(UIEvent.Change)).toBe(false);
  });
});

describe("a list in a scroller", () => {
  it("needs a dozen rows for thousands of items, wherever it stands", () => {
    const { stage, list, scroller } = showList(friends(5000), true);
    // 5000 lines of 60 px, less the gap after the last one, less the 300 px that are seen:
    // 299,690.
    expect(scroller.maxScrollV).toBe(5000 * 60 - 10 - 300);
    expect(names(list).startsWith("0,1,2,3,4,5")).toBe(true);
    for (const y of [400, 150_000, scroller.maxScrollV, 0, 90_000]) {
      scroller.scrollV = y;
      const row = stage.touchedAt(100, 150) as Row;
      // At y = 400 the touched point lies at 550, and 550 / 60 gives row 9, which covers 540 to
      // 590. None of the positions puts the point into a gap.
      expect(row.data.name).toBe(String(Math.floor((y + 150) / 60)));
    }
    // An area of 300 px asks for at most 300 / 60 + 3 = 8 lines, and jumps reuse the rows that
    // fell out.
    expect(made).toBeLessThan(12);
    expect(list.children.length).toBeLessThan(12);
  });

  it("follows what is added, taken away and replaced", () => {
    const items = new ItemCollection<Friend>();
    const { stage, list, scroller } = showList(items, true);
    expect(list.rows.length).toBe(0);
    for (const friend of friends(20)) items.add(friend);
    stage.step();
    scroller.scrollV = scroller.maxScrollV;
    expect(names(list).endsWith("18,19")).toBe(true);
    // Two rows are 110 px high, less than the scroller, so the position has to fall back to 0.
    items.replace(friends(2));
    stage.step();
    expect([names(list), scroller.scrollV]).toEqual(["0,1", 0]);
  });

  it("can stand in columns", () => {
    const { stage, list } = showList(friends(100), true);
    list.layout = new TileLayout({ columns: 3, columnWidth: 60, rowHeight: 60, gap: 5 });
    stage.step();
    // Item 4 is the second in the second line, one step of 60 + 5 px from either edge.
    expect(list.rowAt(4)?.position).toMatchObject({ x: 65, y: 65 });
    // 100 items in threes make 34 lines; the last has no gap after it.
    expect([list.contentHeight, list.rows.length < 30]).toEqual([34 * 65 - 5, true]);
  });
});

it("rows that grow with what they show lie below one another, whatever comes later", () => {
  const stage = createTestStage();
  const scroller = Object.assign(stage.addChild(new Scroller()), { width: 200, height: 100 });
  const list = new List<Friend>();
  scroller.viewport = list;
  list.renderer = class extends ItemRenderer<Friend> {
    /**
     * Only this child has a height, so the row's own height isn't fixed and the list must keep a
     * row for each item.
     */
    private readonly content = this.addChild(new Group());

    override dataChanged(): void {
      this.content.height = Number(this.data.name) * 10;
    }
  };
  const items = new ItemCollection<Friend>();
  list.items = items;
  for (const friend of friends(20)) items.add(friend);
  scroller.scrollV = scroller.maxScrollV;
  // The heights 0, 10, up to 190 add up to 1900, and the last row begins 190 px before the end.
  expect([scroller.scrollV, list.rowAt(19)?.y]).toEqual([1900 - 100, 1900 - 190]);
  items.replace(friends(20).reverse());
  stage.step();
  // Reversed, the first row is 190 px high and the last has no height, so it lies at the very end.
  expect([list.rowAt(1)?.y, list.rowAt(19)?.y]).toEqual([190, 1900]);
});
