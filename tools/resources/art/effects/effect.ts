import type { Frame } from "../raster";
import { type Clip, inOrder, type Keys, type Pair, type Rig, type Track } from "../skeleton";

/** One piece and how it moves; or an empty slot that code fills. */
export interface Layer extends Track {
  /** Made up when code doesn't ask for it. */
  slot?: string;
  piece?: string;
  x?: number;
  y?: number;
  /** Light is added to what lies below. */
  light?: boolean;
}

const HIDDEN: Track = { alpha: { 0: 0 } };

/** An effect is a heap of layers, each of which moves by itself and belongs to one clip. */
export class Effect implements Rig {
  readonly name: string;
  readonly pieces: Record<string, Frame>;
  readonly scale: number;
  readonly pages: number;
  readonly isSoft = true;
  readonly bones: Rig["bones"] = [{ name: "root", parent: null, x: 0, y: 0 }];
  readonly slots: Rig["slots"] = [];
  readonly clips: Rig["clips"] = {};

  constructor(name: string, pieces: Record<string, Frame>, { scale = 1, pages = 1 } = {}) {
    this.name = name;
    this.pieces = pieces;
    this.scale = scale;
    this.pages = pages;
  }

  /** The layers of the clip, the first at the back. It may go by several names. */
  clip(names: string | string[], length: number, layers: Layer[], options: Omit<Clip, "tracks" | "length"> = {}): this {
    const tracks: Clip["tracks"] = {};
    for (const { slot, piece, x = 0, y = 0, light, ...track } of layers) {
      const bone = `b${this.bones.length}`;
      this.bones.push({ name: bone, parent: "root", x, y });
      this.slots.push({ name: slot ?? `s${bone}`, bone, piece, blend: light ? "add" : undefined });
      tracks[bone] = track;
    }
    // What belongs to another clip stays out of sight.
    const own = Object.keys(tracks);
    for (const other of Object.values(this.clips)) {
      for (const bone of Object.keys(other.tracks)) tracks[bone] ??= HIDDEN;
      for (const bone of own) other.tracks[bone] ??= HIDDEN;
    }
    for (const name of [names].flat()) this.clips[name] = { length, tracks, ...options };
    return this;
  }

  /** A clip that plays for ever. */
  loop(names: string | string[], length: number, layers: Layer[]): this {
    return this.clip(names, length, layers, { loop: true });
  }

  /** A loop in which something turns or runs, and would halt at every key if it started and ended gently. */
  evenLoop(names: string | string[], length: number, layers: Layer[]): this {
    return this.clip(names, length, layers, { loop: true, pace: "linear" });
  }

  /** A place that code fills, seen in every clip. */
  place(name: string): this {
    this.bones.push({ name, parent: "root", x: 0, y: 0 });
    this.slots.push({ name, bone: name });
    return this;
  }
}

/** Holds a value up to a frame and goes on from there. */
export const held = <V>(value: V, until: number, then: Keys<V>): Keys<V> => [
  [0, value],
  [until, value],
  ...inOrder(then),
];

/** Far from each other, however many there are. */
const GOLDEN = 2.39996;

/** Pieces fly out of the middle, or into it, and fade. */
export function burst(
  piece: string,
  count: number,
  reach: number,
  length: number,
  { start = 0, size = 1, x = 0, y = 0, fall = 0, light = false, inwards = false } = {},
): Layer[] {
  return Array.from({ length: count }, (_, i) => {
    const angle = i * GOLDEN;
    const far = reach * (0.6 + 0.4 * ((i * 7) % 5) * 0.25);
    const own = size * (0.6 + ((i * 3) % 4) * 0.16);
    const begin = start + (i % 3);
    const middle = begin + (length - begin) * 0.45;
    const centre: Pair = [0, 0];
    const end: Pair = [Math.cos(angle) * far, Math.sin(angle) * far + fall];
    return {
      piece,
      x,
      y,
      light,
      move: {
        [begin]: inwards ? end : centre,
        [middle]: [Math.cos(angle) * far * 0.8, Math.sin(angle) * far * 0.8],
        [length]: inwards ? centre : end,
      },
      size: { [begin]: 0, [begin + 2]: own, [length]: own * 0.3 },
      turn: { 0: 0, [length]: i % 2 ? 160 : -160 },
      alpha: held(0, begin, { [begin + 1]: 100, [middle]: 100, [length]: 0 }),
    };
  });
}

