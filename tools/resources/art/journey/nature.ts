/*
 * Draws plants, rocks, animals and small sights as SVG strings, each a function of a mood and a
 * seed. A prop stands with its foot near (0, 0) and grows towards negative y, so the caller can
 * place and scale it without knowing its shape. Nothing is rolled here: variants come from
 * remainders of the seed, so the same seed gives the same drawing. Parts are joined from back to
 * front, starting with the shadow where there is one. Seeds have to be whole numbers from 0 up, as
 * a negative remainder would miss the colour lists.
 */
import { building, tree } from "../land";
import { ellipse, INK, mix } from "../sketch";
import { dark, glow, light, line, type Prop, paint, shadow } from "./pencil";

/**
 * The seed is cut down to 23 different trees.
 */
const bloom: Prop = (mood, seed) => shadow(36) + tree(0, 0, 118, mood, seed % 23);

/**
 * Made twice below, with and without snow, so that both share the tiers.
 */
const pine =
  (snow: boolean): Prop =>
  (mood, seed) => {
    // Three shades by seed, with a share of 0.25, 0.35 or 0.45 for the mood's near colour.
    const green = mix(snow ? "#4a7f86" : "#3f7a5c", mood.near, 0.25 + (seed % 3) * 0.1);
    // One storey: the full triangle, then its right half darker, then a snow cap that leaves the
    // lower edge green.
    const tier = (y: number, w: number, h: number) =>
      paint(`M${-w},${y}Q0,${y + 9} ${w},${y}L0,${y - h}Z`, green) +
      paint(`M0,${y + 4}Q${w * 0.6},${y + 5} ${w},${y}L0,${y - h}Z`, dark(green, 0.2)) +
      (snow
        ? paint(
            `M${-w * 0.72},${y - h * 0.28}Q${-w * 0.3},${y - h * 0.2} 0,${y - h * 0.34}T${w * 0.6},${y - h * 0.4}L0,${y - h}Z`,
            "#fff",
          )
        : "");
    // From the bottom up, each tier hiding the tip of the one below: the first ends at -60, while
    // the second already starts at -40.
    return `${shadow(28)}${paint("M-6,0H6V-18H-6Z", "#6a4038")}${tier(-14, 36, 46)}${tier(-40, 29, 42)}${tier(-66, 20, 38)}`;
  };

const bamboo: Prop = (mood, seed) => {
  const stems = [-24, -9, 7, 22].map((x, i) => {
    // Between 96 and 152. For seed 0 the four stems are 96, 124, 152 and 110 high, so neighbours
    // differ.
    const height = 96 + ((seed + i * 7) % 5) * 14;
    const color = mix("#7fb35a", mood.near, 0.15 + ((seed + i) % 3) * 0.16);
    // Marks at one to five sixths of the height divide the stem into six equal pieces.
    const joints = Array.from({ length: 5 }, (_, k) => `M${x - 4},${-((k + 1) * height) / 6}h8`).join("");
    // Leaves sit on the upper half, from 0.5 to 0.94 of the height, and change sides. Adding i
    // starts neighbouring stems on opposite sides.
    const leaves = Array.from({ length: 5 }, (_, k) => {
      const y = -height * (0.5 + k * 0.11);
      const side = (k + i) % 2 ? 1 : -1;
      return `M${x},${y}q${side * 16},-8 ${side * 30},9q${side * -16},-1 ${side * -30},-9Z`;
    }).join("");
    return (
      line(`M${x},0L${x + 3},${-height}`, color, 7) +
      line(joints, light(color, 0.45), 1.6) +
      paint(leaves, light(color, 0.14))
    );
  });
  return shadow(34) + stems.join("");
};

/**
 * Three faces: the whole stone, its dark right side and its light top. They share corner points,
 * so a change to one path has to be made in the others too.
 */
const rock: Prop = (mood, seed) => {
  const stone = mix("#8a83a0", mood.near, 0.35);
  // From -8 to 8. It moves just the top corner, which all three paths use, so the faces still
  // meet.
  const lean = (seed % 5) * 4 - 8;
  return (
    shadow(44) +
    paint(`M-44,0L-34,-34L${-10 + lean},-62L18,-50L42,-18L46,0Z`, stone) +
    paint(`M${-10 + lean},-62L18,-50L42,-18L46,0H8L14,-26Z`, dark(stone, 0.22)) +
    paint(`M-34,-34L${-10 + lean},-62L18,-50L2,-38Z`, light(stone, 0.25))
  );
};

/**
 * A rock stretched more upwards than sideways: its top at 62 comes to about 118.
 */
const peak: Prop = (mood, seed) => `<g transform="scale(1.7 1.9)">${rock(mood, seed)}</g>`;

