/*
 * Checks when the red badge shows: by the ids in its data, by its panel's wish, and under the
 * settings that hide all badges. The states of the ids are static and outlive a test, so ids that
 * would disturb others are switched off again. Badges are put on the stage because only those
 * there follow a change of state.
 */
import { expect, test, vi } from "vitest";
import { Button, ItemRenderer, List, UIEvent } from "#engine";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import { Dot, DotKind } from "./dot";

test("a badge shows while any of its ids is due, in either kind", () => {
  const game = createTestGame();
  const badge = new Dot();
  badge.data = "10,69";
  game.stage.addChild(badge);
  const shown: boolean[] = [];
  const look = () => shown.push(badge.visible);
  look();
  game.receive(MsgHead.DseRedDotInfo, {
    reddotactivelist: [{ index: 69, state: true, ifnew: true }],
    reddotfunclist: [
      { index: 10, state: true, ifnew: false },
      { index: 6, state: true, ifnew: false },
    ],
  });
  look();
  // Id 69 is still due, so the badge stays until that one is switched off too.
  Dot.SetDotState(DotKind.Function, 10, false);
  look();
  // The id is a string here and a number in the message; both must reach the same entry.
  Dot.SetDotState(DotKind.Activity, "69", false);
  look();
  expect(shown).toEqual([false, true, true, false]);
  expect(Dot.GetDotState(DotKind.Function, 6)).toEqual({ dot: true, news: false });
  // Id 6 was set as a function only. The activity with the same number is another entry and, being
  // unknown, reads as not due.
  expect(Dot.GetDotState(DotKind.Activity, 6)).toEqual({ dot: false, news: false });
});

test("a badge in the row of a list tells of the row's present data", () => {
  const game = createTestGame();
  class Row extends ItemRenderer<string> {
    readonly badge = this.addChild(new Dot());
    override dataChanged(): void {
      this.badge.data = this.data;
    }
  }
  // Set before the list exists, so the first row has to find the state when it gets its data.
  Dot.SetDotState(DotKind.Function, 10, true);
  const list = game.stage.addChild(new List<string>());
  list.renderer = Row;
  list.items = ["10", "69"];
  const lit = () => (list.rows as Row[]).map(({ badge }) => badge.visible);
  expect(lit()).toEqual([true, false]);
  Dot.SetDotState(DotKind.Activity, 69, true);
  expect(lit()).toEqual([true, true]);
  // Rows get new data while they are on the stage: the first badge must go dark, as 70 is not due.
  list.items = ["70", "69"];
  expect(lit()).toEqual([false, true]);
  Dot.SetDotState(DotKind.Function, 10, false);
  Dot.SetDotState(DotKind.Activity, 69, false);
});

test("a badge leaves the taps to the button that it lies on", () => {
  const game = createTestGame();
  const button = game.stage.addChild(new Button());
  Object.assign(button, { width: 100, height: 80 });
  const badge = button.addChild(new Dot());
  Object.assign(badge, { x: 80, width: 20, height: 20 });
  const taps = vi.fn();
  button.on(UIEvent.Tap, taps);
  // The point lies inside the badge, which covers 80 to 100 across, yet the button must be the
  // target.
  game.stage.tap(90, 10);
  expect(taps.mock.lastCall?.[0].target).toBe(button);
});

test.each([{ IsAudit: true }, { IsShowDot: false }])("%o hides all badges", (settings) => {
  const game = createTestGame();
  // A copy, because Config is shared and has to be put back for the tests that follow.
  const before = { ...Config };
  Object.assign(Config, settings);
  const badges = [new Dot(), new Dot(), new Dot()];
  const [byId, byPanel] = badges;
  byId.data = "104";
  for (const badge of badges) game.stage.addChild(badge);
  Dot.SetDotState(DotKind.Function, 104, true);
  // The wish is remembered although the settings keep the badge hidden for now.
  byPanel.visible = true;
  expect(badges.map(({ visible }) => visible)).toEqual([false, false, false]);
  Object.assign(Config, before);
  // Changing Config does not redraw anything by itself. After this call the first badge shows by
  // its id, the second by its panel's wish, and the third because a badge without data starts out
  // lit.
  Dot.upDateAll();
  expect(badges.map(({ visible }) => visible)).toEqual([true, true, true]);
});
