import { expect, test, vi } from "vitest";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import "#uikit/testing";
import { VideoUI } from "./video-ui";

test.each(["onclick", "onended", "onerror"])("a film and the word on it go together: %s", (event) => {
  createTestGame();
  // play resolves, so only the fired handler can end the film.
  const film = { style: {}, play: async () => {}, pause: vi.fn(), remove: vi.fn() } as Record<string, unknown>;
  vi.stubGlobal("document", {
    createElement: () => film,
    querySelector: () => null,
  });
  new VideoUI().Load();
  expect(Game.Layer.Uilayout.children).toHaveLength(1);
  (film[event] as () => void)();
  expect(Game.Layer.Uilayout.children).toHaveLength(0);
  expect(film.remove).toHaveBeenCalledOnce();
});
