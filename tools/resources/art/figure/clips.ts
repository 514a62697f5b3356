/*
 * Builds tables of named clips, each holding keyframes per bone. Sine swings supply the looping
 * motions, and hand-set keys the single actions. The idle, run, strike and charge clips are built
 * once and shared between tables, so changing one changes it under each name that uses it.
 * Direction variants are derived from a finished clip by replacing its root size and torso turn.
 * The magicout clip opens on the middle values of charge for root, torso, head and arms (y -12,
 * turns -4, -5, 62 and -58), so those values should change together.
 */
import type { Clip, Pair, Track } from "../skeleton";

/** A soft swing that ends where it began; the lag (0 to 1) makes hair and cloth follow late. */
function swing(length: number, amplitude: number, lag = 0, middle = 0): [number, number][] {
  // Nine keys lie an eighth of the length apart. The first and last are one full turn apart, so
  // they agree for any lag and a loop closes without a jump. A lag shifts the start away from the
  // middle: swing(48, 7, 0.35) has keys at 0, 6, 12 and so on to 48, and begins and ends near
  // -5.7. Lengths divisible by 8 keep the keys on whole frames.
  return Array.from({ length: 9 }, (_, i) => [
    (i * length) / 8,
    middle + amplitude * Math.sin((i / 8 - lag) * Math.PI * 2),
  ]);
}

/** The same swing as [x, y], for what moves or grows. */
const along = (keys: [number, number][], place: (value: number) => Pair): [number, Pair][] =>
  keys.map(([frame, value]) => [frame, place(value)]);

/**
 * Up is negative y in these figures, so a negative height lifts first and a positive one sinks
 * first.
 */
const bob = (length: number, height: number, lag = 0) => along(swing(length, height, lag), (y) => [0, y]);

/**
 * The lag grows outwards, from torso 0.1 through head 0.2 to tail 0.35 and locks 0.42, so the
 * motion seems to travel from the chest. The torso narrows as it stretches: v = 0.014 gives
 * [0.9944, 1.014]. Legs have no track, so the feet stay still. Each swing must use 48, the length
 * of idle; standby2 keeps most of these tracks and replaces head and tail with wider swings of the
 * same length.
 */
const breathing: Record<string, Track> = {
  torso: { size: along(swing(48, 0.014, 0.1), (v) => [1 - v * 0.4, 1 + v]) },
  head: { turn: swing(48, 1.6, 0.2), move: bob(48, 1.4, 0.25) },
  locks: { turn: swing(48, 3, 0.42) },
  back: { turn: swing(48, 2, 0.3), size: along(swing(48, 0.035, 0.3), (v) => [1 + v, 1]) },
  tail: { turn: swing(48, 7, 0.35) },
  skirt: { turn: swing(48, 1.4, 0.3) },
  nearArm: { turn: swing(48, 3, 0.25) },
  nearHand: { turn: swing(48, 3, 0.35) },
  farArm: { turn: swing(48, -3, 0.2) },
  farHand: { turn: swing(48, -2, 0.3) },
  weapon: { turn: swing(48, 2.5, 0.4) },
};

/**
 * The first key of the second round is dropped because it falls on the frame of the last key of
 * the first. With length 8 the keys run 0 to 8 and then 9 to 16, 17 in all. This needs keys that
 * end on their starting value.
 */
const twice = (keys: [number, Pair][], length: number) => [
  ...keys,
  ...keys.slice(1).map(([frame, value]): [number, Pair] => [frame + length, value]),
];

/** The body bobs with each of the two steps. */
const striding = (length: number): Record<string, Track> => ({
  root: { move: twice(bob(length / 2, -4), length / 2) },
  torso: { turn: { 0: 7 } },
  head: { turn: swing(length, 2, 0.2, -4) },
  locks: { turn: swing(length, 7, 0.3, 10) },
  back: { turn: swing(length, 4, 0.3, 6) },
  tail: { turn: swing(length, 9, 0.3, 6) },
  skirt: { turn: swing(length, 4, 0.2, 4) },
  nearLeg: { turn: swing(length, 32) },
  farLeg: { turn: swing(length, -32) },
  nearArm: { turn: swing(length, -28) },
  nearHand: { turn: swing(length, -12, 0.1, -14) },
  farArm: { turn: swing(length, 20) },
});

