import type { Frame } from "../raster";
import type { Clip, Rig, Track } from "../skeleton";

interface Layer {
  /** Name of the slot; made up when code doesn't ask for it. */
  slot?: string;
  piece?: string;
  x?: number;
  y?: number;
  /** Light is added to what lies below. */
  light?: boolean;
  track: Track;
}

/** An effect is a heap of layers, each of which moves by itself and belongs to one clip. */
export class Effect {
  private readonly rig: Rig;

  constructor(name: string, pieces: Record<string, Frame>, scale = 1) {
    this.rig = {
      name,
      scale,
      trueColor: true,
      pieces,
      bones: [{ name: "root", parent: null, x: 0, y: 0 }],
      slots: [],
      clips: {},
    };
  }

  /** The layers of the clip, the first at the back. */
  clip(name: string, length: number, layers: Layer[], options: Partial<Omit<Clip, "tracks" | "length">> = {}): this {
    const tracks: Record<string, Track> = {};
    for (const { slot, piece, x = 0, y = 0, light, track } of layers) {
      const bone = `b${this.rig.bones.length}`;
      this.rig.bones.push({ name: bone, parent: "root", x, y });
      this.rig.slots.push({ name: slot ?? `s${bone}`, bone, piece, blend: light ? "add" : undefined });
      tracks[bone] = track;
    }
    // What belongs to another clip stays out of sight.
    for (const [other, clip] of Object.entries(this.rig.clips)) {
      for (const bone of Object.keys(tracks)) clip.tracks[bone] ??= { alpha: [[0, 0]] };
      for (const bone of Object.keys(this.rig.clips[other].tracks)) tracks[bone] ??= { alpha: [[0, 0]] };
    }
    this.rig.clips[name] = { length, tracks, ...options };
    return this;
  }

  /** One clip under further names. */
  alias(name: string, ...others: string[]): this {
    for (const other of others) this.rig.clips[other] = this.rig.clips[name];
    return this;
  }

  pages(count: number): this {
    this.rig.pages = count;
    return this;
  }

  done(): Rig {
    return this.rig;
  }
}

const GOLDEN = 2.39996;

/** Pieces fly out of the middle and fade. */
export function burst(
  piece: string,
  count: number,
  reach: number,
  length: number,
  { start = 0, size = 1, y = 0, fall = 0, light = false } = {},
): Layer[] {
  return Array.from({ length: count }, (_, i) => {
    const angle = i * GOLDEN;
    const far = reach * (0.6 + 0.4 * ((i * 7) % 5) * 0.25);
    const own = size * (0.6 + ((i * 3) % 4) * 0.16);
    const begin = start + (i % 3);
    const middle = begin + (length - begin) * 0.45;
    return {
      piece,
      y,
      light,
      track: {
        move: [
          [begin, 0, 0],
          [middle, Math.cos(angle) * far * 0.8, Math.sin(angle) * far * 0.8],
          [length, Math.cos(angle) * far, Math.sin(angle) * far + fall],
        ],
        size: [
          [begin, 0, 0],
          [begin + 2, own, own],
          [length, own * 0.3, own * 0.3],
        ],
        turn: [
          [0, 0],
          [length, (i % 2 ? 1 : -1) * 160],
        ],
        alpha: [
          [0, 0],
          [begin, 0],
          [begin + 1, 100],
          [middle, 100],
          [length, 0],
        ],
      },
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
    const at = Math.round((length * ((i * 0.37) % 0.7)) / 1);
    const end = Math.min(length, at + length * 0.3);
    const own = size * (0.5 + (i % 3) * 0.25);
    return {
      piece,
      x: Math.cos(angle) * width,
      y: Math.sin(angle) * height,
      light: true,
      track: {
        size: [
          [0, 0, 0],
          [at, 0, 0],
          [(at + end) / 2, own, own],
          [end, 0, 0],
          [length, 0, 0],
        ],
        turn: [
          [0, 0],
          [length, 90],
        ],
        alpha: [[0, 100]],
      },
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
  size = 1,
  light = true,
): Layer[] {
  return Array.from({ length: count }, (_, i) => {
    const at = Math.floor((i * length * 0.55) / count);
    const end = at + length * 0.45;
    return {
      piece,
      x: ((i * 0.618) % 1) * width - width / 2,
      light,
      track: {
        move: [
          [0, 0, 20],
          [at, 0, 20],
          [end, ((i % 3) - 1) * 12, -height],
          [length, 0, -height],
        ],
        size: [[0, size * (0.6 + (i % 3) * 0.25), size * (0.6 + (i % 3) * 0.25)]],
        alpha: [
          [0, 0],
          [at, 0],
          [at + 3, 100],
          [end - 4, 80],
          [end, 0],
          [length, 0],
        ],
      },
    };
  });
}

/** Comes up with a swing and stays, or leaves at the end. */
export function pop(
  piece: string,
  length: number,
  { y = 0, x = 0, start = 0, size = 1, leaves = false, slot = undefined as string | undefined } = {},
): Layer {
  const track: Track = {
    size: [
      [start, size * 0.2, size * 0.2],
      [start + 6, size * 1.18, size * 1.18],
      [start + 10, size * 0.96, size * 0.96],
      [start + 13, size, size],
    ],
    alpha: [
      [0, 0],
      [start, 0],
      [start + 3, 100],
      ...(leaves
        ? ([
            [length - 6, 100],
            [length, 0],
          ] as [number, number][])
        : []),
    ],
  };
  return { piece, x, y, slot, track };
}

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
  track: {
    size: [
      [start, size * 0.15, size * 0.15],
      [start + (length - start) * 0.4, size, size],
      [length, size * 1.25, size * 1.25],
    ],
    turn: [
      [0, turn],
      [length, turn * 1.6],
    ],
    alpha: [
      [0, 0],
      [start, 0],
      [start + 2, 100],
      [start + (length - start) * 0.45, 90],
      [length, 0],
    ],
  },
});

/** A light that breathes for ever, or turns one full round a loop. */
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
  track: {
    size: [
      [0, size, size],
      [length / 2, size * (1 + breath), size * (1 + breath)],
      [length, size, size],
    ],
    ...(spin
      ? {
          turn: [
            [0, 0],
            [length / 2, spin / 2],
            [length, spin],
          ] as [number, number][],
        }
      : {}),
    alpha: [
      [0, alpha],
      [length / 2, alpha * 0.75],
      [length, alpha],
    ],
  },
});

export type { Layer };
