import { classByName, type Node, registered } from "#engine";
import { Component } from "../core/component";
import { ModuleManager } from "../core/module-manager";

interface WorldModel {
  DrawFocus(view: Node, x: number, y: number): void;
}

/** A pop-up or marker on the world map. It stands so that `centerOffset` lies on its map point. */
@registered("game.scene.world.component.WorldComponentBase")
export class WorldComponentBase<T = any> extends Component {
  /** A pop-up has just opened: the map ignores the tap that opened it. */
  static JustOpen = false;

  /** The place of the skin's part `center`, else the corner. */
  readonly centerOffset: { x: number; y: number };

  /** With `register` the map can fetch it by its class. */
  constructor(skinName: string, register = false) {
    super();
    this.skinName = skinName;
    this.validateNow();
    const center = this.getPart("center");
    this.centerOffset = { x: center?.x ?? 0, y: center?.y ?? 0 };
    const worldModel = classByName("game.scene.world.WorldModel") as unknown as WorldModel | undefined;
    worldModel?.DrawFocus(this, this.centerOffset.x, this.centerOffset.y);
    if (register) ModuleManager.Ins.RegisterModule(this);
  }

  /** Fills the view for a cell or object of the map and shows it. */
  SetDataAndLoad(_data: T): void {}

  override Release(): void {
    this.removeFromParent();
    super.Release();
  }
}
