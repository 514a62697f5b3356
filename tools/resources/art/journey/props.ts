/*
 * Draws roadside things as SVG strings around a foot at (0, 0), where up is negative y. The pieces
 * are concatenated in paint order, so a shadow or glow goes in early and details that must show go
 * in last. Seeds are reduced with `%` to choose floors, colours or tilt, so they should be whole
 * numbers from 0 up; a negative one can give an undefined colour or a house without floors.
 * `props` gathers the drawings by name, and `PropName` follows from its keys.
 */
import { building, lantern } from "../land";
import { ellipse, INK, mix } from "../sketch";
import { nature } from "./nature";
import { dark, glow, line, type Prop, paint, shadow } from "./pencil";

/**
 * An even seed gives one floor and an odd seed two, while the wall tint repeats every four seeds:
 * seed 7 gives two floors and a mix share of 3 * 0.08 = 0.24.
 */
const house: Prop = (mood, seed) =>
  shadow(62) + building(0, 0, 112, 1 + (seed % 2), { ...mood, wall: mix(mood.wall, "#ffe0b0", (seed % 4) * 0.08) });

/**
 * The lantern is scaled by 11 / 20, so its cord ends 34 * 0.55 = 18.7 above -58, at about -76.7,
 * where it meets the arm at -76. Size and height must change together.
 */
const lamp: Prop = (mood) =>
  shadow(14) +
  paint("M-3,0L-2,-76H2L3,0Z", dark(mood.roof)) +
  line("M0,-76H20", dark(mood.roof), 4) +
  lantern(20, -58, 11, true);

const pavilion: Prop = (mood) =>
  shadow(56) +
  paint("M-50,0H50L44,-10H-44Z", mix(mood.wall, "#8a83a0", 0.4)) +
  paint("M-38,-10h6v-46h-6ZM32,-10h6v-46h-6ZM-10,-10h5v-46h-5ZM7,-10h5v-46h-5Z", "#b8483c") +
  paint("M-66,-50Q-34,-56 -12,-94H12Q34,-56 66,-50Q0,-62 -66,-50Z", mood.roof) +
  line("M-66,-50Q0,-62 66,-50", "#f0b84a", 3) +
  paint(ellipse(0, -98, 6), "#f0b84a") +
  line("M-46,-50v16M46,-50v16", "#c98a3a", 1.6) +
  paint(`${ellipse(-46, -30, 5, 6)}${ellipse(46, -30, 5, 6)}`, "#ffe09a");

/**
 * The stripes are added last, so the scalloped awning covers the tops of the posts and of the
 * goods.
 */
