/*
 * Checks the busy spinner, the curtain of scene switches and the start-up screen against a
 * simulated clock. Spinner and curtain are single objects that outlive a test, so the spinner is
 * stopped before each one and the curtain tests release theirs at the end. `told` keeps the
 * curtain's events in the order in which they came.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Storage, setAssetAdapter } from "#engine";
import { emptyTexture } from "#engine/resources/picture";
import { Controller, DragonBones, ObjectState } from "#framework";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { Loading } from "./loading";
import { LoadingRes } from "./loading-res";
import { LoadingScene } from "./loading-scene";
import "../testing";

const { LoadIconLayout } = Game.Layer;
const spinner = Loading.Ins;
const curtain = LoadingScene.Ins;
let game: TestGame;
let told: string[];

// Added once for all tests; the listeners look up `told` when they run, so they write to the array
// that `beforeEach` has made last.
Controller.Add(LoadingScene.CloseDoorEvent, () => told.push("closed"));
Controller.Add(LoadingScene.OpenDoorEvent, () => told.push("open"));

beforeEach(() => {
  game = createTestGame();
  spinner.stopLoading();
  LoadIconLayout.removeChildren();
  told = [];
});

const spins = () => LoadIconLayout.children.length > 0;

// The first start is stopped at 500 ms. The second, made then, is due at 1500, so at 1200 nothing
// shows. A third start at 1200 doesn't put that off, and at 1600 the spinner is there.
test("the spinner shows after its delay unless it was stopped, and one stop ends all starts", async () => {
  const first = spinner.playLoading();
  await game.stage.wait(500);
  spinner.stopLoading();
  const second = spinner.playLoading();
  await game.stage.wait(700);
  expect([await first, spins()]).toEqual([false, false]);
  spinner.playLoading();
  await game.stage.wait(400);
  expect([await second, spins()]).toEqual([true, true]);
  expect(game.stage.touchedAt(360, 720)?.parent).toBe(LoadIconLayout);
  spinner.stopLoading();
  expect(spins()).toBe(false);
});

test("a spinner that a scene switch took away comes back with the next start", async () => {
  spinner.playLoading(0);
  await game.stage.wait(50);
  // The figure is disabled while the spinner still counts as busy; `playLoading` has to notice
  // this, or it would return at once and show nothing.
  DragonBones.clearAll();
  expect(spins()).toBe(false);
  spinner.playLoading(0);
  await game.stage.wait(50);
  expect(spins()).toBe(true);
});

// The curtain waits at most 1500 ms for its picture and unrolls in 400. So 500 is enough for a
// picture that is there, and 2000 for a missing one; a late one, coming at 2000, must not close
// the curtain a second time.
test.each([
  ["there", 0, 500],
  ["late", 2000, 2600],
  ["missing", null, 2000],
])("the curtain closes and opens; its picture is %s", async (_what, delay, patience) => {
  setAssetAdapter({
    getAsset: (source, done) => {
      if (delay) setTimeout(() => done(emptyTexture(720, 1560), source), delay);
      else done(delay === 0 ? emptyTexture(720, 1560) : null, source);
    },
  });
  curtain.Load();
  await game.stage.wait(patience);
  expect(told).toEqual(["closed"]);
  curtain.Release();
  // The state changes at once, though the curtain stays on the stage for the 500 ms of rolling up.
  expect(curtain.State).toBe(ObjectState.Initial);
  await game.stage.wait(600);
  expect([...told, curtain.onStage]).toEqual(["closed", "open", false]);
  setAssetAdapter(null);
});

test("a switch that begins while the curtain opens gets its curtain", async () => {
  curtain.Load();
  await game.stage.wait(2000);
  curtain.Release();
  await game.stage.wait(200);
  curtain.Load();
  await game.stage.wait(2000);
  // The second `Load` cuts the rolling up short, so "open" is told before the new "closed" and
  // each closing keeps its opening.
  expect([...told, curtain.onStage]).toEqual(["closed", "open", "closed", true]);
  curtain.Release();
  await game.stage.wait(600);
});

test("the start-up screen tells when it is ready and when it is full, and waits for the login", () => {
  const screen = LoadingRes.Ins;
  const full = vi.fn();
  screen.setContent(game.stage);
  screen.setCallBack(full);
  // 3 of 100 makes about 17 of the bar's 556, less than the 20 it starts with, so the step is left
  // out and the text stays empty.
  screen.setReadyCall(() => screen.setProgress(3, 100));
  screen.Load();
  game.stage.step(200);
  expect(screen.preTxt.text).toBe("");
  screen.setProgress(62, 100);
  game.stage.step(200);
  expect(screen.preTxt.text).toBe("Loading...62%");
  screen.setProgress(100, 100);
  game.stage.step(200);
  expect([full.mock.calls.length, screen.onStage]).toEqual([1, true]);
  // The bar is full and its callback spent, so this closes at once instead of waiting.
  screen.DelayRelease();
  expect([screen.onStage, Storage.get("game.ui.loading.LoadingRes.isFirst")]).toEqual([false, "true"]);
});
