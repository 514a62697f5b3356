/*
 * Builds the rigs for the interface's animated effects, each from a few SVG pieces and named
 * clips. A builder hands Effect a map of pieces, adds clips made of layers and ends with done(),
 * which yields the rig; interfaceEffects collects the results in one list. A layer finds its piece
 * by key, so the map and the layers must agree on names. Hand-written tracks are lists of
 * keyframes whose first number is the frame. A looping clip has to end as it began, or be
 * invisible at the join, or the jump back shows.
 */
import { icon } from "../icons";
import { centred } from "../lettering";
import type { Rig } from "../skeleton";
import { ellipse, INK, Sketch } from "../sketch";
import { burst, Effect, flash, type Layer, pop, rising, steady, twinkle } from "./effect";
import { around, arrow, column, flame, glow, hand, leaf, petal, rays, ring, smoke, spark, starlet } from "./pieces";

const GOLD = "#ffc24a";
const BLUE = "#74c8ff";
const PINK = "#ff8fb4";
const GREEN = "#8ff0a8";
const VIOLET = "#c08cff";

/**
 * The box grows with the number of characters so that the lettering isn't cut off: two characters
 * at size 54 get 2 * 54 * 1.1 + 30 = 148.8 by 81. The 30 is a fixed margin that keeps a single
 * character from being cramped.
 */
const word = (text: string, size: number, style = "gold") =>
  around(text.length * size * 1.1 + 30, size * 1.5, centred(text, size, style));
/**
 * Shifting the icon by half its size puts its middle on the origin, where the drawn pieces have
 * theirs, so it turns and grows about its centre.
 */
const picture = (name: string, palette: string, size: number) =>
  around(size, size, icon(name, palette, size, -size / 2, -size / 2));

/** A light behind or around something that wants to be noticed. */
function gleam(name: string, clips: string[], color: string, size: number): Rig {
  // All scales follow from size, so one number fits the light to its target. For 120 the glow is
  // scaled by 120 / 62, about 1.94, the rays by exactly 1, and the sparks get a spread of 60 by
  // 50.4.
  const effect = new Effect(name, { glow: glow(color), rays: rays(color), spark: spark(color) });
  effect.clip(
    clips[0],
    48,
    [
      steady("glow", 48, size / 62, { breath: 0.14 }),
      steady("rays", 48, size / 120, { spin: 60, alpha: 75 }),
      ...twinkle("spark", 6, size * 0.5, size * 0.42, 48, size / 130),
    ],
    { loop: true, pace: "linear" },
  );
  // The first name owns the clip and the others become aliases of it, so the list must hold at
  // least one name. With a single name slice(1) is empty and no alias is added.
  return effect.alias(clips[0], ...clips.slice(1)).done();
}

/** A burst of light that ends, with or without a word. */
function success(
  name: string,
  clips: string[],
  color: string,
  size: number,
  text = "",
  events?: [number, string][],
): Rig {
  // The word piece exists only for a non-empty text. The pop layer below tests the same text, and
  // the two must stay in step because that layer refers to the piece by name.
  const effect = new Effect(name, {
    glow: glow(color),
    ring: ring(color),
    rays: rays(color),
    spark: spark(color),
    ...(text ? { word: word(text, 54) } : {}),
  });
  // Turns the size into a scale where 100 means 1. A size of 190 gives k = 1.9, so rays and ring
  // reach 2.85, the glow 4.18 and the burst a distance of 209.
  const k = size / 100;
  // Rays and glow begin at once, the sparks at 2, the ring at 3 and the word at 4, so the light is
  // already there when the lettering arrives. The clip doesn't loop; events, when given, are
  // handed on unchanged.
  effect.clip(
    clips[0],
    30,
    [
      flash("rays", 28, k * 1.5, { turn: 40 }),
      flash("glow", 26, k * 2.2),
      flash("ring", 22, k * 1.5, { start: 3 }),
      ...burst("spark", 14, size * 1.1, 28, { size: k * 0.9, start: 2, light: true }),
      ...(text ? [pop("word", 30, { start: 4, leaves: true })] : []),
    ],
    { events },
  );
  return effect.alias(clips[0], ...clips.slice(1)).done();
}

/** The word over a shower of light: first it comes, then it stays. */
function celebration(name: string, texts: Record<string, [string, string]>): Rig {
  const pieces = { glow: glow(GOLD), rays: rays("#ffd98a"), spark: spark(GOLD), petal: petal(PINK), leaf: leaf(GOLD) };
  // Names the words by position, word0, word1 and so on, since the text itself is only the key of
  // the record. The loop below walks the same record in the same order, so index i there meets the
  // word made here.
  const words = Object.fromEntries(Object.entries(texts).map(([text], i) => [`word${i}`, word(text, 72)]));
  const effect = new Effect(name, { ...pieces, ...words });
  // Each text brings two clip names, first the entrance and then the loop. In the congratulations
  // rig the second text gets word1 with clips 03 and 04.
  for (const [i, [start, loop]] of Object.values(texts).entries()) {
    // The word and the petals are timed to the clip's 26 frames, while rays and glow are given 40
    // and 34. Changing the clip length therefore means looking at each layer's own length too.
    effect.clip(start, 26, [
      flash("rays", 40, 4.4, { turn: 20 }),
      flash("glow", 34, 6),
      ...burst("petal", 12, 330, 26, { fall: 60, size: 1.2 }),
      ...burst("leaf", 8, 280, 26, { fall: 80 }),
      pop(`word${i}`, 26, { start: 2 }),
    ]);
    // The word stands at scale 1 with no offset, the same place the entrance gives it, so that
    // switching from the first clip to this one doesn't move it. Its breath is tiny, 0.025, to
    // keep the text readable.
    effect.clip(
      loop,
      60,
      [
        steady("rays", 60, 3.6, { spin: 60, alpha: 70 }),
        steady("glow", 60, 5, { alpha: 60 }),
        ...twinkle("spark", 8, 270, 70, 60, 1.1),
        steady(`word${i}`, 60, 1, { breath: 0.025, alpha: 100, light: false }),
      ],
      { loop: true, pace: "linear" },
    );
  }
  return effect.done();
}

