/*
 * Drives the screen repair through a test game, in which a second `DseMainScreenReady` stands for
 * a reconnect, since the handler repairs nothing on the first. The curtain and the spinner are
 * stubs registered under class names, so that a test can set the curtain's state and count how
 * often the spinner is stopped.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { audio, Controller, ObjectState, Scene, Scenes } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "../testing";
import "../display/main-scene";

const curtain = { State: ObjectState.Initial, Load: () => {}, Release: () => {} };
registerClass("game.ui.loading.LoadingScene", Object.assign(class {}, { Ins: curtain }));
const spinner = { State: ObjectState.Initial, playLoading: () => {}, stopLoading: vi.fn() };
registerClass("game.ui.loading.Loading", Object.assign(class {}, { Ins: spinner }));

const testBattleEnd = vi.fn();
class BattleScenes extends Scene {
  testBattleEnd = testBattleEnd;
}
registerClass("game.scene.BattleScenes", BattleScenes);
class World extends Scene {}
registerClass("game.scene.World", World);

let game: TestGame;

/**
 * The first message counts as the login's. Clearing the spy after it leaves only the stops that
 * the second one causes.
 */
function reconnectIn(scene: new () => Scene): void {
  Scenes.Open(scene, []);
  game.stage.step(6000);
  game.receive(MsgHead.DseMainScreenReady);
  spinner.stopLoading.mockClear();
  game.receive(MsgHead.DseMainScreenReady);
}

beforeEach(() => {
  vi.restoreAllMocks();
  vi.spyOn(audio, "play").mockReturnValue();
  curtain.State = ObjectState.Initial;
  game = createTestGame();
});

test("a battle that the server has forgotten ends", () => {
  reconnectIn(BattleScenes);
  expect(testBattleEnd).toHaveBeenCalledTimes(1);
  expect(spinner.stopLoading).toHaveBeenCalledTimes(1);
  // One stop comes at once, the other from the 5000 ms timer that the battle branch sets.
  game.stage.step(5000);
  expect(spinner.stopLoading).toHaveBeenCalledTimes(2);
});

test("the world map gives way to the main scene, also when the curtain is busy", () => {
  Scenes.Open(World, []);
  game.stage.step(6000);
  game.receive(MsgHead.DseMainScreenReady);
  // A curtain in state Ready holds the switch back, so World is still current 6000 ms later. The
  // event sent once the curtain is back in its initial state lets the switch go on.
  curtain.State = ObjectState.Ready;
  game.receive(MsgHead.DseMainScreenReady);
  game.stage.step(6000);
  expect(Scenes.isStringScene("game.scene.World")).toBe(true);
  curtain.State = ObjectState.Initial;
  Controller.SendName("OpenDoorEvent");
  game.stage.step(6000);
  expect(Scenes.isStringScene("game.scene.MainScene")).toBe(true);
});
