/*
 * Takes a small panel through BaseControl's life on a test stage: loading, alignment, taps,
 * release, destruction and failure. Loads wait in a queue, so a test chooses with `arrive` when
 * the resources come and can act before that, while `stage.step` lets time pass for timers,
 * updates and fades. The panel notes its steps in `log` and can close or throw in a chosen one.
 * After such a break the tests look for state Initial, an empty layer and a panel that opens
 * again.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { type Button, Group, registered, skinned } from "#engine";
import { addSkin } from "#engine/skin/theme";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { uiMoveDownFadeIn } from "../display/effect";
import { ResizeAlign } from "../display/resize-align";
import * as ResizeManager from "../display/resize-manager";
import * as Load from "../loading/load";
import { Config } from "../util/config";
import { BaseControl } from "./base-control";
import { Controller } from "./controller";
import { ModuleManager } from "./module-manager";
import { ObjectState } from "./object-state";
import { PanelEvent } from "./panel-event";
import { Guide } from "./state";
import { ModalType, UIValueType } from "./ui-value-type";

declare module "#engine/skin/format" {
  interface SkinParts {
    test_panel: { btnBuy: Button };
  }
}

const DseShop = { id: 600, name: "DseShop" };

addSkin("test_panel", {
  attrs: { width: 600, height: 400 },
  children: [{ tag: "Button", id: "btnBuy", attrs: { width: 100, height: 80 } }],
});

addSkin("test_closing_panel", {
  attrs: { width: 600, height: 400 },
  children: [{ tag: "Button", id: "btnClose", attrs: { width: 100, height: 80 } }],
});

const layer = new Group();
let stage: TestStage;
/** Lets the resources of the earliest load arrive. */
let arrive: () => void;
let log: string[];

/**
 * Its hooks call BaseControl's first and `step` last, so a close or failure strikes when that
 * hook's listeners, timer and place on the layer already exist and have to be cleaned up.
 */
@registered("test.Panel", "fw.core.IUpdates")
class Panel extends skinned(BaseControl, "test_panel") {
  closeIn = "";
  failIn = "";
  ticks = 0;

  constructor() {
    super();
    this.resGroupArr = ["test"];
    this.SetValues({ alignType: ResizeAlign.CENTER, modalType: ModalType.TapToClose });
  }

  /**
   * The name is logged before the panel closes or throws, so `log` also shows the step that broke
   * off.
   */
  private step(name: string): void {
    log.push(name);
    if (this.closeIn === name) this.Release();
    if (this.failIn === name) throw new Error(`broken ${name}`);
  }

  override OnPreLoad(): void {
    super.OnPreLoad();
    this.step("OnPreLoad");
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listen(DseShop, () => log.push("shop"));
    this.every(1000, () => log.push("second"));
    layer.addChild(this);
    this.step("OnLoad");
  }

  override OnUpdate(): boolean {
    this.ticks++;
    return false;
  }
}

// The layer outlives the single test, so it is emptied and put on each new stage.
beforeEach(() => {
  log = [];
  stage = createTestStage();
  stage.addChild(layer);
  layer.removeChildren();
  vi.spyOn(Config, "getRootContainer").mockReturnValue(stage);
  ResizeManager.Start(stage);
  const loads: (() => void)[] = [];
  arrive = () => loads.shift()?.();
  // The callback is only queued. `arrive` runs the oldest one and does nothing when none waits.
  vi.spyOn(Load.Ins(), "load").mockImplementation((_names, callback) => loads.push(() => callback(null)));
  ModuleManager.Ins.RemoveRegisterModule(new Panel());
});

/**
 * Also fits a panel that still has its skin: Load then opens it at once, without asking for
 * resources, and `arrive` finds the queue empty.
 */
function open(panel = ModuleManager.Ins.GetModule("test.Panel") as Panel): Panel {
  panel.Load();
  arrive();
  return panel;
}

