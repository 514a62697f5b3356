/*
 * Draws the places of the fights as SVG: for each arena a tall background and a separate plate for
 * the enemies. An entry of ARENAS chooses mood, floor, colours and seed; field() stacks sky, land,
 * floor, mist and lamps, and terrace() goes in front. What comes later in the text covers what
 * came before, so the order of the pieces is the order of depth. The floors take their chance
 * values from the roll they are given, so an added call shifts the values of the shapes after it.
 */
import { type Feature, garland, gradient, landscape, mist, point, town, tree } from "./land";
import { type Mood, moods } from "./moods";
import type { Picture } from "./raster";
import { dice, ellipse, INK, mix } from "./sketch";
import { unlit } from "./unlit";

/** Wider and taller than any screen, as the camera moves back at times. */
const WIDTH = 800;
/**
 * The floor is 1780 - 650 = 1130 high. The floors below spread their shapes over fixed depths of
 * about that size, so they need a change along with this.
 */
const HEIGHT = 1780;
/** The far shore; the enemies' stage stands before it in the middle of the picture. */
const SHORE = 650;

/**
 * Each kind needs a painter in floors and a pair of colours in GROUND.
 */
export type Floor = "water" | "court" | "meadow" | "melons" | "ice" | "embers";

interface Arena {
  /**
   * A key of moods. It is a plain string, so the compiler does not notice a misspelt one.
   */
  mood: string;
  floor: Floor;
  stone: string;
  accent: string;
  /**
   * With none, or with "gate", field() puts a town behind the land, and with any other feature a
   * tree.
   */
  feature?: Feature;
  seed: number;
  /** In the night in which the lamps went out. */
  isDark?: boolean;
}

/**
 * The place in this list becomes the number in the file names, from 1 on, so a new arena belongs
 * at the end. The last entry is the seventh again without isDark: the same place with its lamps
 * lit.
 */
const ARENAS: Arena[] = [
  { mood: "dusk", floor: "court", stone: "#a98bb8", accent: "#f0b84a", seed: 5 },
  { mood: "forest", floor: "meadow", stone: "#8fae9a", accent: "#e8e08a", feature: "bamboo", seed: 3 },
  { mood: "night", floor: "water", stone: "#7a78b8", accent: "#8fd0ff", seed: 1 },
  { mood: "ember", floor: "embers", stone: "#a8706c", accent: "#ff9a4a", feature: "falls", seed: 7 },
  { mood: "snow", floor: "ice", stone: "#b8cbe6", accent: "#ffffff", feature: "steps", seed: 4 },
  { mood: "dawn", floor: "water", stone: "#c8a8b8", accent: "#ffe0a0", seed: 2 },
  { mood: "night", floor: "court", stone: "#8a80c0", accent: "#f0b84a", feature: "gate", seed: 6, isDark: true },
  { mood: "dawn", floor: "meadow", stone: "#b8a890", accent: "#ffe0a0", feature: "river", seed: 8 },
  { mood: "ember", floor: "court", stone: "#b07a70", accent: "#f0b84a", feature: "gate", seed: 9 },
  { mood: "night", floor: "court", stone: "#8a80c0", accent: "#f0b84a", feature: "gate", seed: 6 },
];

