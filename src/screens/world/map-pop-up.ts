import { Clock, type Component, type Group } from "#engine";
import { Config } from "#framework";
import { WorldMap } from "#rules";
import { Game } from "#runtime";
import { Panel } from "#uikit";

const { worldView } = WorldMap;
const MARGIN = 12;
const HEADER = 120;

/** Stands on a place of the guild map, with its part `center` on it, and goes along with the map. One is open at most. */
export abstract class MapPopUp extends Panel {
  declare center: Group;
  private shift = { x: 0, y: 0 };

  constructor() {
    super();
    this.isSubPanel = true;
    // its pictures lie over what they mark: only the board takes touches
    this.touchEnabled = false;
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

  /** Its part `board`, with words and buttons, stays on the screen wherever the place is. */
  private keepInSight(): void {
    const board = (this as Component).getPart("board");
    if (!board) return;
    const [left, top] = [this.x + board.x - this.shift.x, this.y + board.y - this.shift.y];
    const x = Math.min(Math.max(left, MARGIN), Config.GameWidth - MARGIN - board.width);
    const y = Math.min(Math.max(top, HEADER), Config.GameHeight - MARGIN - board.height);
    board.x += x - left - this.shift.x;
    board.y += y - top - this.shift.y;
    this.shift = { x: x - left, y: y - top };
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
    this.keepInSight();
    this.refresh();
  }

  override OnRelease(): void {
    if (worldView.popUp === this) worldView.popUp = null;
    super.OnRelease();
  }
}
