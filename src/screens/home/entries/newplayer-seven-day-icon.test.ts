/*
 * Gives the icon the same server answer twice and counts what `told()` reports, to show that its
 * panel opens once at most, and not at all when the run is complete or the answer carries an error
 * code.
 */
import { expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { createTestGame } from "#runtime/testing/index";
import { told } from "../../testing";
import { NewplayerSevenDayIcon } from "./newplayer-seven-day-icon";

test.each([
  [{ complete: false }, 1],
  [{ complete: true }, 0],
  [{ res: 4 }, 0],
])("news of a waiting gift with %j open its panel %i times", (more, times) => {
  const game = createTestGame();
  const icon = new NewplayerSevenDayIcon();
  icon.mainFace = { RightMenu: { RegistActivity: vi.fn(), UnregistActivity: vi.fn(), OnUpdate: vi.fn() } } as never;
  icon.OnLoad();
  told();
  for (let i = 0; i < 2; i++) game.receive(MsgHead.DseNewplayerSevendayOpt, { tasklist: [{ state: 2 }], ...more });
  // the panel isn't among these files: its place says so
  expect(told()).toHaveLength(times);
  icon.OnRelease();
});
