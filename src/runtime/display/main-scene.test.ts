/*
 * Follows the main face as panels open and close above it and as scenes change. A panel added to
 * or removed from Uilayout makes PanelLayout call the current MainScene, and the outcome is read
 * back from the face as one of three words. Face and layers are shared by both tests, so the setup
 * empties Uilayout and opens MainScene again before each.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group, registerClass } from "#engine";
import { audio, BaseControl, ObjectState, ResizeAlign, Scene, Scenes, UIValueType } from "#framework";
import { Game } from "../game";
import { createTestGame, type TestGame } from "../testing";
import { MainScene } from "./main-scene";

class MainFace extends Group {
  static Instance = new MainFace();
  private enabled = false;
  Load = () => {};
  Release = () => this.removeFromParent();
  GetEnabled = () => this.enabled;
  SetEnabled = (enabled: boolean) => {
    this.enabled = enabled;
  };
}
registerClass("game.ui.mainFace.MainFace", MainFace);

const curtain = { State: ObjectState.Initial, Load: () => {}, Release: () => {} };
registerClass("game.ui.loading.LoadingScene", Object.assign(class {}, { Ins: curtain }));

class OtherScene extends Scene {}
registerClass("test.OtherScene", OtherScene);

class Panel extends BaseControl {
  constructor(align: ResizeAlign) {
    super();
    this.SetValue(UIValueType.alignType, align);
  }
}

const face = MainFace.Instance;
const { Uilayout } = Game.Layer;
let game: TestGame;

const show = (align: ResizeAlign) => Uilayout.addChild(new Panel(align)) as Panel;
const faceIs = () => (face.onStage ? (face.GetEnabled() ? "awake" : "resting") : "gone");

beforeEach(() => {
  vi.restoreAllMocks();
  vi.spyOn(audio, "play").mockReturnValue();
  vi.spyOn(audio, "stop").mockReturnValue();
  game = createTestGame();
  Uilayout.removeChildren();
  Scenes.Open(MainScene, []);
  // A closing panel brings the face back only while the scene's state is Ready, so the change of
  // scene has to be over first.
  game.stage.step(6000);
});

test("the main face rests under a panel and goes under one that covers it", () => {
  expect(faceIs()).toBe("awake");
  const small = show(ResizeAlign.CENTER);
  expect(faceIs()).toBe("resting");
  small.removeFromParent();
  expect(faceIs()).toBe("awake");

  const first = show(ResizeAlign.FILL);
  const second = show(ResizeAlign.FILL);
  // Added a second time, the panel must still count as one child: it covers alone once the other
  // is closed.
  Uilayout.addChild(first);
  second.removeFromParent();
  expect(faceIs()).toBe("gone");
  // Moving it to another layer takes it out of Uilayout, the only layer that sends the face away.
  Game.Layer.AlertUilayout.addChild(first);
  expect(faceIs()).toBe("awake");
});

test("other scenes leave the main face alone, and it comes back beneath what is open", () => {
  Scenes.Open(OtherScene, []);
  game.stage.step(6000);
  expect(faceIs()).toBe("gone");
  // With OtherScene current, PanelLayout has no MainScene to call. The panel counts later, when
  // OnLoad finds the layer covered.
  const panel = show(ResizeAlign.FILL);
  Scenes.Open(MainScene, []);
  game.stage.step(6000);
  expect(faceIs()).toBe("gone");
  panel.removeFromParent();
  expect(faceIs()).toBe("awake");
});
