/*
 * Tests when the chat check reports a text as blocked, using a stubbed fetch in place of the
 * filter service. Each test starts from a new game that already holds a user, because without one
 * the check returns false before it asks anything.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { PlatformType, setPlatform } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { PlatformWebMarlux } from "../editions/platform-web-marlux";
import { settings } from "../settings";
import { chatMarluxCheck } from "./publisher";

let game: TestGame;

beforeEach(() => {
  game = createTestGame();
  setPlatform(new PlatformWebMarlux());
  game.receive(MsgHead.DseUserInfo, { info: { uid: "7", name: "阿灯" } });
  Object.assign(settings, { chatFilter: "https://filter.test/", chatFilterKey: "key" });
});

test("the messaging app filters its chat by itself", async () => {
  const asked = vi.fn();
  vi.stubGlobal("fetch", asked);
  setPlatform(Object.assign(new PlatformWebMarlux(), { platformType: PlatformType.MiniGame }));
  expect(await chatMarluxCheck("灯", "", 2)).toBe(false);
  expect(asked).not.toHaveBeenCalled();
});

// Only an answer that counts as the number 0 blocks, be it bare or a quoted string. The last row
// would block too, but 3500 ms is past the 3000 ms limit.
test.each([
  ["0", 0, true],
  ['"0"', 0, true],
  ["1", 0, false],
  ["no JSON", 0, false],
  ["0", 3500, false],
])("the chat filter that answers %s after %i ms blocks: %s", async (body, ms, isBlocked) => {
  const asked = vi.fn(async (_address: string) => {
    await new Promise((resolve) => setTimeout(resolve, ms));
    return new Response(body);
  });
  vi.stubGlobal("fetch", asked);
  const check = chatMarluxCheck("灯&火", "", 2);
  // Four seconds outlast both the slowest reply and the time limit, so the check is settled by
  // now.
  await game.stage.wait(4000);
  expect(await check).toBe(isBlocked);
  expect(new URL(asked.mock.lastCall?.[0] ?? "").searchParams.get("content")).toBe("灯&火");
});
