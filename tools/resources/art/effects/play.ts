/*
 * Builds the animations of the small games, from dice and hand signs to fishing and feeding, and
 * two opening films. Each function makes Frames, gives them names in an Effect, and adds clips
 * whose layers pick pieces by name and move them along tracks. A track lists its keys as arrays,
 * the frame first and the values after it, in rising order of frames. The effect is closed with
 * done() once its clips are in, which yields the Rig that playEffects hands out. Figures come from
 * the cast through actor, so an id missing there stops the whole build with an error.
 */
import { cast } from "../cast";
import { figure } from "../figure";
import { icon } from "../icons";
import { centred } from "../lettering";
import type { Frame } from "../raster";
import type { Rig } from "../skeleton";
import { ellipse, INK, Sketch } from "../sketch";
import { burst, Effect, flash, type Layer, pop, rising, steady, twinkle } from "./effect";
import { around, glow, petal, ring, sketched, smoke, spark, starlet } from "./pieces";

/**
 * Two characters at size 50 get a box of 2 * 50 * 1.1 + 30 = 140 by 75.
 */
const word = (text: string, size: number, style = "gold") =>
  around(text.length * size * 1.1 + 30, size * 1.5, centred(text, size, style));
/**
 * The icon is placed by its upper left corner, so it is moved by half its size to sit in the
 * centred box.
 */
const picture = (name: string, palette: string, size: number) =>
  around(size, size, icon(name, palette, size, -size / 2, -size / 2));

/** A member of the cast in one piece, standing on (0, 0). */
function actor(id: number, size = 1): Frame {
  // The lists are searched in this order and the first match wins, so an id found in two of them
  // gives the spirit before the guardian or suit.
  const found = [...cast.spirits, ...cast.guardians, ...cast.suits].find((member) => member.id === id);
  if (!found) throw new Error(`The cast has no ${id}`);
  // The parts are joined in the order of the figure, and in SVG later ones cover earlier ones.
  const drawing = figure(found.look)
    .parts.map((part) => part.sketch.svg())
    .join("");
  // Box and drawing are scaled by the same number, which keeps the feet on the origin. At 0.9 the
  // box starts at (-162, -333) and is 324 by 351; a strip of 18 lies below the feet.
  return {
    x: -180 * size,
    y: -370 * size,
    width: 360 * size,
    height: 390 * size,
    svg: `<g transform="scale(${size})">${drawing}</g>`,
  };
}

function dice(): Rig {
  // Entry i holds the spots of face i + 1, as steps of -1, 0 or 1 from the middle of the die.
  const spots: [number, number][][] = [
    [[0, 0]],
    [
      [-1, -1],
      [1, 1],
    ],
    [
      [-1, -1],
      [0, 0],
      [1, 1],
    ],
    [
      [-1, -1],
      [1, -1],
      [-1, 1],
      [1, 1],
    ],
    [
      [-1, -1],
      [1, -1],
      [0, 0],
      [-1, 1],
      [1, 1],
    ],
    [
      [-1, -1],
      [1, -1],
      [-1, 0],
      [1, 0],
      [-1, 1],
      [1, 1],
    ],
  ];
  const pieces: Record<string, Frame> = { glow: glow("#ffd070"), spark: spark("#ffe9a0") };
  for (const [i, places] of spots.entries()) {
    const body = new Sketch(6).fill(
      "M-44,-34Q-44,-44 -34,-44L34,-44Q44,-44 44,-34L44,34Q44,44 34,44L-34,44Q-44,44 -44,34Z",
      "#fff6e2",
    );
    // A step is 23 units, so [-1, 1] lands at (-23, 23), lower left. The single spot of face one
    // is larger, and faces one and four are red.
    for (const [x, y] of places)
      body.inside(ellipse(x * 23, y * 23, i === 0 ? 15 : 8.5), i === 0 || i === 3 ? "#e0483c" : "#3a2f6e", 0);
    // The name carries the number of the face, which the clips below rely on. The spots must be in
    // the sketch before this call, since it is turned into SVG here.
    pieces[`d${i + 1}`] = sketched(110, body);
  }
  const effect = new Effect("ui_effect_dice", pieces);
  for (let n = 1; n <= 6; n++) {
    // Three faces follow one another on the same path and so look like one rolling die. Face i is
    // full from 7i + 1 to 7i + 7 and gone one frame later, just as the next is full: 1 to 7, 8 to
    // 14, 15 to 21. The first has no key at 7i - 1, which would be frame -1. For n = 2 the faces
    // are 6, 2 and 4; the middle one is the result itself for every n.
    const tumble = [3, 5, 1].map(
      (face, i): Layer => ({
        piece: `d${((face + n) % 6) + 1}`,
        track: {
          move: [
            [0, -160, -220],
            [8, -60, 40],
            [14, 10, -50],
            [22, 0, 0],
          ],
          turn: [
            [0, 0],
            [8, 150],
            [14, 300],
            [22, 360],
          ],
          alpha: [
            [0, 0],
            ...(i ? [[i * 7 - 1, 0] as [number, number]] : []),
            [i * 7 + 1, 100],
            [i * 7 + 7, 100],
            [i * 7 + 8, 0],
          ],
        },
      }),
    );
    // The clip is named after the number rolled. Its face appears at 21, while the last tumbling
    // one is still there, so there is no gap before that is gone at 22. It then swells to 1.2 at
    // 24 and settles at 28, with the glow and sparks around it.
    effect.clip(String(n), 38, [
      ...tumble,
      {
        piece: `d${n}`,
        track: {
          size: [
            [0, 1, 1],
            [21, 1, 1],
            [24, 1.2, 1.2],
            [28, 1, 1],
          ],
          alpha: [
            [0, 0],
            [20, 0],
            [21, 100],
          ],
        },
      },
      flash("glow", 36, 2.2, { start: 21 }),
      ...burst("spark", 8, 110, 38, { start: 22, light: true }),
    ]);
  }
  return effect.done();
}