/** Round stones on which the enemies stand; the picture is laid around its middle. */
function plate({ stone, accent }: Arena): string {
  // Everything here is centred on 520,290 in a space 1040 wide, which arenaPictures stretches by
  // 1.423 to its 1480.
  const ring = (rx: number, ry: number, paint: string) => `<path d="${ellipse(520, 290, rx, ry)}" ${paint}/>`;
  const marks = Array.from({ length: 16 }, (_, i) => {
    const a = (i * Math.PI) / 8;
    // Sixteen spokes, from the edge of the inner disc to just inside the ring at 426. The first
    // one runs from 850,290 to 940,290.
    return `M${point(520 + Math.cos(a) * 330, 290 + Math.sin(a) * 148)}L${point(520 + Math.cos(a) * 420, 290 + Math.sin(a) * 190)}`;
  }).join("");
  const dark = mix(stone, INK, 0.5);
  const carving = Array.from({ length: 17 }, (_, i) => {
    // Only the front half, as y grows downwards and the sine is positive here. The strokes are
    // longest in the middle: at i = 8 the angle is a right one and the length 18, against 9 at
    // both ends.
    const a = Math.PI * (0.08 + (i / 16) * 0.84);
    return `M${point(520 + Math.cos(a) * 500, 302 + Math.sin(a) * 226)}v${(6 + Math.sin(a) * 12).toFixed(1)}`;
  }).join("");
  // From the back to the front: shadow, side wall, carving, then the top. The rings go from the
  // widest to the smallest, as the filled ones would hide what is drawn before them.
  return (
    `<defs>${gradient("top", [
      [0, mix(stone, "#ffffff", 0.35)],
      [1, mix(stone, INK, 0.15)],
    ])}</defs><path d="${ellipse(520, 334, 518, 224)}" fill="${INK}" opacity="0.3"/><path d="M20,290V316Q60,556 520,556Q980,556 1020,316V290Z" fill="${dark}"/>` +
    `<path d="${carving}" stroke="${mix(dark, INK, 0.5)}" stroke-width="7" stroke-linecap="round"/><path d="M21,314Q62,553 520,553Q978,553 1019,314" fill="none" stroke="${accent}" stroke-width="5" opacity="0.6"/>` +
    ring(500, 226, `fill="url(#top)"`) +
    ring(470, 211, `fill="none" stroke="${accent}" stroke-width="8" opacity="0.9"`) +
    ring(426, 192, `fill="none" stroke="${mix(stone, INK, 0.35)}" stroke-width="4"`) +
    ring(330, 148, `fill="${mix(stone, "#ffffff", 0.18)}" stroke="${accent}" stroke-width="5"`) +
    `<path d="${marks}" stroke="${mix(stone, INK, 0.35)}" stroke-width="4"/><path d="M520,166Q690,200 520,290Q350,380 520,414Q800,400 790,290Q780,180 520,166Z" fill="${accent}" opacity="0.35"/>`
  );
}

/** Rows that widen towards us. */
const row = (i: number, count: number) => SHORE + (HEIGHT - SHORE) * (i / count) ** 1.9;

