/*
 * Raises taps on item views and buttons, or sets an index or offset directly, and checks what ends
 * up selected. Each bar test follows one bar from its first data until it is emptied or released,
 * so later expectations rest on the earlier steps.
 */
import { expect, test } from "vitest";
import { Button, Group, raiseTap, UIEvent } from "#engine";
import { GRenderBase } from "./g-render-base";
import { GScrollRender } from "./g-scroll-render";
import { GTabBar, type TabChange } from "./g-tab-bar";
import { GTabBarWithButton } from "./g-tab-bar-with-button";

class Tab extends GRenderBase<string> {
  override SelectEnabled(): boolean {
    return this._data !== "closed";
  }
}

test("selects the first item at once, then what is tapped", () => {
  const container = new Group();
  const bar = new GTabBar(container, Tab);
  const changes: string[] = [];
  bar.on(UIEvent.Change, ({ currentItem, lastItem }: TabChange<Tab>) =>
    changes.push(`${lastItem?.GetData()}>${currentItem?.GetData()}`),
  );
  bar.SetData(["a", "b", "closed"]);
  // Tapping b selects it, tapping it again changes nothing, and "closed" refuses through
  // SelectEnabled: three taps, one change.
  for (const index of [1, 1, 2]) raiseTap(container.getChildAt(index));
  // No view stands at 5, so b is deselected and the change carries no current item.
  bar.SetSelectedIndex(5);
  expect(changes).toEqual(["undefined>a", "a>b", "b>undefined"]);
  expect(bar.GetRenders().map((tab) => tab.GetSelected())).toEqual([false, false, false]);
  bar.SetData([]);
  expect([container.children.length, bar.GetSelectedIndex(), changes.length]).toEqual([0, -1, 3]);
});

test("buttons as tabs: the selected one is disabled until the bar goes", () => {
  const buttons = [new Button(), new Button()];
  const bar = new GTabBarWithButton();
  bar.SetData(buttons);
  raiseTap(buttons[1]);
  expect(buttons.map((button) => button.enabled)).toEqual([true, false]);
  bar.Release();
  expect(buttons.map((button) => button.enabled)).toEqual([true, true]);
  raiseTap(buttons[0]);
  expect(buttons[0].enabled).toBe(true);
});

// Both ends lie outside the centre's range: 0.5 is past it and -0.5 before it. GetSelected accepts
// 0 and 1, so an item past the centre counts as selected.
test.each([
  [0.5, 1, true],
  [0.49, 0, true],
  [-0.5, -1, false],
])("a wheel item at offset %s", (offset, side, isSelected) => {
  const item = new GScrollRender();
  item.SetOffset(offset);
  expect([item.GetScrollSelected(), item.GetSelected(), item.GetZLevel()]).toEqual([
    side,
    isSelected,
    -Math.abs(offset),
  ]);
});