/**
 * Nine clips cover each pairing of the three hands. None of them shows who won, they only bring
 * the two hands together.
 */
function morra(): Rig {
  const hands = {
    1: picture("rock", "bronze", 130),
    2: picture("paper", "paper", 130),
    3: picture("scissors", "silver", 130),
  };
  const effect = new Effect("ui_effect_guess", {
    h1: hands[1],
    h2: hands[2],
    h3: hands[3],
    glow: glow("#ffd070"),
    word: word("对决", 50),
  });
  // The name is the left hand's digit followed by the right one's: "13" is rock on the left
  // against scissors on the right.
  for (const own of [1, 2, 3])
    for (const other of [1, 2, 3]) {
      // Two lifts of 36 are followed by a rush inwards, in which the offset shrinks to a quarter.
      // The left hand, placed at -100 with x = -40, goes from -140 to -110, and the right one
      // mirrors it.
      const shake = (x: number): [number, number, number][] => [
        [0, x, 0],
        [5, x, -36],
        [9, x, 0],
        [14, x, -36],
        [18, x, 0],
        [24, x * 0.25, 0],
        [40, x * 0.25, 0],
      ];
      // The single turn key holds for the whole clip and leans the hands towards opposite sides.
      // The flash starts at 22, two frames before they are closest.
      effect.clip(`${own}${other}`, 40, [
        { piece: `h${own}`, x: -100, track: { move: shake(-40), turn: [[0, 8]] } },
        { piece: `h${other}`, x: 100, track: { move: shake(40), turn: [[0, -8]] } },
        flash("glow", 40, 2.8, { start: 22 }),
        pop("word", 40, { y: -130, leaves: true }),
      ]);
    }
  return effect.done();
}

