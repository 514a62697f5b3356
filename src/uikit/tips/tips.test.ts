/*
 * Exercises both kinds of tips with real taps on a stage: those that TipManager builds and places
 * on the tip layer, and those that lie ready in a skin and are toggled by TipController. Targets
 * are plain pictures put on the stage, and results are read from the tip layer or from the
 * visibility of the nodes.
 */
import { beforeEach, expect, test } from "vitest";
import { Image, type Node } from "#engine";
import type { DropDescriptor } from "#rules/drop";
import type { SkillRecord } from "#rules/skill";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import type { BaseTip } from "./base-tip";
import * as TipController from "./tip-controller";
import * as TipManager from "./tip-manager";

let game: TestGame;

beforeEach(() => {
  game = createTestGame({ level_data: {} });
  // The manager keeps its views for as long as the module lives, so a tip left open by one test
  // would still be on the layer in the next.
  Game.Layer.TipLayout.removeChildren();
});

const tip = () => Game.Layer.TipLayout.children[0] as unknown as BaseTip | undefined;
const thing = (name: string): DropDescriptor => ({ type: 4, id: 0, count: 1, name });

/** Something of 100 by 100 with its middle at that point. */
function target(x: number, y: number): Node {
  // The corner lies 50 left of and above the given point, so a tap on the middle of the picture
  // lands exactly there.
  const picture = new Image();
  Object.assign(picture, { x: x - 50, y: y - 50, width: 100, height: 100 });
  return game.stage.addChild(picture);
}

const { TOP_RIGHT, BOTTOM_RIGHT, CONSTANT } = TipManager.Position;

// The expected top is a function because the height of the tip is known only once it is shown. The
// lefts follow from a stage 720 wide and a tip 460 wide: at x 700 the tip is held at 720 - 460 =
// 260, and the middle position gives 360 - 230 = 130.
test.each<
  [name: string, position: TipManager.Position, x: number, y: number, left: number, top: (h: number) => number]
>([
  ["above the finger", TOP_RIGHT, 100, 900, 100, (height) => 900 - height],
  ["never higher than its own height", TOP_RIGHT, 100, 150, 100, (height) => height],
  ["below the finger", BOTTOM_RIGHT, 100, 300, 100, () => 300],
  ["inside the corner", BOTTOM_RIGHT, 700, 1400, 260, (height) => 1440 - height],
  ["in the upper middle", CONSTANT, 700, 1400, 130, (height) => 0.38 * 1440 - Math.floor(height / 2)],
])("a tip stands %s", (_name, position, x, y, left, top) => {
  const picture = target(x, y);
  TipManager.RegisterTips(picture, thing("gold"), TipManager.Type.DROP_DATA, position);
  game.stage.tap(picture);
  expect([tip()?.x, tip()?.y]).toEqual([left, top(tip()?.height ?? 0)]);
});

test("a tip stays until the next touch, and moves to the next target", () => {
  const [first, second] = [target(100, 100), target(400, 100)];
  TipManager.RegisterTips(first, thing("first"));
  TipManager.RegisterTips(second, thing("second"));
  const shown = () => (tip() as unknown as { nameTxt: { text: string } } | undefined)?.nameTxt.text;
  game.stage.tap(first);
  expect(shown()).toBe("first");
  // The end of this touch hides the first tip, then its tap fills and shows the same view again
  // with the second thing.
  game.stage.tap(second);
  expect(shown()).toBe("second");
  game.stage.tap(600, 1300);
  expect(shown()).toBeUndefined();
  game.stage.tap(first);
  // Leaving the stage hides the tip but keeps the registration, so the target answers again once
  // it is back.
  first.removeFromParent();
  expect(shown()).toBeUndefined();
  game.stage.addChild(first);
  game.stage.tap(first);
  expect(shown()).toBe("first");
});

test("a skill is told by name and effect", () => {
  const picture = target(100, 100);
  const skill = { skillName_lStr: [{ text: "moon" }], skillMark_lStr: [{ text: "heals" }] } as SkillRecord;
  TipManager.RegisterTips(picture, skill, TipManager.Type.SKILL_DATA);
  game.stage.tap(picture);
  // The tip sets `runs`, and the plain `text` read here is expected to follow from them.
  const view = tip() as unknown as Record<string, { text: string }>;
  expect([view.skillNameTxt.text, view.skillRemarksTxt.text]).toEqual(["moon", "heals"]);
});

test("tips of a skin open beside each other and close together", () => {
  const triggers = [target(100, 100), target(300, 100)];
  const tips = [target(100, 400), target(300, 400)];
  triggers.forEach((trigger, index) => {
    TipController.RegisterTips(trigger, tips[index]);
  });
  // Taps the nodes one after the other and tells which tips are visible at the end.
  const tapped = (...touched: Node[]) => {
    for (const node of touched) game.stage.tap(node);
    return tips.map(({ visible }) => visible);
  };
  expect(tips.map(({ visible }) => visible)).toEqual([false, false]);
  expect(tapped(...triggers)).toEqual([true, true]);
  // A tip is no trigger, so touching it closes all tips, itself included.
  expect(tapped(tips[0])).toEqual([false, false]);
  // The first trigger opens and closes its own tip, and the second then opens the other.
  expect(tapped(triggers[0], triggers[0], triggers[1])).toEqual([false, true]);
  TipController.UnRegisterTips(triggers[1]);
  // Once unregistered, the node counts as any other place: a tap on it opens nothing and would
  // close what is open.
  expect(tapped(triggers[1])).toEqual([false, false]);
});