/** Two sparks run along the glowing edge of something; its way ends where it begins. */
function framed(name: string, edge: string, way: [x: number, y: number][]): Rig {
  // The same edge is drawn twice: a wide, faint stroke for the halo and a thin, bright one on top.
  // The edge must bring no stroke or fill of its own, because both come from the surrounding
  // groups.
  const outline = `<g fill="none"><g stroke="${GOLD}" stroke-width="9" opacity="0.35">${edge}</g><g stroke="#ffd76e" stroke-width="4">${edge}</g></g>`;
  // The box of 132 leaves 66 on each side of the middle. The larger edge, a circle of radius 57
  // with half of the 9-wide stroke, reaches 61.5 and so still fits.
  const effect = new Effect(name, { edge: around(132, 132, outline), spark: spark(GOLD) });
  const length = 36;
  // Closing the way with its first point gives one key more than there are points, and the modulo
  // wraps the index back. Four corners give keys at 0, 9, 18, 27 and 36, and with from = 2 the
  // spark starts at the third corner and ends there as well.
  const runner = (from: number): Layer => ({
    piece: "spark",
    light: true,
    track: {
      move: [...way, way[0]].map((_, i) => [(i * length) / way.length, ...way[(i + from) % way.length]]),
      size: [[0, 1.1, 1.1]],
      turn: [
        [0, 0],
        [length, 90],
      ],
    },
  });
  // The second runner starts half a way ahead, so the two sparks stay opposite each other. The
  // number of points must be even: half of an odd number is no valid index, and spreading the
  // missing point would throw.
  return effect
    .clip(
      "normal",
      length,
      [steady("edge", length, 1, { breath: 0.02, alpha: 100, light: false }), runner(0), runner(way.length / 2)],
      { loop: true, pace: "linear" },
    )
    .done();
}

function frameGlows(): Rig[] {
  // Twelve points, 30 degrees apart, lie on the same radius of 57 as the circle drawn below.
  // Straight moves between them cut inside the circle by 57 * (1 - cos 15°), about 2 units, which
  // is little enough to look round.
  const round = Array.from({ length: 12 }, (_, i): [number, number] => {
    const angle = (i * Math.PI) / 6;
    return [Math.cos(angle) * 57, Math.sin(angle) * 57];
  });
  // The four corner points are those of the square itself, while the drawn edge is rounded by 16.
  // At a corner the spark therefore passes about 6.6 units outside the line.
  return [
    framed("ui_effect_itemframe", `<rect x="-49" y="-49" width="98" height="98" rx="16"/>`, [
      [-49, -49],
      [49, -49],
      [49, 49],
      [-49, 49],
    ]),
    framed("ui_effect_headframe", `<circle r="57"/>`, round),
  ];
}

function pointing(name: string): Rig {
  const effect = new Effect(name, { hand: hand(), ring: ring("#fff0b8"), glow: glow(GOLD) });
  // The hand comes in from (16, 20), presses from frame 12 to 15 by tilting and shrinking a
  // little, and goes back. The ring waits for the press: it is invisible until 12 and then
  // spreads. It has faded by 28, so its return from 1.15 to 0.3 at the loop isn't seen.
  effect.clip(
    "loop",
    30,
    [
      {
        piece: "ring",
        light: true,
        track: {
          size: [
            [0, 0.3, 0.3],
            [12, 0.3, 0.3],
            [28, 1.15, 1.15],
            [30, 1.15, 1.15],
          ],
          alpha: [
            [0, 0],
            [12, 0],
            [14, 100],
            [28, 0],
            [30, 0],
          ],
        },
      },
      {
        piece: "hand",
        track: {
          move: [
            [0, 16, 20],
            [12, 0, 0],
            [15, 0, 0],
            [30, 16, 20],
          ],
          turn: [
            [0, 0],
            [12, -5],
            [15, -5],
            [30, 0],
          ],
          size: [
            [0, 1, 1],
            [12, 0.94, 0.94],
            [15, 0.94, 0.94],
            [30, 1, 1],
          ],
        },
      },
    ],
    { loop: true },
  );
  // A single flash without the hand, held apart from the loop as its own short clip.
  effect.clip("normal", 14, [flash("glow", 14, 1.6), flash("ring", 14, 1.3)]);
  return effect.done();
}

function pointer(): Rig {
  const effect = new Effect("ui_effect_moduleguide_point", { hand: hand(), ring: ring("#fff0b8") });
  // The hand presses on frame 12, and only then does the ring light up and spread. The ring is
  // invisible at both ends of the loop, which hides its jump in size, and the hand finishes at
  // (14, 18), where it began.
  return effect
    .clip(
      "normal",
      30,
      [
        {
          piece: "ring",
          light: true,
          track: {
            size: [
              [0, 0.3, 0.3],
              [12, 0.3, 0.3],
              [30, 1, 1],
            ],
            alpha: [
              [0, 0],
              [12, 0],
              [14, 100],
              [30, 0],
            ],
          },
        },
        {
          piece: "hand",
          track: {
            move: [
              [0, 14, 18],
              [12, 0, 0],
              [15, 0, 0],
              [30, 14, 18],
            ],
            turn: [
              [0, 0],
              [12, -5],
              [30, 0],
            ],
          },
        },
      ],
      { loop: true },
    )
    .done();
}

