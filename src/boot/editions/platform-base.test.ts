/*
 * Checks how both kinds of edition rest: a browser tab through the listener that PlatformBase
 * registers, an app through the foreground functions and the engine's clock.
 */
import { expect, test, vi } from "vitest";
import { Clock } from "#engine";
import { audio } from "#framework";
import { onPause, onResume } from "../web-api/foreground";
import { PlatformBase } from "./platform-base";

test("a tab that is hidden falls silent until the player comes back", () => {
  vi.spyOn(console, "log").mockReturnValue();
  const page = Object.assign(new EventTarget(), { hidden: false });
  vi.stubGlobal("document", page);
  const heard: string[] = [];
  vi.spyOn(audio, "pause").mockImplementation((channel) => void heard.push(`pause ${channel}`));
  vi.spyOn(audio, "resume").mockImplementation(() => void heard.push("resume"));
  // The constructor registers the listener, so the stubbed document has to be in place before
  // this.
  new PlatformBase();
  for (const hidden of [true, false]) {
    page.hidden = hidden;
    page.dispatchEvent(new Event("visibilitychange"));
  }
  // Coming back resumes once for both channels, not once for each.
  expect(heard).toEqual(["pause 1", "pause 2", "resume"]);
});

test("an app stands still in the background and goes on", () => {
  onPause();
  expect(Clock.paused).toBe(true);
  onResume();
  expect(Clock.paused).toBe(false);
});
