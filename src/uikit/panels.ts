import type { Group } from "#engine";
import { BaseControl, Effect, ModalType, ResizeAlign } from "#framework";
import { Game } from "#runtime";

/** A panel that lays itself on its layer. */
export abstract class Panel extends BaseControl {
  protected get layer(): Group {
    return Game.Layer.Uilayout;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.layer.addChild(this);
  }
}

/** Opens in the middle, over a mask. A tap beside it closes it, or the button at the bottom left. */
export abstract class Dialog extends Panel {
  constructor() {
    super();
    this.SetValues({
      alignType: ResizeAlign.CENTER,
      modalType: ModalType.TapToClose,
      closeType: 1,
      fadeInEffect: Effect.uiScaleFadeIn,
    });
  }
}

/** Covers the screen. The pictures of its skin are there before it opens. */
export abstract class FullPanel extends Panel {
  constructor() {
    super();
    this.SetValues({ alignType: ResizeAlign.FILL, fadeInEffect: Effect.uiMoveDownFadeIn });
  }

  override wearSkin(name: string): void {
    super.wearSkin(name);
    this.resGroupArr = [name];
  }
}
