/*
 * Checks one track of three gifts from drawing to tapping: the bar's width, the state of each box,
 * and whether a tap claims the gift or opens the preview, which a small registered class records.
 */
import { expect, test, vi } from "vitest";
import { type Component, registerClass } from "#engine";
import { BaseControl, Component as Owner, skinned } from "#framework";
import { createTestGame } from "#runtime/testing/index";
import "../testing";
import { giftTrack } from "./gift-track";

test("a box that is reached can be claimed once, the others show what they hold", () => {
  const previewed: unknown[] = [];
  registerClass(
    "game.ui.alert.CommonPreviewUI",
    class extends BaseControl {
      override Load() {
        previewed.push(this.data);
      }
    },
  );
  const { stage } = createTestGame({ gift_data: {} });
  const panel = stage.addChild(new (class extends skinned(Owner, "reward_track") {})());
  const claimed = vi.fn();
  const boxes = [panel.box1, panel.box2, panel.box3];
  const draw = giftTrack(panel, panel.track_bar, boxes, ({ id }) => claimed(id));
  // Ids start at 7, so a claim that named the place instead of the id would be noticed. With 50
  // points the goals 20, 50 and 100 give taken, ready and waiting.
  const gifts = [20, 50, 100].map((goal, place) => ({ id: place + 7, goal, gift: place, isTaken: place === 0 }));

  expect(draw(50, gifts)).toBe(true);
  expect([panel.track_bar.percentWidth, ...boxes.map(({ state }) => state)]).toEqual([50, "taken", "ready", "waiting"]);
  stage.step();
  for (const box of boxes) stage.tap(box as Component);
  expect(claimed.mock.calls).toEqual([[8]]);
  // The middle number tells the taken gift (1) from the waiting one (0).
  expect(previewed).toEqual([
    [[], 1, 0],
    [[], 0, 0],
  ]);
});
