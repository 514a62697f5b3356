/*
 * Drives the scene switcher through whole switches on a test stage, with a stub curtain and small
 * scene classes. A switch passes from Open to the curtain's CloseDoorEvent, then to the new
 * scene's Load and, at least 1500 ms later, its OnLoad. The switcher and its scenes outlive a
 * test, so the setup resets what they share.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group, registerClass } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import * as audio from "../audio/audio";
import { BaseControl } from "../core/base-control";
import { Controller } from "../core/controller";
import { ModuleManager } from "../core/module-manager";
import { ObjectState } from "../core/object-state";
import { Config } from "../util/config";
import { Scene } from "./scene";
import * as Scenes from "./scenes";

const layer = new Group();
let stage: TestStage;

/** Closes after 100 ms, unless its picture doesn't come. */
const curtain = {
  State: ObjectState.Initial,
  hasPicture: true,
  Load() {
    curtain.State = ObjectState.Loading;
    if (curtain.hasPicture) setTimeout(() => Controller.SendName("CloseDoorEvent"), 100);
  },
  // Open refuses to start unless the state is Initial, so this is what lets the next switch begin.
  Release() {
    curtain.State = ObjectState.Initial;
  },
};
registerClass("game.ui.loading.LoadingScene", Object.assign(class {}, { Ins: curtain }));

class MainScene extends Scene {
  static LoadMainSceneRes = () => [];

  /**
   * Panels come back before super.OnLoad releases the curtain.
   */
  override OnLoad(): void {
    ModuleManager.Ins.restorationModule();
    super.OnLoad();
  }
}
class BattleScene extends Scene {
  override OnLoad(): void {
    ModuleManager.Ins.closeModule();
    super.OnLoad();
  }
}
class Panel extends BaseControl {
  override OnLoad(): void {
    super.OnLoad();
    layer.addChild(this);
  }
}
registerClass("game.scene.MainScene", MainScene);
registerClass("test.BattleScene", BattleScene);
registerClass("test.ScenePanel", Panel);

beforeEach(() => {
  Config.IsDebug = false;
  stage = createTestStage();
  stage.addChild(layer);
  vi.spyOn(Config, "getRootContainer").mockReturnValue(stage);
  vi.spyOn(audio, "stop").mockReturnValue();
  curtain.State = ObjectState.Initial;
  curtain.hasPicture = true;
  // At most one of the two is current. Release brings it back to Initial but leaves it current.
  for (const type of [MainScene, BattleScene]) {
    if (Scenes.isScene(type)) Scenes.getCurScene()?.Release();
  }
});

test("panels make way for a battle and come back with the main scene", () => {
  Scenes.Open(MainScene);
  stage.step(2200);
  const panel = ModuleManager.Ins.Get(Panel);
  panel.Load();

  expect(Scenes.Open(BattleScene)).toBe(true);
  expect(Scenes.Open(MainScene)).toBe(false);
  expect(stage.touchChildren).toBe(false);
  // The door closes at 100 ms, so the battle is current and touches work again, but it can't open
  // before 1600 ms and the panel is still there.
  stage.step(1500);
  expect([Scenes.isScene(BattleScene), stage.touchChildren, panel.onStage]).toEqual([true, true, true]);
  stage.step(700);
  expect([curtain.State, panel.onStage]).toEqual([ObjectState.Initial, false]);

  Scenes.openMainScene();
  stage.step(2200);
  expect([Scenes.isStringScene("game.scene.MainScene"), panel.onStage]).toEqual([true, true]);
});

test("a curtain without its picture doesn't hold up the switch", () => {
  curtain.hasPicture = false;
  Scenes.Open(BattleScene);
  // The switch goes ahead at 3000 ms without the event; the scene is then due at 4500 ms, within
  // the next step.
  stage.step(3100);
  expect(stage.touchChildren).toBe(true);
  stage.step(2000);
  expect(Scenes.getCurScene()?.State).toBe(ObjectState.Ready);
});

test("a scene that is left while it loads doesn't open", () => {
  Scenes.Open(BattleScene);
  stage.step(500);
  const scene = Scenes.getCurScene() as Scene;
  const opened = vi.spyOn(scene, "OnLoad");
  scene.Release();
  scene.Load();
  // Now at 1900 ms: the first load, begun at 100, would have opened at 1600, while the second,
  // begun at 500, is due at 2000.
  stage.step(1400);
  expect(opened).not.toHaveBeenCalled();
  stage.step(700);
  expect(opened).toHaveBeenCalledTimes(1);
});

test.each(["OnLoad", "OnRelease", "constructor"])(
  "a scene that fails in its %s gives way to the main scene",
  (step) => {
    const complain = vi.spyOn(console, "error").mockReturnValue();
    const fail = () => {
      throw new Error("broken scene");
    };
    class BrokenScene extends Scene {
      constructor() {
        super();
        if (step === "constructor") fail();
        if (step === "OnLoad" || step === "OnRelease") this[step] = fail;
      }
    }
    // The switcher keeps one instance for each class name, so every step needs a name of its own.
    registerClass(`test.Broken${step}`, BrokenScene);
    Scenes.Open(BattleScene);
    stage.step(2200);
    Scenes.Open(BrokenScene);
    stage.step(2200);
    // A failing OnRelease shows only when the scene is left; the other two lead to the main scene
    // by themselves.
    if (step === "OnRelease") Scenes.openMainScene();
    stage.step(2200);
    expect(Scenes.isScene(MainScene)).toBe(true);
    expect([Scenes.getCurScene()?.State, curtain.State, stage.touchChildren]).toEqual([
      ObjectState.Ready,
      ObjectState.Initial,
      true,
    ]);
    expect(complain).toHaveBeenCalledTimes(1);
    complain.mockRestore();
  },
);