/**
 * Draws back until frame 6, lands at 9 together with atkEffectEvent, and gets getHitEffectEvent
 * three frames later. The events are plain frame numbers, so they must be moved by hand when the
 * keys move. Locks, back, tail and skirt peak at 11 or 12, after the torso, which makes them
 * trail. Every track starts and ends at rest, and marchClips relies on that when it loops this
 * clip.
 */
const strike: Clip = {
  length: 26,
  events: [
    [9, "atkEffectEvent"],
    [12, "getHitEffectEvent"],
  ],
  tracks: {
    root: {
      move: { 0: [0, 0], 6: [-18, 2], 9: [48, -8], 15: [42, 0], 26: [0, 0] },
      size: { 0: 1, 6: [1.06, 0.92], 9: [1.08, 1], 15: 1, 26: 1 },
    },
    torso: { turn: { 0: 0, 6: -13, 9: 18, 15: 13, 26: 0 } },
    head: { turn: { 0: 0, 6: 6, 9: -10, 16: -4, 26: 0 } },
    locks: { turn: { 0: 0, 7: -10, 11: 30, 18: -8, 26: 0 } },
    back: { turn: { 0: 0, 7: -8, 11: 18, 19: -5, 26: 0 }, size: { 0: 1, 6: [0.85, 1], 9: [1.15, 1.08], 26: 1 } },
    tail: { turn: { 0: 0, 7: -14, 12: 26, 20: -8, 26: 0 } },
    skirt: { turn: { 0: 0, 7: -6, 11: 14, 19: -4, 26: 0 } },
    farArm: { turn: { 0: 0, 6: -122, 9: 34, 15: 26, 26: 0 } },
    farHand: { turn: { 0: 0, 6: -38, 9: 10, 15: 6, 26: 0 } },
    weapon: { turn: { 0: 0, 6: -36, 9: 62, 15: 52, 26: 0 } },
    nearArm: { turn: { 0: 0, 6: 34, 9: -40, 15: -30, 26: 0 } },
    nearLeg: { turn: { 0: 0, 6: 4, 9: 28, 15: 22, 26: 0 } },
    farLeg: { turn: { 0: 0, 6: -4, 9: -30, 15: -22, 26: 0 } },
  },
};

/** Gathers strength and floats, until it is let go. */
const charge: Clip = {
  length: 32,
  loop: true,
  pace: "linear",
  tracks: {
    root: { move: along(swing(32, 4), (y) => [0, y - 12]) },
    torso: { turn: swing(32, 1.5, 0.1, -4), size: along(swing(32, 0.02, 0.1), (v) => [1 - v * 0.5, 1 + v]) },
    head: { turn: swing(32, 2, 0.2, -5) },
    locks: { turn: swing(32, 6, 0.3, 15) },
    back: { turn: swing(32, 4, 0.3, 4), size: along(swing(32, 0.05, 0.3), (v) => [1.16 + v, 1.06]) },
    tail: { turn: swing(32, 8, 0.3, -12) },
    skirt: { turn: swing(32, 3, 0.3, 3) },
    nearArm: { turn: swing(32, 4, 0.15, 62) },
    nearHand: { turn: swing(32, 5, 0.25, 20) },
    farArm: { turn: swing(32, -4, 0.1, -58) },
    weapon: { turn: swing(32, 4, 0.2, 44) },
    nearLeg: { turn: swing(32, 3, 0.2, 9) },
    farLeg: { turn: swing(32, -3, 0.25, -7) },
  },
};

/**
 * Linear pace is enough here, since the curve is already in the sampled sine values.
 */
const idle: Clip = { length: 48, loop: true, tracks: breathing, pace: "linear" };
/**
 * The length given to striding must match the clip's own. At 16, each of the two bobs takes 8
 * frames, with a key on every frame.
 */
const run: Clip = { length: 16, loop: true, tracks: striding(16), pace: "linear" };

