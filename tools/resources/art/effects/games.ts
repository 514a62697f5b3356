/*
 * Builds the rigs for a dice roll, a duel of hands, a fishing catch, two town clips, a hammer blow
 * and a meal. Each builder passes its pieces to an Effect under short keys, and the layers of its
 * clips name those keys. Moments that belong together, such as a landing and its flash, are tied
 * only by matching frame numbers, so they must be changed together.
 */
import type { Frame } from "../raster";
import type { Rig, Track } from "../skeleton";
import { ellipse, Sketch } from "../sketch";
import { actor } from "./actor";
import { burst, Effect, flash, type Layer, pop, rising, steady } from "./effect";
import { glow, picture, ring, sketched, smoke, spark, starlet, word } from "./pieces";

/** The spots of each side, as places on a keypad. */
const SPOTS = ["5", "19", "159", "1379", "13579", "134679"];

function dice(): Rig {
  const pieces: Record<string, Frame> = { glow: glow("#ffd070"), spark: spark("#ffe9a0") };
  for (const [i, places] of SPOTS.entries()) {
    const body = new Sketch(6).fill(
      "M-44,-34Q-44,-44 -34,-44L34,-44Q44,-44 44,-34L44,34Q44,44 34,44L-34,44Q-44,44 -44,34Z",
      "#fff6e2",
    );
    for (const place of places) {
      const at = Number(place) - 1;
      // Digit 1 is the top left and 9 the bottom right: "6" gives at = 5, so column 1, row 0 and a
      // spot at (23, 0).
      const spot = ellipse(((at % 3) - 1) * 23, (Math.floor(at / 3) - 1) * 23, i === 0 ? 15 : 8.5);
      body.inside(spot, i === 0 || i === 3 ? "#e0483c" : "#3a2f6e", 0);
    }
    pieces[`d${i + 1}`] = sketched(110, body);
  }
  const effect = new Effect("ui_effect_dice", pieces);
  for (let n = 1; n <= 6; n++) {
    // Three faces share one path and take turns being seen. For n = 1 they are d5, d1 and d3,
    // fully shown from frames 1, 8 and 15. Math.max keeps the first from getting a key at frame
    // -1.
    const tumble = [3, 5, 1].map(
      (face, i): Layer => ({
        piece: `d${((face + n) % 6) + 1}`,
        move: { 0: [-160, -220], 8: [-60, 40], 14: [10, -50], 22: [0, 0] },
        turn: { 0: 0, 8: 150, 14: 300, 22: 360 },
        alpha: { 0: 0, [Math.max(0, i * 7 - 1)]: 0, [i * 7 + 1]: 100, [i * 7 + 7]: 100, [i * 7 + 8]: 0 },
      }),
    );
    // The rolled side appears at 21, as the last tumbling face settles in the middle and goes out,
    // which covers the swap.
    effect.clip(String(n), 38, [
      ...tumble,
      { piece: `d${n}`, size: { 0: 1, 21: 1, 24: 1.2, 28: 1 }, alpha: { 0: 0, 20: 0, 21: 100 } },
      flash("glow", 36, 2.2, { start: 21 }),
      ...burst("spark", 8, 110, 38, { start: 22, light: true }),
    ]);
  }
  return effect;
}

/** Every hand against every other. */
function morra(): Rig {
  const effect = new Effect("ui_effect_guess", {
    h1: picture("rock", "bronze", 130),
    h2: picture("paper", "paper", 130),
    h3: picture("scissors", "silver", 130),
    glow: glow("#ffd070"),
    word: word("对决", 50),
  });
  // Offsets are added to the layer's own x: the left hand starts at -140, lifts twice and halts at
  // -110.
  const shake = (x: number): Track["move"] => ({
    0: [x, 0],
    5: [x, -36],
    9: [x, 0],
    14: [x, -36],
    18: [x, 0],
    24: [x * 0.25, 0],
    40: [x * 0.25, 0],
  });
  for (const own of [1, 2, 3])
    for (const other of [1, 2, 3]) {
      // The left hand comes first in the name: "13" is rock against scissors.
      effect.clip(`${own}${other}`, 40, [
        { piece: `h${own}`, x: -100, move: shake(-40), turn: { 0: 8 } },
        { piece: `h${other}`, x: 100, move: shake(40), turn: { 0: -8 } },
        flash("glow", 40, 2.8, { start: 22 }),
        pop("word", 40, { y: -130, leaves: true }),
      ]);
    }
  return effect;
}