describe("a panel", () => {
  test("loads, lies centred over its mask and follows the stage", () => {
    const panel = open();
    expect(panel.State).toBe(ObjectState.Ready);
    // Centred is half of what the panel leaves free: 60 and 520 fit a stage of 720 by 1440 around
    // 600 by 400. At height 1600 below, (1600 - 400) / 2 gives 600.
    expect([panel.x, panel.y]).toEqual([60, 520]);
    expect(layer.children).toEqual([panel.modalGroup, panel]);

    stage.height = 1600;
    stage.step();
    expect(panel.y).toBe(600);
    // inside its box, beside what its skin shows; the first tap was meant for what lay there before
    stage.tap(600, 900);
    expect(panel.State).toBe(ObjectState.Ready);
    // Taps on the mask count from 350 ms after OnPreLoad, so 400 more are enough and the same tap
    // now closes the panel.
    stage.step(400);
    stage.tap(600, 900);
    expect(panel.State).toBe(ObjectState.Initial);
    expect(layer.children).toEqual([]);
  });

  test("keeps its skin for the next opening, and gets a new one after Destroy", () => {
    const panel = open();
    const { btnBuy, modalGroup, openIndex } = panel;
    panel.Release();
    // No `arrive` is needed: isInit is still on, so Load opens within the call.
    panel.Load();
    expect(panel.State).toBe(ObjectState.Ready);
    expect(panel.btnBuy).toBe(btnBuy);
    expect(panel.modalGroup).toBe(modalGroup);
    expect(panel.openIndex).toBeGreaterThan(openIndex);

    panel.Release();
    panel.Destroy();
    // Destroy has turned isInit off and dropped the mask, so this opening loads again and builds
    // both anew.
    open(panel);
    expect(panel.btnBuy.parent).toBe(panel);
    expect(layer.children).toEqual([panel.modalGroup, panel]);
  });

  test("closes by the button of its skin, or by the one that the mask offers in its place", () => {
    for (const skin of ["test_panel", "test_closing_panel"]) {
      const panel = new Panel();
      panel.skinNameStr = skin;
      panel.SetValue(UIValueType.closeType, 1);
      open(panel);
      // Just one of the two may hold the button: the mask adds its own only if the skin brought
      // none.
      const places = [panel, panel.modalGroup].filter((place) => place?.contains(panel.btnClose as Button));
      expect([places.length, panel.btnClose?.parent === panel]).toEqual([1, skin === "test_closing_panel"]);
      // The close button works at once; the wait of 350 ms holds only for the free places of the
      // mask.
      stage.tap(panel.btnClose as Button);
      expect(panel.State).toBe(ObjectState.Initial);
      panel.Destroy();
    }
  });

  test("builds its skin anew once isInit is off", () => {
    const panel = open();
    const { btnBuy } = panel;
    panel.Release();
    // The next opening clears the old skin before it puts the same one on, hence the destroyed
    // button.
    panel.isInit = false;
    open(panel);
    expect([btnBuy.destroyed, panel.btnBuy.parent]).toEqual([true, panel]);
  });

  test("a page that is destroyed while it is open can be opened again", () => {
    const page = new Panel();
    page.AutoRegisterToModuleManager = false;
    // Without registration Release already gives the skin up, and Destroy does so a second time,
    // which must do no harm.
    open(page).Destroy();
    stage.step(1100);
    expect([page.State, page.ticks, log.includes("second")]).toEqual([ObjectState.Initial, 0, false]);
    open(page);
    expect(layer.children).toEqual([page.modalGroup, page]);
    page.Release();
  });

  test("ends what it added when it closes", () => {
    const panel = open();
    Controller.SendName(DseShop.id);
    stage.step(1100);
    const { ticks } = panel;
    expect(ticks).toBeGreaterThan(50);
    // The first two entries are OnPreLoad and OnLoad. In 1100 ms the timer of 1000 fires once.
    expect(log.slice(2)).toEqual(["shop", "second"]);
    panel.Release();
    Controller.SendName(DseShop.id);
    stage.step(2000);
    expect(log.slice(4)).toEqual([]);
    expect(panel.ticks).toBe(ticks);
  });

  test.each([
    { step: "while its resources load", release: (panel: Panel) => panel.Release() },
    { step: "in OnPreLoad", release: (panel: Panel) => (panel.closeIn = "OnPreLoad") },
    { step: "in OnLoad", release: (panel: Panel) => (panel.closeIn = "OnLoad") },
    {
      step: "when the bus hears of its opening",
      // The bus hears of Loading and of Ready. Load has already sent the first, so this closes the
      // panel inside BaseControl's OnLoad, and what Panel's OnLoad adds afterwards must still be
      // taken off.
      release: (panel: Panel) => Controller.once(PanelEvent.Open, () => panel.Release()),
    },
    {
      step: "with its skin while its resources load",
      // Destroy raises `lives`, so the late callback sees another life and doesn't build the skin.
      // After Release alone it does build it, but stops before OnPreLoad.
      release: (panel: Panel) => {
        panel.Release();
        panel.Destroy();
      },
    },
  ])("released $step leaves nothing behind and opens again", ({ release }) => {
    const panel = new Panel();
    panel.Load();
    // The two closeIn cases only set the trap here; they close during `arrive`.
    release(panel);
    arrive();
    expect(panel.State).toBe(ObjectState.Initial);
    expect(layer.children).toEqual([]);
    log = [];
    Controller.SendName(DseShop.id);
    stage.step(1100);
    expect(log).toEqual([]);
    expect(panel.ticks).toBe(0);

    panel.closeIn = "";
    open(panel);
    expect(panel.State).toBe(ObjectState.Ready);
    expect(layer.children).toEqual([panel.modalGroup, panel]);
    stage.tap(panel.btnBuy);
  });

  // One message comes on leaving Initial and one on leaving Loading. Release leaves Ready and
  // sends none, so both rows expect 2.
  test.each([
    { steps: "load", sent: 2, act: (_panel: Panel) => {} },
    { steps: "load, release", sent: 2, act: (panel: Panel) => panel.Release() },
  ])("tells the bus $sent times after $steps", ({ sent, act }) => {
    const heard = vi.fn();
    Controller.Add(PanelEvent.Open, heard);
    act(open());
    Controller.Remove(PanelEvent.Open, heard);
    expect(heard).toHaveBeenCalledTimes(sent);
  });

  test("fades in, but stands still for a guide", () => {
    const panel = new Panel();
    panel.SetValue(UIValueType.fadeInEffect, uiMoveDownFadeIn);
    open(panel);
    expect(panel.alpha).toBe(0);
    stage.step(100);
    // Released in the middle of the fade: it must be finished, or the panel would wait half
    // transparent for its next opening.
    panel.Release();
    expect(panel.alpha).toBe(1);
    // The flag is read when the panel reaches the stage. With its skin kept that happens inside
    // Load, so the flag can go off right after.
    Guide.IsNewPlayer2 = true;
    panel.Load();
    Guide.IsNewPlayer2 = false;
    expect([panel.alpha, panel.y]).toEqual([1, 520]);
  });

  // In OnPreLoad the panel is still Loading and off the layer, in OnLoad it is Ready and lies on
  // it. Both must end closed, with one Failed message and one logged error.
  test.each(["OnPreLoad", "OnLoad"])("that fails in %s closes and tells the bus", (step) => {
    const complain = vi.spyOn(console, "error").mockReturnValue();
    const heard = vi.fn();
    Controller.once(PanelEvent.Failed, heard);
    const panel = new Panel();
    panel.failIn = step;
    open(panel);
    expect([panel.State, layer.children, heard.mock.calls.length]).toEqual([ObjectState.Initial, [], 1]);
    expect(complain).toHaveBeenCalledTimes(1);
    complain.mockRestore();
    panel.failIn = "";
    expect(open(panel).State).toBe(ObjectState.Ready);
  });
});
