/*
 * Puts one portrait on a test stage, with two heads and two frames configured, and compares its
 * pictures, level text and number of frame animations after each change.
 */
import { expect, test, vi } from "vitest";
import { UIEvent } from "#engine";
import { createTestGame } from "#runtime/testing/index";
import "../testing";
import { PlayerHead } from "./player-head";

test("a head without its own picture or frame wears the first ones; a frame's animation goes with it", () => {
  const game = createTestGame({
    user_head_data: { 101: { headSculp: "boy" }, 102: { headSculp: "girl" } },
    picture_frame: { 1: { resources: "wood", effects: "" }, 2: { resources: "fire", effects: "ui_fire" } },
  });
  const head = game.stage.addChild(new PlayerHead());
  const look = () => [head.userhead.source, head.userheadFrame.source, head.dbGroup.children.length, head.level.text];
  head.SetHeadData(102, 7, 2);
  expect(look()).toEqual(["assets/icon/head_face/girl.png", "assets/frames/fire.png", 1, "Lv.7"]);
  const taps = vi.fn();
  head.on(UIEvent.Tap, taps);
  game.stage.tap(head);
  expect(taps.mock.lastCall?.[0].target).toBe(head);
  // Zero stands for no choice, so rows 101 and 1 apply; frame 1 names no effect, so the animation
  // of frame 2 has to be gone.
  head.SetHeadData(0, 8, 0);
  expect(look()).toEqual(["assets/icon/head_face/boy.png", "assets/frames/wood.png", 0, "Lv.8"]);
});