const stall: Prop = (_mood, seed) => {
  const cloth = ["#e8604c", "#4c93dc", "#f0a83c", "#5a9c7c"][seed % 4];
  // Stripes are 14 wide at the top and 16 at the bottom, so the awning flares: the first runs from
  // -42 to -48 on its left side, the sixth from 42 to 48 on its right. Neighbours share their
  // edges.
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

/**
 * The roof is painted after the chimney and hides its foot. Both puffs of smoke lie in one path,
 * so the 0.35 opacity does not add up where they overlap.
 */
const forge: Prop = (mood) =>
  shadow(58) +
  glow(0, -26, 70, "#ff8a4a") +
  paint("M-50,0L-44,-58H44L50,0Z", mix("#7a6a7c", mood.near, 0.25)) +
  paint("M22,-58V-112H40V-58Z", "#5a4a60") +
  paint("M-56,-54Q0,-84 56,-54L48,-46H-48Z", dark(mood.roof, 0.1)) +
  paint("M-22,0V-26Q0,-48 22,-26V0Z", "#ff9a3c") +
  paint("M-12,0Q-14,-18 0,-32Q14,-18 12,0Z", "#fff0a8") +
  paint(`${ellipse(31, -122, 12, 9)}${ellipse(42, -140, 15, 10)}`, "#fff", ' opacity="0.35"');

/**
 * An odd seed gives a ribbed canopy, an even one a mast with a sail. Both stand on the same hull,
 * and no shadow is drawn beneath it.
 */
const boat: Prop = (_mood, seed) =>
  paint("M-56,-16Q0,6 58,-20L42,8Q0,18 -38,8Z", "#8a5440") +
  paint("M-52,-14Q0,6 54,-17L52,-11Q0,12 -49,-8Z", "#d9a868") +
  (seed % 2
    ? paint("M-24,-8Q-24,-44 4,-44T32,-10Q4,2 -24,-8Z", "#c9a06a") +
      line("M-16,-10Q-16,-38 4,-40M4,-4Q4,-24 4,-42M24,-10Q24,-36 4,-40", "#8a6240", 2)
    : line("M0,0V-70", "#6a4038", 4) + paint("M3,-68Q40,-44 34,-12L3,-16Z", "#fff0d8"));

const well: Prop = (mood) =>
  shadow(42) +
  paint("M-34,0L-30,-34H30L34,0Q0,12 -34,0Z", "#8f8aa4") +
  paint(ellipse(0, -34, 30, 9), "#2a3a6a") +
  line("M-28,-34V-78M28,-34V-78", "#6a4038", 6) +
  paint("M-46,-74Q0,-104 46,-74Q0,-84 -46,-74Z", mood.roof) +
  line("M0,-80V-52", "#d9a868", 2);

/**
 * Deck and rail are the same arch at different heights, and the posts are placed by hand to fit.
 * At the middle the deck's curve peaks at -7 - 28 = -35 and the rail's at -54, which the post from
 * -36 to -56 spans. Bending the arch means moving the posts too.
 */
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

/**
 * The two torches are one drawing repeated at x = -54 and x = 54, with coordinates written
 * relative to `x`. They come after the ring and so stand before its edge.
 */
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

/**
 * The rails run down to y = 34, below the foot line, so this drawing needs some room under its
 * origin.
 */
const mine: Prop = (mood, seed) =>
  nature.peak(mood, seed) +
  paint("M-30,0V-40Q0,-66 30,-40V0Z", "#1d1430") +
  line("M-30,0V-42M30,0V-42M-36,-44H36", "#9a6a44", 8) +
  glow(0, -18, 30) +
  line("M-14,6L-40,30M10,6L0,34", "#8f8aa4", 4);

/**
 * Doubling the seed makes it even, which holds `house` to one floor; the snow is shaped for that
 * roof, whose ridge lies near -71. Seed 3 becomes 6: one floor and a wall mix of 0.16.
 */
const cabin: Prop = (mood, seed) =>
  house({ ...mood, roof: "#8a5a58", wall: "#c98f6a" }, seed * 2) +
  paint("M-60,-38Q-30,-50 -18,-66H18Q30,-50 60,-38Q40,-44 24,-40T-8,-42T-36,-38Q-48,-36 -60,-38Z", "#ffffff");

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

const wreck: Prop = () =>
  shadow(66) +
  paint("M-72,-22Q-10,8 70,-44L56,4Q0,20 -48,6Z", "#7a5048") +
  line("M-50,-8Q0,8 58,-22M-44,2Q0,14 54,-8", "#5a3840", 3) +
  line("M4,-6L-8,-104M22,-14L30,-62", "#5a3840", 7) +
  paint("M-6,-96Q40,-78 34,-40L-2,-50Z", "#e8dcc8", ' opacity="0.85"');

/**
 * Only the drum is inside the rotated group. The shadow stays outside it, so it lies flat
 * whichever way the drum leans.
 */
const drum: Prop = (_mood, seed) =>
  shadow(44) +
  `<g transform="rotate(${seed % 2 ? -12 : 10})">${paint("M-36,-8Q-46,-38 -36,-68H36Q46,-38 36,-8Q0,6 -36,-8Z", "#c8453c")}${paint(ellipse(0, -68, 37, 13), "#fff0d0")}${paint(ellipse(0, -68, 20, 7), "#e8c890")}${line("M-38,-56Q0,-42 38,-56M-38,-20Q0,-4 38,-20", "#f0b84a", 4)}</g>`;

/**
 * The bolt reaches up to -178, well above the usual height of about 100, so the space over this
 * drawing matters.
 */
const rod: Prop = () =>
  shadow(16) +
  line("M0,0V-112", "#8f8aa4", 5) +
  paint(ellipse(0, -116, 6), "#f0b84a") +
  line("M0,-60L-26,0M0,-60L26,0", "#6c6484", 2.5) +
  `<path d="M2,-122L-10,-150H2L-6,-178L20,-142H8L16,-122Z" fill="#fff3a8" opacity="0.9"/>`;

/**
 * Four sails a quarter turn apart, set off by 20 degrees. Moving to the hub is written before
 * turning, so each sail turns about the hub and not about the foot. Their far corners are about 62
 * from the hub, which is 78 up, so they clear the ground. The hub is painted last to cover where
 * they meet.
 */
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

/**
 * The string comes first, so the kite covers its upper end. The tail is in the rotated group and
 * swings with the kite.
 */
const kite: Prop = (_mood, seed) =>
  line("M0,0Q-30,-50 10,-96", "#fff6e8", 2) +
  `<g transform="translate(12 -112) rotate(${seed % 2 ? 18 : -14})">${paint("M0,-34L26,0L0,38L-26,0Z", "#e8604c")}${paint("M0,-34L26,0H-26Z", "#ffd98e")}${line("M0,-34V38M-26,0H26", "#8a3a3c", 2)}${line("M0,38q-12,14 0,26t0,26", "#4c93dc", 4)}</g>`;

const school: Prop = (mood) => shadow(72) + building(0, 0, 150, 2, mood) + paint("M-20,-2H20V-8H-20Z", "#f0b84a");

/**
 * Each row holds a colour and the offset of one book, from the bottom up. TypeScript types the
 * mixed entries as string or number, hence the conversions. Books are 12 thick at steps of 14, so
 * the top one ends at -54, just under the start of the white line.
 */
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

/**
 * Each row moves 7 to the right and 13 up from the one before, so the bushes, 18 high, overlap.
 * The mix with `mood.near` grows from 0.1 to 0.34.
 */
const tea: Prop = (mood) =>
  [0, 1, 2]
    .map((row) =>
      paint(
        [-44, -22, 0, 22, 44].map((x) => ellipse(x + row * 7 - 7, -row * 13 - 4, 14, 9)).join(""),
        mix("#5fa86a", mood.near, 0.1 + row * 0.12),
      ),
    )
    .join("");

/**
 * The tilt runs from -6 to 6 degrees in steps of 3: seed 4 gives 4 * 3 - 6 = 6. Odd seeds add a
 * blue shape beside the stone, outside the rotated group, so it stays upright.
 */
const grave: Prop = (mood, seed) => {
  const stone = mix("#8f8aa8", mood.near, 0.3);
  return (
    shadow(26) +
    `<g transform="rotate(${(seed % 5) * 3 - 6})">${paint("M-20,0V-44Q0,-68 20,-44V0Z", stone)}${paint("M4,0V-54Q18,-52 20,-44V0Z", dark(stone, 0.2))}${line("M-8,-38H8M-8,-28H8M-8,-18H8", dark(stone, 0.4), 2.5)}</g>${seed % 2 ? paint("M22,0Q20,-16 28,-26Q36,-16 34,0Z", "#8fd0ff", ' opacity="0.85"') : ""}`
  );
};

/**
 * The order gives the depth: dark front, bright stage, curtains, then the silhouettes, with the
 * roof last over the top edge. `ellipse` yields path data, so the head joins the bodies in one
 * path.
 */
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

/**
 * Only wall and roof colours are replaced, so the windows still follow `mood.night`.
 */
const court: Prop = (mood) =>
  shadow(70) +
  building(0, 0, 140, 1, { ...mood, wall: "#5a4a7c", roof: "#241c4a" }) +
  paint("M-6,-12L-4,-60H4L6,-12Z", "#c8453c") +
  paint(ellipse(0, -66, 8, 11), "#3a2452");

/**
 * Returns a prop with its floor count fixed. Storeys narrow by 0.88 instead of the default 0.82,
 * and each lifts the next by 0.56 of its width. From a width of 100, four floors end about 191 up
 * and seven about 279, far above the usual 100.
 */
const tower =
  (floors: number): Prop =>
  (mood) =>
    shadow(60) + glow(0, -100, 110) + building(0, 0, 100, floors, { ...mood, wall: "#b98a6a" }, 0.88);

/**
 * The mound is painted before the blade, and the guard after it, covering its upper end. The
 * second blade path shades the right half.
 */
const sword: Prop = () =>
  shadow(34) +
  paint("M-34,0Q0,-26 34,0Z", "#7c7690") +
  `<g transform="rotate(9)">${paint("M-8,-8V-72L0,-84L8,-72V-8Z", "#dfe6f6")}${paint("M0,-8V-84L8,-72V-8Z", "#9fb0d0")}${paint("M-22,-80H22V-88H-22Z", "#f0b84a")}${paint("M-5,-88V-114H5V-88Z", "#8a3a4c")}</g>`;

const greatLamp: Prop = () =>
  glow(0, -64, 110, "#ffe08a") + line("M-30,0L0,-16L30,0", "#a5651a", 9) + lantern(0, -62, 34, true, "#f0a03c");

/**
 * Consecutive values modulo 3 give the three lanterns different sizes and colours. Heights step by
 * 13 between -26 and -78: seed 1 puts them at -39, -78 and -52, with sizes 10, 12 and 8.
 */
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

/**
 * `nature` is spread first, so an entry below with the same name would replace its drawing.
 * `satisfies` checks the entries against `Prop` yet keeps the exact keys, which a plain `Record`
 * annotation would widen to `string`.
 */
export const props = {
  ...nature,
  house,
  lamp,
  pavilion,
  stall,
  gate,
  teapot,
  forge,
  boat,
  well,
  bridge,
  lion,
  clock,
  arena,
  mine,
  cabin,
  bell,
  post,
  wreck,
  drum,
  rod,
  windmill,
  kite,
  school,
  books,
  tea,
  grave,
  theatre,
  lute,
  court,
  tower: tower(4),
  greatTower: tower(7),
  sword,
  greatLamp,
  lampGroup,
} satisfies Record<string, Prop>;

export type PropName = keyof typeof props;
