import { type Node, registered } from "#engine";
import { Component } from "#framework";
import { WorldMap } from "#rules";

/** What stands on the map: its part `center` lies on its place, a finger meets its part `body`, and `sign` tells who it is. */
@registered("game.scene.world.component.WorldComponentBase")
export abstract class Standing extends Component {
  declare center: Node;
  declare body: Node;
  declare sign: Node;

  protected override partAdded(name: string, part: Node): void {
    super.partAdded(name, part);
    if (name === "center") WorldMap.Territory.DrawFocus(this, part.x, part.y);
  }

  standAt({ x, y }: WorldMap.Place): void {
    this.x = x - this.center.x;
    this.y = y - this.center.y;
  }

  /** Whether the two signs would cover each other. */
  crowds({ x, y, sign }: Standing): boolean {
    const { sign: own } = this;
    const [left, top] = [x + sign.x - this.x - own.x, y + sign.y - this.y - own.y];
    return left < own.width && -left < sign.width && top < own.height && -top < sign.height;
  }
}