const floors: Record<Floor, (mood: Mood, roll: () => number) => string> = {
  water: (mood, roll) => {
    const glints = Array.from({ length: 120 }, () => {
      const t = roll() ** 1.4;
      const wide = 14 + t * 90;
      return `<path d="M${(roll() * (WIDTH + 80) - 80).toFixed(0)},${(SHORE + 14 + t * 1100).toFixed(0)}h${wide.toFixed(0)}" stroke-width="${(2 + t * 4).toFixed(1)}" opacity="${(0.12 + roll() * 0.3).toFixed(2)}"/>`;
    }).join("");
    const pads = Array.from({ length: 16 }, (_, i) => {
      const t = 0.12 + (i / 16) * 0.72;
      // Pads alternate between the two sides and keep their centres within 190 of the edge, which
      // leaves the middle open. They grow from a radius of 22 to 57.
      const [x, y, r] = [i % 2 ? WIDTH - roll() * 190 : roll() * 190, SHORE + t * 1100, 16 + t * 52];
      const flower =
        i % 3 === 0
          ? `<path d="M${x - r * 0.5},${y - r * 0.3}Q${x - r * 0.5},${y - r * 0.9} ${x - r * 0.1},${y - r * 0.5}Q${x},${y - r * 1.2} ${x + r * 0.12},${y - r * 0.5}Q${x + r * 0.5},${y - r * 0.9} ${x + r * 0.5},${y - r * 0.3}Q${x},${y} ${x - r * 0.5},${y - r * 0.3}Z" fill="${mix(mood.bloom, "#ffffff", 0.3)}"/>`
          : "";
      // An almost complete oval that starts and ends at its centre, which leaves a narrow notch at
      // the right.
      return `<path d="M${x},${y}L${x + r},${y - r * 0.12}A${r},${r * 0.38} 0 1,1 ${x + r * 0.8},${y - r * 0.26}Z" fill="${mix(mood.near, "#5fa87a", 0.45)}"/>${flower}`;
    }).join("");
    return `<g stroke="${mood.light}" stroke-linecap="round">${glints}</g>${pads}`;
  },
  court: (mood) => {
    const line = mix(mood.near, mood.light, 0.28);
    // The joints start close together and spread: 650, then 657, and the last at 1641.
    const across = Array.from({ length: 15 }, (_, i) => `M0,${row(i, 15).toFixed(0)}H${WIDTH}`).join("");
    const along = Array.from({ length: 25 }, (_, i) => {
      // From -12 to 12. The lines stand 44 apart at the shore and 230 at the bottom, so they seem
      // to meet in the distance, and the outer ones start beyond the picture to leave no bare
      // corner.
      const out = i - 12;
      return `M${(WIDTH / 2 + out * 44).toFixed(0)},${SHORE}L${(WIDTH / 2 + out * 230).toFixed(0)},${HEIGHT}`;
    }).join("");
    // 140 wide at the shore and 660 at the bottom. The gold lines keep to about 0.86 of its half
    // width at both ends, so they follow the same perspective.
    const carpet = `M${WIDTH / 2 - 70},${SHORE}H${WIDTH / 2 + 70}L${WIDTH / 2 + 330},${HEIGHT}H${WIDTH / 2 - 330}Z`;
    return `<path d="${across}${along}" stroke="${line}" stroke-width="4" opacity="0.5"/><path d="${carpet}" fill="${mix("#b8404a", mood.near, 0.35)}"/><path d="M${WIDTH / 2 - 60},${SHORE}L${WIDTH / 2 - 284},${HEIGHT}M${WIDTH / 2 + 60},${SHORE}L${WIDTH / 2 + 284},${HEIGHT}" stroke="#f0b84a" stroke-width="7" opacity="0.75"/>`;
  },
  meadow: (mood, roll) => {
    const grass = mix(mood.near, "#a8d070", 0.35);
    return Array.from({ length: 190 }, () => {
      const t = roll() ** 1.3;
      const [x, y, s] = [roll() * WIDTH, SHORE + 20 + t * 1130, 8 + t * 26];
      // About one in six is a flower; the others become tufts of grass.
      if (roll() < 0.16)
        return `<circle cx="${x.toFixed(0)}" cy="${(y - s).toFixed(0)}" r="${(s * 0.24).toFixed(1)}" fill="${mix(mood.bloom, "#ffffff", 0.5)}"/>`;
      return `<path d="M${point(x - s * 0.5, y)}Q${point(x - s * 0.5, y - s * 0.8)} ${point(x - s * 0.9, y - s)}Q${point(x, y - s * 0.7)} ${point(x, y - s * 0.1)}Q${point(x + s * 0.1, y - s)} ${point(x + s * 0.3, y - s * 1.4)}Q${point(x + s * 0.5, y - s * 0.6)} ${point(x + s * 0.5, y)}Z" fill="${grass}" opacity="${(0.5 + t * 0.5).toFixed(2)}"/>`;
    }).join("");
  },
  // furrows, with the fruit at both sides: the middle is for what is played there
  melons: (mood, roll) => {
    const furrows = Array.from({ length: 13 }, (_, i) => {
      // Each furrow fills half a step of the rows and leaves the other half as a gap.
      const [y, next] = [row(i + 0.6, 14), row(i + 1.1, 14)];
      // A quadratic curve gets only halfway to its control point, so the middle hangs lower by a
      // quarter of the furrow's height.
      const sag = (next - y) * 0.5;
      return `<path d="M0,${y.toFixed(0)}Q${WIDTH / 2},${(y + sag).toFixed(0)} ${WIDTH},${y.toFixed(0)}V${next.toFixed(0)}Q${WIDTH / 2},${(next + sag).toFixed(0)} 0,${next.toFixed(0)}Z"/>`;
    }).join("");
    const leaf = mix(mood.near, "#7fc05a", 0.62);
    const plants = Array.from({ length: 18 }, (_, i) => {
      const t = (i + 0.5) / 18;
      const [y, s] = [SHORE + 34 + t ** 1.5 * 1050, 16 + t * 40];
      // The strip for the plants narrows from about 95 to 47 while they grow from 17 to 55, so the
      // near ones do not crowd into the middle.
      const x = i % 2 ? WIDTH - 44 - roll() * (96 - t * 50) : 44 + roll() * (96 - t * 50);
      const leaves = [-1.5, -0.8, 0.9, 1.6]
        .map((at, k) => `<path d="${ellipse(x + at * s, y + (k % 2 ? -0.2 : 0.35) * s, s * 0.72, s * 0.36)}"/>`)
        .join("");
      const stripes = [-0.62, 0, 0.62]
        .map(
          (at) =>
            `M${point(x + at * s * 0.5, y - s * 0.86)}Q${point(x + at * s * 1.5, y - s * 0.1)} ${point(x + at * s * 0.5, y + s * 0.66)}`,
        )
        .join("");
      // Every third plant has a yellow blossom in place of a fruit. The plants come from far to
      // near, so nearer ones cover those behind.
      return (
        `<path d="${ellipse(x, y + s * 0.66, s * 1.3, s * 0.3)}" fill="${INK}" opacity="0.3"/><g fill="${leaf}" stroke="${mix(leaf, INK, 0.45)}" stroke-width="2.5">${leaves}</g>` +
        (i % 3 === 2
          ? `<path d="${ellipse(x, y - s * 0.5, s * 0.3, s * 0.3)}" fill="#ffd65a"/>`
          : `<path d="${ellipse(x, y - s * 0.1, s, s * 0.84)}" fill="${mix("#4f9c4a", mood.near, 0.12)}" stroke="${INK}" stroke-width="3.5"/><path d="${stripes}" fill="none" stroke="${mix("#1f5c36", mood.near, 0.1)}" stroke-width="${(s * 0.17).toFixed(1)}" stroke-linecap="round"/>`)
      );
    }).join("");
    return `<g fill="${mix(mood.near, "#4a2a2a", 0.55)}" opacity="0.55">${furrows}</g>${plants}`;
  },
  ice: (mood, roll) => {
    const cracks = Array.from({ length: 22 }, () => {
      const t = roll();
      let [x, y] = [roll() * WIDTH, SHORE + 30 + t * 1050];
      let d = `M${point(x, y)}`;
      for (let i = 0; i < 4; i++) {
        // Taking off 0.4 rather than 0.5 lets a crack wander both ways but drift to the right and,
        // below, towards us.
        x += (roll() - 0.4) * (60 + t * 130);
        y += (roll() - 0.4) * (14 + t * 44);
        d += `L${point(x, y)}`;
      }
      return d;
    }).join("");
    // Twelve drifts at alternating sides, from y 690 to 1702, each wider than the one before.
    const drifts = Array.from(
      { length: 12 },
      (_, i) =>
        `<ellipse cx="${i % 2 ? WIDTH - roll() * 140 : roll() * 140}" cy="${SHORE + 40 + i * 92}" rx="${70 + i * 16}" ry="${12 + i * 4}" fill="#fff" opacity="0.8"/>`,
    ).join("");
    return `<path d="${cracks}" fill="none" stroke="${mix(mood.sky[0], "#ffffff", 0.55)}" stroke-width="4" stroke-linejoin="round" opacity="0.7"/>${drifts}`;
  },
  embers: (mood, roll) => {
    const veins = Array.from({ length: 26 }, (_, i) => {
      // One vein falls in each of 26 equal strips, so chance can leave no large part of the floor
      // empty.
      const t = (i + roll()) / 26;
      let [x, y] = [roll() * WIDTH - 60, SHORE + 20 + t * 1120];
      let d = `M${point(x, y)}`;
      for (let k = 0; k < 5; k++) {
        // A vein always moves to the right, by at least 24 a step; only its height goes up and
        // down.
        x += 24 + t * 50 + roll() * 40;
        y += (roll() - 0.5) * (16 + t * 60);
        d += `L${point(x, y)}`;
      }
      return `<path d="${d}" stroke-width="${(3 + t * 9).toFixed(1)}"/>`;
    }).join("");
    // The same veins are drawn twice: broad and red, then dashed and light at 0.36 of the width,
    // so 12.0 becomes 4.3. Reusing the text keeps the core exactly on its vein, which new rolls
    // would not.
    return `<g fill="none" stroke-linejoin="round" stroke-linecap="round"><g stroke="#e8482a" opacity="0.75">${veins}</g><g stroke="${mood.light}" opacity="0.9" transform="translate(0 -1) scale(1 1)" stroke-dasharray="30 46">${veins.replace(/stroke-width="([\d.]+)"/g, (_, width) => `stroke-width="${(width * 0.36).toFixed(1)}"`)}</g></g>`;
  },
};