function luckyCat(): Rig {
  const pieces = {
    cat: actor(10900),
    wheel: picture("paper-windmill", "rose", 130),
    coin: picture("two-coins", "gold", 60),
    star: starlet("#ffd25a"),
    spark: spark("#ffe9a0"),
    glow: glow("#ffd070"),
  };
  const effect = new Effect("ui_luckycat_magatama", pieces);
  // A full turn ends where it began, and the linear pace keeps the speed even, so the wheel spins
  // on without a visible seam.
  effect.clip(
    "fengche",
    48,
    [
      {
        piece: "wheel",
        x: -120,
        y: 60,
        track: {
          turn: [
            [0, 0],
            [16, 120],
            [32, 240],
            [48, 360],
          ],
        },
      },
    ],
    { loop: true, pace: "linear" },
  );
  // The cat grows a little wider as it grows lower, which reads as breathing, and both tracks
  // return to their first values for the loop.
  effect.clip(
    "catwait",
    48,
    [
      {
        piece: "cat",
        y: 130,
        track: {
          size: [
            [0, 1, 1],
            [24, 1.02, 0.97],
            [48, 1, 1],
          ],
          turn: [
            [0, -1.5],
            [24, 1.5],
            [48, -1.5],
          ],
        },
      },
    ],
    { loop: true },
  );
  // Nine coins stand 52 apart, from -208 to 208, and each starts two frames after its neighbour.
  // Coin i falls from -260 to 130 in 18 frames and bounces back by 20. The last, i = 8, falls from
  // 16 to 34 and ends its bounce at 38, exactly when all begin to fade, so more coins or a longer
  // delay need later fade keys. For the first coin the two opening keys share frame 0 and have
  // equal values.
  const rain: Layer[] = Array.from({ length: 9 }, (_, i) => ({
    piece: "coin",
    x: (i - 4) * 52,
    track: {
      move: [
        [0, 0, -260],
        [i * 2, 0, -260],
        [i * 2 + 18, 0, 130],
        [i * 2 + 22, 0, 110],
      ],
      turn: [
        [0, 0],
        [20, 170],
        [44, 300],
      ],
      alpha: [
        [0, 0],
        [i * 2, 0],
        [i * 2 + 2, 100],
        [38, 100],
        [44, 0],
      ],
    },
  }));
  // The cat crouches, jumps 60 high, lands at 18 and hops once more to 36. It is drawn flatter
  // when crouching and landing and taller in the air.
  effect.clip("catdrop", 44, [
    flash("glow", 40, 4),
    {
      piece: "cat",
      y: 130,
      track: {
        move: [
          [0, 0, 0],
          [6, 0, 6],
          [12, 0, -60],
          [18, 0, 0],
          [24, 0, -36],
          [30, 0, 0],
        ],
        size: [
          [0, 1, 1],
          [6, 1.08, 0.88],
          [12, 0.95, 1.08],
          [18, 1.06, 0.92],
          [30, 1, 1],
        ],
      },
    },
    ...rain,
  ]);
  // The length is given both to the layers and to the clip; in a loop the two should change
  // together.
  effect.clip("star", 60, twinkle("spark", 12, 200, 170, 60, 1.2), { loop: true });
  effect.clip("glow", 40, [steady("glow", 40, 2.6, { breath: 0.2 })], { loop: true });
  effect.clip("end", 24, [flash("glow", 24, 3), ...burst("star", 8, 170, 24, { size: 0.6 })]);
  return effect.done();
}

