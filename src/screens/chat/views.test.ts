/*
 * Checks two chat rows by themselves, without the window around them: what they show and what a
 * tap sends.
 */
import { expect, test } from "vitest";
import { messageType } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import "../testing";
import { BlackContactView } from "./black-contact-view";
import { TimeView } from "./time-view";

test("a row of the black list lets its player speak again", () => {
  const game = createTestGame({ user_head_data: {}, picture_frame: { 1: { resources: "wood" } } });
  const row = game.stage.addChild(new BlackContactView());
  // `create` fills the fields left out here, so the power reads 0.
  row.SetData(messageType("BlackContactData").create({ uid: "7", name: "阿九" }));
  expect([row.username.text, row.power.text]).toEqual(["阿九", "0"]);
  game.stage.tap(row.sendBtn);
  expect(game.sent()).toEqual([["DceBlackListOpt", { type: 2, uid: "7" }]]);
});

test("the time between messages has two digits each", () => {
  const view = new TimeView();
  // Built and read in the same local time zone, so the result is 09:05 wherever the test runs.
  view.SetData({ chattime: String(new Date(2027, 0, 1, 9, 5).getTime() / 1000) });
  expect(view.labelTime.text).toBe("09:05");
});
