/*
 * Follows three particle widgets on one panel through loading, emitting, leaving the stage and
 * release. One is never asked to emit, one is started by hand and one plays with its panel. A stub
 * of the loader records each name it is asked for.
 */
import { readFileSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { emptyTexture, type GravityParticles, Group } from "#engine";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import "../testing";
import { Particle } from "./particle";

/**
 * Read from the build output, which has to exist before the test runs.
 */
const plist = readFileSync("build/resource/assets/particle/ui_petal.plist", "utf8");

test("a particle effect loads itself, and emits when it is asked to or while its panel is shown", () => {
  const game = createTestGame();
  const asked: string[] = [];
  vi.spyOn(Game.Loader, "getRes").mockImplementation((name: string) => {
    asked.push(name);
    return name.endsWith(".plist") ? plist : emptyTexture(8, 8);
  });
  const add = (openPanelPlay: boolean) => {
    const widget = new Particle();
    Object.assign(widget, { resName: "assets/particle/ui_petal.png", openPanelPlay });
    return panel.addChild(widget);
  };
  // Takes the emitter first, then lets a second pass and looks for living particles.
  const emits = (widget: Particle) => {
    const before = widget.children[0] as GravityParticles | undefined;
    game.stage.step(1000);
    return (before?.particleCount ?? 0) > 0;
  };
  const panel = new Group();
  const [quiet, asks, always] = [add(false), add(false), add(true)];
  // Asked for before the panel is on the stage: nothing loads yet, but the wish is kept.
  asks.start();
  expect(asked).toEqual([]);
  game.stage.addChild(panel);
  game.stage.step(1000);
  // A set, since several widgets may ask for the same two files.
  expect(new Set(asked)).toEqual(new Set(["assets/particle/ui_petal.png", "assets/particle/ui_petal.plist"]));
  expect([quiet, asks, always].map(emits)).toEqual([false, true, true]);
  panel.removeFromParent();
  // Ten seconds off the stage must not keep the effect from emitting on its return.
  game.stage.step(10_000);
  game.stage.addChild(panel);
  expect(emits(always)).toBe(true);
  always.release();
  expect(always.children).toHaveLength(0);
  vi.restoreAllMocks();
});