function dragging(): Rig {
  const effect = new Effect("ui_newplayer_drag", { hand: hand(), dot: glow(GOLD) });
  // Adds one looping clip in which the hand drags from the origin to (dx, dy) and leaves a trail
  // of five dots. The dots stand at quarters of the way: for (210, -60) they lie at (0, 0), (52.5,
  // -15), (105, -30), (157.5, -45) and (210, -60). Each lights five frames after the one before,
  // and the last is full at 32, just as the hand arrives. Everything fades out by 48, so the
  // hand's leap back to the start stays hidden.
  const drag = (name: string, dx: number, dy: number) =>
    effect.clip(
      name,
      48,
      [
        ...Array.from({ length: 5 }, (_, i) => ({
          piece: "dot",
          x: (dx * i) / 4,
          y: (dy * i) / 4,
          light: true,
          track: {
            size: [[0, 0.35, 0.35]] as [number, number, number][],
            alpha: [
              [0, 0],
              [8 + i * 5, 0],
              [12 + i * 5, 100],
              [42, 100],
              [48, 0],
            ] as [number, number][],
          },
        })),
        {
          piece: "hand",
          track: {
            move: [
              [0, 10, 12],
              [8, 0, 0],
              [32, dx, dy],
              [40, dx + 10, dy + 12],
              [48, dx + 10, dy + 12],
            ],
            size: [
              [0, 1.05, 1.05],
              [8, 0.92, 0.92],
              [32, 0.92, 0.92],
              [38, 1.05, 1.05],
            ],
            alpha: [
              [0, 0],
              [5, 100],
              [42, 100],
              [48, 0],
            ],
          },
        },
      ],
      { loop: true },
    );
  // Both clips go into the same rig and share its hand and dot; only the direction differs. A
  // further direction needs just a new clip name and its offset.
  drag("01", 0, -260);
  drag("02", 210, -60);
  return effect.done();
}

function loading(): Rig {
  // Drawn about the origin, from -60 at the top of the cord to 62 at the tip of the tassel, so it
  // fits the 140-high box given to it below. Longer cords would need a taller box.
  const lantern = new Sketch()
    .fill("M-26,-28Q0,-40 26,-28Q40,4 26,34Q0,44 -26,34Q-40,4 -26,-28Z", "#ef6a4a")
    .raw(`<path d="${ellipse(0, 4, 21, 26)}" fill="#fff0b0" opacity="0.8"/>`)
    .fill("M-18,-36L18,-36L16,-27L-16,-27Z", "#f0b84a")
    .fill("M-16,33L16,33L14,41L-14,41Z", "#f0b84a")
    .cord("M0,43L0,62", "#f0b84a", 5)
    .line("M0,-38L0,-60", INK, 3);
  const effect = new Effect("loading", {
    lantern: around(100, 140, lantern.svg()),
    glow: glow("#ffb35a"),
    dot: spark(GOLD),
    word: word("灵灯引路", 28, "paper"),
  });
  // The lantern's y of -58 and its move of 58 cancel out at frames 0, 24 and 48; at 12 and 36 the
  // move is 54, which shifts it by 4. It bobs twice for each full swing from -9 to 9 and back.
  // Turn and move end on their first values, so the loop has no seam.
  return effect
    .clip(
      "normal",
      48,
      [
        steady("glow", 48, 2.2, { breath: 0.2 }),
        {
          piece: "lantern",
          y: -58,
          track: {
            turn: [
              [0, -9],
              [24, 9],
              [48, -9],
            ],
            move: [
              [0, 0, 58],
              [12, 0, 54],
              [24, 0, 58],
              [36, 0, 54],
              [48, 0, 58],
            ],
          },
        },
        ...twinkle("dot", 8, 74, 66, 48, 0.9),
        steady("word", 48, 1, { y: 96, light: false, alpha: 100, breath: 0 }),
      ],
      { loop: true },
    )
    .done();
}

function guildSign(): Rig {
  const effect = new Effect("ui_guild_open", { glow: glow(GOLD), arrow: arrow("#f2704a"), ring: ring(GOLD) });
  // The ring grows from 0.6 to 1.3 and is fully faded at 36, so it can start small again
  // unnoticed. The arrow dips by 14 up to frame 12, is back at 24 and then rests until the loop
  // begins anew.
  return effect
    .clip(
      "newAnimation",
      36,
      [
        steady("glow", 36, 1.7, { breath: 0.2 }),
        {
          piece: "ring",
          light: true,
          track: {
            size: [
              [0, 0.6, 0.6],
              [36, 1.3, 1.3],
            ],
            alpha: [
              [0, 100],
              [36, 0],
            ],
          },
        },
        {
          piece: "arrow",
          y: -74,
          track: {
            move: [
              [0, 0, 0],
              [12, 0, 14],
              [24, 0, 0],
              [36, 0, 0],
            ],
            size: [[0, 0.7, 0.7]],
          },
        },
      ],
      { loop: true },
    )
    .done();
}

function reward(): Rig {
  const effect = new Effect("ui_effect_moduleguide", {
    glow: glow(GOLD),
    rays: rays(GOLD),
    gift: picture("present", "ember", 84),
    spark: spark(GOLD),
  });
  // The gift shakes only in the first 18 frames and then holds still until 40, which leaves a
  // pause between shakes. Its turn is 0 and its size 1 at both ends, so the pause runs smoothly
  // into the next shake.
  effect.clip(
    "normal",
    40,
    [
      steady("rays", 40, 1, { spin: 60 }),
      steady("glow", 40, 1.5),
      {
        piece: "gift",
        track: {
          turn: [
            [0, 0],
            [6, -9],
            [10, 9],
            [14, -7],
            [18, 0],
            [40, 0],
          ],
          size: [
            [0, 1, 1],
            [8, 1.08, 1.08],
            [18, 1, 1],
          ],
        },
      },
    ],
    { loop: true },
  );
  // The clip for the moment of taking has light and sparks only; it holds no layer for the gift.
  effect.clip("get", 20, [
    flash("rays", 20, 1.8, { turn: 30 }),
    flash("glow", 18, 2.6),
    ...burst("spark", 12, 110, 20, { light: true }),
  ]);
  return effect.done();
}

