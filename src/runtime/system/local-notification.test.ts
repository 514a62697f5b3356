/*
 * Drives LocalNotification through a test game and a stubbed cordova plugin, and checks which
 * reminders reach the plugin's schedule call. Each test sets the server clock, the stored wishes
 * and the seconds left for kind 4, then pauses at a level and compares the titles and triggers.
 * The beforeEach resets these shared variables, but within a test the last result stays until it
 * is cleared.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { Config, LocalStorage } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "../testing";
import { LocalNotification, remindIn } from "./local-notification";

const now = new Date(2030, 0, 1, 10).getTime() / 1000;

let game: TestGame;
let seconds: number | null;
/** Kinds and triggers of what the plugin was asked to schedule; null without a call. */
let scheduled: unknown[] | null;

// Builders live in a module-wide map, so one registration serves all tests; the closure reads the
// current value of seconds at each pause.
remindIn(4, () => seconds);

beforeEach(() => {
  // The description doubles as the title that the tests compare. Kind 4 needs level 10, and kind 9
  // isn't among the wishes, so it is never scheduled.
  const row = (id: number, level = 1) => ({ id, level, desc_l: `kind ${id}`, title: "" });
  game = createTestGame({ push_message_data: { 1: row(1), 4: row(4, 10), 6: row(6), 9: row(9) } });
  LocalStorage.removeItem("LocalNotification");
  seconds = null;
  scheduled = null;
  // as the plugin's page describes it: a list of reminders, each with an id of its own
  const local = {
    // Answers at once, so initialize has already made the reminders active when it returns.
    requestPermission: (answered: (isGranted: boolean) => void) => answered(true),
    schedule(list: { id: number; title: string; trigger: object }[]) {
      expect(new Set(list.map(({ id }) => id)).size).toBe(list.length);
      scheduled = list.map(({ title, trigger }) => [title, trigger]);
    },
    cancelAll() {},
  };
  vi.stubGlobal("cordova", { plugins: { notification: { local } } });
  LocalNotification.Instance.initialize();
  setServerClock(10);
});

function setServerClock(hour: number): void {
  Config.ServerTimer = now + (hour - 10) * 3600;
  Config.StartGameTimer = 0;
}

/**
 * A pause that schedules nothing leaves the earlier list in place, so a later null in the same
 * test means something only after a reset.
 */
function pauseAtLevel(level: number): unknown[] | null {
  game.receive(MsgHead.DseUserInfo, { info: { level } });
  LocalNotification.Instance.updateStaticNotification();
  return scheduled;
}

const noon = ["kind 1", { every: { hour: 11, minute: 58 } }];
const evening = ["kind 1", { every: { hour: 19, minute: 58 } }];

test.each([
  [11.9, noon],
  [12.1, evening],
  [19.9, evening],
  [20.1, noon],
])("at %d o'clock the next meal is reminded of", (hour, meal) => {
  game.receive(MsgHead.DseMainScreenReady);
  setServerClock(hour);
  expect(pauseAtLevel(1)).toEqual([meal]);
});

test("reminds of what is to come, at the levels that have it", () => {
  expect(pauseAtLevel(10)).toBeNull();
  game.receive(MsgHead.DseMainScreenReady);
  seconds = 90.7;
  expect(pauseAtLevel(9)).toEqual([noon]);
  expect(pauseAtLevel(10)).toEqual([noon, ["kind 4", { in: 90, unit: "second" }]]);
  // An overdue delay gives no reminder, so kind 4 drops out while the pool's kind 6 comes in.
  seconds = -5;
  game.receive(MsgHead.DseSummonInterface, { pools: [{ id: 2, next_free: String(now + 3600) }] });
  expect(pauseAtLevel(10)).toEqual([noon, ["kind 6", { in: expect.closeTo(3600, -1), unit: "second" }]]);
  game.receive(MsgHead.DseSummonInterface, { pools: [{ id: 2, next_free: "" }] });
  expect(pauseAtLevel(10)).toEqual([noon]);
});

test("leaves out what the player doesn't want", () => {
  game.receive(MsgHead.DseMainScreenReady);
  LocalStorage.setItem("LocalNotification", JSON.stringify({ 1: 0, 4: 1 }));
  expect(pauseAtLevel(10)).toBeNull();
});

test.each([
  [22, 8, [22, 0, 7], [21, 8, 12]],
  [1, 3, [1, 2], [0, 3, 23]],
  [9, 9, [0, 9, 23], []],
])("from %i to %i o'clock nothing disturbs the player who wants it so", (start, end, quiet, loud) => {
  game.receive(MsgHead.DseMainScreenReady);
  // Quiet hours for delays are judged by Date.now(), so only Date is frozen, at ten o'clock.
  vi.useFakeTimers({ toFake: ["Date"], now: now * 1000 });
  onTestFinished(() => void vi.useRealTimers());
  const heard = (selected: number, hour: number) => {
    LocalStorage.setItem("LocalNotification", JSON.stringify({ 1: -1, selected, start, end }));
    // Seconds from ten until a minute past the wanted hour: for 7 that is 21 * 3600 + 60, the next
    // morning.
    seconds = ((hour + 24 - 10) % 24) * 3600 + 60;
    scheduled = null;
    return pauseAtLevel(10) !== null;
  };
  for (const hour of [...quiet, ...loud]) {
    expect([hour, heard(1, hour), heard(-1, hour)]).toEqual([hour, loud.includes(hour), true]);
  }
});

test("a meal that falls into quiet hours isn't announced", () => {
  game.receive(MsgHead.DseMainScreenReady);
  // Quiet lasts 13 hours from 19, which covers the evening meal but not the one at 11.
  LocalStorage.setItem("LocalNotification", JSON.stringify({ selected: 1, start: 19, end: 8 }));
  expect(pauseAtLevel(1)).toEqual([noon]);
  setServerClock(13);
  scheduled = null;
  expect(pauseAtLevel(1)).toBeNull();
});
