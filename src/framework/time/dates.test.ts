/*
 * Checks the duration texts in one table, then the calendar functions, which depend on the shared
 * `Config.ServerZone`. The zone is set inside the tests and put back after each.
 */
import { afterEach, expect, test } from "vitest";
import { Config } from "../util/config";
import * as Dates from "./dates";

afterEach(() => {
  Config.ServerZone = 0;
});

// The calls run while the table is built, and their results also name the tests. 86400 s and 125
// hours make 149 hours, as `Format1` has no days; 90000 s is 25 hours, of which `Format6` shows
// one unless mode 1 adds the day.
test.each<[text: string, expected: string]>([
  [Dates.Format1(59), "00:00:59"],
  [Dates.Format1(3725), "01:02:05"],
  [Dates.Format1(3725, 1), "02:05"],
  [Dates.Format1(86400 + 125 * 3600), "149:00:00"],
  [Dates.Format1(-5), "00:00:00"],
  [Dates.Format2(0), "0"],
  [Dates.Format2(90061), "1天1时1分"],
  [Dates.Format2(3600), "1时"],
  [Dates.Format2(45), ""],
  [Dates.Format2(45, 1), "45秒"],
  [Dates.Format2(60, 1), "1分"],
  [Dates.Format6(125), "2分5秒"],
  [Dates.Format6(599), "9分59秒"],
  [Dates.Format6(601), "10分"],
  [Dates.Format6(3661), "1时1分"],
  [Dates.Format6(90000), "1时"],
  [Dates.Format6(90000, 1), "1天1时"],
  [Dates.FormatTime(Number.NaN), "00:00"],
  [Dates.FormatTime(999), "00:00"],
  [Dates.FormatTime(65000), "01:05"],
  [Dates.FormatTime(65000, false), "01"],
  [Dates.FormatTime(3725000), "01:02:05"],
  [Dates.FormatTime(1005, true, true), "00:01:05"],
])("%s", (text, expected) => {
  expect(text).toBe(expected);
});

test("dates follow the server's wall clock, whatever the device's zone", () => {
  // Months count from 0, so this is 3 May, 15:59 UTC: 23:59 in zone 8, and 00:59 on 4 May in zone
  // 9. A minute later a new day starts only in zone 8.
  const lastMinute = Date.UTC(2024, 4, 3, 15, 59) / 1000;
  Config.ServerZone = 8;
  expect(Dates.Format5(lastMinute, true)).toBe("5月3日23时");
  expect(Dates.Format99(lastMinute, true)).toBe("5月3日24时");
  expect(Dates.Format99(lastMinute - 60, true)).toBe("5月3日23时");
  expect(Dates.GetOffDay(lastMinute, lastMinute + 60)).toBe(1);
  Config.ServerZone = 9;
  expect(Dates.GetOffDay(lastMinute, lastMinute + 60)).toBe(0);
});

test("the server's dates hold on the days when the device changes to summer time and back", () => {
  Config.ServerZone = 8;
  for (const [month, day] of [
    [2, 27],
    [2, 28],
    [9, 30],
    [9, 31],
    [1, 29],
  ])
    for (let hour = 4; hour < 24; hour++) {
      // For hours 4 to 7 the UTC hour is negative, and `Date.UTC` rolls back to the day before.
      const seconds = Date.UTC(2032, month, day, hour - 8) / 1000;
      expect(Dates.Format5(seconds, true)).toBe(`${month + 1}月${day}日${hour}时`);
    }
});
