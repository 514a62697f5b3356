import { WorldMap } from "#rules";

const { territory, worldView } = WorldMap;
/** The finger's pace is that of its last so many ms. */
const MEMORY = 90;
/** After so many ms a third of the pace is left. */
const SLOWING = 220;
/** Pixels a ms. */
const FASTEST = 3;
const SLOWEST = 0.03;

/** A map that is let go while it moves goes on a little, and comes to rest. */
export class Glide {
  private track: { point: WorldMap.Place; time: number }[] = [];
  private pace = { x: 0, y: 0 };
  private time = 0;
  /** Whoever looks elsewhere meanwhile ends it. */
  private centre: WorldMap.Place | undefined;

  /** Where the finger has brought the middle of the screen. */
  note(point: WorldMap.Place, time: number): void {
    this.track = [...this.track.filter((one) => time - one.time < MEMORY), { point, time }];
  }

  start(time: number): void {
    const [first] = this.track.filter((one) => time - one.time < MEMORY);
    const last = this.track.at(-1);
    this.track = [];
    if (!first || !last || last.time <= first.time) return;
    const span = last.time - first.time;
    const [x, y] = [(last.point.x - first.point.x) / span, (last.point.y - first.point.y) / span];
    const limit = Math.min(1, FASTEST / (Math.hypot(x, y) || 1));
    this.pace = { x: x * limit, y: y * limit };
    this.time = time;
    this.centre = worldView.centre;
  }

  stop(): void {
    this.centre = undefined;
    this.track = [];
  }

  /** With each frame. */
  goOn(time: number): void {
    if (!this.centre) return;
    const { x, y } = this.pace;
    if (this.centre !== worldView.centre || Math.hypot(x, y) < SLOWEST) {
      this.stop();
      return;
    }
    const passed = time - this.time;
    const point = territory.grid.pointOf(worldView.centre);
    worldView.lookAt(territory.grid.placeOf({ x: point.x + x * passed, y: point.y + y * passed }));
    const left = Math.exp(-passed / SLOWING);
    this.pace = { x: x * left, y: y * left };
    this.time = time;
    this.centre = worldView.centre;
  }
}
