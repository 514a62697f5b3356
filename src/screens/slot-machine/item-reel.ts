/*
 * Moves four cells in a loop to look like an endless reel. The Spin calls draw with a position and
 * a haste, and draw places, stretches and fades the cells. Cell 0 is the one that stands in the
 * middle at position 0, so show and stop put the result there.
 */
import type { Image } from "#engine";
import type { Component } from "#framework";
import type { DropDescriptor } from "#rules";
import { type ItemGrid, Spin } from "#uikit";

const PITCH = 112;
const PLACES = 4;
const TOP = 95;

type Parts = Record<"cell0" | "cell1" | "cell2" | "cell3", ItemGrid> & { lit: Image };

/** A reel of four things, which ends on any other one: that takes a place while nothing can be told apart. */
export class ItemReel {
  private readonly cells: ItemGrid[];
  readonly spin: Spin;

  constructor(
    private readonly owner: Pick<Component, "tween">,
    private readonly parts: Parts,
  ) {
    const { cell0, cell1, cell2, cell3 } = parts;
    this.cells = [cell0, cell1, cell2, cell3];
    const draw = (at: number, haste: number) => {
      for (const [i, cell] of this.cells.entries()) {
        // At position 0 the cells stand at y 95, 207, 319 and -17: the last one wraps to the place
        // above. Adding PLACES keeps the left side of % positive while at runs through one round.
        cell.y = TOP + (((i - at + PLACES + 1.5) % PLACES) - 1.5) * PITCH;
        cell.scaleY = 1 + haste * 0.5;
        cell.alpha = 1 - haste * 0.45;
      }
    };
    this.spin = new Spin(owner, { places: PLACES, speed: 0.02, draw });
  }

  fill(drops: readonly DropDescriptor[]): void {
    // Fewer than four drops repeat from the start; the list must not be empty, since the index
    // would be NaN.
    for (const [i, cell] of this.cells.entries()) cell.SetData(drops[i % drops.length]);
    this.spin.show(0);
  }

  show(drop: DropDescriptor): void {
    this.cells[0].SetData(drop);
    this.spin.show(0);
  }

  stop(drop: DropDescriptor, ms: number, ended: () => void): void {
    this.cells[0].SetData(drop);
    this.spin.stop(0, ms, ended);
  }

  /** What stands there counts. */
  glow(): void {
    const flash = this.owner.tween(this.parts.lit, { override: true });
    for (let i = 0; i < 3; i++) flash.to({ alpha: 1 }, 70).to({ alpha: 0.25 }, 110);
    flash.to({ alpha: 1 }, 70).wait(600).to({ alpha: 0 }, 300);
  }
}
