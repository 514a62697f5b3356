/*
 * Runs real display objects through the layout and compares the resulting places and sizes with
 * numbers worked out by hand. Most tests build a small tree on a new test stage, call
 * `stage.step()` and then read the result; one reads sizes without any step. Covered are
 * constraints, the linear and tile layouts, changes that travel up the tree, places set by hand,
 * and the order of the resize events.
 */
import { beforeEach, describe, expect, test } from "vitest";
import type { Node } from "../display/displayable";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import { createTestStage, type TestStage } from "../testing";
import type { Layout } from "./box";
import { HorizontalLayout, VerticalLayout } from "./linear";
import { TileLayout } from "./tile";

let stage: TestStage;

beforeEach(() => {
  stage = createTestStage();
});

/**
 * `props` come last, so they replace the default size of 100 × 50.
 */
function box(props: Partial<Node> = {}): Group {
  return Object.assign(new Group(), { width: 100, height: 50 }, props);
}

const rect = (node: Node) => [node.x, node.y, node.width, node.height];

// The expected numbers are x, y, width and height within a parent of 400 × 200. With `right: 10`,
// x is 400 - 10 - 100 = 290. Width and height are read unscaled while the place allows for scale:
// at half scale and `right: 0`, x is 400 - 50 = 350. A pivot of 50 moves x from 150 to 200, and a
// mirrored child at `left: 0` has its origin at 100, its right edge.
test.each<[Partial<Node>, number[]]>([
  [{ left: 10, top: 20 }, [10, 20, 100, 50]],
  [{ right: 10, bottom: 20 }, [290, 130, 100, 50]],
  [{ left: 10, right: 30, top: 5, bottom: 5 }, [10, 5, 360, 190]],
  [{ top: 5, bottom: 5, fitsContent: true }, [0, 5, 100, 50]],
  [{ top: 5, bottom: 5, height: 300, fitsContent: true }, [0, 5, 100, 190]],
  [{ centerX: 0, centerY: -10 }, [150, 65, 100, 50]],
  [{ percentWidth: 50, right: 0 }, [200, 0, 200, 50]],
  [{ left: 0, right: 0, maxWidth: 120 }, [0, 0, 120, 50]],
  [{ right: 0, scaleX: 0.5 }, [350, 0, 100, 50]],
  [{ centerX: 0, pivotX: 50 }, [200, 0, 100, 50]],
  [{ left: 0, scaleX: -1 }, [100, 0, 100, 50]],
])("constraints %j", (props, expected) => {
  const parent = box({ width: 400, height: 200 });
  const child = box(props);
  parent.addChild(child);
  stage.addChild(parent);
  stage.step();
  expect(rect(child)).toEqual(expected);
});

describe("layouts", () => {
  // Each case holds a name, the layout, the group's own props, the places of three default boxes
  // and the group's final size. For "vertical" the height is 5 + 3 × 50 + 2 × 10 + 5 = 180. For
  // "horizontal", 500 - 300 - 20 leaves 180 to spare, which adds 90 to each gap of 10, so the
  // boxes start 200 apart.
  const cases: [string, Layout, Partial<Node>, number[][], [number, number]][] = [
    [
      "vertical",
      new VerticalLayout({ gap: 10, padding: 5, align: "center" }),
      {},
      [
        [5, 5],
        [5, 65],
        [5, 125],
      ],
      [110, 180],
    ],
    [
      "vertical, justified",
      new VerticalLayout({ align: "justify", justify: "end" }),
      { height: 200, width: 300 },
      [
        [0, 50],
        [0, 100],
        [0, 150],
      ],
      [300, 200],
    ],
    [
      "horizontal",
      new HorizontalLayout({ gap: 10, justify: "between" }),
      { width: 500 },
      [
        [0, 0],
        [200, 0],
        [400, 0],
      ],
      [500, 50],
    ],
    [
      "tile",
      new TileLayout({ columns: 2, gapX: 5, gapY: 6 }),
      {},
      [
        [0, 0],
        [105, 0],
        [0, 56],
      ],
      [205, 106],
    ],
    [
      "tile by width",
      new TileLayout({ gap: 5 }),
      { width: 210 },
      [
        [0, 0],
        [105, 0],
        [0, 55],
      ],
      [210, 105],
    ],
  ];
  test.each(cases)("%s", (_, layout, props, places, size) => {
    const group = Object.assign(new Group(), props, { layout });
    for (let i = 0; i < 3; i++) group.addChild(box());
    stage.addChild(group);
    stage.step();
    expect(group.children.map((child) => [child.x, child.y])).toEqual(places);
    expect([group.width, group.height]).toEqual(size);
  });

  test("a row that grows moves the next one and everything that depends on the group's size", () => {
    const list = Object.assign(new Group(), { layout: new VerticalLayout() });
    const rows = [box(), box()];
    for (const row of rows) list.addChild(row);
    const panel = Object.assign(new Group(), { bottom: 0 });
    panel.addChild(list);
    stage.addChild(panel);
    stage.step();
    rows[0].height = 80;
    stage.step();
    // The rows now take 80 + 50 = 130, which the list and the panel pass on upwards. As the panel
    // hangs at `bottom: 0`, its y has to follow its height.
    expect([rows[1].y, panel.height, panel.y]).toEqual([80, 130, 1310]);
  });

  test("children that are left out keep to their constraints", () => {
    const row = Object.assign(new Group(), { layout: new HorizontalLayout() });
    const badge = box({ width: 10, height: 10, right: 0, top: -5, includeInLayout: false });
    row.addChild(box());
    // First in the list of children, yet it takes no room: the row stays 200 wide and the badge
    // stands at 200 - 10 = 190.
    row.addChildAt(badge, 0);
    row.addChild(box());
    stage.addChild(row);
    stage.step();
    expect(row.width).toBe(200);
    expect([badge.x, badge.y]).toEqual([190, -5]);
  });
});

test("sizes can be read at once, without waiting for a frame", () => {
  const group = new Group();
  const child = box({ y: 30 });
  group.addChild(child);
  expect([group.width, group.height]).toEqual([100, 80]);
  child.y = 50;
  expect(group.height).toBe(100);
  // NaN unsets the width, so the child falls back to its content, which is empty.
  child.width = Number.NaN;
  expect(group.width).toBe(0);
});

test("what was moved by hand stays until its constraints give a new answer", () => {
  const child = box({ left: 10 });
  stage.addChild(child);
  stage.step();
  child.x = 70;
  // The new sibling makes the stage arrange its children again. `left` gives 10 as it did last
  // time, so nothing is written over the 70.
  stage.addChild(box());
  stage.step();
  expect(child.x).toBe(70);
  child.left = 20;
  stage.step();
  expect(child.x).toBe(20);
});

test("first layout is told once, later sizes as resize", () => {
  const heard: string[] = [];
  const child = box({ left: 0, right: 0 });
  const parent = box({ width: 400 });
  parent.addChild(child);
  for (const type of [UIEvent.FirstLayout, UIEvent.Resize]) child.on(type, () => heard.push(`${type} ${child.width}`));
  stage.addChild(parent);
  stage.step();
  parent.width = 300;
  stage.step();
  stage.step();
  // The listeners run after the pass, so they read the final width. The last step changes no size
  // and tells nothing.
  expect(heard).toEqual(["firstLayout 400", "resize 400", "resize 300"]);
});