/** Twinkling points on an ellipse, for loops. */
export function twinkle(
  piece: string,
  count: number,
  width: number,
  height: number,
  length: number,
  size = 1,
): Layer[] {
  return Array.from({ length: count }, (_, i) => {
    const angle = i * GOLDEN;
    const at = Math.round(length * ((i * 0.37) % 0.7));
    const end = Math.min(length, at + length * 0.3);
    const own = size * (0.5 + (i % 3) * 0.25);
    return {
      piece,
      x: Math.cos(angle) * width,
      y: Math.sin(angle) * height,
      light: true,
      size: held(0, at, { [(at + end) / 2]: own, [end]: 0, [length]: 0 }),
      turn: { 0: 0, [length]: 90 },
      alpha: { 0: 100 },
    };
  });
}

/** Pieces that rise and vanish, for loops and one-shots. */
export function rising(
  piece: string,
  count: number,
  width: number,
  height: number,
  length: number,
  { size = 1, x = 0, y = 0, light = true } = {},
): Layer[] {
  return Array.from({ length: count }, (_, i) => {
    const at = Math.floor((i * length * 0.55) / count);
    const end = at + length * 0.45;
    return {
      piece,
      x: x + (((i * 0.618) % 1) * width - width / 2),
      y,
      light,
      move: held<Pair>([0, 20], at, { [end]: [((i % 3) - 1) * 12, -height], [length]: [0, -height] }),
      size: { 0: size * (0.6 + (i % 3) * 0.25) },
      alpha: held(0, at, { [at + 3]: 100, [end - 4]: 80, [end]: 0, [length]: 0 }),
    };
  });
}

/** Comes up with a swing and stays, or leaves at the end. Without a piece it moves what code puts into the slot. */
export const pop = (
  piece: string | undefined,
  length: number,
  { y = 0, x = 0, start = 0, size = 1, leaves = false, slot = undefined as string | undefined } = {},
): Layer => ({
  piece,
  x,
  y,
  slot,
  size: { [start]: size * 0.2, [start + 6]: size * 1.18, [start + 10]: size * 0.96, [start + 13]: size },
  alpha: held(0, start, { [start + 3]: 100, ...(leaves && { [length - 6]: 100, [length]: 0 }) }),
});

/** A light that swells and fades once. */
export const flash = (
  piece: string,
  length: number,
  size: number,
  { start = 0, y = 0, x = 0, turn = 0 } = {},
): Layer => ({
  piece,
  x,
  y,
  light: true,
  size: { [start]: size * 0.15, [start + (length - start) * 0.4]: size, [length]: size * 1.25 },
  turn: { 0: turn, [length]: turn * 1.6 },
  alpha: held(0, start, { [start + 2]: 100, [start + (length - start) * 0.45]: 90, [length]: 0 }),
});

/** A light that breathes for ever, or turns on by so many degrees a loop. */
export const steady = (
  piece: string,
  length: number,
  size: number,
  { y = 0, x = 0, spin = 0, breath = 0.08, alpha = 90, light = true } = {},
): Layer => ({
  piece,
  x,
  y,
  light,
  size: { 0: size, [length / 2]: size * (1 + breath), [length]: size },
  ...(spin && { turn: { 0: 0, [length / 2]: spin / 2, [length]: spin } }),
  alpha: { 0: alpha, [length / 2]: alpha * 0.75, [length]: alpha },
});

/** Something solid that stays and hardly breathes. */
export const standing = (piece: string, length: number, { y = 0, breath = 0.025 } = {}): Layer =>
  steady(piece, length, 1, { y, breath, alpha: 100, light: false });
