/*
 * Changes settings by tapping and reads back what closing the panel stores.
 */
import { beforeEach, expect, test } from "vitest";
import { LocalStorage } from "#framework";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { NotificationSettings } from "./notification-settings";

const KEY = "LocalNotification";
const defaults = '{"1":1,"2":1,"3":1,"4":1,"5":1,"6":1,"7":1,"selected":-1,"start":22,"end":8}';
let game: TestGame;

beforeEach(() => {
  game = createTestGame({ push_message_data: { 1: { id: 1, title: "dinner" } } });
});

// Text that cannot be parsed must lead to the same defaults as the stored ones.
test.each([defaults, "", "{broken"])("what is stored as %j can be changed and is kept", (stored) => {
  LocalStorage.setItem(KEY, stored);
  const panel = openPanel(game, NotificationSettings);
  expect([panel.content1.text, panel.checkAll.selected, panel.groupEnabled.visible]).toEqual(["dinner", true, false]);
  game.stage.tap(panel.check3);
  expect(panel.checkAll.selected).toBe(false);
  // The defaults have the main switch off, which hides the group of enabled settings, so it is
  // turned on before the hours are changed.
  game.stage.tap(panel.switch);
  // Three taps from 22 stop at 23.
  for (let i = 0; i < 3; i++) game.stage.tap(panel.btnStartPlus);
  game.stage.tap(panel.btnEndMinus);
  expect([panel.labelStartTime.text, panel.labelEndTime.text]).toEqual(["23", "7"]);
  panel.Release();
  // The third kind is now -1, and the main switch has gone from -1 to 1.
  expect(LocalStorage.getItem(KEY)).toBe(
    '{"1":1,"2":1,"3":-1,"4":1,"5":1,"6":1,"7":1,"selected":1,"start":23,"end":7}',
  );
});
