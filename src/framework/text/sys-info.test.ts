/*
 * Reads sample user agents and checks which client and system come out, with and without a
 * mini-game runtime's own words.
 */
import { expect, test } from "vitest";
import { readUserAgent } from "./sys-info";

const IPHONE = "Mozilla/5.0 (iPhone; CPU iPhone OS 16_5 like Mac OS X) AppleWebKit/605 Mobile/15E148";

test.each([
  ["an iPad that calls itself a Mac", "Mozilla/5.0 (iPad; CPU OS 16_5 like Mac OS X )", "iPad", undefined],
  ["desktop Linux", "Mozilla/5.0 (X11; Linux x86_64) Chrome/120", undefined, undefined],
  ["64-bit Windows has no version", "Mozilla/5.0 (Windows NT 10.0; Win64; x64)", "PC", undefined],
  ["Windows with its 64-bit mark", "Mozilla/5.0 (Windows NT 6.1; WOW64)", "PC", "6.1"],
])("%s", (_, userAgent, client, windows) => {
  const info = readUserAgent(userAgent);
  // The iPad sample also matches `PC` through "Mac OS X ", so the handheld entries must be asked
  // first.
  expect(info.client.Android || info.client.iPhone || info.client.iPad || info.client.PC).toBe(client);
  expect(info.os.Windows).toBe(windows);
});

test("a mini-game runtime's own words count for more than the user agent", () => {
  const info = readUserAgent(IPHONE, "iOS 16.5");
  expect(info.client.iPhone).toBe("iOS 16.5");
  // The user agent alone would give "16_5"; the whole `os` table is replaced.
  expect(info.os).toEqual({ IOS: "iOS 16.5" });
});
