/*
 * Plays touches on a test stage and checks which objects hear of them, and in which order. Stage
 * and `heard` are made anew before each test; `add` and `button` put named objects on the stage,
 * and `hear` notes name and event type in `heard`, so that one list shows who was called, when,
 * and who was not. The touches come from the stage's own helpers, except for the tap that raiseTap
 * starts by code.
 */
import { Rectangle } from "pixi.js";
import { beforeEach, expect, test } from "vitest";
import type { Node } from "../display/displayable";
import { Group } from "../display/group";
import { Shape } from "../display/shape";
import { UIEvent } from "../events";
import { createTestStage, type TestStage } from "../testing";
import type { TouchEvent } from "./touch-event";
import { raiseTap } from "./touches";

let stage: TestStage;
let heard: string[];

/**
 * A later child lies over the earlier ones, so the order of calls decides what a touch meets
 * first.
 */
function add<T extends Node>(node: T, name: string, x = 0, y = 0, parent: Node = stage): T {
  node.name = name;
  node.x = x;
  node.y = y;
  parent.addChild(node);
  return node;
}

/**
 * An empty group has no surface of its own: it catches touches on its 100 × 100 only because
 * touchThrough is off.
 */
function button(name: string, x = 0, y = 0, parent: Node = stage): Group {
  const group = add(new Group(), name, x, y, parent);
  group.width = group.height = 100;
  group.touchEnabled = true;
  group.touchThrough = false;
  return group;
}

function hear(node: Node, ...types: string[]): void {
  for (const type of types) node.on(type, () => heard.push(`${node.name} ${type}`));
}

beforeEach(() => {
  stage = createTestStage();
  stage.name = "stage";
  heard = [];
});

interface Scene {
  panel?: Partial<Group>;
  button?: Partial<Group>;
  /** A picture over everything else in the panel. */
  picture?: Partial<Shape>;
}

// Each case touches the point 50, 50. The clip begins at x 60, so the point lies outside it. The
// mirrored button reaches from x 100 back to 40, and the point is (50 - 100) / -0.6, about 83, in
// its own units.
test.each<[string, Scene, string]>([
  ["an empty group lets touches through", {}, "below"],
  ["or stops them", { panel: { touchEnabled: true, touchThrough: false } }, "panel"],
  ["a picture that takes no touches lets them through", { picture: {} }, "below"],
  ["also to a button under it", { picture: {}, button: {} }, "button"],
  ["a picture is the surface of its group", { picture: {}, panel: { touchEnabled: true } }, "panel"],
  ["light isn't", { picture: { blendMode: "add" }, panel: { touchEnabled: true } }, "below"],
  [
    "children off: the parent is the target",
    { button: {}, panel: { touchEnabled: true, touchChildren: false } },
    "panel",
  ],
  ["children and itself off: neither is", { button: {}, panel: { touchChildren: false } }, "below"],
  ["own touches off, those of the children on", { button: {}, panel: { touchThrough: false } }, "button"],
  ["alpha 0 still catches", { button: { alpha: 0 } }, "button"],
  ["invisible never does", { button: { visible: false } }, "below"],
  ["nothing is hit outside a clip", { button: {}, panel: { clip: new Rectangle(60, 0, 40, 100) } }, "below"],
  ["a mirrored button lies left of its place", { button: { x: 100, scaleX: -0.6 } }, "button"],
])("%s", (_, scene, expected) => {
  // Stands on the stage itself, behind the panel, and is hit whenever the panel lets the touch
  // through.
  button("below");
  const panel = Object.assign(add(new Group(), "panel"), { width: 100, height: 100 }, scene.panel);
  if (scene.button) Object.assign(button("button", 0, 0, panel), scene.button);
  if (scene.picture)
    Object.assign(add(new Shape().rect(0, 0, 100, 100).fill("red"), "picture", 0, 0, panel), scene.picture);
  expect(stage.touchedAt(50, 50).name).toBe(expected);
});