/** Every figure knows these. */
export const fighterClips: Record<string, Clip> = {
  standby: idle,
  hit: strike,
  gethit: {
    length: 14,
    tracks: {
      root: { move: { 0: [0, 0], 3: [-20, -3], 8: [-12, 0], 14: [0, 0] } },
      torso: { turn: { 0: 0, 3: -15, 14: 0 }, size: { 0: 1, 3: [0.94, 1.05], 14: 1 } },
      head: { turn: { 0: 0, 3: -14, 8: 5, 14: 0 } },
      locks: { turn: { 0: 0, 4: 22, 14: 0 } },
      tail: { turn: { 0: 0, 4: 20, 14: 0 } },
      nearArm: { turn: { 0: 0, 3: -42, 14: 0 } },
      farArm: { turn: { 0: 0, 3: -48, 14: 0 } },
    },
  },
  dizzy: {
    length: 40,
    loop: true,
    pace: "linear",
    tracks: {
      torso: { turn: swing(40, 6), move: along(swing(40, 5, 0.25), (x) => [x, 3]) },
      head: { turn: swing(40, 11, 0.15, 6) },
      locks: { turn: swing(40, 8, 0.35) },
      tail: { turn: swing(40, 5, 0.3, -12) },
      nearArm: { turn: swing(40, 6, 0.2, -10) },
      farArm: { turn: swing(40, 6, 0.3, 32) },
    },
  },
  magicout: {
    length: 24,
    events: [[14, "atkEffectEvent"]],
    tracks: {
      root: {
        move: { 0: [0, -12], 6: [0, 5], 14: [0, -26], 24: [0, -18] },
        size: { 0: 1, 6: [1.06, 0.92], 14: [0.97, 1.05], 24: 1 },
      },
      torso: { turn: { 0: -4, 6: 5, 14: -6, 24: -4 } },
      head: { turn: { 0: -5, 6: 8, 14: -8, 24: -5 } },
      locks: { turn: { 0: 15, 8: -6, 16: 16, 24: 10 } },
      back: { size: { 0: 1, 6: [0.8, 0.95], 14: [1.25, 1.1], 24: [1.2, 1.08] } },
      tail: { turn: { 0: 0, 8: 14, 16: -18, 24: -12 } },
      farArm: { turn: { 0: -58, 6: 22, 14: -96, 24: -90 } },
      weapon: { turn: { 0: 44, 6: 20, 14: 70, 24: 64 } },
      nearArm: { turn: { 0: 62, 6: -16, 14: 92, 24: 86 } },
      nearLeg: { turn: { 0: 0, 14: 14, 24: 12 } },
      farLeg: { turn: { 0: 0, 14: -10, 24: -8 } },
    },
  },
  magicin: charge,
  dead: {
    length: 30,
    tracks: {
      root: {
        turn: { 0: 0, 12: -78, 16: -72, 30: -78 },
        move: { 0: [0, 0], 5: [-10, -16], 12: [-24, -8], 30: [-24, -8] },
        alpha: { 0: 100, 16: 100, 30: 0 },
      },
      head: { turn: { 0: 0, 8: 16, 14: -10, 30: -6 } },
      nearArm: { turn: { 0: 0, 10: -70, 30: -50 } },
      farArm: { turn: { 0: 0, 10: -80, 30: -40 } },
    },
  },
  run,
  facetouch: {
    length: 40,
    tracks: {
      root: { size: { 0: 1, 5: [1.04, 0.95], 12: 1, 40: 1 } },
      head: {
        turn: { 0: 0, 6: 10, 13: -9, 20: 9, 27: -6, 40: 0 },
        move: { 0: [0, 0], 6: [0, 4], 20: [0, 3], 40: [0, 0] },
      },
      locks: { turn: { 0: 0, 8: -12, 15: 11, 22: -10, 40: 0 } },
      tail: { turn: { 0: 0, 5: 16, 10: -12, 15: 16, 20: -12, 25: 14, 40: 0 } },
      nearArm: { turn: { 0: 0, 8: -60, 28: -56, 40: 0 } },
      farArm: { turn: { 0: 0, 8: -40, 28: -36, 40: 0 } },
    },
  },
  armtouch: {
    length: 44,
    tracks: {
      root: {
        move: { 0: [0, 0], 5: [0, 3], 10: [0, -20], 15: [0, 0], 44: [0, 0] },
        size: { 0: 1, 5: [1.05, 0.93], 10: [0.97, 1.04], 16: [1.04, 0.95], 21: 1, 44: 1 },
      },
      head: { turn: { 0: 0, 12: -8, 32: -8, 44: 0 } },
      locks: { turn: { 0: 0, 12: 16, 18: -10, 44: 0 } },
      tail: { turn: { 0: 0, 10: 22, 18: -10, 26: 18, 34: -8, 44: 0 } },
      nearArm: { turn: { 0: 0, 10: 118, 32: 118, 44: 0 } },
      nearHand: { turn: { 0: 0, 12: 34, 17: -12, 22: 34, 27: -12, 32: 24, 44: 0 } },
      farArm: { turn: { 0: 0, 10: -20, 32: -20, 44: 0 } },
    },
  },
  xiongtouch: {
    length: 36,
    tracks: {
      root: { move: { 0: [0, 0], 5: [-14, -14], 10: [-18, 0], 26: [-16, 0], 36: [0, 0] } },
      torso: { turn: { 0: 0, 5: -10, 24: -6, 36: 0 } },
      head: { turn: { 0: 0, 6: -8, 14: 10, 26: 8, 36: 0 } },
      locks: { turn: { 0: 0, 6: 18, 14: -10, 36: 0 } },
      back: { size: { 0: 1, 5: [1.2, 1.05], 36: 1 } },
      tail: { turn: { 0: 0, 6: -24, 14: 10, 36: 0 } },
      nearArm: { turn: { 0: 0, 6: -78, 26: -70, 36: 0 } },
      nearHand: { turn: { 0: 0, 6: -50, 26: -46, 36: 0 } },
      farArm: { turn: { 0: 0, 6: 30, 26: 26, 36: 0 } },
    },
  },
};

