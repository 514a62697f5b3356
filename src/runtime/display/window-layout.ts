import { Group, type Node, registered, UIEvent } from "#engine";
import { BaseControl, ObjectState, ResizeAlign, Scenes, UIValueType } from "#framework";
import type { MainScene } from "./main-scene";

const isFullScreen = (child: unknown) =>
  child instanceof BaseControl && child.GetValue(UIValueType.alignType) === ResizeAlign.FILL;

const mainScene = () => (Scenes.isStringScene("game.scene.MainScene") ? (Scenes.getCurScene() as MainScene) : null);

/** One of the display layers. Empty, it lets every touch through. */
@registered("game.common.WindowLayout")
export class WindowLayout extends Group {
  constructor(name: string) {
    super();
    this.name = name;
    this.left = this.right = this.top = this.bottom = 0;
  }

  /** Whether a panel covers everything below this layer. */
  get isCovered(): boolean {
    return (this.children as Node[]).some(isFullScreen);
  }
}

/** The layer of the panels: the main face rests while a panel is open, and goes while one covers it. */
export class PanelLayout extends WindowLayout {
  constructor(name: string) {
    super(name);
    this.on(UIEvent.ChildAdded, this.panelAdded, this);
    this.on(UIEvent.ChildRemoved, this.panelRemoved, this);
  }

  private panelAdded(): void {
    const scene = mainScene();
    if (this.isCovered) scene?.RemoveMainFace();
    else scene?.getUIMainFace()?.SetEnabled(false);
  }

  private panelRemoved(): void {
    const scene = mainScene();
    if (scene?.State === ObjectState.Ready && !this.isCovered) scene.AddMainFace();
  }
}