function stageArea(): Rig {
  const effect = new Effect("ui_effect_stage_area", {
    ring: ring(GOLD),
    glow: glow(GOLD),
    lock: picture("padlock", "silver", 60),
    spark: spark(GOLD),
    flag: arrow("#f2704a"),
  });
  // The lock rattles until frame 12, then drops by 40 and tilts while it fades from 14 on. Glow
  // and sparks start at 10, shortly before it gives way, so that the light covers the break.
  const unlock = (name: string) =>
    effect.clip(name, 26, [
      {
        piece: "lock",
        track: {
          turn: [
            [0, 0],
            [4, -12],
            [8, 12],
            [12, 0],
            [26, 20],
          ],
          move: [
            [0, 0, 0],
            [12, 0, 0],
            [26, 0, 40],
          ],
          alpha: [
            [0, 100],
            [14, 100],
            [26, 0],
          ],
        },
      },
      flash("glow", 26, 2, { start: 10 }),
      ...burst("spark", 10, 90, 26, { start: 10, light: true }),
    ]);
  // Two clip names share one movement. Building it through the helper keeps them alike; a change
  // to the helper changes both.
  unlock("01");
  unlock("05");
  // The flag's y of -70 and size of 0.7 are repeated in clips 02, 03 and 04. They have to stay
  // equal, or the flag would jump when the clip that brings it in gives way to the waiting loop or
  // the one that removes it.
  effect.clip("02", 16, [flash("ring", 16, 1.5), flash("glow", 16, 1.6), pop("flag", 16, { y: -70, size: 0.7 })]);
  // The flag moves by 12 and is back where it started at 36, so it hovers without a jerk at the
  // loop.
  effect.clip(
    "03",
    36,
    [
      steady("glow", 36, 1.3, { alpha: 60 }),
      steady("ring", 36, 1.05),
      {
        piece: "flag",
        y: -70,
        track: {
          move: [
            [0, 0, 0],
            [18, 0, -12],
            [36, 0, 0],
          ],
          size: [[0, 0.7, 0.7]],
        },
      },
    ],
    { loop: true },
  );
  // The reverse of the arrival: the flag shrinks from its resting 0.7 to 0.1 while it fades. It
  // stops short of 0, but by then it is fully transparent.
  effect.clip("04", 14, [
    flash("ring", 14, 1.4),
    {
      piece: "flag",
      y: -70,
      track: {
        size: [
          [0, 0.7, 0.7],
          [14, 0.1, 0.1],
        ],
        alpha: [
          [0, 100],
          [14, 0],
        ],
      },
    },
  ]);
  return effect.done();
}

function fate(): Rig {
  // The thread is two strokes of the same curve, the pale one 2 units higher as a highlight. It
  // runs from -170 to 170 and so reaches a little beyond the places at -150 and 150 where the two
  // cards come to rest.
  const effect = new Effect("ui_effect_fate_activate", {
    rays: rays(GOLD),
    glow: glow(PINK),
    thread: around(
      360,
      40,
      `<path d="M-170,0Q-90,-26 0,0Q90,26 170,0" fill="none" stroke="#ff5f6c" stroke-width="7" stroke-linecap="round"/><path d="M-170,-2Q-90,-28 0,-2Q90,24 170,-2" fill="none" stroke="#ffd0c0" stroke-width="2"/>`,
    ),
    word: word("羁绊激活", 62),
    petal: petal(PINK),
  });
  effect.clip("bg", 40, [
    flash("rays", 44, 4.4, { turn: 20 }),
    pop("word", 40, { y: -300 }),
    ...burst("petal", 12, 300, 40, { fall: 50, y: -200 }),
  ]);
  // Moves a slot, not a piece: no picture is named for it here. The card slides past its goal and
  // settles back. From -420 towards -150 it reaches -135 on frame 12, which is 15 too far, and
  // stands at -150 on 16. The casts keep the keyframes as tuples, which TypeScript would otherwise
  // widen to number arrays.
  const card = (slot: string, from: number, to: number) => ({
    slot,
    track: {
      move: [
        [0, from, 0],
        [12, to * 0.9, 0],
        [16, to, 0],
      ] as [number, number, number][],
      alpha: [
        [0, 0],
        [5, 100],
      ] as [number, number][],
    },
  });
  // The steps follow one another: the cards land at 16, the thread then opens sideways from the
  // middle until 26, and the wenzi slot becomes visible from 24 to 32. The thread's width stays 0
  // until the cards are in place, so moving their landing means moving its second key as well.
  effect.clip("kapai", 44, [
    {
      piece: "thread",
      track: {
        size: [
          [0, 0, 1],
          [16, 0, 1],
          [26, 1, 1],
        ],
      },
    },
    card("kapai01", -420, -150),
    card("kapai02", 420, 150),
    flash("glow", 40, 4, { start: 18 }),
    {
      slot: "wenzi",
      y: 190,
      track: {
        alpha: [
          [0, 0],
          [24, 0],
          [32, 100],
        ],
        size: [
          [0, 0.6, 0.6],
          [24, 0.6, 0.6],
          [34, 1, 1],
        ],
      },
    },
  ]);
  return effect.done();
}