const bush: Prop = (mood, seed) => {
  // Odd seeds give a green bush, even ones a bush in the mood's blossom colour.
  const green = mix(mood.near, seed % 2 ? "#8fd07a" : mood.bloom, 0.35);
  return (
    shadow(30) +
    paint(`${ellipse(-16, -12, 18, 15)}${ellipse(14, -13, 20, 17)}${ellipse(0, -24, 18, 15)}`, green) +
    paint(`${ellipse(-6, -29, 9, 5)}${ellipse(12, -22, 7, 4)}`, light(green))
  );
};

const flowers: Prop = (mood, seed) =>
  [-22, -8, 6, 20, 0]
    .map((x, i) => {
      // Stems are 18, 25, 32 or 39 high. As 5 leaves 1 when divided by 4, each stem is one step on
      // from its neighbour: for seed 0 they are 18, 25, 32, 39 and 18.
      const y = -18 - ((seed + i * 5) % 4) * 7;
      return (
        line(`M${x},0V${y}`, dark(mood.near, 0.1), 2) +
        paint(
          `${ellipse(x - 4, y, 4)}${ellipse(x + 4, y, 4)}${ellipse(x, y - 5, 4)}`,
          i % 2 ? light(mood.bloom, 0.3) : "#fff3c4",
        )
      );
    })
    .join("");

const mushroom: Prop = (_mood, seed) => {
  const cap = ["#e8604c", "#f0a03c", "#9c66da"][seed % 3];
  // Drawn around its own foot and then scaled, so the spots on the cap keep their places at any
  // size.
  const one = (x: number, s: number) =>
    `<g transform="translate(${x} 0) scale(${s})">${paint("M-9,0Q-5,-26 -8,-44H8Q5,-26 9,0Z", "#fff0d8")}${paint("M-36,-40Q-30,-86 0,-86T36,-40Q0,-28 -36,-40Z", cap)}${paint(`${ellipse(-12, -62, 7, 5)}${ellipse(12, -70, 6, 4)}${ellipse(16, -50, 5, 3)}`, "#fff6e0")}</g>`;
  // The small one first, so the large one stands in front.
  return shadow(36) + one(14, 0.55) + one(-12, 1);
};

/**
 * The same for any mood and seed. Beds and crop colours are matched by position, so another bed
 * needs another colour.
 */
const garden: Prop = () =>
  shadow(60) +
  paint("M-60,0Q0,-22 60,0Q0,14 -60,0Z", "#8a5a3c") +
  [-38, -14, 12, 36]
    .map(
      (x, i) =>
        paint(`M${x},-6q-16,-10 -12,-26q12,6 12,20q2,-22 14,-24q4,18 -14,30Z`, "#6fb85a") +
        paint(ellipse(x, -12, 9, 8), ["#e8504c", "#f2a03c", "#8fc85a", "#e8504c"][i]),
    )
    .join("") +
  line("M-66,4V-30M-50,8V-24M66,4V-30M50,8V-24M-66,-20H-50M50,-20H66", "#d9a868", 5);

const willow: Prop = (mood, seed) => {
  const green = mix("#9ccc8a", mood.near, 0.3);
  // Thirteen strands mirrored around i = 6. The middle one starts highest, at -98, and the
  // outermost at -80, which rounds the crown; each ends further out than it starts, so they fall
  // like a curtain.
  const strands = Array.from({ length: 13 }, (_, i) => {
    const x = (i - 6) * 9;
    return `M${x * 0.5},${-98 + Math.abs(i - 6) * 3}Q${x * 1.1},-86 ${x * 1.12},${-34 - ((i + seed) % 4) * 8}`;
  }).join("");
  // The same strands twice, broad in green and then thin and light on top.
  return `${shadow(36)}${line("M0,0Q-6,-44 6,-88", "#6a4a48", 11)}${line(strands, green, 6)}${line(strands, light(green), 1.6)}`;
};

/**
 * The flower sits over the left leaf for odd seeds and over the right one for even seeds.
 */
const lotus: Prop = (_mood, seed) =>
  paint(`${ellipse(-22, 0, 22, 8)}${ellipse(18, 6, 24, 8)}`, "#4f9a7a") +
  `<g transform="translate(${seed % 2 ? -16 : 14} -2)">${paint("M0,0Q-26,-8 -22,-24Q-8,-20 0,0Q-10,-20 0,-34Q10,-20 0,0Q8,-20 22,-24Q26,-8 0,0Z", "#ffb0c8")}${paint("M0,0Q-8,-16 0,-28Q8,-16 0,0Z", "#ffe0ea")}</g>`;

/**
 * Each row holds the foot's x, the height and how far the tip leans. The outer two lean away from
 * the middle. The seed shifts the three colours along, and a half-transparent blue over the right
 * side shades whichever colour is below.
 */
