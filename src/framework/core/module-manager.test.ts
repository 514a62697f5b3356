/*
 * Drives a fresh module manager with small panels that add themselves to one layer, so the order
 * of the layer's children tells which panels came back and when. The cases open panels, close them
 * all through `closeModule`, and let `restorationModule` reopen them. Stage, music and busy
 * spinner are replaced by test doubles.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group, registerClass } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import * as audio from "../audio/audio";
import { Config } from "../util/config";
import { BaseControl } from "./base-control";
import { ModuleManager } from "./module-manager";
import { ObjectState } from "./object-state";
import { UIValueType } from "./ui-value-type";

const layer = new Group();
let stage: TestStage;
let manager: ModuleManager;

class Panel extends BaseControl {
  override isDestroyedOnRelease = true;

  override OnLoad(): void {
    super.OnLoad();
    layer.addChild(this);
  }
}

/** Refuses to open a second time, as panels do whose activity is over. */
class Gated extends Panel {
  /**
   * Without the call to super the state stays Initial, which the manager takes as a refusal, and
   * it goes on to the next panel.
   */
  override Load(): void {
    if (this.openIndex === 0) super.Load();
  }
}

/** Opens, but never shows itself. */
class Unseen extends Panel {
  override OnLoad(): void {
    // Ready is set by hand, so `closeModule` counts the panel as open although it is not on the
    // stage.
    if (this.openIndex < 0) super.OnLoad();
    else this.State = ObjectState.Ready;
  }
}

class Part extends Panel {
  override isSubPanel = true;
}

class A extends Panel {}
class B extends Panel {}
const classes = { A, B, Gated, Unseen, Part };
for (const [name, type] of Object.entries(classes)) registerClass(`test.${name}`, type);
type Name = keyof typeof classes;

const spinner = { State: 0, playLoading: vi.fn(), stopLoading: vi.fn() };
registerClass("game.ui.loading.Loading", Object.assign(class {}, { Ins: spinner }));

beforeEach(() => {
  stage = createTestStage();
  stage.addChild(layer);
  layer.removeChildren();
  vi.spyOn(Config, "getRootContainer").mockReturnValue(stage);
  vi.spyOn(audio, "stop").mockReturnValue();
  manager = new ModuleManager();
  // Panels register through `ModuleManager.Ins`, so it has to yield the same manager that the
  // tests question.
  vi.spyOn(ModuleManager, "Ins", "get").mockReturnValue(manager);
  spinner.playLoading.mockReset();
  spinner.stopLoading.mockReset();
});

const open = (name: Name, tab?: number) => {
  const panel = manager.GetModule(`test.${name}`) as Panel;
  panel.SetValue(UIValueType.panelType, tab === undefined ? null : [tab]);
  panel.Load();
  return panel;
};
const shown = () => layer.children.map((child) => child.constructor.name).join();

test.each<{ opened: Name[]; reopened: string }>([
  { opened: ["A", "B"], reopened: "A,B" },
  { opened: ["B", "A"], reopened: "B,A" },
  { opened: ["B", "Part", "A"], reopened: "B,A" },
  { opened: ["Gated", "B"], reopened: "B" },
  { opened: ["Unseen", "A"], reopened: "A" },
  { opened: [], reopened: "" },
])("closes $opened and reopens $reopened", ({ opened, reopened }) => {
  // Closed before `closeModule`, so it must not be remembered: the case that opens nothing expects
  // nothing back.
  open("A").Release();
  // The place in the list serves as the tab. For B, Part, A the panel A gets `[2]`, which must be
  // there again after reopening.
  const panels = opened.map((name, index) => open(name, index));
  manager.closeModule();
  panels.forEach((panel) => {
    expect(panel.State).toBe(panel.isSubPanel ? ObjectState.Ready : ObjectState.Initial);
    // Wiped, so that the value checked at the end can only come from what the manager remembered.
    panel.SetValue(UIValueType.panelType, null);
    if (panel.isSubPanel) panel.Release();
  });

  manager.restorationModule();
  // Goes 100 beyond the manager's patience of 10000, so that A follows even though Unseen never
  // reaches the stage.
  stage.step(10100);
  expect(shown()).toBe(reopened);
  expect(spinner.stopLoading).toHaveBeenCalled();
  for (const child of layer.children as Panel[]) {
    expect(manager.GetModule(`test.${child.constructor.name}`)).toBe(child);
    expect(child.GetValue(UIValueType.panelType)).toEqual([panels.indexOf(child)]);
  }
});

test("reopens a panel only once the one before is seen", () => {
  const slow = open("Unseen");
  open("A");
  manager.closeModule();
  manager.restorationModule();
  expect(shown()).toBe("");
  // Reaching the stage lets the manager go on at once; A is open without any step of time.
  layer.addChild(slow);
  expect(shown()).toBe("Unseen,A");
});

test("closes for good: the next opening gets a new panel", () => {
  const panels = [open("A"), open("B")];
  manager.closeModule(false);
  expect(shown()).toBe("");
  // With `keep` false the panels are destroyed on release, so `Get` finds none registered and
  // makes a new one.
  expect(manager.Get(A)).not.toBe(panels[0]);
  expect(manager.Get(B)).not.toBe(panels[1]);
  manager.restorationModule();
  expect(shown()).toBe("");
});

test("a remembered panel that is given up frees its skin at its next closing", () => {
  const panel = open("A");
  manager.closeModule();
  // `closeModule` had set `unDestroy` to keep the panel; giving it up sets that back to false, so
  // the next release destroys it.
  manager.clearLastOpenPanel();
  panel.Load();
  panel.Release();
  expect(manager.Get(A)).not.toBe(panel);
});

test("closes a panel that another one opens while it closes, and remembers it once", () => {
  const [a, b] = [open("A"), open("B")];
  // A is closed and remembered first, then B's closing loads it again. The last sweep of
  // `closeModule` releases A once more without a second entry.
  b.OnRelease = () => {
    B.prototype.OnRelease.call(b);
    a.Load();
  };
  manager.closeModule();
  expect([a.State, b.State, shown()]).toEqual([ObjectState.Initial, ObjectState.Initial, ""]);
  manager.restorationModule();
  expect(shown()).toBe("A,B");
});