function resultTitle(): Rig {
  // The first entry of each pair is the stem of the piece and slot names, the second the wording.
  // Two characters are expected, since the win clip below places exactly two letters for each
  // grade.
  const grades: [string, string][] = [
    ["xiansheng", "险胜"],
    ["shengli", "胜利"],
    ["wansheng", "完胜"],
  ];
  // Makes one piece for each character, numbered from 1: the first pair yields xiansheng1 and
  // xiansheng2. Splitting the word this way lets the letters land one after the other. Each gets a
  // box of 173 by 195.
  const pieces = Object.fromEntries(
    grades.flatMap(([name, text]) => [...text].map((char, i) => [`${name}${i + 1}`, word(char, 130)])),
  );
  const effect = new Effect("jiesuanshengli", {
    ...pieces,
    rays: rays(GOLD),
    glow: glow("#ff9a4a"),
    star: starlet(GOLD),
    socket: starlet("#5a5480"),
    petal: petal("#ffcf5a"),
    lose: word("败", 150, "paper"),
    crack: smoke("#8c86b8"),
  });
  // Index 0 stands at -95, left of the middle, and index 1 at 95.
  const title = (i: number) => (i ? 95 : -95);
  // Throws one letter into its place, starting large and further out. The move is an offset from
  // x, so the left letter begins at -95 - 190 = -285 and ends at -95. It lands on frame 8 and the
  // right one on 11; both shrink from 3 to 0.9 and settle at 1 four frames after landing. Without
  // a piece the layer only moves the slot.
  const letter = (slot: string, i: number, piece?: string) => ({
    slot,
    piece,
    x: title(i),
    track: {
      move: [
        [0, title(i) * 2, -60],
        [8 + i * 3, 0, 0],
      ] as [number, number, number][],
      size: [
        [0, 3, 3],
        [8 + i * 3, 0.9, 0.9],
        [12 + i * 3, 1, 1],
      ] as [number, number, number][],
      alpha: [
        [0, 0],
        [4 + i * 3, 100],
      ] as [number, number][],
    },
  });
  // The letters of all three grades are animated at the same two places, so the clip itself
  // doesn't choose between them. The zhanwei slots get the same motion without a picture. The
  // event sits on 71, the last frame before the end. The letters are at rest from frame 15 and the
  // rays hold turn 0 until 24, so a return to 24 would show no second landing.
  effect.clip(
    "win",
    72,
    [
      {
        piece: "rays",
        light: true,
        track: {
          size: [
            [0, 0, 0],
            [10, 3.4, 3.4],
            [72, 3.6, 3.6],
          ],
          turn: [
            [0, 0],
            [24, 0],
            [72, 60],
          ],
        },
      },
      {
        piece: "glow",
        light: true,
        track: {
          size: [
            [0, 0, 0],
            [10, 5, 4],
            [48, 5.4, 4.2],
            [72, 5, 4],
          ],
          alpha: [[0, 80]],
        },
      },
      ...burst("petal", 12, 340, 24, { start: 8, fall: 90, size: 1.3 }),
      ...grades.flatMap(([name]) => [0, 1].map((i) => letter(`${name}${i + 1}`, i, `${name}${i + 1}`))),
      letter("zhanwei_wenzi1", 0),
      letter("zhanwei_wenzi2", 1),
    ],
    { events: [[71, "gotoandplay_24"]] },
  );
  // The word drops from -160, overshoots by 6 on frame 10 and rests at 14. Only after the impact
  // does it tilt, to -9 and back to -6, where it stays hanging. Meanwhile the smoke spreads wider
  // than it is high and thins from 60 to 25.
  effect.clip("fail", 34, [
    {
      piece: "crack",
      track: {
        size: [
          [0, 1, 1],
          [34, 4.6, 2.6],
        ],
        alpha: [
          [0, 60],
          [34, 25],
        ],
      },
    },
    {
      piece: "lose",
      track: {
        move: [
          [0, 0, -160],
          [10, 0, 6],
          [14, 0, 0],
        ],
        turn: [
          [0, 0],
          [10, 0],
          [18, -9],
          [24, -6],
        ],
        alpha: [
          [0, 0],
          [5, 100],
        ],
      },
    },
  ]);
  // Makes four clips, star_00 to star_03, one for each number of stars from none to three. The
  // single-digit count is what lets the fixed 0 in the name work.
  for (let lit = 0; lit <= 3; lit++) {
    const places = [-120, 0, 120];
    // All three sockets are always set, and the first lit places get a star on top of that; with
    // lit = 0 the slice is empty and only sockets remain. Stars start at 5, 11 and 17, each with
    // its glow one frame later. The middle one is 20 higher and larger, and star and socket must
    // use the same offset and size to cover each other.
    effect.clip(`star_0${lit}`, 34, [
      ...places.map((x, i) => pop("socket", 34, { x, y: i === 1 ? -20 : 0, start: 0, size: i === 1 ? 1.15 : 0.95 })),
      ...places
        .slice(0, lit)
        .flatMap((x, i) => [
          pop("star", 34, { x, y: i === 1 ? -20 : 0, start: 5 + i * 6, size: i === 1 ? 1.15 : 0.95 }),
          flash("glow", 20 + i * 6, 1.5, { x, start: 6 + i * 6 }),
        ]),
    ]);
  }
  return effect.done();
}

function summoning(): Rig[] {
  // Two triangles form a six-pointed star, with twelve dots at radius 131, halfway between the
  // rings of 122 and 140. The figure looks the same after every 60 degrees, so a turn of 60 can
  // start over without a visible jump. The outer ring reaches 143 and stays inside the half box of
  // 150.
  const circle = around(
    300,
    300,
    `<g fill="none" stroke="${VIOLET}" stroke-width="3"><circle r="140" stroke-width="6"/><circle r="122"/><circle r="64"/><path d="M0,-122L106,61L-106,61ZM0,122L-106,-61L106,-61Z"/></g><g fill="#fff">${Array.from({ length: 12 }, (_, i) => `<circle cx="${131 * Math.cos((i * Math.PI) / 6)}" cy="${131 * Math.sin((i * Math.PI) / 6)}" r="5"/>`).join("")}</g>`,
  );
  const pieces = {
    circle,
    glow: glow(VIOLET),
    column: column(VIOLET),
    spark: spark("#ffe9a0"),
    petal: petal(PINK),
    rays: rays("#ffe1a0"),
  };
  // These layer objects are shared by ten_01 and one_01, so the two waiting clips look alike.
  // Changing a layer in place for one rig would change it for the other.
  const idle = [
    steady("glow", 60, 5, { alpha: 60 }),
    steady("circle", 60, 1.2, { spin: 60 }),
    ...rising("spark", 10, 300, 260, 60),
  ];
  const ten = new Effect("ui_effect_summon_01", pieces);
  ten.clip("ten_01", 60, idle, { loop: true, pace: "linear" });
  // The circle goes first, the column follows at 10, the petals at 14 and the large glow at 16, so
  // the brightest light comes last.
  ten.clip("ten_02", 44, [
    flash("circle", 44, 2.2, { turn: 60 }),
    flash("column", 44, 2.4, { start: 10, y: -160 }),
    flash("glow", 40, 9, { start: 16 }),
    ...burst("petal", 16, 420, 44, { start: 14, size: 1.4 }),
  ]);
  const one = new Effect("ui_effect_summon_02", pieces);
  one.clip("one_01", 60, idle, { loop: true, pace: "linear" });
  // Animates the slotImg slot, to which no picture is given here. It swells to 1.15 by frame 10,
  // then spins on to 240 degrees while shrinking to 0.05. It stays opaque until 34, so the
  // shrinking is seen, and the fade only removes the last speck. The glow starts at 18 and covers
  // that moment.
  one.clip("one_02", 40, [
    steady("circle", 40, 1.25),
    {
      slot: "slotImg",
      track: {
        turn: [
          [0, 0],
          [20, 120],
          [40, 240],
        ],
        size: [
          [0, 1, 1],
          [10, 1.15, 1.15],
          [40, 0.05, 0.05],
        ],
        alpha: [
          [0, 100],
          [34, 100],
          [40, 0],
        ],
      },
    },
    flash("glow", 40, 7, { start: 18 }),
  ]);
  // Column, rays, petals and glow start at 0, 6, 8 and 12, building up to the widest glow of this
  // rig, at scale 10.
  one.clip("one_03", 40, [
    flash("column", 40, 2.4, { y: -160 }),
    flash("rays", 40, 6, { start: 6, turn: 30 }),
    flash("glow", 36, 10, { start: 12 }),
    ...burst("petal", 16, 420, 40, { start: 8, size: 1.4 }),
  ]);
  one.clip("one_04", 26, [
    flash("rays", 40, 5, { turn: 20 }),
    flash("glow", 30, 8),
    ...burst("spark", 14, 330, 26, { size: 1.5, light: true }),
  ]);
  // Of the five clips in this rig only this one and one_01 loop. The circle is shifted to y = 150
  // here, whereas in the waiting clip it has no offset.
  one.clip(
    "one_05",
    72,
    [
      steady("rays", 72, 4, { spin: 60, alpha: 60 }),
      steady("glow", 72, 6, { alpha: 50 }),
      steady("circle", 72, 1.5, { spin: 60, y: 150, alpha: 50 }),
      ...rising("spark", 12, 460, 420, 72),
    ],
    { loop: true, pace: "linear" },
  );
  const card = new Effect("ui_effect_summon_touxiang", {
    glow: glow("#ffe9a0"),
    ring: ring(GOLD),
    spark: spark(GOLD),
    trail: around(60, 260, `<path d="M0,-120Q22,60 0,120Q-22,60 0,-120Z" fill="#ffe9b0" opacity="0.8"/>`),
  });
  // The trail stretches from a fifth of its length to full by frame 6 and then shrinks as it
  // fades, which reads as something rushing past. It is only the streak: the clip doesn't move it
  // along any path.
  card.clip("path", 14, [
    {
      piece: "trail",
      light: true,
      track: {
        size: [
          [0, 1, 0.2],
          [6, 1, 1],
          [14, 0.3, 0.4],
        ],
        alpha: [
          [0, 100],
          [14, 0],
        ],
      },
    },
    flash("glow", 14, 1.4, { start: 5 }),
  ]);
  card.clip("glow", 24, [flash("ring", 24, 1.5), flash("glow", 24, 2.4)]);
  card.clip("star", 28, [...burst("spark", 12, 120, 28, { light: true, size: 1.2 })]);
  return [ten.done(), one.done(), card.done()];
}

