import type { TweenFrameJson } from "./format";

const CURVE_STEPS = 32;

/**
 * The keys of one channel (a bone's rotation, a slot's colour) as flat arrays. Each key holds its values and the way
 * to the next key, which is zero for keys that hold still, so reading is one look-up and one multiplication.
 */
export class Track {
  /** Key by whole frame. */
  private readonly keyAt: Uint16Array;
  private readonly starts: Float32Array;
  private readonly lengths: Float32Array;
  private readonly curves: (Float32Array | null)[];
  private readonly values: Float32Array;
  private readonly ways: Float32Array;
  private readonly last: number;

  constructor(
    duration: number,
    frames: TweenFrameJson[],
    readonly width: number,
    valuesOf: (index: number) => number[],
    /** Way of the first value from a key to the next, where it isn't simply the difference. */
    wayOf?: (from: number, to: number, index: number) => number,
  ) {
    const count = frames.length;
    this.last = count - 1;
    this.keyAt = new Uint16Array(Math.ceil(duration) + 1);
    this.starts = new Float32Array(count);
    this.lengths = new Float32Array(count);
    this.values = new Float32Array(count * width);
    this.ways = new Float32Array(count * width);
    this.curves = frames.map(curveOf);
    for (let i = 0; i < count; i++) this.values.set(valuesOf(i), i * width);

    let start = 0;
    for (let i = 0; i < count; i++) {
      const length = frames[i].duration ?? 1;
      this.starts[i] = start;
      this.lengths[i] = i === count - 1 ? Math.max(duration - start, 0) : length;
      this.keyAt.fill(i, Math.ceil(start));
      start += length;
      if (!moves(frames[i])) continue;
      for (let k = 0; k < width; k++) {
        const from = this.values[i * width + k];
        const to = this.values[((i + 1) % count) * width + k];
        this.ways[i * width + k] = wayOf && k === 0 ? wayOf(from, to, i) : to - from;
      }
    }
  }

  /** Writes the values at a frame; `again` tells that the animation begins anew after its end. */
  read(frame: number, again: boolean, out: Float32Array): void {
    const key = this.keyAt[Math.min(frame | 0, this.keyAt.length - 1)];
    const { width, values, ways } = this;
    const offset = key * width;
    let way = 0;
    if ((key < this.last || again) && this.lengths[key] > 0) {
      way = (frame - this.starts[key]) / this.lengths[key];
      if (way > 1) way = 1;
      const curve = this.curves[key];
      if (curve) way = readCurve(curve, way);
    }
    for (let k = 0; k < width; k++) out[k] = values[offset + k] + ways[offset + k] * way;
  }
}

function moves(frame: TweenFrameJson): boolean {
  return !!frame.curve || typeof frame.tweenEasing === "number";
}

function readCurve(curve: Float32Array, t: number): number {
  const place = t * CURVE_STEPS;
  const i = Math.min(place | 0, CURVE_STEPS - 1);
  return curve[i] + (curve[i + 1] - curve[i]) * (place - i);
}

/** null for a straight line. */
function curveOf(frame: TweenFrameJson): Float32Array | null {
  if (frame.curve && frame.curve.length >= 4) return bezier(frame.curve);
  const ease = frame.tweenEasing;
  if (!ease) return null;
  const weight = ease > 1 ? ease - 1 : Math.abs(ease);
  return Float32Array.from({ length: CURVE_STEPS + 1 }, (_, i) => {
    const t = i / CURVE_STEPS;
    const eased = ease > 1 ? (1 - Math.cos(t * Math.PI)) / 2 : ease > 0 ? 1 - (1 - t) ** 2 : t * t;
    return t + (eased - t) * weight;
  });
}

/** Heights of joined Bézier curves at even steps of their width. */
function bezier(points: number[]): Float32Array {
  const path = [0, 0, ...points, 1, 1];
  const curve = new Float32Array(CURVE_STEPS + 1);
  let step = 0;
  let lastX = 0;
  let lastY = 0;
  for (let p = 0; p + 7 < path.length; p += 6) {
    const [x0, y0, x1, y1, x2, y2, x3, y3] = path.slice(p, p + 8);
    for (let i = 1; i <= 2 * CURVE_STEPS; i++) {
      const t = i / (2 * CURVE_STEPS);
      const x = cubic(t, x0, x1, x2, x3);
      const y = cubic(t, y0, y1, y2, y3);
      for (; step <= CURVE_STEPS && step / CURVE_STEPS <= x; step++) {
        const part = x > lastX ? (step / CURVE_STEPS - lastX) / (x - lastX) : 1;
        curve[step] = lastY + (y - lastY) * part;
      }
      lastX = x;
      lastY = y;
    }
  }
  curve.fill(1, step);
  return curve;
}

function cubic(t: number, a: number, b: number, c: number, d: number): number {
  const s = 1 - t;
  return s * s * s * a + 3 * s * s * t * b + 3 * s * t * t * c + t * t * t * d;
}
