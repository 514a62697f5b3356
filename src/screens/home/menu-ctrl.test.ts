/*
 * Checks the icon columns with a bare group in place of the whole home screen. The setup gives a
 * column of two icons a height, four slots and four table rows; enter creates an icon that
 * registers itself there, and shown reads back where the slots stand.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group, type Node } from "#engine";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { EntryStatus, MenuEntry } from "./entry";
import type { MainFace } from "./main-face";
import { MenuCtrl } from "./menu-ctrl";
import type { MenuType } from "./menu-type";

class Icon extends MenuEntry {
  OnTouch = vi.fn();
}

let game: TestGame;
let column: Group;
let face: MainFace;

/**
 * The face and the status have to be set before OnLoad, which registers the icon in the face's
 * column, where both are read.
 */
function enter(type: number, status: EntryStatus): Icon {
  const icon = new Icon(type as MenuType, "RightMenu");
  icon.mainFace = face;
  icon.SetStatus(status);
  icon.OnLoad();
  return icon;
}

/**
 * Sorted as text, so the order of the children, which is the order of drawing, plays no part.
 */
const shown = () => (column.children as Node[]).map(({ name, x, y }) => `${name} ${x},${y}`).sort();

beforeEach(() => {
  // Negative ranks turn the order round: 4 comes first and 1 last.
  game = createTestGame({ main_activity: Object.fromEntries([1, 2, 3, 4].map((id) => [id, { id, rank: -id }])) });
  column = new Group();
  for (const name of ["1", "2", "3", "4"]) {
    column.addChild(
      Object.assign(new Group(), { name, width: 90, height: 90, touchEnabled: true, touchThrough: false }),
    );
  }
  column.x = 400;
  // The column takes its slots out of the group when it is built, so they have to be in there by
  // now.
  face = { RightMenu: new MenuCtrl(column, 2) } as MainFace;
  game.stage.addChild(column);
});

test("icons stand by rank, and a full column goes on to the left", () => {
  for (const type of [1, 2, 3]) enter(type, EntryStatus.Shown);
  // Type 9 has neither a slot nor a row, so it is turned away and takes up no place.
  enter(9, EntryStatus.Shown);
  const last = enter(4, EntryStatus.Hidden);
  // Ranks put 3, 2 and 1 at the places 0, 1 and 2; with two to a column, place 2 starts the next
  // one at x = -100.
  expect(shown()).toEqual(["1 -100,0", "2 0,110", "3 0,0"]);
  last.SetStatus(EntryStatus.Shown);
  face.RightMenu.OnUpdate();
  expect(shown()).toEqual(["1 -100,110", "2 -100,0", "3 0,110", "4 0,0"]);
});

test("an icon that is entered twice answers a tap once, and one that has left not at all", () => {
  const icon = enter(1, EntryStatus.Shown);
  icon.OnLoad();
  const slot = icon.skinRoot as Node;
  game.stage.tap(slot);
  expect(icon.OnTouch).toHaveBeenCalledOnce();
  icon.OnRelease();
  expect([column.children.length, icon.skinRoot]).toEqual([0, null]);
});

test("the glow goes and comes back with the status", () => {
  const icon = enter(1, EntryStatus.Glowing);
  const { light, skinRoot } = icon;
  expect(light?.parent).toBe(skinRoot);
  icon.SetStatus(EntryStatus.Shown);
  face.RightMenu.OnUpdate();
  expect(light?.parent).toBeNull();
  icon.SetStatus(EntryStatus.Glowing);
  face.RightMenu.OnUpdate();
  // The light is only taken off its slot, not released, so the same object comes back.
  expect([icon.light, light?.parent]).toEqual([light, skinRoot]);
});