function fishing(): Rig {
  // The second argument of flash is its last frame, not its duration, so the first ring lives from
  // 14 to 30. The fish waits unseen 40 below the rings and shows from 33, with the drops.
  return new Effect("ui_master_fishing", {
    rod: picture("fishing-pole", "bronze", 150),
    fish: picture("flatfish", "ember", 90),
    ring: ring("#bfe8ff"),
    drop: spark("#dff4ff"),
  }).clip("normal", 56, [
    { piece: "rod", x: -70, y: -40, turn: { 0: 20, 8: -34, 14: 26, 34: 22, 42: -30, 56: 0 } },
    flash("ring", 30, 1.1, { x: 90, y: 90, start: 14 }),
    flash("ring", 46, 1.4, { x: 90, y: 90, start: 30 }),
    {
      piece: "fish",
      x: 90,
      y: 90,
      move: { 0: [0, 40], 34: [0, 40], 44: [-40, -150], 56: [-90, -60] },
      turn: { 0: 40, 34: 40, 56: -60 },
      alpha: { 0: 0, 33: 0, 35: 100 },
    },
    ...burst("drop", 10, 100, 50, { start: 33, x: 90, y: 80 }),
  ]);
}

function town(): Rig {
  return new Effect("ui_effect_town_blow_explore", {
    smoke: smoke("#f3e6c8"),
    lens: picture("magnifying-glass", "gold", 110),
    spark: spark("#ffe9a0"),
  })
    .clip("blow", 24, burst("smoke", 9, 110, 24, { size: 1.3 }))
    .clip("explore", 40, [
      {
        piece: "lens",
        move: { 0: [-40, 10], 12: [40, -20], 24: [-30, -30], 40: [0, 0] },
        size: { 0: 0.3, 6: 1 },
        alpha: { 0: 0, 4: 100, 34: 100, 40: 0 },
      },
      ...burst("spark", 8, 100, 40, { start: 24, light: true }),
    ]);
}

/** One round about a dizzy head, from a part of the round on. */
const circling = (piece: string, from: number): Layer => ({
  piece,
  size: { 0: 0.35 },
  move: Array.from({ length: 9 }, (_, i) => {
    // Nine keys make eight steps, so the last spot equals the first and the loop closes without a
    // jump. The last key is at 36, which has to stay the length of the clip.
    const angle = (i / 8 + from) * Math.PI * 2;
    return [i * 4.5, [Math.cos(angle) * 50, Math.sin(angle) * 14]];
  }),
});

function hammer(): Rig {
  // The club strikes between frames 4 and 7, so the glow starts at 6.
  return new Effect("ui_effect_landmice_hammer", {
    hammer: picture("wood-club", "bronze", 120),
    glow: glow("#ffd070"),
    star: starlet("#ffd25a"),
  })
    .clip("chuizi", 12, [
      { piece: "hammer", x: 40, y: -40, turn: { 0: 40, 4: 60, 7: -40, 12: 20 }, alpha: { 0: 100, 9: 100, 12: 0 } },
      flash("glow", 12, 1.4, { start: 6 }),
    ])
    .loop("glow", 24, [steady("glow", 24, 1.6)])
    .evenLoop(
      "xuanyun",
      36,
      Array.from({ length: 3 }, (_, i) => circling("star", i / 3)),
    );
}

function meal(): Rig {
  const effect = new Effect("eatfood", {
    food1: picture("bowl-of-rice", "ember", 150),
    food2: picture("teapot", "jade", 150),
    food3: picture("dumpling", "paper", 150),
    wolf: actor(31000, 0.9),
    steam: smoke("#ffffff"),
    spark: spark("#ffe9a0"),
  });
  // The name serves as both clip and piece. The wolf dips at 10, 22 and 34, and the food shrinks
  // after each dip until it is gone at 40, when the sparks start.
  for (const name of ["food1", "food2", "food3"])
    effect.clip(name, 54, [
      {
        piece: "wolf",
        x: -90,
        y: 130,
        turn: { 0: 0, 10: 5, 16: 0, 22: 5, 28: 0, 34: 5, 40: 0 },
        move: { 0: [-60, 0], 8: [0, 0], 42: [0, 0], 48: [0, -30], 54: [0, 0] },
      },
      { piece: name, x: 80, y: 70, size: { 0: 1, 14: 1, 18: 0.75, 26: 0.75, 30: 0.45, 36: 0.45, 40: 0 } },
      ...rising("steam", 4, 60, 90, 40, { size: 0.35, x: 80, y: 10, light: false }),
      ...burst("spark", 10, 150, 54, { start: 40, light: true }),
    ]);
  return effect;
}

export const gameEffects = (): Rig[] => [dice(), morra(), fishing(), town(), hammer(), meal()];