/**
 * The far colour is at the shore, and the near one is reached at 0.7 of the floor's height;
 * field() darkens it further to the bottom.
 */
const GROUND: Record<Floor, (mood: Mood) => [far: string, near: string]> = {
  water: (m) => [mix(m.sky[2], m.sky[1], 0.35), mix(m.sky[0], m.near, 0.45)],
  court: (m) => [mix(m.near, m.sky[2], 0.35), mix(m.near, INK, 0.3)],
  meadow: (m) => [mix(m.near, m.sky[2], 0.35), mix(m.near, INK, 0.2)],
  melons: (m) => [mix(mix("#a8704a", m.near, 0.3), m.sky[2], 0.25), mix("#6a4034", m.near, 0.35)],
  ice: (m) => [mix(m.sky[2], m.sky[1], 0.3), mix(m.sky[1], m.sky[0], 0.35)],
  embers: (m) => [mix(m.near, m.sky[1], 0.4), mix(m.near, INK, 0.45)],
};

/** The terrace on which the player's own five stand, above the cards. */
function terrace({ stone, accent }: Arena, mood: Mood): string {
  // arenaPictures adds the terrace after unlit() has been applied, so in the dark arena it keeps
  // the colours it gets here.
  const top = mix(stone, mood.near, 0.25);
  // Ovals wider than the picture: with 620 to each side of 400 the ends are cut off, and only a
  // gentle curve shows, its top at 1528 - 262 = 1266.
  const oval = (y: number, rx: number, ry: number) => ellipse(WIDTH / 2, y, rx, ry);
  return (
    `<defs>${gradient("terrace", [
      [0, mix(top, "#ffffff", 0.25)],
      [0.5, mix(top, INK, 0.22)],
      [1, mix(top, INK, 0.6)],
    ])}</defs><path d="${oval(1508, 640, 262)}" fill="${INK}" opacity="0.35"/><path d="${oval(1528, 620, 262)}" fill="url(#terrace)"/>` +
    `<path d="${oval(1532, 590, 244)}" fill="none" stroke="${accent}" stroke-width="7" opacity="0.85"/><path d="${oval(1540, 540, 220)}" fill="none" stroke="${mix(top, INK, 0.35)}" stroke-width="4"/>`
  );
}