function incanters(): Rig[] {
  // Builds the disc from outside to inside: the coloured body, a dark middle at 78 percent of the
  // radius and a thin line at 90 percent, which falls on the coloured rim. For size 56 these lie
  // at about 43.7 and 50.4.
  const disc = (color: string, size: number) =>
    new Sketch()
      .fill(ellipse(0, 0, size), color)
      .inside(ellipse(0, 0, size * 0.78), "#3a2f6e")
      .line(ellipse(0, 0, size * 0.9), "#ffe9b0", 2);
  // The constant tuples keep name, color and size as separate types; as plain arrays each would be
  // a string or a number, and the arithmetic on size below wouldn't compile.
  return [
    ["ui_effect_explore_incanter_outside", "#8a6ad8", 56] as const,
    ["ui_effect_explore_incanter_inside", "#e8a04a", 76] as const,
  ].map(([name, color, size]) => {
    // The box is the disc's diameter plus 12, so 124 for a size of 56. That leaves 6 units around
    // the edge.
    const effect = new Effect(name, {
      disc: around(size * 2 + 12, size * 2 + 12, disc(color, size).svg()),
      glow: glow(color),
      ring: ring("#fff0c0"),
      spark: spark(GOLD),
    });
    // A single key holds the disc at full size, so this clip shows it at rest without any light.
    effect.clip("close", 12, [{ piece: "disc", track: { size: [[0, 1, 1]] } }]);
    effect.clip("open", 24, [
      flash("glow", 30, size / 22),
      pop("disc", 24, {}),
      flash("ring", 20, size / 40, { start: 4 }),
      ...burst("spark", 8, size * 1.6, 24, { light: true }),
    ]);
    // The disc has the same fixed size as in the closed state, and only the light around it tells
    // the two apart. The ring's scale is size / 56, which is exactly 1 for the smaller disc.
    effect.clip(
      "end",
      24,
      [
        { piece: "disc", track: { size: [[0, 1, 1]] } },
        steady("ring", 24, size / 56),
        steady("glow", 24, size / 34, { alpha: 60 }),
      ],
      { loop: true },
    );
    const rig = effect.done();
    // Adds an empty slot to the finished rig, with a bone of its own at the centre. The slot
    // refers to the bone by name, so both pushes belong together. No clip here moves it and no
    // picture fills it.
    rig.bones.push({ name: "title", parent: "root", x: 0, y: 0 });
    rig.slots.push({ name: "title", bone: "title" });
    return rig;
  });
}

function promotion(): Rig {
  const effect = new Effect("ui_championships_helicopter", {
    rays: rays(GOLD),
    glow: glow(GOLD),
    word: word("晋升", 90),
    petal: petal(PINK),
    spark: spark(GOLD),
  });
  // The word takes its place at y = -180, and the loop below uses the same value; if one changes,
  // the other must follow or the word jumps between the clips.
  effect.clip("start", 28, [
    flash("rays", 44, 5, { turn: 20 }),
    flash("glow", 40, 7),
    pop("word", 28, { y: -180, start: 3 }),
    ...burst("petal", 12, 330, 28, { fall: 60 }),
  ]);
  effect.clip(
    "loop",
    60,
    [
      steady("rays", 60, 4, { spin: 60, alpha: 65 }),
      steady("word", 60, 1, { y: -180, light: false, alpha: 100, breath: 0.03 }),
      ...twinkle("spark", 8, 260, 200, 60),
    ],
    { loop: true, pace: "linear" },
  );
  return effect.done();
}