/** What bosses do besides. */
export const bossClips: Record<string, Clip> = {
  ...fighterClips,
  standby2: {
    ...idle,
    tracks: {
      ...breathing,
      head: { turn: swing(48, 6, 0.2), move: bob(48, 3, 0.25) },
      tail: { turn: swing(48, 16, 0.35) },
    },
  },
};

/**
 * Copies the clip and the two tracks it changes, so the source stays as it was, while the other
 * tracks remain shared. Root movement and torso size survive, but any keyed root size or torso
 * turn is lost: run's torso turn of 7 gives way to the lean. A clip with no root track, such as
 * idle, gains one holding only the size, since spreading undefined adds nothing.
 */
const facing = (clip: Clip, mirrored: boolean, lean: number, height: number): Clip => ({
  ...clip,
  tracks: {
    ...clip.tracks,
    root: { ...clip.tracks.root, size: { 0: [mirrored ? -1 : 1, height] } },
    torso: { ...clip.tracks.torso, turn: { 0: lean } },
  },
});

/** The same clip towards each compass point: seen from the front it is a little lower, away from us higher and leaner. */
export function towards(clip: Clip, prefix: string, directions: string[]): Record<string, Clip> {
  return Object.fromEntries(
    directions.map((direction) => {
      // Looks anywhere in the name because the l comes second in "tl" and "bl". Plain "t" and "b"
      // are not mirrored.
      const left = direction.includes("l");
      const lean = direction.startsWith("t") ? 12 : direction.startsWith("b") ? 3 : 8;
      // For run, "tl" becomes run_tl with root size [-1, 0.96] and torso turn 12, while "r"
      // becomes run_r with size [1, 1] and turn 8.
      return [prefix + direction, facing(clip, left, lean, direction.startsWith("t") ? 0.96 : 1)];
    }),
  );
}

/**
 * Looping is set on a copy, so the strike used for hit in fighterClips still plays without it.
 */
export const marchClips: Record<string, Clip> = {
  standby: idle,
  atk: { ...strike, loop: true },
  ...towards(run, "run_", ["t", "tr", "r", "br", "b", "bl", "l", "tl"]),
};

/** What players do who stand about: they come and go, and wave. */
export const visitorClips: Record<string, Clip> = { standby: idle, run, wave: fighterClips.armtouch };

export const runnerClips: Record<string, Clip> = { astop: idle, arun: run };

/**
 * The two prefixes keep the same four directions from overwriting each other, which gives eight
 * clips.
 */
export const wandererClips: Record<string, Clip> = {
  ...towards(idle, "wait_", ["tl", "tr", "bl", "br"]),
  ...towards(run, "run_", ["tl", "tr", "bl", "br"]),
};
