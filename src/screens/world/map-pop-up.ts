import { Clock, type Group } from "#engine";
import { WorldMap } from "#rules";
import { Game } from "#runtime";
import { Panel } from "#uikit";

const { worldView } = WorldMap;

/** Stands on a place of the guild map, with its part `center` on it, and goes along with the map. One is open at most. */
export abstract class MapPopUp extends Panel {
  declare center: Group;

  constructor() {
    super();
    this.isSubPanel = true;
    this.touchThrough = true;
  }

  protected override get layer(): Group {
    return Game.Layer.AlertUilayout;
  }

  /** The point of the map that it belongs to, or none when that has gone. */
  protected abstract get point(): WorldMap.Place | undefined;

  /** What changes while it is open. */
  protected refresh(): void {}

  override OnLoad(): void {
    super.OnLoad();
    if (worldView.popUp !== this) worldView.closePopUp();
    worldView.popUp = this;
    Clock.onTick(this.stand, this);
    this.own(() => Clock.offTick(this.stand, this));
    this.stand();
  }

  private stand(): void {
    const { point } = this;
    if (!point) {
      this.Release();
      return;
    }
    const { x, y } = worldView.onStage(point);
    this.x = x - this.center.x;
    this.y = y - this.center.y;
    this.refresh();
  }

  override OnRelease(): void {
    if (worldView.popUp === this) worldView.popUp = null;
    super.OnRelease();
  }
}
