/*
 * Composes the cartoons of fury skills from elements, which know how to draw one blow, and lists
 * of blows, which say when, where and how large. For each blow, cartoon adds a seal on the ground,
 * the element's own layers and a glow; the last blow also scatters chips. An element's timing is
 * written relative to the frame of the hit, so the same element serves a single target and a whole
 * row. All rigs share one length and the same two events. The elements are drawn once, as the
 * module loads, but the wolf anew for each of its rigs.
 */
import { whiteWolf } from "../cast";
import { beastHead } from "../figure/beast";
import type { Frame } from "../raster";
import type { Pair, Rig } from "../skeleton";
import { dice, ellipse, polygon, Sketch } from "../sketch";
import { burst, Effect, flash, held, type Layer } from "./effect";
import { around, column, glow, leaf, ring, smoke, spark } from "./pieces";

/** Frames at which a fury skill's damage shows; the table of cartoons repeats them. */
const HIT_FRAMES = [14, 21, 28];
/**
 * Has to outlast the longest tail after the last hit at 28: earth's spikes need 14 more frames,
 * until 42, and the last falling leaf of the healing lands exactly on 44.
 */
const LENGTH = 44;

/**
 * One strike within a cartoon. Positions are measured from the rig's origin, with y growing
 * downwards.
 */
interface Blow {
  /**
   * The frame at which it lands. Layers begin up to 10 frames earlier without a check for negative
   * frames, so the first hit shouldn't come before 10.
   */
  hit: number;
  x: number;
  /** Where the feet of those who are struck stand. */
  ground: number;
  /**
   * Scales the drawings and also how far they travel, so a larger blow keeps its proportions.
   */
  size: number;
}

/** Three blows on one target, or one on each of a row that the camera shows from afar. */
const ON_ONE: Blow[] = [
  { hit: HIT_FRAMES[0], x: -38, ground: 62, size: 0.75 },
  { hit: HIT_FRAMES[1], x: 42, ground: 66, size: 0.85 },
  { hit: HIT_FRAMES[2], x: 0, ground: 74, size: 1.2 },
];
/**
 * Closes in from the outside: the pair at 236 is struck at frame 14, the pair at 120 at 21 and the
 * middle at 28. The final blow has to stay last in both lists, because the chips take their place,
 * time and reach from it.
 */
const ON_ALL: Blow[] = [
  { hit: HIT_FRAMES[0], x: -236, ground: 6, size: 1 },
  { hit: HIT_FRAMES[0], x: 236, ground: 6, size: 1 },
  { hit: HIT_FRAMES[1], x: -120, ground: 12, size: 1.1 },
  { hit: HIT_FRAMES[1], x: 120, ground: 12, size: 1.1 },
  { hit: HIT_FRAMES[2], x: 0, ground: 24, size: 1.5 },
];

/** Drawn upwards from the ground at (0, 0). */
const upright = (width: number, height: number, svg: string): Frame => ({
  x: -width / 2,
  y: 20 - height,
  width,
  height,
  svg,
});

/**
 * A gradient from top to bottom; each stop is its offset, colour and opacity. The id is what the
 * drawing's fill refers to, so the two must match.
 */
