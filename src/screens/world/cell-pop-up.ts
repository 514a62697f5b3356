/*
 * Marks one cell of the map with a pulsing block of colour and, where the skin has that part, a
 * bouncing diamond. The city in `data` is turned into a grid place and then into a map point,
 * which the base class reads on each tick to keep the panel over its cell.
 */
import { type Component, Ease, type Node } from "#engine";
import { WorldMap } from "#rules";
import { MapPopUp } from "./map-pop-up";

const { territory } = WorldMap;

/** Belongs to one cell, which it marks. Its data is the cell's city. */
export abstract class CellPopUp extends MapPopUp {
  declare data: number;
  declare colorBlock: Node;

  get place(): WorldMap.Place {
    return territory.grid.placeOfCity(this.data);
  }

  protected override get point(): WorldMap.Place {
    return territory.grid.pointOf(this.place);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.colorBlock.alpha = 1;
    this.tween(this.colorBlock, { loop: true, override: true }).to({ alpha: 0.6 }, 1000).to({ alpha: 1 }, 1000);
    const diamond = (this as Component).getPart("diamond");
    if (diamond) this.bounce(diamond);
  }

  private bounce(diamond: Node): void {
    const [low, high] = [diamond.y, diamond.y - 62];
    Object.assign(diamond, { scaleX: 1, scaleY: 0.9 });
    // The tween can stop at any height, and the next opening would take that height for `low`, so
    // the resting y is put back.
    this.own(() => Object.assign(diamond, { y: low }), "bounce");
    this.tween(diamond, { loop: true, override: true })
      .to({ y: high, scaleX: 0.9, scaleY: 1 }, 625, Ease.sineOut)
      .to({ y: low, scaleX: 1, scaleY: 0.9 }, 625, Ease.sineIn);
  }
}
