import { type Node, registered } from "#engine";
import { Component } from "#framework";
import type { WorldMap } from "#rules";

/** What stands on the map: its part `center` lies on its place, and a finger meets its part `body`. */
@registered("game.scene.world.component.WorldComponentBase")
export abstract class Standing extends Component {
  declare center: Node;
  declare body: Node;

  standAt({ x, y }: WorldMap.Place): void {
    this.x = x - this.center.x;
    this.y = y - this.center.y;
  }
}
