import { Shape } from "../display/shape";
import { Tween } from "../motion/tween";

const THICKNESS = 6;
const SHORTEST = 40;

/** Shows where a scroller stands. By itself it is seen only while something moves. */
export class ScrollBar extends Shape {
  /** false: it stays as long as there is something to scroll. */
  autoVisibility = true;
  private length = 0;

  constructor(private readonly upright: boolean) {
    super();
    this.includeInLayout = false;
    this.alpha = 0;
  }

  /** `view` is the visible length, `max` how far the content can move, `position` how far it has. */
  show(width: number, height: number, position: number, max: number): void {
    const view = this.upright ? height : width;
    if (max <= 0) {
      this.alpha = 0;
      return;
    }
    if (!this.autoVisibility) this.alpha = 1;
    const track = view - 2 * THICKNESS;
    const inside = Math.min(Math.max(position, 0), max);
    const beyond = Math.abs(position - inside);
    const length = Math.max(THICKNESS, Math.max(SHORTEST, (track * view) / (view + max)) - beyond);
    this.draw(Math.round(length));
    const along = THICKNESS + (track - length) * (inside / max);
    this.position.set(this.upright ? width - THICKNESS * 1.5 : along, this.upright ? along : height - THICKNESS * 1.5);
  }

  appear(): void {
    Tween.stopAll(this);
    this.alpha = 1;
  }

  fade(): void {
    if (this.autoVisibility) Tween.of<Shape>(this, { override: true }).wait(400).to({ alpha: 0 }, 300);
  }

  private draw(length: number): void {
    if (length === this.length) return;
    this.length = length;
    this.clear();
    this.roundRect(0, 0, this.upright ? THICKNESS : length, this.upright ? length : THICKNESS, THICKNESS / 2);
    this.fill({ color: 0x8a7fb8, alpha: 0.75 });
  }
}