const crystal: Prop = (_mood, seed) =>
  shadow(34) +
  [
    [-20, 56, -12],
    [4, 92, 4],
    [26, 48, 16],
  ]
    .map(
      ([x, h, lean], i) =>
        paint(
          `M${x - 11},0L${x - 9 + lean},${-h * 0.72}L${x + lean},${-h}L${x + 10 + lean},${-h * 0.7}L${x + 11},0Z`,
          ["#8fd0f2", "#a8c0ff", "#c8b0ff"][(i + seed) % 3],
        ) + paint(`M${x},0L${x + lean},${-h}L${x + 10 + lean},${-h * 0.7}L${x + 11},0Z`, "#5a7fd0", ' opacity="0.4"'),
    )
    .join("");

const frozenLake: Prop = () =>
  paint(ellipse(0, -6, 84, 26), "#8fc8ec") +
  paint(ellipse(-6, -9, 72, 20), "#c8ecfb") +
  line("M-40,-12L-6,-4L12,-18M-6,-4L8,8M30,-10L52,-4", "#fff", 3);

/**
 * The peak is reused with a cold near colour, which the rock mixes into its stone; the rest of the
 * mood passes through unchanged. The opening and the two eyes go on top.
 */
const wolfDen: Prop = (mood, seed) =>
  peak({ ...mood, near: "#b8c8e4" }, seed) +
  paint("M-28,0V-26Q0,-56 28,-26V0Z", "#2a3460") +
  paint(`${ellipse(-8, -18, 3)}${ellipse(8, -18, 3)}`, "#ffe09a");

const shell: Prop = (_mood, seed) => {
  const color = ["#ffc8b0", "#ffd98e", "#d8b8f0"][seed % 3];
  return (
    shadow(38) +
    paint("M0,0Q-54,-20 -38,-62Q-18,-86 0,-84T38,-62Q54,-20 0,0Z", color) +
    line("M0,-2L-30,-64M0,-2L-14,-78M0,-2L14,-78M0,-2L30,-64", dark(color, 0.22), 3)
  );
};

/**
 * One line stroked three times, ever thinner: 13 in dark and 9 in colour leave a rim of 2 on
 * either side, and the last stroke is the shine.
 */
const coral: Prop = (_mood, seed) => {
  const color = ["#ff7a8a", "#ff9a5c", "#c878d8"][seed % 3];
  const d =
    "M0,0V-44M0,-20Q-30,-26 -30,-62M0,-34Q26,-40 26,-76M0,-44Q-6,-66 -4,-92M-30,-46Q-44,-50 -44,-66M26,-56Q40,-58 42,-70";
  return shadow(30) + line(d, dark(color, 0.2), 13) + line(d, color, 9) + line(d, light(color), 2);
};

const palm: Prop = (_mood, seed) => {
  // The trunk's tip, the fronds and the nuts all use this value; change it in one place and the
  // crown comes off the trunk.
  const lean = seed % 2 ? 18 : -18;
  // Degrees around the tip of the trunk. Odd turns get the darker green, even ones the lighter.
  const fronds = [-150, -115, -65, -30, 5, 185]
    .map(
      (turn) =>
        `<path transform="translate(${lean} -96) rotate(${turn})" d="M0,0Q30,-14 54,8Q26,0 0,6Z" fill="${turn % 2 ? "#4f9a6a" : "#6fb87a"}"/>`,
    )
    .join("");
  return (
    shadow(24) +
    line(`M0,0Q${lean * 0.2},-50 ${lean},-96`, "#a4744c", 9) +
    fronds +
    paint(`${ellipse(lean - 5, -90, 5)}${ellipse(lean + 6, -89, 5)}`, "#8a5a3c")
  );
};

/**
 * Three ellipses, smaller and darker inwards, each 2 units lower than the last, which gives the
 * look of a funnel.
 */
const seaEye: Prop = () =>
  paint(ellipse(0, -8, 86, 30), "#3c7fb8") +
  paint(ellipse(0, -6, 62, 21), "#2a5f9c") +
  paint(ellipse(0, -4, 36, 12), "#1b3f78") +
  line("M-70,-14Q-20,-34 40,-24M-46,4Q0,16 58,2M-24,-10Q0,-16 22,-8", "#c8f0f4", 4);

const conch: Prop = () =>
  shadow(54) +
  paint("M-56,0Q-64,-54 -20,-66Q-4,-110 30,-118Q22,-96 34,-84Q64,-60 54,0Z", "#ffd0b4") +
  paint("M54,0Q64,-60 34,-84Q20,-50 24,0Z", "#e8a08c") +
  line("M-46,-38Q0,-58 46,-46M-20,-66Q8,-78 36,-80M-2,-92Q12,-98 26,-96", "#d98a7c", 4) +
  paint("M-22,0V-24Q-8,-40 6,-24V0Z", "#8a4a58") +
  glow(-8, -14, 24);