/** The land and its floor, without the terrace in front. */
export function field(arena: Omit<Arena, "stone" | "accent">): string {
  const mood = moods[arena.mood];
  const [far, near] = GROUND[arena.floor](mood);
  // These two cases share the town; the other features share the tree near the left edge.
  const built = !arena.feature || arena.feature === "gate";
  const behind = built ? town(WIDTH, 800, mood, arena.seed) : tree(WIDTH * 0.12, 660, 330, mood, arena.seed);
  const lamps = mood.night ? garland(-20, 190, WIDTH + 20, 160, 40, 7, 15) : "";
  // The land begins at y 50, under a strip of sky 60 high, so the two overlap and no seam shows.
  // It reaches down to 850, and the floor then covers it from 650 on. The gradients' names must
  // differ within a picture, as terrace() adds its own to the same one.
  return (
    `<rect width="${WIDTH}" height="60" fill="${mood.sky[0]}"/><svg y="50" width="${WIDTH}" height="800" viewBox="0 0 ${WIDTH} 800">${landscape(WIDTH, 800, mood, arena.seed, behind, arena.feature)}</svg>` +
    `<defs>${gradient("floor", [
      [0, far],
      [0.7, near],
      [1, mix(near, INK, 0.4)],
    ])}</defs><rect y="${SHORE}" width="${WIDTH}" height="${HEIGHT - SHORE}" fill="url(#floor)"/>` +
    floors[arena.floor](mood, dice(arena.seed + 40)) +
    mist(WIDTH, SHORE - 70, 150, mood.sky[2], 0.55) +
    lamps
  );
}

/** Where fights take place: a background and the enemies' stage. */
export const arenaPictures = (): Picture[] =>
  ARENAS.flatMap((arena, i): Picture[] => [
    {
      path: `assets/battle_bg/battle_background${i + 1}.jpg`,
      width: WIDTH,
      height: HEIGHT,
      svg: (arena.isDark ? unlit(field(arena)) : field(arena)) + terrace(arena, moods[arena.mood]),
    },
    {
      path: `assets/battle_bg/battle_plate${i + 1}.png`,
      // wide enough for the outer ones, who stand a little behind the others
      width: 1480,
      height: 700,
      svg: `<g transform="translate(0 -37) scale(1.423 1.25)">${plate(arena)}</g>`,
      scale: 0.8,
    },
  ]);
