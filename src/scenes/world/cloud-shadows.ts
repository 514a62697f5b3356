import { Group, Image } from "#engine";
import type { WorldMap } from "#rules";

const PICTURE = "assets/ui/world/cloud_shadow.png";
/** Pixels a second. */
const WIND = { x: 16, y: 5 };
/** They come again after so many pixels: beyond what any screen shows. */
const REACH = { x: 1900, y: 2300 };
const CLOUDS = [
  { x: 200, y: 300, size: 1.3 },
  { x: 1150, y: 1000, size: 1 },
  { x: 500, y: 1700, size: 1.6 },
];

/** The place nearest to `middle` that lies a whole number of steps from `value`. */
const near = (value: number, middle: number, step: number) => value - Math.round((value - middle) / step) * step;

/** Clouds pass over the land; it sees only their shadows. */
export class CloudShadows extends Group {
  private readonly shadows = CLOUDS.map(({ size }) =>
    this.addChild(Object.assign(new Image(PICTURE), { scaleX: size, scaleY: size, pivotX: 280, pivotY: 115 })),
  );

  /** `middle` is the point in the middle of the screen. */
  drift(middle: WorldMap.Place, now: number): void {
    for (const [i, shadow] of this.shadows.entries()) {
      const { x, y } = CLOUDS[i];
      shadow.x = near(x + WIND.x * now, middle.x, REACH.x);
      shadow.y = near(y + WIND.y * now, middle.y, REACH.y);
    }
  }
}