function games(): Rig[] {
  const fishing = new Effect("ui_master_fishing", {
    rod: picture("fishing-pole", "bronze", 150),
    fish: picture("flatfish", "ember", 90),
    ring: ring("#bfe8ff"),
    drop: spark("#dff4ff"),
  });
  // The rod is swung and comes down at 14, when the first ring spreads on the water; a second
  // follows at 30. The fish waits unseen 40 below that spot, shows from 33 and leaps to (50, -60)
  // at 44 as the rod is pulled up. The drops have their x and y replaced to burst from nearly the
  // same place, so moving the spot means changing the rings, the fish and the drops.
  fishing.clip("normal", 56, [
    {
      piece: "rod",
      x: -70,
      y: -40,
      track: {
        turn: [
          [0, 20],
          [8, -34],
          [14, 26],
          [34, 22],
          [42, -30],
          [56, 0],
        ],
      },
    },
    flash("ring", 30, 1.1, { x: 90, y: 90, start: 14 }),
    flash("ring", 46, 1.4, { x: 90, y: 90, start: 30 }),
    {
      piece: "fish",
      x: 90,
      y: 90,
      track: {
        move: [
          [0, 0, 40],
          [34, 0, 40],
          [44, -40, -150],
          [56, -90, -60],
        ],
        turn: [
          [0, 40],
          [34, 40],
          [56, -60],
        ],
        alpha: [
          [0, 0],
          [33, 0],
          [35, 100],
        ],
      },
    },
    ...burst("drop", 10, 100, 50, { start: 33 }).map((layer) => ({ ...layer, x: 90, y: 80 })),
  ]);
  const town = new Effect("ui_effect_town_blow_explore", {
    smoke: smoke("#f3e6c8"),
    lens: picture("magnifying-glass", "gold", 110),
    spark: spark("#ffe9a0"),
  });
  town.clip("blow", 24, burst("smoke", 9, 110, 24, { size: 1.3 }));
  // The lens grows to full size in 6 frames, sweeps to both sides, and the sparks come at 24, when
  // it reaches its last stop before the middle.
  town.clip("explore", 40, [
    {
      piece: "lens",
      track: {
        move: [
          [0, -40, 10],
          [12, 40, -20],
          [24, -30, -30],
          [40, 0, 0],
        ],
        size: [
          [0, 0.3, 0.3],
          [6, 1, 1],
        ],
        alpha: [
          [0, 0],
          [4, 100],
          [34, 100],
          [40, 0],
        ],
      },
    },
    ...burst("spark", 8, 100, 40, { start: 24, light: true }),
  ]);
  const mice = new Effect("ui_effect_landmice_hammer", {
    hammer: picture("wood-club", "bronze", 120),
    glow: glow("#ffd070"),
    star: starlet("#ffd25a"),
  });
  // The hammer draws back to 60 and strikes through to -40 within three frames. The flash begins
  // at 6, a frame before the lowest point, and the hammer fades as it lifts again.
  mice.clip("chuizi", 12, [
    {
      piece: "hammer",
      x: 40,
      y: -40,
      track: {
        turn: [
          [0, 40],
          [4, 60],
          [7, -40],
          [12, 20],
        ],
        alpha: [
          [0, 100],
          [9, 100],
          [12, 0],
        ],
      },
    },
    flash("glow", 12, 1.4, { start: 6 }),
  ]);
  mice.clip("glow", 24, [steady("glow", 24, 1.6)], { loop: true });
  // Three stars circle on a flat ellipse, 50 wide and 14 high to each side, a third of a turn
  // apart. Nine keys 4.5 frames apart reach frame 36, and the ninth repeats the first position, so
  // the circle closes. For i = 0 and k = 2 the star is at (0, 14) in frame 9.
  mice.clip(
    "xuanyun",
    36,
    Array.from(
      { length: 3 },
      (_, i): Layer => ({
        piece: "star",
        track: {
          size: [[0, 0.35, 0.35]],
          move: Array.from(
            { length: 9 },
            (_, k) =>
              [k * 4.5, Math.cos((k / 8 + i / 3) * Math.PI * 2) * 50, Math.sin((k / 8 + i / 3) * Math.PI * 2) * 14] as [
                number,
                number,
                number,
              ],
          ),
        },
      }),
    ),
    { loop: true, pace: "linear" },
  );
  const meal = new Effect("eatfood", {
    food1: picture("bowl-of-rice", "ember", 150),
    food2: picture("teapot", "jade", 150),
    food3: picture("dumpling", "paper", 150),
    wolf: actor(31000, 0.9),
    steam: smoke("#ffffff"),
    spark: spark("#ffe9a0"),
  });
  // Each name serves as both the clip and the dish in it, so a new dish must also be a piece of
  // the effect. The wolf bends forward at 10, 22 and 34, and the dish shrinks shortly after each,
  // to 0.75, 0.45 and nothing at 40, when the sparks start. The steam keeps its own spread in x,
  // shifted by 80 to stand over the dish.
  for (const name of ["food1", "food2", "food3"])
    meal.clip(name, 54, [
      {
        piece: "wolf",
        x: -90,
        y: 130,
        track: {
          turn: [
            [0, 0],
            [10, 5],
            [16, 0],
            [22, 5],
            [28, 0],
            [34, 5],
            [40, 0],
          ],
          move: [
            [0, -60, 0],
            [8, 0, 0],
            [42, 0, 0],
            [48, 0, -30],
            [54, 0, 0],
          ],
        },
      },
      {
        piece: name,
        x: 80,
        y: 70,
        track: {
          size: [
            [0, 1, 1],
            [14, 1, 1],
            [18, 0.75, 0.75],
            [26, 0.75, 0.75],
            [30, 0.45, 0.45],
            [36, 0.45, 0.45],
            [40, 0, 0],
          ],
        },
      },
      ...rising("steam", 4, 60, 90, 40, 0.35, false).map((layer) => ({ ...layer, x: 80 + (layer.x ?? 0), y: 10 })),
      ...burst("spark", 10, 150, 54, { start: 40, light: true }),
    ]);
  // The first three functions close their effects themselves; the other four are closed here,
  // after their last clip.
  return [dice(), morra(), luckyCat(), fishing.done(), town.done(), mice.done(), meal.done()];
}

