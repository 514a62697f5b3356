/*
 * Opens a panel on a stage, draws it, destroys it and draws again, so that a caller can repeat
 * this and count what stays alive.
 */
import { Button, Component, Group, Image, Label, List, Scroller, Shape, type Stage, Texture, UIEvent } from "#engine";

/** A panel with some of everything, as screens have it. */
class Panel extends Component {
  constructor() {
    super();
    Object.assign(this, { left: 0, right: 0, top: 0, bottom: 0 });
    this.addChild(Object.assign(new Image(Texture.WHITE), { left: 0, right: 0, top: 0, bottom: 0, tint: 0x2a2350 }));
    for (let i = 0; i < 20; i++) {
      this.addChild(Object.assign(new Label(`标签${i}`), { x: 20, y: i * 30 }));
      this.addChild(Object.assign(new Button(), { x: 300, y: i * 30 })).on(UIEvent.Tap, this.tapped, this);
    }
    const list = Object.assign(new List<number>(), { items: [1, 2, 3, 4, 5] });
    this.addChild(Object.assign(new Scroller(), { y: 700, width: 700, height: 300, viewport: list }));
    this.addChild(Object.assign(new Group(), { grey: true, clip: { x: 0, y: 0, width: 10, height: 10 } }));
    this.addChild(new Shape().circle(0, 0, 9).fill(0xffffff));
    // Nothing takes this listener off again, nor those of the buttons: `destroy` alone has to let
    // go of them.
    this.on(UIEvent.EnterFrame, this.tapped, this);
  }

  private tapped(): void {}
}

export function openAndClose(stage: Stage, draw: () => void): void {
  const panel = new Panel();
  stage.addChild(panel);
  // Drawn while it is open, so that the panel goes through layout and rendering before it is
  // destroyed.
  draw();
  panel.destroy();
  draw();
}