const shades = (id: string, stops: [number, string, number][]) =>
  `<defs><linearGradient id="${id}" x2="0" y2="1">${stops.map(([at, color, alpha]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${alpha}"/>`).join("")}</linearGradient></defs>`;

/**
 * Three tongues lie inside each other, the hottest last and on top, with tips at 372, 300 and 196
 * above the ground. Only the outer one thins out, to an opacity of 0.2 at its tip.
 */
const firePillar = () =>
  upright(
    190,
    400,
    `${shades("f", [
      [0, "#ff5a2a", 0.2],
      [0.3, "#ff5a2a", 0.95],
      [1, "#c8261c", 1],
    ])}<path d="M0,12Q-74,10 -64,-54Q-88,-96 -54,-148Q-80,-196 -42,-246Q-52,-300 -12,-372Q-12,-322 12,-306Q2,-336 20,-362Q52,-296 42,-240Q78,-190 52,-140Q86,-92 64,-46Q70,10 0,12Z" fill="url(#f)"/>` +
      `<path d="M0,10Q-50,8 -42,-46Q-60,-88 -34,-134Q-48,-178 -20,-222Q-26,-258 0,-300Q26,-256 20,-214Q50,-172 32,-126Q58,-84 42,-38Q48,8 0,10Z" fill="#ffa234"/>` +
      `<path d="M0,8Q-28,6 -24,-34Q-36,-76 -14,-112Q-24,-146 0,-196Q24,-142 14,-106Q34,-70 24,-30Q28,6 0,8Z" fill="#fff3b0"/>`,
  );

/** A breaker that curls to the right. */
const breaker = () =>
  upright(
    330,
    250,
    new Sketch(5)
      .fill(
        "M-150,8Q-118,-20 -96,-84Q-62,-196 50,-206Q128,-206 146,-138Q150,-112 132,-96Q128,-128 100,-136Q52,-142 46,-92Q46,-28 118,8Z",
        "#3f8fdc",
      )
      .inside("M-118,6Q-84,-34 -66,-88Q-34,-170 44,-178Q10,-138 14,-84Q20,-22 70,6Z", "#7fd0ff", 0.5)
      .line("M-78,0Q-48,-48 -36,-94Q-18,-146 22,-164M-34,2Q-16,-40 -10,-84Q-6,-112 4,-132", "#e6f8ff", 6)
      .fill(
        `${ellipse(140, -100, 15)}${ellipse(118, -130, 15)}${ellipse(92, -146, 14)}${ellipse(148, -134, 17)}${ellipse(128, -170, 20)}${ellipse(94, -194, 19)}${ellipse(54, -206, 17)}${ellipse(14, -198, 13)}${ellipse(66, -140, 11)}`,
        "#f4fbff",
        0.4,
      )
      .fill(
        `${ellipse(-140, 2, 18, 12)}${ellipse(-104, 6, 20, 12)}${ellipse(104, 4, 24, 13)}${ellipse(66, 8, 20, 11)}`,
        "#f4fbff",
        0.4,
      )
      .svg(),
  );

/** Lightning that splits on its way down. */
function branchingBolt(): Frame {
  // Trunk and twigs draw from the same dice in turn, so an added roll or another order changes the
  // shape of what follows.
  const roll = dice(11);
  const limb = (x: number, y: number, endX: number, endY: number, steps: number): [number, number][] =>
    Array.from({ length: steps + 1 }, (_, i) => {
      const t = i / steps;
      // Only points in between stray, by up to 27 to either side. The ends stay exact, so that the
      // trunk meets the ground at (0, 0) and each twig starts on the trunk.
      const stray = i === 0 || i === steps ? 0 : (roll() - 0.5) * 54;
      return [x + (endX - x) * t + stray, y + (endY - y) * t];
    });
  const trunk = limb(10, -520, 0, 0, 8);
  // Twigs leave the trunk at four of its inner points, to the left and to the right by turns. Each
  // reaches 70 to 104 sideways and 120 to 170 down.
  const twigs = [2, 3, 5, 6].map((i, k) => {
    const [x, y] = trunk[i];
    return limb(x, y, x + (k % 2 ? 1 : -1) * (70 + roll() * 34), y + 120 + roll() * 50, 4);
  });
  const d = (points: [number, number][]) => `M${points.map((at) => at.map((v) => v.toFixed(1)).join(",")).join("L")}`;
  // All twigs go into one path, as each begins with its own M. They are thinner than the trunk in
  // each coat.
  const draw = (color: string, wide: number, thin: number) =>
    `<path d="${d(trunk)}" stroke="${color}" stroke-width="${wide}"/><path d="${twigs.map(d).join("")}" stroke="${color}" stroke-width="${thin}"/>`;
  // The coats go from wide to narrow, so the pale core ends up on top. The outermost has its
  // opacity on the group, not on the strokes, so it doesn't get denser where twigs cross the
  // trunk.
  return upright(
    280,
    560,
    `<g fill="none" stroke-linejoin="round" stroke-linecap="round"><g opacity="0.35">${draw("#ffb52a", 34, 20)}</g>${draw("#ffd23a", 19, 11)}${draw("#fffdf0", 9, 4.5)}</g>`,
  );
}

const spikes = () =>
  upright(
    250,
    270,
    new Sketch(6)
      .fill("M-104,8L-116,-84L-86,-132L-44,-70L-30,8Z", "#8a6448")
      .fill("M104,8L118,-100L84,-148L44,-76L34,8Z", "#8a6448")
      .fill("M-52,8L-62,-150L-14,-236L34,-168L58,8Z", "#b98a5c")
      .inside("M-14,-236L34,-168L58,8L8,8L-4,-130Z", "#7d5840", 0.5)
      .inside("M-86,-132L-44,-70L-30,8L-66,8L-74,-64ZM84,-148L118,-100L104,8L76,8L78,-82Z", "#654532", 0.5)
      .line("M-46,-142L-14,-214M-108,-82L-88,-118M50,-78L78,-126", "#ffe2b0", 6)
      .svg(),
  );

/** One turn of a whirlwind, seen from the side. */
const coil = () =>
  around(
    250,
    130,
    `<path d="M-116,-20Q-104,-56 0,-56Q104,-56 116,-20Q84,-40 0,-40Q-84,-40 -116,-20Z" fill="#2f8f78" opacity="0.8"/>` +
      `<path d="M-118,-20Q-112,52 4,56Q112,48 118,-20Q92,16 0,17Q-92,16 -118,-20Z" fill="#4fc49a" opacity="0.9"/>` +
      `<path d="M-112,-6Q-76,38 10,40Q82,36 112,-6Q70,24 0,25Q-72,24 -112,-6Z" fill="#a8f0cc"/><path d="M-70,26Q-20,42 50,32Q0,52 -70,26Z" fill="#fff"/>`,
  );

/** Half of a mouth that is all darkness; the upper one has eyes. */
const jaw = (eyes: boolean) =>
  upright(
    300,
    180,
    `<path d="M-136,-10Q-150,-92 -96,-118Q-104,-138 -84,-152Q-70,-134 -46,-140Q-24,-150 0,-156Q30,-152 50,-140Q70,-134 86,-152Q106,-136 96,-118Q150,-92 136,-10Z" fill="#b06cff" opacity="0.75"/>` +
      new Sketch(5)
        .fill(
          "M-126,-12Q-134,-88 -74,-116Q0,-148 74,-116Q134,-88 126,-12L104,14L84,-22L60,16L36,-24L10,20L-12,-24L-38,16L-60,-22L-84,14L-104,-20Z",
          "#2c1458",
        )
        .svg() +
      `<path d="M104,14L84,-22L94,-26L110,-8ZM60,16L36,-24L74,-24ZM10,20L-12,-24L30,-24ZM-38,16L-60,-22L-20,-24ZM-84,14L-104,-20L-66,-22Z" fill="#efe2ff"/>${eyes ? JAW_EYES : ""}`,
  );

/**
 * Has to stand before `elements`: jaw is called while that table is being built, and a constant
 * that isn't set by then would throw as the module loads.
 */
const JAW_EYES =
  '<path d="M-76,-70Q-50,-84 -26,-56Q-56,-46 -76,-70ZM76,-70Q50,-84 26,-56Q56,-46 76,-70Z" fill="#ff6ad0"/><path d="M-62,-68Q-50,-74 -38,-60Q-52,-56 -62,-68ZM62,-68Q50,-74 38,-60Q52,-56 62,-68Z" fill="#fff0fb"/>';

const claws = () =>
  around(
    260,
    260,
    [-62, 0, 62]
      .map((x, i) => {
        // The outer two are shorter. As the scale is applied before the rotation, it shortens them
        // along their own length and not straight down.
        const reach = i === 1 ? 1 : 0.84;
        return `<g transform="translate(${x} 0) rotate(24) scale(1 ${reach})"><path d="M0,-124Q22,-10 -4,124Q-26,-10 0,-124Z" fill="#6fb8ff" opacity="0.8"/><path d="M0,-110Q13,-10 -3,108Q-14,-10 0,-110Z" fill="#fff"/></g>`;
      })
      .join(""),
  );

/**
 * A kind of attack, independent of how many it strikes and when.
 */
interface Element {
  /**
   * Tints the seal's ring and the glow behind each blow.
   */
  color: string;
  /**
   * Drawings by the names that the layers of `blow` use. The names chip, ring and glow are taken:
   * cartoon sets them after these and would replace them.
   */
  pieces: Record<string, Frame>;
  /** What flies about at the last blow. */
  chip: Frame;
  /**
   * Layers for a single blow, with keys at frames of the whole clip. It is called once for each
   * blow in the list.
   */
  blow(blow: Blow): Layer[];
}

/** Comes out of the ground with the blow and goes back. */
const thrust = (piece: string, { hit, x, ground, size }: Blow, stay: number, flip = 1): Layer => ({
  piece,
  x,
  y: ground,
  size: held<Pair>([size * 0.5 * flip, 0], hit - 4, {
    [hit]: [size * flip, size * 1.12],
    [hit + 3]: [size * 1.04 * flip, size],
    [hit + stay]: [size * 0.96 * flip, size * 1.04],
    [hit + stay + 5]: [size * 0.4 * flip, size * 0.1],
  }),
  alpha: held(0, hit - 4, { [hit - 3]: 100, [hit + stay + 2]: 100, [hit + stay + 5]: 0 }),
});

/**
 * The keys become part of the rigs' names, as in skill_fire and skill_fire_all.
 */
const elements: Record<string, Element> = {
  fire: {
    color: "#ff7a3a",
    pieces: { pillar: firePillar() },
    chip: around(30, 30, '<path d="M0,-12Q12,2 0,12Q-12,2 0,-12Z" fill="#ffb040"/>'),
    // A smaller, mirrored pillar follows 2 frames behind the first. It stays 4 frames instead of
    // 8, so it has gone at hit + 11 and the large one at hit + 13.
    blow: (at) => [
      thrust("pillar", at, 8),
      { ...thrust("pillar", { ...at, hit: at.hit + 2, size: at.size * 0.8 }, 4, -1), light: true },
    ],
  },
  water: {
    color: "#5fb8f0",
    pieces: { breaker: breaker() },
    chip: around(
      26,
      30,
      '<path d="M0,-13Q12,4 0,12Q-12,4 0,-13Z" fill="#8fdcff"/><circle cx="-3" cy="4" r="2.5" fill="#fff"/>',
    ),
    blow: ({ hit, x, ground, size }) => {
      // The side from which the wave rolls in; the middle counts as left. The drawing curls to the
      // right, so its width gets the opposite sign. At x 42 and size 0.85 it starts about 145 to
      // the right, is mirrored, reaches its target at the hit and rolls on to the left.
      const from = x > 20 ? 1 : -1;
      return [
        {
          piece: "breaker",
          x,
          y: ground,
          move: held<Pair>([170 * from * size, 20], hit - 8, {
            [hit]: [0, 0],
            [hit + 6]: [-50 * from * size, 4],
            [hit + 12]: [-90 * from * size, 30],
          }),
          size: held<Pair>([-from * size * 0.5, size * 0.3], hit - 8, {
            [hit]: [-from * size, size * 1.08],
            [hit + 5]: [-from * size * 1.1, size * 0.9],
            [hit + 12]: [-from * size * 1.2, size * 0.2],
          }),
          alpha: held(0, hit - 8, { [hit - 5]: 100, [hit + 7]: 100, [hit + 12]: 0 }),
        },
      ];
    },
  },
  thunder: {
    color: "#ffe14a",
    pieces: { bolt: branchingBolt() },
    chip: spark("#ffe14a"),
    // Two mirrored bolts, the second 4 frames later. Each flickers: full, down to 25, up to 90 and
    // out. For a hit at 14 the first is brightest from 13 to 15 and the second from 17 to 19.
    blow: ({ hit, x, ground, size }) =>
      [1, -1].map((flip, i) => ({
        piece: "bolt",
        x,
        y: ground,
        light: i === 1,
        size: { 0: [size * 0.8 * flip, size * 0.9] },
        alpha: held(0, hit - 2 + i * 4, {
          [hit - 1 + i * 4]: 100,
          [hit + 1 + i * 4]: 100,
          [hit + 2 + i * 4]: 25,
          [hit + 3 + i * 4]: 90,
          [hit + 6 + i * 3]: 0,
        }),
      })),
  },
  earth: {
    color: "#e0b070",
    pieces: { spikes: spikes(), dust: smoke("#b89878") },
    chip: around(
      30,
      30,
      new Sketch(3)
        .fill(
          polygon([
            [-9, 4],
            [-4, -9],
            [8, -6],
            [9, 6],
            [-2, 9],
          ]),
          "#b08858",
        )
        .svg(),
    ),
    // Dust leaves to both sides as the spikes break through, by 96 times the size, so by about 115
    // at size 1.2. It has gone at hit + 10, while the spikes remain until hit + 14.
    blow: (at) => [
      thrust("spikes", { ...at, size: at.size * 0.86 }, 9),
      ...[-1, 1].map(
        (side): Layer => ({
          piece: "dust",
          x: at.x,
          y: at.ground - 4,
          move: held<Pair>([0, 0], at.hit - 2, { [at.hit + 10]: [side * 96 * at.size, -26] }),
          size: held(0, at.hit - 2, { [at.hit + 2]: at.size * 0.8, [at.hit + 10]: at.size * 1.2 }),
          alpha: held(0, at.hit - 2, { [at.hit]: 90, [at.hit + 4]: 80, [at.hit + 10]: 0 }),
        }),
      ),
    ],
  },
  wind: {
    color: "#7fe0b0",
    pieces: { coil: coil() },
    chip: leaf("#b8f0a0"),
    // Stacks six coils into a funnel, the lowest of them the narrowest.
    blow: ({ hit, x, ground, size }) =>
      Array.from({ length: 6 }, (_, i): Layer => {
        // From 0.24 of the size at the bottom to 0.94 at the top.
        const wide = size * (0.24 + i * 0.14);
        // Each coil is a little ahead of the one below, so the funnel bends instead of moving from
        // side to side as a whole.
        const sway = (frame: number) => Math.sin(frame * 0.9 + i * 1.1) * 13 * size;
        const up = -i * 42 * size - 10;
        // Six keys, 3 frames apart, from hit - 6 to hit + 9. The width changes its sign from one
        // to the next, and this mirroring makes the coil seem to spin.
        const frames = Array.from({ length: 6 }, (_, k) => hit - 6 + k * 3);
        return {
          piece: "coil",
          x,
          y: ground,
          move: held<Pair>(
            [sway(hit - 9), up * 0.4],
            hit - 9,
            frames.map((at): [number, Pair] => [at, [sway(at), up]]),
          ),
          size: held<Pair>([wide * 0.2, 0.1], hit - 9, [
            ...frames.map((at, k): [number, Pair] => [at, [wide * (k % 2 ? -1 : 1), size * (0.56 + i * 0.07)]]),
            [hit + 13, [wide * 1.8, size * 0.3]],
          ]),
          alpha: held(0, hit - 9, { [hit - 6]: 95, [hit + 8]: 95, [hit + 13]: 0 }),
        };
      }),
  },
  shadow: {
    color: "#a070f0",
    pieces: {
      jaw: jaw(true),
      chin: jaw(false),
      dark: around(
        220,
        220,
        `<defs><radialGradient id="d"><stop offset="0.3" stop-color="#1a0b38" stop-opacity="0.85"/><stop offset="1" stop-color="#3a1c78" stop-opacity="0"/></radialGradient></defs><circle r="108" fill="url(#d)"/>`,
      ),
    },
    chip: around(24, 24, '<circle r="9" fill="#8a4ae0"/><circle r="4" fill="#f0d8ff"/>'),
    blow: ({ hit, x, ground, size }) => {
      // The jaws meet here, at the height of the body and not at the feet.
      const middle = ground - 74 * size;
      const own = size * 0.86;
      // Shared by the darkness and both jaws, so that they come and go together.
      const shown = held(0, hit - 9, { [hit - 6]: 100, [hit + 5]: 100, [hit + 10]: 0 });
      // The lower jaw is the upper one without eyes, turned over by a negative height. Both open a
      // little wider until hit - 4, from 96 to 104, snap shut at the hit and part slightly as they
      // fade.
      return [
        {
          piece: "dark",
          x,
          y: middle,
          size: held(0, hit - 9, { [hit]: own * 1.3, [hit + 10]: own * 0.6 }),
          alpha: shown,
        },
        ...[1, -1].map(
          (side): Layer => ({
            piece: side > 0 ? "jaw" : "chin",
            x,
            y: middle,
            move: held<Pair>([0, -side * 96 * own], hit - 9, {
              [hit - 4]: [0, -side * 104 * own],
              [hit]: [0, -side * 2],
              [hit + 5]: [0, -side * 6],
              [hit + 10]: [0, -side * 20],
            }),
            size: held<Pair>([own * 0.7, own * 0.7 * side], hit - 9, {
              [hit - 4]: [own, own * side],
              [hit]: [own * 1.05, own * 0.94 * side],
              [hit + 10]: [own * 0.9, own * 0.7 * side],
            }),
            alpha: shown,
          }),
        ),
      ];
    },
  },
  heal: {
    color: "#8ff0a8",
    pieces: { leaf: leaf("#7fdc8a"), gold: leaf("#f4d06a"), column: column("#8ff0a8") },
    chip: spark("#d8ffd0"),
    blow: ({ hit, x, ground, size }) => [
      {
        piece: "column",
        x,
        y: ground - 130 * size,
        light: true,
        size: held<Pair>([0.1, size * 0.7], hit - 10, {
          [hit]: [size, size * 0.72],
          [hit + 10]: [size * 0.3, size * 0.76],
        }),
        alpha: held(0, hit - 10, { [hit - 3]: 75, [hit + 3]: 80, [hit + 10]: 0 }),
      },
      ...Array.from({ length: 6 }, (_, i): Layer => {
        // Leaves start one frame apart, the first 14 frames before the hit. The floor of 0 matters
        // should a hit ever come earlier than 14.
        const start = Math.max(0, hit - 14 + i);
        // Later leaves also take longer to land. For the hit at 28 the last one ends at 28 + 6 +
        // 10 = 44, right at the limit.
        const end = Math.min(LENGTH, hit + 6 + i * 2);
        const side = (i - 2.5) * 24 * size;
        // Where a leaf is after the share t of its fall: from 280 above the ground down to it,
        // swaying by up to 26 around its own column, both times the size.
        const at = (t: number): Pair => [side + Math.sin(t * 7 + i * 2) * 26 * size, -(1 - t) * 280 * size];
        const steps = [0, 0.25, 0.5, 0.75, 1].map((t): [number, Pair] => [start + (end - start) * t, at(t)]);
        // Gold and green leaves alternate and turn in opposite directions. The turn keeps its
        // first angle until the leaf starts, so none of the spin is lost while it is invisible.
        return {
          piece: i % 2 ? "gold" : "leaf",
          x,
          y: ground,
          move: held(at(0), start, steps),
          turn: { 0: i * 50, [start]: i * 50, [end]: i * 50 + (i % 2 ? 240 : -240) },
          size: { 0: size * (1.1 + (i % 3) * 0.25) },
          alpha: held(0, start, { [start + 3]: 100, [end - 3]: 100, [end]: 0 }),
        };
      }),
    ],
  },
};

/** A circle of light on the ground tells where it will strike. */
const seal = ({ hit, x, ground, size }: Blow): Layer => ({
  piece: "ring",
  x,
  y: ground,
  light: true,
  size: held<Pair>([0, 0], Math.max(0, hit - 12), {
    [hit - 4]: [size * 1.15, size * 0.36],
    [hit]: [size * 0.9, size * 0.3],
    [hit + 10]: [size * 2, size * 0.62],
  }),
  alpha: held(0, Math.max(0, hit - 12), { [hit - 6]: 80, [hit]: 100, [hit + 10]: 0 }),
});

function cartoon(name: string, { color, pieces, chip, blow }: Element, blows: Blow[]): Rig {
  // Relies on the order of the list, not on the frames, to find the final blow.
  const last = blows[blows.length - 1];
  // The three clip names share the same layers. The events stay on the first two hit frames
  // whatever blows are passed in, and the third hit has none. Chips fly from frame 27, just before
  // the last hit, and as far as its size allows: 204 on one target, 255 on a row.
  return new Effect(name, { ...pieces, chip, ring: ring(color), glow: glow(color) }).clip(
    ["normal", "atk", "def"],
    LENGTH,
    [
      ...blows.map(seal),
      ...blows.flatMap((at) => [
        ...blow(at),
        flash("glow", at.hit + 9, at.size * 1.9, { start: at.hit - 1, x: at.x, y: at.ground - 40 * at.size }),
      ]),
      ...burst("chip", 12, 170 * last.size, LENGTH, { start: last.hit - 1, x: last.x, y: last.ground - 60, fall: 40 }),
    ],
    {
      events: [
        [HIT_FRAMES[0], "atkEffectEvent"],
        [HIT_FRAMES[1], "getHitEffectEvent"],
      ],
    },
  );
}

/** The white wolf's ghost leaps out of the moonlight and tears. */
function wolf(): Element {
  // The overrides have to come after the spread, or the wolf would keep its everyday colours and
  // expression.
  const head = beastHead({ ...whiteWolf, fierce: true, colors: ["#bfe0ff", "#7fb8f0", "#ffffff"] }).svg();
  return {
    color: "#9fd8ff",
    pieces: { claws: claws(), head: around(180, 220, `<g transform="translate(0 20)" opacity="0.92">${head}</g>`) },
    chip: spark("#9fd8ff"),
    blow: ({ hit, x, ground, size }) => {
      // Blows on the second hit frame come from the right, the others from the left, so the wolf
      // crosses back and forth. On a row this turns both blows of that pair.
      const side = hit === HIT_FRAMES[1] ? -1 : 1;
      // The head is at its target one frame before the hit, then grows from 1.1 to 1.5 and fades
      // as if leaping past. The claw marks open from no height at hit - 2 and stay until hit + 11,
      // after the head has gone at hit + 5.
      return [
        {
          piece: "head",
          x,
          y: ground - 80 * size,
          move: held<Pair>([-side * 130 * size, -60 * size], hit - 9, {
            [hit - 1]: [0, 0],
            [hit + 5]: [side * 40 * size, 10],
          }),
          size: held<Pair>([side * size * 0.5, size * 0.5], hit - 9, {
            [hit - 1]: [side * size * 1.1, size * 1.1],
            [hit + 5]: [side * size * 1.5, size * 1.5],
          }),
          alpha: held(0, hit - 9, { [hit - 5]: 95, [hit - 1]: 95, [hit + 5]: 0 }),
        },
        {
          piece: "claws",
          x,
          y: ground - 70 * size,
          size: held<Pair>([side * size * 0.8, 0], hit - 2, {
            [hit + 1]: [side * size, size],
            [hit + 6]: [side * size, size],
            [hit + 11]: [side * size * 0.3, size * 1.15],
          }),
          alpha: held(0, hit - 2, { [hit - 1]: 100, [hit + 6]: 100, [hit + 11]: 0 }),
        },
      ];
    },
  };
}

/** What fury skills look like: on one target each, and with "_all" on everybody at once. */
export const skillCartoons = (): Rig[] => [
  cartoon("furyskill_bailang", wolf(), ON_ONE),
  cartoon("furyskill_bailang_all", wolf(), ON_ALL),
  ...Object.entries(elements).flatMap(([name, element]) => [
    cartoon(`skill_${name}`, element, ON_ONE),
    cartoon(`skill_${name}_all`, element, ON_ALL),
  ]),
];
