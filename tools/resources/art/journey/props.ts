import { building, lantern, tree } from "../land";
import type { Mood } from "../moods";
import { ellipse, INK, mix } from "../sketch";

/**
 * What stands beside a road, about 100 high with its foot at (0, 0). `seed` lets two of a kind differ.
 */
export type Prop = (mood: Mood, seed: number) => string;

const paint = (d: string, color: string, more = "") => `<path d="${d}" fill="${color}"${more}/>`;
const line = (d: string, color: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>`;
const light = (color: string, by = 0.3) => mix(color, "#ffffff", by);
const dark = (color: string, by = 0.35) => mix(color, INK, by);
const shadow = (width: number) => `<ellipse cy="1" rx="${width}" ry="${width * 0.24}" fill="${INK}" opacity="0.28"/>`;
const glow = (x: number, y: number, r: number, color = "#ffc46a") =>
  `<g opacity="0.5"><circle cx="${x}" cy="${y}" r="${r}" fill="${color}" opacity="0.28"/><circle cx="${x}" cy="${y}" r="${r * 0.62}" fill="${color}" opacity="0.45"/></g>`;

const house: Prop = (mood, seed) =>
  shadow(62) + building(0, 0, 112, 1 + (seed % 2), { ...mood, wall: mix(mood.wall, "#ffe0b0", (seed % 4) * 0.08) });
const bloom: Prop = (mood, seed) => shadow(36) + tree(0, 0, 118, mood, seed % 23);
const lamp: Prop = (mood) =>
  shadow(14) +
  paint("M-3,0L-2,-76H2L3,0Z", dark(mood.roof)) +
  line("M0,-76H20", dark(mood.roof), 4) +
  lantern(20, -58, 11, true);

const pine =
  (snow: boolean): Prop =>
  (mood, seed) => {
    const green = mix(snow ? "#4a7f86" : "#3f7a5c", mood.near, 0.25 + (seed % 3) * 0.1);
    const tier = (y: number, w: number, h: number) =>
      paint(`M${-w},${y}Q0,${y + 9} ${w},${y}L0,${y - h}Z`, green) +
      paint(`M0,${y + 4}Q${w * 0.6},${y + 5} ${w},${y}L0,${y - h}Z`, dark(green, 0.2)) +
      (snow
        ? paint(
            `M${-w * 0.72},${y - h * 0.28}Q${-w * 0.3},${y - h * 0.2} 0,${y - h * 0.34}T${w * 0.6},${y - h * 0.4}L0,${y - h}Z`,
            "#fff",
          )
        : "");
    return `${shadow(28)}${paint("M-6,0H6V-18H-6Z", "#6a4038")}${tier(-14, 36, 46)}${tier(-40, 29, 42)}${tier(-66, 20, 38)}`;
  };

const bamboo: Prop = (mood, seed) => {
  const stems = [-24, -9, 7, 22].map((x, i) => {
    const height = 96 + ((seed + i * 7) % 5) * 14;
    const color = mix("#7fb35a", mood.near, 0.15 + ((seed + i) % 3) * 0.16);
    const joints = Array.from({ length: 5 }, (_, k) => `M${x - 4},${-((k + 1) * height) / 6}h8`).join("");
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

const rock: Prop = (mood, seed) => {
  const stone = mix("#8a83a0", mood.near, 0.35);
  const lean = (seed % 5) * 4 - 8;
  return (
    shadow(44) +
    paint(`M-44,0L-34,-34L${-10 + lean},-62L18,-50L42,-18L46,0Z`, stone) +
    paint(`M${-10 + lean},-62L18,-50L42,-18L46,0H8L14,-26Z`, dark(stone, 0.22)) +
    paint(`M-34,-34L${-10 + lean},-62L18,-50L2,-38Z`, light(stone, 0.25))
  );
};
const peak: Prop = (mood, seed) => `<g transform="scale(1.7 1.9)">${rock(mood, seed)}</g>`;

const bush: Prop = (mood, seed) => {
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
  const one = (x: number, s: number) =>
    `<g transform="translate(${x} 0) scale(${s})">${paint("M-9,0Q-5,-26 -8,-44H8Q5,-26 9,0Z", "#fff0d8")}${paint("M-36,-40Q-30,-86 0,-86T36,-40Q0,-28 -36,-40Z", cap)}${paint(`${ellipse(-12, -62, 7, 5)}${ellipse(12, -70, 6, 4)}${ellipse(16, -50, 5, 3)}`, "#fff6e0")}</g>`;
  return shadow(36) + one(14, 0.55) + one(-12, 1);
};

const pavilion: Prop = (mood) =>
  shadow(56) +
  paint("M-50,0H50L44,-10H-44Z", mix(mood.wall, "#8a83a0", 0.4)) +
  paint("M-38,-10h6v-46h-6ZM32,-10h6v-46h-6ZM-10,-10h5v-46h-5ZM7,-10h5v-46h-5Z", "#b8483c") +
  paint("M-66,-50Q-34,-56 -12,-94H12Q34,-56 66,-50Q0,-62 -66,-50Z", mood.roof) +
  line("M-66,-50Q0,-62 66,-50", "#f0b84a", 3) +
  paint(ellipse(0, -98, 6), "#f0b84a") +
  line("M-46,-50v16M46,-50v16", "#c98a3a", 1.6) +
  paint(`${ellipse(-46, -30, 5, 6)}${ellipse(46, -30, 5, 6)}`, "#ffe09a");

const stall: Prop = (_mood, seed) => {
  const cloth = ["#e8604c", "#4c93dc", "#f0a83c", "#5a9c7c"][seed % 4];
  const stripes = Array.from({ length: 6 }, (_, i) =>
    paint(`M${-42 + i * 14},-66L${-48 + i * 16},-40q8,8 16,0L${-28 + i * 14},-66Z`, i % 2 ? "#fff3dc" : cloth),
  ).join("");
  return `${shadow(48)}${glow(0, -34, 54)}${paint("M-40,0V-62H-36V0ZM36,0V-62H40V0Z", "#6a4038")}${paint("M-42,0H42V-26H-42Z", "#9a6044")}${paint("M-46,-26H46V-32H-46Z", "#d9a868")}${paint(`${ellipse(-24, -38, 8)}${ellipse(-6, -37, 7)}${ellipse(12, -38, 8)}${ellipse(28, -37, 6)}`, "#f2c04a")}${stripes}`;
};

const gate: Prop = (mood) => {
  const red = "#c8453c";
  return (
    shadow(70) +
    paint("M-56,0L-53,-96H-42L-40,0ZM56,0L53,-96H42L40,0Z", red) +
    paint("M-62,-74H62V-64H-62Z", dark(red, 0.2)) +
    paint("M-80,-104Q0,-90 80,-104L72,-120Q0,-108 -72,-120Z", mood.roof) +
    line("M-80,-104Q0,-90 80,-104", "#f0b84a", 4) +
    paint("M-13,-92H13V-72H-13Z", "#3a2452") +
    line("M-13,-92H13V-72H-13Z", "#f0b84a", 2) +
    lantern(-27, -46, 8, true) +
    lantern(27, -46, 8, true)
  );
};

const teapot: Prop = () =>
  shadow(54) +
  paint("M-42,-10Q-56,-66 0,-70Q56,-66 42,-10Q0,6 -42,-10Z", "#b8604a") +
  paint("M40,-44Q66,-48 74,-74L84,-70Q76,-30 42,-24Z", "#a4523f") +
  line("M-44,-52Q-78,-58 -70,-30Q-64,-14 -42,-22", "#a4523f", 9) +
  paint("M-24,-68Q0,-84 24,-68Q0,-62 -24,-68Z", "#8a4336") +
  paint(ellipse(0, -82, 7), "#f0b84a") +
  paint("M-12,-4V-32Q0,-46 12,-32V-4Z", "#ffd98e") +
  paint(`${ellipse(-26, -42, 7)}${ellipse(26, -42, 7)}`, "#ffd98e") +
  line("M80,-84q-8,-10 0,-20t0,-18", "#fff6e8", 4);

const forge: Prop = (mood) =>
  shadow(58) +
  glow(0, -26, 70, "#ff8a4a") +
  paint("M-50,0L-44,-58H44L50,0Z", mix("#7a6a7c", mood.near, 0.25)) +
  paint("M22,-58V-112H40V-58Z", "#5a4a60") +
  paint("M-56,-54Q0,-84 56,-54L48,-46H-48Z", dark(mood.roof, 0.1)) +
  paint("M-22,0V-26Q0,-48 22,-26V0Z", "#ff9a3c") +
  paint("M-12,0Q-14,-18 0,-32Q14,-18 12,0Z", "#fff0a8") +
  paint(`${ellipse(31, -122, 12, 9)}${ellipse(42, -140, 15, 10)}`, "#fff", ' opacity="0.35"');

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

const boat: Prop = (_mood, seed) =>
  paint("M-56,-16Q0,6 58,-20L42,8Q0,18 -38,8Z", "#8a5440") +
  paint("M-52,-14Q0,6 54,-17L52,-11Q0,12 -49,-8Z", "#d9a868") +
  (seed % 2
    ? paint("M-24,-8Q-24,-44 4,-44T32,-10Q4,2 -24,-8Z", "#c9a06a") +
      line("M-16,-10Q-16,-38 4,-40M4,-4Q4,-24 4,-42M24,-10Q24,-36 4,-40", "#8a6240", 2)
    : line("M0,0V-70", "#6a4038", 4) + paint("M3,-68Q40,-44 34,-12L3,-16Z", "#fff0d8"));

const willow: Prop = (mood, seed) => {
  const green = mix("#9ccc8a", mood.near, 0.3);
  const strands = Array.from({ length: 13 }, (_, i) => {
    const x = (i - 6) * 9;
    return `M${x * 0.5},${-98 + Math.abs(i - 6) * 3}Q${x * 1.1},-86 ${x * 1.12},${-34 - ((i + seed) % 4) * 8}`;
  }).join("");
  return `${shadow(36)}${line("M0,0Q-6,-44 6,-88", "#6a4a48", 11)}${line(strands, green, 6)}${line(strands, light(green), 1.6)}`;
};
const lotus: Prop = (_mood, seed) =>
  paint(`${ellipse(-22, 0, 22, 8)}${ellipse(18, 6, 24, 8)}`, "#4f9a7a") +
  `<g transform="translate(${seed % 2 ? -16 : 14} -2)">${paint("M0,0Q-26,-8 -22,-24Q-8,-20 0,0Q-10,-20 0,-34Q10,-20 0,0Q8,-20 22,-24Q26,-8 0,0Z", "#ffb0c8")}${paint("M0,0Q-8,-16 0,-28Q8,-16 0,0Z", "#ffe0ea")}</g>`;
const well: Prop = (mood) =>
  shadow(42) +
  paint("M-34,0L-30,-34H30L34,0Q0,12 -34,0Z", "#8f8aa4") +
  paint(ellipse(0, -34, 30, 9), "#2a3a6a") +
  line("M-28,-34V-78M28,-34V-78", "#6a4038", 6) +
  paint("M-46,-74Q0,-104 46,-74Q0,-84 -46,-74Z", mood.roof) +
  line("M0,-80V-52", "#d9a868", 2);
const bridge: Prop = () =>
  line("M-70,0Q0,-56 70,0", "#8f2f3c", 17) +
  line("M-70,-7Q0,-63 70,-7", "#e8705a", 7) +
  line("M-70,-26Q0,-82 70,-26", "#f08a68", 5) +
  line("M-66,-8V-28M-34,-28V-50M0,-36V-56M34,-28V-50M66,-8V-28", "#e8705a", 5);

const lion: Prop = () =>
  shadow(36) +
  paint("M-32,0H32V-18H-32Z", "#7c7690") +
  paint("M-22,-18Q-28,-50 -14,-60Q-24,-88 2,-92Q30,-90 24,-62Q30,-44 24,-18Z", "#a8a2ba") +
  paint(`${ellipse(-14, -82, 8)}${ellipse(18, -84, 8)}${ellipse(-18, -66, 8)}${ellipse(24, -68, 8)}`, "#8f89a4") +
  paint(`${ellipse(-3, -76, 2.6)}${ellipse(9, -76, 2.6)}`, INK) +
  line("M-3,-66Q3,-60 9,-66", INK, 2);
const clock: Prop = (mood) =>
  shadow(40) +
  paint("M-28,0L-24,-98H24L28,0Z", mix("#9a7060", mood.near, 0.2)) +
  paint("M-36,-94L0,-132L36,-94Z", mood.roof) +
  paint(ellipse(0, -70, 19), "#fff3dc") +
  line("M0,-70V-84M0,-70L9,-64", INK, 3) +
  paint("M-9,0V-24Q0,-34 9,-24V0Z", "#ffd98e");
const arena: Prop = () =>
  shadow(64) +
  glow(0, -22, 74, "#ff7a4a") +
  paint("M-62,-4Q0,-34 62,-4Q0,26 -62,-4Z", "#a4523f") +
  paint("M-46,-5Q0,-27 46,-5Q0,17 -46,-5Z", "#d98a5c") +
  [-54, 54]
    .map(
      (x) =>
        paint(`M${x - 5},0V-46H${x + 5}V0Z`, "#5a3448") +
        paint(`M${x - 12},-44Q${x - 14},-62 ${x},-80Q${x + 14},-62 ${x + 12},-44Z`, "#ff8a3c") +
        paint(`M${x - 6},-46Q${x - 6},-56 ${x},-66Q${x + 6},-56 ${x + 6},-46Z`, "#fff0a8"),
    )
    .join("");
const mine: Prop = (mood, seed) =>
  peak(mood, seed) +
  paint("M-30,0V-40Q0,-66 30,-40V0Z", "#1d1430") +
  line("M-30,0V-42M30,0V-42M-36,-44H36", "#9a6a44", 8) +
  glow(0, -18, 30) +
  line("M-14,6L-40,30M10,6L0,34", "#8f8aa4", 4);

const cabin: Prop = (mood, seed) =>
  house({ ...mood, roof: "#8a5a58", wall: "#c98f6a" }, seed * 2) +
  paint("M-60,-38Q-30,-50 -18,-66H18Q30,-50 60,-38Q40,-44 24,-40T-8,-42T-36,-38Q-48,-36 -60,-38Z", "#ffffff");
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
const bell: Prop = (mood) =>
  shadow(44) +
  line("M-34,0V-84M34,0V-84M-44,-84H44", "#b8483c", 9) +
  paint("M-54,-84Q0,-100 54,-84L44,-98Q0,-112 -44,-98Z", mood.roof) +
  paint("M-20,-22Q-16,-70 0,-72Q16,-70 20,-22Q0,-14 -20,-22Z", "#f0b84a") +
  line("M-18,-34Q0,-28 18,-34", "#a5651a", 3);
const post: Prop = () =>
  shadow(26) +
  line("M0,0V-70", "#6a4038", 8) +
  paint("M-32,-98H32V-62H-32Z", "#3b2c52") +
  paint("M-25,-90H25V-71H-25Z", "#fff3dc") +
  line("M-25,-90L0,-76L25,-90", "#e8604c", 3) +
  paint("M26,-104q20,-14 28,2q-14,0 -20,10Z", "#241a3a");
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
const coral: Prop = (_mood, seed) => {
  const color = ["#ff7a8a", "#ff9a5c", "#c878d8"][seed % 3];
  const d =
    "M0,0V-44M0,-20Q-30,-26 -30,-62M0,-34Q26,-40 26,-76M0,-44Q-6,-66 -4,-92M-30,-46Q-44,-50 -44,-66M26,-56Q40,-58 42,-70";
  return shadow(30) + line(d, dark(color, 0.2), 13) + line(d, color, 9) + line(d, light(color), 2);
};
const palm: Prop = (_mood, seed) => {
  const lean = seed % 2 ? 18 : -18;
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
const wreck: Prop = () =>
  shadow(66) +
  paint("M-72,-22Q-10,8 70,-44L56,4Q0,20 -48,6Z", "#7a5048") +
  line("M-50,-8Q0,8 58,-22M-44,2Q0,14 54,-8", "#5a3840", 3) +
  line("M4,-6L-8,-104M22,-14L30,-62", "#5a3840", 7) +
  paint("M-6,-96Q40,-78 34,-40L-2,-50Z", "#e8dcc8", ' opacity="0.85"');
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

const drum: Prop = (_mood, seed) =>
  shadow(44) +
  `<g transform="rotate(${seed % 2 ? -12 : 10})">${paint("M-36,-8Q-46,-38 -36,-68H36Q46,-38 36,-8Q0,6 -36,-8Z", "#c8453c")}${paint(ellipse(0, -68, 37, 13), "#fff0d0")}${paint(ellipse(0, -68, 20, 7), "#e8c890")}${line("M-38,-56Q0,-42 38,-56M-38,-20Q0,-4 38,-20", "#f0b84a", 4)}</g>`;
const rod: Prop = () =>
  shadow(16) +
  line("M0,0V-112", "#8f8aa4", 5) +
  paint(ellipse(0, -116, 6), "#f0b84a") +
  line("M0,-60L-26,0M0,-60L26,0", "#6c6484", 2.5) +
  `<path d="M2,-122L-10,-150H2L-6,-178L20,-142H8L16,-122Z" fill="#fff3a8" opacity="0.9"/>`;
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
const windmill: Prop = (mood) =>
  shadow(36) +
  paint("M-24,0L-14,-80H14L24,0Z", mood.wall) +
  paint("M-18,-78Q0,-104 18,-78Z", mood.roof) +
  [20, 110, 200, 290]
    .map(
      (turn) =>
        `<path transform="translate(0 -78) rotate(${turn})" d="M0,0L6,-56H26L14,-6Z" fill="#fff3dc" stroke="#a4744c" stroke-width="3"/>`,
    )
    .join("") +
  paint(ellipse(0, -78, 6), "#f0b84a");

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
const kite: Prop = (_mood, seed) =>
  line("M0,0Q-30,-50 10,-96", "#fff6e8", 2) +
  `<g transform="translate(12 -112) rotate(${seed % 2 ? 18 : -14})">${paint("M0,-34L26,0L0,38L-26,0Z", "#e8604c")}${paint("M0,-34L26,0H-26Z", "#ffd98e")}${line("M0,-34V38M-26,0H26", "#8a3a3c", 2)}${line("M0,38q-12,14 0,26t0,26", "#4c93dc", 4)}</g>`;
const school: Prop = (mood) => shadow(72) + building(0, 0, 150, 2, mood) + paint("M-20,-2H20V-8H-20Z", "#f0b84a");
const books: Prop = () =>
  shadow(40) +
  [
    ["#e8604c", 0, 0],
    ["#4c93dc", 6, -14],
    ["#5cb56c", -5, -28],
    ["#f0b84a", 3, -42],
  ]
    .map(
      ([color, x, y]) =>
        paint(`M${Number(x) - 36},${y}h72v-12h-72Z`, String(color)) +
        paint(`M${Number(x) - 32},${Number(y) - 2.5}h66v-7h-66Z`, "#fff6e0"),
    )
    .join("") +
  line("M6,-56Q20,-92 40,-100", "#fff", 4);
const tea: Prop = (mood) =>
  [0, 1, 2]
    .map((row) =>
      paint(
        [-44, -22, 0, 22, 44].map((x) => ellipse(x + row * 7 - 7, -row * 13 - 4, 14, 9)).join(""),
        mix("#5fa86a", mood.near, 0.1 + row * 0.12),
      ),
    )
    .join("");

const grave: Prop = (mood, seed) => {
  const stone = mix("#8f8aa8", mood.near, 0.3);
  return (
    shadow(26) +
    `<g transform="rotate(${(seed % 5) * 3 - 6})">${paint("M-20,0V-44Q0,-68 20,-44V0Z", stone)}${paint("M4,0V-54Q18,-52 20,-44V0Z", dark(stone, 0.2))}${line("M-8,-38H8M-8,-28H8M-8,-18H8", dark(stone, 0.4), 2.5)}</g>${seed % 2 ? paint("M22,0Q20,-16 28,-26Q36,-16 34,0Z", "#8fd0ff", ' opacity="0.85"') : ""}`
  );
};
const bareTree: Prop = (mood) =>
  shadow(26) +
  line(
    "M0,0Q-6,-40 4,-64M0,-36Q-28,-48 -34,-80M2,-52Q24,-62 34,-92M4,-64Q0,-84 -8,-104M-24,-58Q-40,-58 -50,-70M22,-68Q40,-68 50,-78",
    dark(mood.roof, 0.2),
    8,
  );
const theatre: Prop = (mood) =>
  shadow(66) +
  glow(0, -40, 80) +
  paint("M-58,0V-76H58V0Z", "#5a2f4a") +
  paint("M-46,-8V-66H46V-8Z", "#ffe0a0") +
  paint("M-46,-66Q-40,-30 -24,-8H-46ZM46,-66Q40,-30 24,-8H46Z", "#c8453c") +
  paint(`${ellipse(-8, -42, 7)}M-16,-8L-12,-36H-2L2,-8ZM10,-8L14,-30L24,-8Z`, "#3a2452") +
  paint("M-72,-74Q0,-98 72,-74L58,-92Q0,-116 -58,-92Z", mood.roof);
const lute: Prop = () =>
  shadow(30) +
  `<g transform="rotate(14)">${paint("M0,-4Q-34,-8 -28,-44Q-18,-64 -5,-72V-116H5V-72Q18,-64 28,-44Q34,-8 0,-4Z", "#b8704a")}${paint(ellipse(0, -36, 9), "#5a2f3c")}${line("M-4,-14V-112M0,-14V-112M4,-14V-112", "#ffe9c4", 1.4)}</g>`;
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
const court: Prop = (mood) =>
  shadow(70) +
  building(0, 0, 140, 1, { ...mood, wall: "#5a4a7c", roof: "#241c4a" }) +
  paint("M-6,-12L-4,-60H4L6,-12Z", "#c8453c") +
  paint(ellipse(0, -66, 8, 11), "#3a2452");

const tower =
  (floors: number): Prop =>
  (mood) =>
    shadow(60) + glow(0, -100, 110) + building(0, 0, 100, floors, { ...mood, wall: "#b98a6a" }, 0.88);
const sword: Prop = () =>
  shadow(34) +
  paint("M-34,0Q0,-26 34,0Z", "#7c7690") +
  `<g transform="rotate(9)">${paint("M-8,-8V-72L0,-84L8,-72V-8Z", "#dfe6f6")}${paint("M0,-8V-84L8,-72V-8Z", "#9fb0d0")}${paint("M-22,-80H22V-88H-22Z", "#f0b84a")}${paint("M-5,-88V-114H5V-88Z", "#8a3a4c")}</g>`;
const phoenix: Prop = () =>
  glow(0, -56, 76, "#ff8a4a") +
  paint("M-26,0H26L18,-16H-18Z", "#7c6484") +
  paint("M0,-16Q-20,-34 -60,-96Q-22,-84 -8,-60Q-14,-96 0,-118Q14,-96 8,-60Q22,-84 60,-96Q20,-34 0,-16Z", "#ff7a3c") +
  paint("M0,-24Q-10,-44 -26,-66Q-6,-58 0,-40Q6,-58 26,-66Q10,-44 0,-24Z", "#ffe08a");
const greatLamp: Prop = () =>
  glow(0, -64, 110, "#ffe08a") + line("M-30,0L0,-16L30,0", "#a5651a", 9) + lantern(0, -62, 34, true, "#f0a03c");
const lampGroup: Prop = (_mood, seed) =>
  [0, 1, 2]
    .map((i) =>
      lantern(
        (i - 1) * 26,
        -26 - ((seed + i * 3) % 5) * 13,
        8 + ((seed + i) % 3) * 2,
        true,
        ["#ef5f45", "#f0a03c", "#e8506a"][(seed + i) % 3],
      ),
    )
    .join("");

export const props = {
  house,
  bloom,
  lamp,
  pine: pine(false),
  snowPine: pine(true),
  bamboo,
  rock,
  peak,
  bush,
  flowers,
  mushroom,
  pavilion,
  stall,
  gate,
  teapot,
  forge,
  garden,
  boat,
  willow,
  lotus,
  well,
  bridge,
  lion,
  clock,
  arena,
  mine,
  cabin,
  crystal,
  frozenLake,
  bell,
  post,
  wolfDen,
  shell,
  coral,
  palm,
  wreck,
  seaEye,
  conch,
  drum,
  rod,
  sheep,
  fallenStar,
  windmill,
  isle,
  puff,
  kite,
  school,
  books,
  tea,
  grave,
  bareTree,
  theatre,
  lute,
  butterflies,
  court,
  tower: tower(4),
  greatTower: tower(7),
  sword,
  phoenix,
  greatLamp,
  lampGroup,
} satisfies Record<string, Prop>;

export type PropName = keyof typeof props;