/**
 * The legs come first, so that the fleece hides their upper ends.
 */
const sheep: Prop = () =>
  shadow(28) +
  line("M-14,0V-14M14,0V-14", INK, 5) +
  paint(`${ellipse(-14, -24, 15)}${ellipse(4, -30, 17)}${ellipse(18, -22, 14)}${ellipse(0, -17, 18)}`, "#fff8ec") +
  paint(ellipse(-28, -28, 9, 10), "#4a3a52") +
  paint(ellipse(-31, -30, 2), "#fff");

const fallenStar: Prop = () =>
  glow(0, -22, 52, "#fff3a8") +
  paint("M0,-66L11,-37L42,-36L18,-17L26,12L0,-5L-26,12L-18,-17L-42,-36L-11,-37Z", "#ffe08a") +
  paint(`${ellipse(-8, -26, 3, 4)}${ellipse(8, -26, 3, 4)}`, INK) +
  line("M-5,-15Q0,-11 5,-15", INK, 2.5);

/**
 * Hangs below its origin: the grass lies at 0 and the rock reaches down past 70. The grass is
 * painted after the rock and covers its straight upper edge. A seed divisible by 3 puts a house on
 * it, any other a tree.
 */
const isle: Prop = (mood, seed) =>
  paint("M-60,0Q-40,60 -8,76Q4,86 14,70Q44,54 60,0Z", "#a88a9c") +
  paint("M4,2Q30,50 14,70Q44,54 60,0Z", "#86688a") +
  paint(ellipse(0, 0, 62, 15), mix("#9cd07a", mood.near, 0.2)) +
  `<g transform="translate(-6 0) scale(0.8)">${seed % 3 ? tree(0, 0, 112, mood, seed % 17) : building(0, 0, 84, 1, mood)}</g>`;

const puff: Prop = () =>
  paint(
    `${ellipse(-34, -12, 34, 20)}${ellipse(2, -24, 38, 28)}${ellipse(40, -10, 32, 19)}${ellipse(0, -4, 70, 14)}`,
    "#ffffff",
    ' opacity="0.88"',
  ) + line("M-30,-16Q-14,-32 4,-20M12,-26Q30,-36 42,-18", "#c8dcf2", 4);

/**
 * One shape for all seeds; the mood's roof colour, darkened, tints it.
 */
const bareTree: Prop = (mood) =>
  shadow(26) +
  line(
    "M0,0Q-6,-40 4,-64M0,-36Q-28,-48 -34,-80M2,-52Q24,-62 34,-92M4,-64Q0,-84 -8,-104M-24,-58Q-40,-58 -50,-70M22,-68Q40,-68 50,-78",
    dark(mood.roof, 0.2),
    8,
  );

/**
 * The turn stays between -30 and 29 degrees: for seed 1 the three stand at -13, 27 and 7. The
 * third number of a row is the scale.
 */
const butterflies: Prop = (_mood, seed) =>
  [
    [-24, -40, 1],
    [14, -70, 1.3],
    [30, -22, 0.8],
  ]
    .map(
      ([x, y, s], i) =>
        `<g transform="translate(${x} ${y}) rotate(${((seed * 17 + i * 40) % 60) - 30}) scale(${s})">${paint("M0,0Q-22,-22 -22,-2Q-22,12 0,4Q22,12 22,-2Q22,-22 0,0Z", ["#8fd0ff", "#c79af0", "#ffb0d8"][(i + seed) % 3])}${line("M0,-5V8", INK, 2.5)}</g>`,
    )
    .join("");

/**
 * The glow lies behind everything, and the pale inner flame repeats the outer one on a smaller
 * scale.
 */
const phoenix: Prop = () =>
  glow(0, -56, 76, "#ff8a4a") +
  paint("M-26,0H26L18,-16H-18Z", "#7c6484") +
  paint("M0,-16Q-20,-34 -60,-96Q-22,-84 -8,-60Q-14,-96 0,-118Q14,-96 8,-60Q22,-84 60,-96Q20,-34 0,-16Z", "#ff7a3c") +
  paint("M0,-24Q-10,-44 -26,-66Q-6,-58 0,-40Q6,-58 26,-66Q10,-44 0,-24Z", "#ffe08a");

/** What grows, lies or lives beside a road. */
export const nature = {
  bloom,
  pine: pine(false),
  snowPine: pine(true),
  bamboo,
  rock,
  peak,
  bush,
  flowers,
  mushroom,
  garden,
  willow,
  lotus,
  crystal,
  frozenLake,
  wolfDen,
  shell,
  coral,
  palm,
  seaEye,
  conch,
  sheep,
  fallenStar,
  isle,
  puff,
  bareTree,
  butterflies,
  phoenix,
} satisfies Record<string, Prop>;