function duel(): Rig {
  const effect = new Effect("ui_champtionships_duel", {
    left: around(
      380,
      200,
      `<path d="M-190,-90L190,-90L150,90L-190,90Z" fill="#3f63b5"/><path d="M-190,-90L190,-90L186,-74L-190,-74Z" fill="#f0b84a"/>`,
    ),
    right: around(
      380,
      200,
      `<path d="M-150,-90L190,-90L190,90L-190,90Z" fill="#c2473f"/><path d="M-186,74L190,74L190,90L-190,90Z" fill="#f0b84a"/>`,
    ),
    word: word("对决", 96),
    glow: glow("#ffe0a0"),
    bolt: spark("#ffe0a0"),
  });
  // Gives the movement of one side: in by frame 9, slightly too far, at rest from 12 to 50 and out
  // again by 60. From -460 the overshoot is 9.2 to the other side. The values are offsets, so 0
  // means the layer's own place.
  const side = (from: number): [number, number, number][] => [
    [0, from, 0],
    [9, -from * 0.02, 0],
    [12, 0, 0],
    [50, 0, 0],
    [60, from, 0],
  ];
  // One track serves a band and the slots that ride on it. Since they share every key they move as
  // one; giving a slot its own timing would let it slide off its band.
  const own = side(-460);
  const other = side(460);
  // Placed at the panel's corner: the middle of the screen is (360, 640).
  const at = (slot: string, x: number, y: number, move: [number, number, number][]) => ({
    slot,
    x,
    y,
    track: { move },
  });
  // The bands rest at heights 760 and 520, left and right of the middle. Names sit 25 above and
  // powers 15 below the middle of their band. Glow and word start at 10 and 12, when the bands
  // have met. The burst is given only a y, so the final map sets x to 360 on each of its layers.
  return effect
    .clip("normal", 60, [
      { piece: "left", x: 180, y: 760, track: { move: own } },
      { piece: "right", x: 540, y: 520, track: { move: other } },
      at("WoHeader", 90, 760, own),
      at("touhuanjifang", 90, 760, own),
      at("WoName", 170, 735, own),
      at("WoPower", 170, 775, own),
      at("DiHeader", 630, 520, other),
      at("touhuanjifang2", 630, 520, other),
      at("DiName", 430, 495, other),
      at("DiPower", 430, 535, other),
      flash("glow", 40, 7, { x: 360, y: 640, start: 10 }),
      pop("word", 60, { x: 360, y: 640, start: 12, leaves: true }),
      ...burst("bolt", 12, 300, 36, { start: 12, light: true, y: 640 }).map((layer) => ({ ...layer, x: 360 })),
    ])
    .done();
}

function study(): Rig {
  // The trunk is drawn first and the crown after it, so the crown covers the upper ends of the
  // branches. The trunk's foot lies at y = 120, the value used again for the layer below.
  const tree = new Sketch()
    .cord("M0,120L0,10M0,50L-38,14M0,40L40,0", "#8a5a34", 16)
    .fill(
      "M-90,10Q-110,-50 -60,-70Q-50,-120 6,-112Q60,-124 72,-70Q118,-50 92,8Q60,34 30,16Q0,34 -30,18Q-66,34 -90,10Z",
      "#6cbf6a",
    );
  const effect = new Effect("ui_effect_study_tree", {
    tree: around(240, 270, tree.svg()),
    spark: spark("#d8ffb0"),
    glow: glow(GREEN),
  });
  // The layer's y of 120 and its move of -120 cancel, so both have to change together. The tree
  // sways by only 1.6 degrees to either side and is back at -1.6 on frame 60, where the loop
  // starts.
  return effect
    .clip(
      "normal",
      60,
      [
        steady("glow", 60, 3, { alpha: 45 }),
        {
          piece: "tree",
          y: 120,
          track: {
            turn: [
              [0, -1.6],
              [30, 1.6],
              [60, -1.6],
            ],
            move: [[0, 0, -120]],
          },
        },
        ...rising("spark", 9, 180, 170, 60),
      ],
      { loop: true },
    )
    .done();
}

const levelNumber = () => {
  const effect = new Effect("ui_viplevelup_move", {
    rays: rays(GOLD),
    glow: glow(GOLD),
    word: word("升级", 60),
    spark: spark(GOLD),
  });
  // Plays once, and the word is marked to leave, so nothing in this clip is meant to stay on the
  // screen as a lasting title.
  return effect
    .clip("normal", 26, [
      flash("rays", 26, 2.6, { turn: 30 }),
      flash("glow", 24, 3),
      pop("word", 26, { leaves: true }),
      ...burst("spark", 10, 150, 26, { light: true }),
    ])
    .done();
};

function breakthrough(): Rig {
  const effect = new Effect("ui_effect_spirits_starsuccess", {
    rays: rays(GOLD),
    glow: glow(GOLD),
    star: word("升星成功", 66),
    rise: word("进阶成功", 66),
    petal: petal(PINK),
    spark: spark(GOLD),
  });
  // Each prefix is tied to the piece with its wording, and each pair yields a start and a loop
  // clip: sheng_start and sheng_loop show star, the jin clips show rise.
  for (const [prefix, piece] of [
    ["sheng", "star"],
    ["jin", "rise"],
  ] as const) {
    effect.clip(`${prefix}_start`, 26, [
      flash("rays", 40, 4.4, { turn: 20 }),
      flash("glow", 36, 6),
      pop(piece, 26, { start: 2, y: -20 }),
      ...burst("petal", 10, 320, 26, { fall: 60 }),
    ]);
    // Keeps the word at y = -20, where the start clip puts it, so the change from one clip to the
    // other isn't noticed.
    effect.clip(
      `${prefix}_loop`,
      60,
      [
        steady("rays", 60, 3.6, { spin: 60, alpha: 65 }),
        steady(piece, 60, 1, { y: -20, light: false, alpha: 100, breath: 0.025 }),
        ...twinkle("spark", 8, 260, 90, 60),
      ],
      { loop: true, pace: "linear" },
    );
  }
  return effect.done();
}

