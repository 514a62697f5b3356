import { Shape } from "#engine";

const INK = { width: 24, color: 0xd9eeff, alpha: 1 };
const GLOW = { width: 60, color: 0x7c4ff0, alpha: 0.3 };

/** Where the player draws: a bright stroke with a glow around it. A drag sets `DrawX` before `DrawY`. */
export class ScrawlBoard extends Shape {
  drawing = false;
  DrawX = 0;
  private penY = 0;
  private points: [x: number, y: number][] = [];

  constructor(width = 300, height = 200) {
    super();
    this.setSize(width, height);
  }

  get DrawY(): number {
    return this.penY;
  }

  set DrawY(y: number) {
    this.penY = y;
    if (!this.drawing) return;
    this.points.push([this.DrawX, y]);
    this.redraw();
  }

  begin(x: number, y: number): void {
    this.DrawX = x;
    this.penY = y;
    this.drawing = true;
    this.points = [[x, y]];
  }

  /** As one line each time, or the glow would be brighter where its pieces meet. */
  private redraw(): void {
    this.clear();
    for (const { width, color, alpha } of [GLOW, INK]) {
      const [[x, y], ...rest] = this.points;
      this.moveTo(x, y);
      for (const point of rest) this.lineTo(...point);
      this.stroke(width, color, alpha);
    }
  }
}
