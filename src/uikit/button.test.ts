/*
 * Checks what a tap on a button sets off, and where a panel name leads. The bus is replaced by a
 * spy that records the requests to open a panel and passes nothing on, so no real panel is needed.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { audio, Controller } from "#framework";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { Button } from "./button";
import "./testing";

let game: TestGame;
let opened: unknown[];

beforeEach(() => {
  vi.restoreAllMocks();
  game = createTestGame();
  opened = [];
  vi.spyOn(Controller, "SendName").mockImplementation((name, body) => {
    if (name === Button.OpenPanelEvent) opened.push(body);
  });
});

test("a tap plays its sound, opens the panel that the skin names, and then calls back", () => {
  const play = vi.spyOn(audio, "play").mockReturnValue();
  const button = game.stage.addChild(new Button());
  Object.assign(button, { panelClass: "game.ui.shop.ShopPanelUI", panelParam: "2" });
  const replaced = vi.fn();
  button.addTouchTapListener(replaced);
  // A second listener takes the place of the first, so replaced must never run.
  button.addTouchTapListener(() => opened.push("called"), null);
  game.stage.tap(button);
  button.soundId = "coin.mp3";
  // This takes away only the callback; the sound and the panel belong to the button itself and
  // stay.
  button.removeTouchTapListener();
  game.stage.tap(button);
  const path = ["game.ui.shop.ShopPanelUI", "2"];
  expect(opened).toEqual([path, "called", path]);
  expect(play.mock.calls.map(([, name]) => name)).toEqual(["button_normal.mp3", "coin.mp3"]);
  expect(replaced).not.toHaveBeenCalled();
});

test("the world is entered, not opened", () => {
  const EnterWorld = vi.fn();
  registerClass("game.scene.World", Object.assign(class {}, { EnterWorld }));
  Button.gotoPanel("game.scene.World", 5);
  // One call with no arguments: the 5 is not handed on to the world.
  expect(EnterWorld.mock.calls).toEqual([[]]);
  expect(opened).toEqual([]);
});