function pages(): Rig {
  // A sheet with slightly curved sides and an inner border. It reaches 340 to either side and 440
  // up and down, which leaves a margin of 10 in its box of 700 by 900.
  const leafOf = (color: string) =>
    around(
      700,
      900,
      `<path d="M-340,-440L340,-440Q320,0 340,440L-340,440Z" fill="${color}"/><path d="M-300,-400L300,-400L300,400L-300,400Z" fill="none" stroke="#d9b37a" stroke-width="6"/>`,
    );
  const effect = new Effect("ui_effect_illustrated", { page: leafOf("#f7ecd6") }, 0.5);
  // Turns a page by squeezing its width. Clip 01 goes from -1, a mirrored sheet, to 0.04 on frame
  // 7 and on to 0.2; clip 02 runs from 1 through 0.04 to -0.2. The height swells to 1.04 halfway,
  // as if the sheet came nearer. It fades from 11 on, so it never opens fully on the far side.
  // Clips 03 and 04 repeat 01 and 02.
  for (const [name, from, to] of [
    ["01", -1, 1],
    ["02", 1, -1],
    ["03", -1, 1],
    ["04", 1, -1],
  ] as const)
    effect.clip(name, 14, [
      {
        piece: "page",
        x: -360,
        track: {
          size: [
            [0, from, 1],
            [7, 0.04, 1.04],
            [14, to * 0.2, 1],
          ],
          alpha: [
            [0, 0],
            [2, 100],
            [11, 100],
            [14, 0],
          ],
        },
      },
    ]);
  return effect.done();
}

export function interfaceEffects(): Rig[] {
  // Builds everything anew on each call. The first argument is the rig's name and the list gives
  // its clip names; both are plain strings, so a misspelling isn't caught by the compiler. An
  // empty text is passed where events are needed without a word, because events come after it.
  return [
    gleam("ui_zhujianmian_ty_glow", ["normal"], GOLD, 120),
    gleam("ui_shishen_lingqu", ["normal"], GOLD, 130),
    gleam("ui_effect_foodlight", ["normal"], GOLD, 200),
    gleam("ui_effect_task_box", ["normal"], GOLD, 110),
    gleam("ui_effect_pinecone_look", ["normal"], GREEN, 120),
    gleam("ui_effect_spiritsfall_box", ["normal"], VIOLET, 130),
    gleam("ui_effect_spiritsfall", ["01", "normal"], PINK, 240),
    gleam("ui_effect_monthsign", ["01", "normal"], GOLD, 110),
    gleam("ui_spirit_contract", ["normal"], VIOLET, 200),
    gleam("ui_demon_disrupt_buff", ["normal"], VIOLET, 160),
    gleam("ui_effect_stage_fight", ["normal"], "#ff8a4a", 170),
    gleam("ui_effect_stage_explore", ["normal"], BLUE, 260),
    gleam("ui_effect_gogokpic_shine", ["normal"], GOLD, 180),
    gleam("ui_welfare_card", ["normal"], GOLD, 260),
    gleam("ui_everyday_gift", ["normal"], GOLD, 120),
    gleam("ui_activity_entry", ["small", "big", "normal"], GOLD, 160),
    gleam("ui_effect_challenge_entrance", ["normal"], "#ff8a4a", 220),
    gleam("ui_effect_taigu", ["taigu", "normal"], VIOLET, 300),
    gleam("ui_champtionships_halo", ["mormal"], GOLD, 190),
    gleam("ui_effect_book", ["get", "normal"], GOLD, 120),
    gleam("ui_effect_town_nerv", ["normal"], BLUE, 110),
    success("ui_luck_double_fb", ["normal"], GOLD, 200),
    success("ui_effect_spiritslevelup", ["newAnimation", "normal"], GOLD, 190, "升级"),
    success("ui_effect_spirit_star", ["normal"], GOLD, 170),
    success("ui_fuyin_levelup", ["sucess"], BLUE, 120),
    success("ui_lianhua_fuyin", ["normal"], "#ff8a4a", 150),
    success("ui_effect_guardian_addstar", ["strat"], GOLD, 120),
    success("ui_effect_spiritsresolve", ["normal"], VIOLET, 200),
    success("ui_effect_spiritslight", ["normal"], BLUE, 190, "", [[16, "completeEvent"]]),
    success("ui_equip_strengthening", ["sucess", "sucess_two", "sucess_three", "sucess_four", "five"], GOLD, 90),
    success("ui_guild_gift_baodian", ["normal"], GOLD, 90),
    success("ui_guild_gift_open", ["normal"], GOLD, 150),
    success("ui_effect_stage_choose", ["normal"], BLUE, 180),
    celebration("ui_effect_congratulations", {
      恭喜获得: ["01", "02"],
      升级: ["03", "04"],
      灵怪现身: ["05", "06"],
      礼物开启: ["07", "08"],
      特权提升: ["09", "10"],
    }),
    celebration("ui_effect_guardian_get", { 守护降临: ["01", "02"] }),
    refining(),
    ...frameGlows(),
    pointing("ui_effect_newguide_strongtips"),
    pointer(),
    dragging(),
    loading(),
    guildSign(),
    reward(),
    stageArea(),
    fate(),
    resultTitle(),
    ...summoning(),
    ...incanters(),
    promotion(),
    duel(),
    study(),
    levelNumber(),
    breakthrough(),
    pages(),
  ];
}

function refining(): Rig {
  const effect = new Effect("ui_equip_refining", {
    glow: glow(GOLD),
    ring: ring(GOLD),
    spark: spark(GOLD),
    flame: flame("#ff8a3a"),
    smoke: smoke("#8c86b8"),
  });
  // The flames come first, and glow, ring and sparks all wait until frame 8, so the success breaks
  // out of the fire.
  effect.clip("successful", 28, [
    ...rising("flame", 5, 90, 70, 24, 0.8),
    flash("glow", 28, 2.4, { start: 8 }),
    flash("ring", 26, 1.5, { start: 8 }),
    ...burst("spark", 12, 120, 28, { start: 8, light: true }),
  ]);
  // Failure shows smoke alone, without flame or light, which sets it clearly apart from the other
  // clip.
  effect.clip("fail", 26, [...burst("smoke", 6, 70, 26, { size: 1 })]);
  return effect.done();
}