/** The two opening scenes fill the screen around (0, 0) and end by themselves. */
function openings(): Rig[] {
  const sky = (top: string, bottom: string): Frame =>
    around(
      760,
      1640,
      `<defs><linearGradient id="sky" x2="0" y2="1"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient></defs><rect x="-380" y="-820" width="760" height="1640" fill="url(#sky)"/>`,
    );
  // The ridge is eleven curves with ends 100 apart, and the seed sets their heights through
  // remainders, so the same seed draws the same hills each time. With seed 3 the curve at i = 1
  // peaks towards -126 and ends at -48. A seed divisible by 5 would make all peaks alike, one
  // divisible by 4 would level the hollows between them.
  const hills = (color: string, seed: number): Frame => {
    let d = "M-500,300L-500,0";
    for (let i = 0; i <= 10; i++)
      d += `Q${-550 + i * 100},${-60 - ((i * seed) % 5) * 22} ${-500 + i * 100},${-((i * seed) % 4) * 16}`;
    return around(1000, 640, `<path d="${d}L500,300Z" fill="${color}"/>`);
  };
  const lamp = sketched(
    110,
    new Sketch(4)
      .fill("M-22,-24Q0,-34 22,-24Q34,4 22,28Q0,36 -22,28Q-34,4 -22,-24Z", "#f2704a")
      .raw(`<path d="${ellipse(0, 3, 17, 21)}" fill="#fff0b0" opacity="0.85"/>`)
      .line("M0,-30L0,-48", INK, 3),
  );
  // Lamps rise through the whole clip. Their places, sizes and drift are worked out from the index
  // and not drawn by chance, so the picture is the same in every build.
  const floating = (count: number, length: number, size: number): Layer[] =>
    Array.from({ length: count }, (_, i) => {
      // Steps of 0.618 of the width, wrapped round, spread any number of lamps without bunching:
      // the first is at -340, the second at about 80.
      const x = ((i * 0.618) % 1) * 680 - 340;
      // One of four sizes in turn, from 0.35 to 0.95 of the given size.
      const own = size * (0.35 + ((i * 5) % 4) * 0.2);
      // Four starting heights keep the lamps from rising in a single row.
      const from = 760 + (i % 4) * 90;
      // The climb ends at -900 or higher, above the sky's upper edge at -820. It takes the whole
      // length, so a shorter clip makes the lamps faster. They drift left, straight or right by
      // turns.
      return {
        piece: "lamp",
        x,
        track: {
          move: [
            [0, 0, from],
            [length, ((i % 3) - 1) * 90, -900 - (i % 5) * 60],
          ],
          size: [[0, own, own]],
          turn: [
            [0, -6],
            [length / 2, 6],
            [length, -6],
          ],
        },
      };
    });
  const first = new Effect(
    "piantou_1",
    {
      sky: sky("#1b1440", "#7a4a8c"),
      far: hills("#3a2a68", 3),
      near: hills("#241a4c", 7),
      moon: glow("#fff0c8"),
      lamp,
      wolf: actor(31000),
      word: word("雪停那夜灯都醒了", 50, "title"),
      spark: spark("#ffe9a0"),
    },
    0.8,
  );
  // The layers are listed from the sky at the back to the wolf in front. The near hills shift by
  // 240 and the far ones by 120, which gives depth. The wolf comes in with three hops up to frame
  // 72, the line of text follows from 84 and is gone at 164, shortly before everything else has
  // faded at 168.
  first.clip("1", 168, [
    {
      piece: "sky",
      track: {
        alpha: [
          [0, 0],
          [14, 100],
          [156, 100],
          [168, 0],
        ],
      },
    },
    {
      piece: "moon",
      x: 180,
      y: -470,
      light: true,
      track: {
        size: [
          [0, 2.6, 2.6],
          [84, 3, 3],
          [168, 2.6, 2.6],
        ],
        alpha: [
          [0, 0],
          [24, 100],
          [150, 100],
          [168, 0],
        ],
      },
    },
    {
      piece: "far",
      y: 420,
      track: {
        move: [
          [0, 60, 60],
          [168, -60, 0],
        ],
        size: [[0, 1.2, 1.4]],
        alpha: [
          [0, 0],
          [14, 100],
          [156, 100],
          [168, 0],
        ],
      },
    },
    ...floating(16, 168, 1),
    {
      piece: "near",
      y: 600,
      track: {
        move: [
          [0, 120, 60],
          [168, -120, 0],
        ],
        size: [[0, 1.3, 1.3]],
        alpha: [
          [0, 0],
          [14, 100],
          [156, 100],
          [168, 0],
        ],
      },
    },
    {
      piece: "wolf",
      y: 560,
      track: {
        move: [
          [0, -520, 0],
          [12, -440, -16],
          [24, -360, 0],
          [36, -270, -16],
          [48, -180, 0],
          [60, -90, -14],
          [72, 0, 0],
        ],
        size: [
          [0, 1.3, 1.3],
          [100, 1.3, 1.3],
          [112, 1.34, 1.26],
          [124, 1.3, 1.3],
        ],
        alpha: [
          [0, 100],
          [156, 100],
          [168, 0],
        ],
      },
    },
    {
      piece: "word",
      y: -150,
      track: {
        move: [
          [0, 0, 30],
          [84, 0, 30],
          [104, 0, 0],
        ],
        alpha: [
          [0, 0],
          [84, 0],
          [104, 100],
          [150, 100],
          [164, 0],
        ],
      },
    },
    ...twinkle("spark", 12, 320, 600, 168, 0.8),
  ]);
  const second = new Effect(
    "piantou_2",
    {
      sky: sky("#35246a", "#f0946a"),
      near: hills("#3a2358", 7),
      glow: glow("#ffd890"),
      lamp,
      petal: petal("#ffb0c4"),
      girl: actor(30200),
      bamboo: actor(31200),
      moon: actor(31300),
      wolf: actor(31000),
      logo: word("灵灯夜话", 130, "logo"),
      word: word("提灯同行", 46, "title"),
    },
    0.8,
  );
  // The sign of x picks the side: a figure at 215 waits 420 further right, leaps in over 20 frames
  // and lands in its place. It is squashed to 1.05 by 0.93 three frames later and is itself again
  // at start + 28. The fade from 178 to 192 is written for the length of the second scene and
  // doesn't follow a change of it.
  const arrives = (piece: string, x: number, y: number, start: number, size: number): Layer => ({
    piece,
    x,
    y,
    track: {
      move: [
        [0, x < 0 ? -420 : 420, 0],
        [start, x < 0 ? -420 : 420, 0],
        [start + 12, x < 0 ? -120 : 120, -40],
        [start + 20, 0, 0],
      ],
      size: [
        [0, size, size],
        [start + 20, size, size],
        [start + 23, size * 1.05, size * 0.93],
        [start + 28, size, size],
      ],
      alpha: [
        [0, 100],
        [178, 100],
        [192, 0],
      ],
    },
  });
  // The wolf arrives first, then the girl, the bamboo and the moon, though they are listed the
  // other way round. The last has settled at 56 + 28 = 84, so the logo and petals at 92 have the
  // stage to themselves. The smaller line comes between 112 and 128 and is gone at 190, two frames
  // before the end.
  second.clip("1", 192, [
    {
      piece: "sky",
      track: {
        alpha: [
          [0, 0],
          [14, 100],
          [178, 100],
          [192, 0],
        ],
      },
    },
    {
      piece: "glow",
      y: 60,
      light: true,
      track: {
        size: [
          [0, 6, 6],
          [192, 9, 9],
        ],
        alpha: [
          [0, 0],
          [20, 90],
          [178, 90],
          [192, 0],
        ],
      },
    },
    ...floating(10, 192, 0.8),
    {
      piece: "near",
      y: 640,
      track: {
        size: [[0, 1.3, 1.5]],
        alpha: [
          [0, 0],
          [14, 100],
          [178, 100],
          [192, 0],
        ],
      },
    },
    arrives("moon", 215, 500, 56, 1.05),
    arrives("bamboo", -215, 500, 36, 1.05),
    arrives("girl", 100, 590, 20, 1.2),
    arrives("wolf", -90, 610, 6, 1.35),
    pop("logo", 192, { y: -330, start: 92, leaves: true }),
    {
      piece: "word",
      y: -210,
      track: {
        alpha: [
          [0, 0],
          [112, 0],
          [128, 100],
          [178, 100],
          [190, 0],
        ],
      },
    },
    ...burst("petal", 16, 520, 180, { start: 92, y: -250, fall: 420, size: 1.5 }),
  ]);
  return [first.done(), second.pages(2).done()];
}

/**
 * Every call draws all of it anew and gives nine rigs, the seven games before the two openings.
 */
export const playEffects = (): Rig[] => [...games(), ...openings()];
