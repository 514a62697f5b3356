import { Group, registered } from "#engine";
import { PanelLayout, WindowLayout } from "./window-layout";

/** Everything that the game shows, in nine layers from bottom to top. Also known as `Game.Layer`. */
@registered("game.common.MainWindow")
export class MainWindow extends Group {
  /** On the bus: small pop-ups close themselves. The body is the sender. */
  static readonly WindowCloseEvent = "windowCloseEvent";

  /** The main face, the battle, the world map. */
  readonly Scenelayout = this.addLayer(new WindowLayout("Scenelayout"));
  readonly Uilayout = this.addLayer(new PanelLayout("Uilayout"));
  /** Pop-ups above the panels. */
  readonly AlertUilayout = this.addLayer(new WindowLayout("AlertUilayout"));
  /** What blocks touches for the world guide. */
  readonly Masklayout = this.addLayer(new WindowLayout("Masklayout"));
  /** The busy spinner and the curtain. */
  readonly LoadIconLayout = this.addLayer(new WindowLayout("loadIconLayout"));
  readonly FullScreenEffectLayout = this.addLayer(new WindowLayout("FullScreenEffectLayout"));
  /** Floating texts, tips, cut-scenes. */
  readonly TipLayout = this.addLayer(new WindowLayout("TipLayout"));
  /** The tutorial. */
  readonly NewPlayerLayout = this.addLayer(new WindowLayout("NewPlayerLayout"));
  /** The confirm dialogs. */
  readonly topLayout = this.addLayer(new WindowLayout("topLayout"));

  constructor() {
    super();
    this.left = this.right = this.top = this.bottom = 0;
  }

  private addLayer<L extends WindowLayout>(layer: L): L {
    return this.addChild(layer);
  }
}

export const layers = new MainWindow();
