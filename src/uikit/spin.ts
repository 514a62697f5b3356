import { Ease, TICK } from "#engine";
import type { Component as Owner } from "#framework";

const LAST = 3;
const SNAP_MS = 110;
/** How far a reel goes beyond its place; a light would only seem to linger. */
const [REEL_OVER, LIGHT_OVER] = [0.18, 0.02];

interface Turning {
  /** Of one round. */
  places: number;
  /** Places a millisecond at full speed. */
  speed: number;
  /** Until it is that fast, in ms. */
  runUp?: number;
  /** Shows which place is reached, from 0 on, and with what share of its full speed. */
  draw(at: number, haste: number): void;
}

/**
 * How a reel, a wheel or a light on a ring turns. It starts with the tap, keeps its speed until the end is known, and runs
 * out as fast as it came.
 */
export class Spin {
  isTurning = false;
  private at = 0;
  private end: { at: number; place: number; call: () => void } | undefined;

  constructor(
    private readonly owner: Pick<Owner, "tween">,
    private readonly turning: Turning,
  ) {}

  get way(): number {
    return this.at;
  }

  set way(value: number) {
    const { places, speed, draw } = this.turning;
    const haste = this.isTurning ? Math.min(1, Math.abs(value - this.at) / (speed * TICK)) : 0;
    this.at = value;
    draw(((value % places) + places) % places, haste);
  }

  show(place: number): void {
    this.isTurning = false;
    this.tween();
    this.way = place;
  }

  private tween(loop = false) {
    return this.owner.tween<Spin>(this, { override: true, loop });
  }

  /** A little back first, as one who throws. */
  start(wait = 0): void {
    if (this.isTurning) return;
    const { places, speed, runUp = 420 } = this.turning;
    this.isTurning = true;
    this.at %= places;
    this.tween()
      .wait(wait)
      .to({ way: this.at - 0.25 }, 90, Ease.sineOut)
      .to({ way: this.at + (speed * runUp) / 2 }, runUp, Ease.quadIn)
      .call(() => {
        this.at %= places;
        this.tween(true).to({ way: this.at + places }, places / speed);
      });
  }

  /**
   * Comes to rest at a place after so many ms: a little too far, and it snaps back.
   * @param isSeen nothing blurs it, so it may not leap to where its last stretch begins; it brakes harder or softer instead
   */
  stop(place: number, ms: number, call: () => void, isSeen = false): void {
    const { places, speed } = this.turning;
    if (isSeen) {
      const least = (speed * ms) / 3;
      this.runOut(place, least + ((((place - this.at - least) % places) + places) % places), ms, call, LIGHT_OVER);
    } else {
      const way = (speed * ms) / 2.4;
      this.at = place + places - way;
      this.runOut(place, way, ms, call);
    }
  }

  /** The last places at once, unless they are already there. */
  hurry(): void {
    const { end } = this;
    if (!end || this.at > end.at - LAST) return;
    this.at = end.place + this.turning.places - LAST;
    this.runOut(end.place, LAST, 240, end.call);
  }

  private runOut(place: number, way: number, ms: number, call: () => void, over = REEL_OVER): void {
    const end = this.at + way;
    // begins with the speed that it has
    const brake = Math.max(2, (this.turning.speed * ms) / way);
    this.end = { at: end, place, call };
    this.tween()
      .to({ way: end + over }, ms - SNAP_MS, (t) => 1 - (1 - t) ** brake)
      .to({ way: end }, SNAP_MS, Ease.sineInOut)
      .call(() => {
        this.end = undefined;
        this.show(place);
        call();
      });
  }
}