test("the root captures the end before the tap, and both bubble from the innermost object", () => {
  const panel = button("panel");
  const inner = button("inner", 0, 0, panel);
  stage.capture(UIEvent.TouchEnd, () => heard.push("captured"));
  for (const node of [stage, panel, inner]) hear(node, UIEvent.Tap);
  panel.on(UIEvent.Tap, (event: TouchEvent) => {
    // One event travels up: target stays the same, while currentTarget, and localX with it,
    // follows the object whose listeners are called.
    expect([event.target, event.currentTarget, event.localX]).toEqual([inner, panel, 50]);
    event.stopPropagation();
  });
  stage.tap(inner);
  // The stage listens for the tap as well, but the panel has stopped it.
  expect(heard).toEqual(["captured", "inner touchTap", "panel touchTap"]);
});

test("a panel that the touch end releases and destroys still hears the tap on its button", () => {
  const panel = button("panel");
  const inner = button("inner", 0, 0, panel);
  hear(inner, UIEvent.Tap);
  const onPanelTap = () => heard.push("panel");
  panel.on(UIEvent.Tap, onPanelTap, panel);
  // Runs before the tap: by then the panel's listener is off and the panel destroyed, yet both
  // handlers must still be called.
  stage.capture(UIEvent.TouchEnd, () => {
    panel.off(UIEvent.Tap, onPanelTap, panel);
    panel.destroy();
  });
  stage.tap(50, 50);
  expect(heard).toEqual(["inner touchTap", "panel"]);
  expect(inner.destroyed).toBe(true);
});

test("a touch that ends elsewhere is released outside and no tap", () => {
  const [first, second] = [button("first"), button("second", 200)];
  for (const node of [first, second]) hear(node, UIEvent.TouchEnd, UIEvent.Tap, UIEvent.ReleaseOutside);
  stage.down(50, 50);
  stage.up(250, 50);
  // The end goes to the object under the finger when it lifts, and the pressed one learns that it
  // was released elsewhere.
  expect(heard).toEqual(["second touchEnd", "first touchReleaseOutside"]);
});

test("two fingers press apart, and the system may take one away", () => {
  const [first, second] = [button("first"), button("second", 200)];
  for (const node of [first, second]) hear(node, UIEvent.Tap, UIEvent.TouchCancel);
  stage.down(50, 50, 1);
  stage.down(250, 50, 2);
  stage.cancel(1);
  stage.up(250, 50, 2);
  // Finger 1 was taken away before, so its late end must not make a tap.
  stage.up(50, 50, 1);
  expect(heard).toEqual(["first touchCancel", "second touchTap"]);
});

test("whoever takes a touch over gets its moves and end, the pressed button no tap", () => {
  const list = button("list");
  const row = button("row", 0, 0, list);
  hear(row, UIEvent.TouchCancel, UIEvent.Tap);
  hear(list, UIEvent.TouchCancel, UIEvent.Tap);
  // The first move makes the list the owner; once there is one, `??` skips the takeover.
  stage.on(UIEvent.TouchMove, (event: TouchEvent) => event.owner ?? event.takeOver(list));
  hear(stage, UIEvent.TouchEnd);
  stage.drag({ x: 50, y: 10 }, { x: 50, y: 90 });
  // The list hears no cancel, since it took the touch itself, and the end still bubbles up to the
  // stage.
  expect(heard).toEqual(["row touchCancel", "stage touchEnd"]);
});

test("a tap by code reaches capturing and bubbling listeners of an object that takes no touches", () => {
  const panel = button("panel");
  const inner = button("inner", 0, 0, panel);
  // A finger would find the panel here, with `inner` as mere surface; raiseTap starts at `inner`
  // all the same.
  inner.touchEnabled = false;
  stage.capture(UIEvent.Tap, () => heard.push("captured"));
  for (const node of [inner, panel]) hear(node, UIEvent.Tap);
  raiseTap(inner);
  expect(heard).toEqual(["captured", "inner touchTap", "panel touchTap"]);
});
