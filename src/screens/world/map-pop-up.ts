import { Clock, type Group } from "#engine";
import { Config } from "#framework";
import { WorldMap } from "#rules";
import { Game } from "#runtime";
import { Panel } from "#uikit";

const { worldView } = WorldMap;
const MARGIN = 12;
const HEADER = 120;
/** The line about the own march, whose buttons nothing may cover. */
const FOOTER = 150;

/** Stands on a place of the guild map, with its part `center` on it, and goes along with the map. One is open at most. */
export abstract class MapPopUp extends Panel {
  declare center: Group;
  /** With words and buttons: it stays on the screen wherever the place is. */
  declare board?: Group;
  /** Where the skin has put the board. */
  private boardPlace = { x: 0, y: 0 };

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

  /** It may be asked for while it is open: then it begins anew. */
  override Load(): void {
    this.Release();
    super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    if (worldView.popUp !== this) worldView.closePopUp();
    worldView.popUp = this;
    const { board } = this;
    this.boardPlace = { x: board?.x ?? 0, y: board?.y ?? 0 };
    this.own(() => board && Object.assign(board, this.boardPlace), "board");
    Clock.onTick(this.stand, this);
    this.own(() => Clock.offTick(this.stand, this));
    this.stand();
  }

  private keepInSight(): void {
    const { board, boardPlace } = this;
    if (!board) return;
    const [left, top] = [this.x + boardPlace.x, this.y + boardPlace.y];
    board.x = Math.min(Math.max(left, MARGIN), Config.GameWidth - MARGIN - board.width) - this.x;
    board.y = Math.min(Math.max(top, HEADER), Config.GameHeight - FOOTER - board.height) - this.y;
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
