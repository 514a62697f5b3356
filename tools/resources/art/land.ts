/*
 * Composes scenery as SVG strings from a mood's colours and a seed. `landscape` stacks its layers
 * from back to front: sky, far ridges with mist, the caller's extras, near ground with an optional
 * feature, then the meadow; `town` returns houses, a tower and trees without a sky. Gradients are
 * found by id across the whole picture, so pieces share them: `sky` defines the `halo` that the
 * falls use as well. Functions take numbers in turn from their own `dice`, so adding or moving a
 * roll changes what is drawn after it.
 */
import { centred } from "./lettering";
import type { Mood } from "./moods";
import { dice, ellipse, INK, mix } from "./sketch";

/**
 * One decimal keeps long paths short. `meadow` also splits this text at its comma to fill `cx` and
 * `cy`, so the format must stay a plain pair.
 */
export const point = (x: number, y: number) => `${x.toFixed(1)},${y.toFixed(1)}`;

/**
 * Each entry is an offset from 0 to 1, a colour and an optional opacity. The gradient spans the
 * box of the shape it fills, and callers put the result inside `defs`. The id must not clash with
 * another in the same picture.
 */
export function gradient(id: string, colors: [number, string, number?][], vertical = true): string {
  const stops = colors
    .map(([at, color, alpha = 1]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${alpha}"/>`)
    .join("");
  return `<linearGradient id="${id}" x1="0" y1="0" x2="${vertical ? 0 : 1}" y2="${vertical ? 1 : 0}">${stops}</linearGradient>`;
}

/** What shines in the sky, seen at (0, 0) with the given radius. */
type Light = (radius: number, mood: Mood) => string;

const disc = (radius: number, color: string, more = "") => `<circle r="${radius}" fill="${color}"${more}/>`;

const moon: Light = (r, { light, sky }) =>
  disc(r, light) +
  `<g fill="${mix(light, sky[1], 0.3)}" opacity="0.5"><circle cx="${-r * 0.35}" cy="${-r * 0.2}" r="${r * 0.2}"/><circle cx="${r * 0.3}" cy="${r * 0.35}" r="${r * 0.26}"/><circle cx="${r * 0.3}" cy="${-r * 0.45}" r="${r * 0.12}"/></g>`;

/**
 * The outer edge is a half circle of radius r bulging left, the inner one a flatter arc of radius
 * 1.16r through the same two ends. The inner arc bulges about 0.57r, which leaves a sickle 0.43r
 * thick at its middle.
 */
const crescent: Light = (r, { light }) =>
  `<path transform="rotate(-28)" d="M${r * 0.1},${-r}A${r},${r} 0 1,0 ${r * 0.1},${r}A${r * 1.16},${r * 1.16} 0 0,1 ${r * 0.1},${-r}Z" fill="${light}"/>`;

/** Half behind a band of cloud. */
const veiled: Light = (r, { light, sky }) =>
  disc(r * 1.5, light) +
  `<g fill="${mix(sky[1], sky[2], 0.35)}"><path d="M${-r * 3.2},${r * 0.5}Q${-r},${r * 0.1} ${r * 3},${r * 0.56}Q${r},${r * 0.9} ${-r * 3.2},${r * 0.5}Z"/><path d="M${-r * 2},${r * 1.1}Q${r},${r * 0.74} ${r * 3.4},${r * 1.14}Q${r * 0.6},${r * 1.5} ${-r * 2},${r * 1.1}Z"/></g>`;

/**
 * Fourteen rays at 25.7 degrees make 359.8, practically a full turn. They start at 1.24r, leaving
 * a gap around the disc, and take turns between tips at 2.2r and 1.75r.
 */
const sun: Light = (r, { light }) =>
  Array.from(
    { length: 14 },
    (_, i) =>
      `<path transform="rotate(${i * 25.7})" d="M${-r * 0.13},${-r * 1.24}L0,${-r * (i % 2 ? 1.75 : 2.2)}L${r * 0.13},${-r * 1.24}Z" fill="${light}" opacity="0.55"/>`,
  ).join("") + disc(r, light);

/** No light of its own: a river of stars, and one that falls. */
const starRiver: Light = (r, { light }) => {
  // A fixed seed, so the pattern of stars is the same in each picture and only grows with `r`.
  const roll = dice(17);
  const dust = Array.from({ length: 170 }, () => {
    const along = (roll() - 0.5) * r * 16;
    // The sum of three rolls gathers around its middle, so stars crowd along the centre line and
    // thin out towards 2.85r on either side.
    const across = (roll() + roll() + roll() - 1.5) * r * 1.9;
    // Cubing keeps most stars small: a roll of 0.5 gives a radius of 0.8 + 0.125 * 3.4, about 1.2,
    // while the largest come near 4.2.
    return `<circle cx="${along.toFixed(0)}" cy="${across.toFixed(0)}" r="${(0.8 + roll() ** 3 * 3.4).toFixed(1)}"/>`;
  }).join("");
  // The falling star lies outside the rotated group, so its direction does not depend on the tilt
  // of the river.
  return `<g transform="rotate(-32)" fill="${mix(light, "#ffffff", 0.5)}"><ellipse rx="${r * 9}" ry="${r * 2.2}" fill="url(#halo)" opacity="0.4"/>${dust}</g><path d="M${r * 2.2},${r}L${r * 3.9},${-r * 0.2}L${r * 2.24},${r * 1.07}Z" fill="#fff"/>`;
};

/**
 * `sky` picks by seed modulo the length of the list, so adding, removing or reordering an entry
 * changes the light of existing seeds.
 */
const lights = {
  night: [moon, crescent, starRiver, veiled],
  day: [sun, veiled, (r: number, m: Mood) => disc(r, m.light)],
};

export function sky(width: number, height: number, mood: Mood, seed: number): string {
  const roll = dice(5 + seed);
  // Spreads the colours over the upper 72 percent; below that the last one simply continues. Three
  // colours fall at 0, 0.36 and 0.72. A single colour would divide zero by zero.
  const stops = mood.sky.map((color, i) => [(i / (mood.sky.length - 1)) * 0.72, color] as [number, string]);
  const radius = width * (0.07 + ((seed * 7) % 4) * 0.013);
  // Different multipliers make size, x and y vary out of step with each other. Seed 3 gives x =
  // 0.4 of the width and y = 0.26 of the height; over the seeds, x stays between 0.2 and 0.8 and y
  // between 0.17 and 0.26.
  const [x, y] = [width * (0.2 + ((seed * 3) % 7) * 0.1), height * (0.17 + ((seed * 5) % 4) * 0.03)];
  const kinds = mood.night ? lights.night : lights.day;
  // The same seed means another light by night than by day: 5 picks the crescent from four, but
  // the plain disc from three.
  const light = kinds[seed % kinds.length];
  // Stars keep to the upper 45 percent. By day no rolls are made at all.
  const stars = mood.night
    ? Array.from(
        { length: 60 },
        () =>
          `<circle cx="${(roll() * width).toFixed(0)}" cy="${(roll() * height * 0.45).toFixed(0)}" r="${(0.8 + roll() * 1.6).toFixed(1)}" fill="#fff" opacity="${(0.3 + roll() * 0.6).toFixed(2)}"/>`,
      ).join("")
    : "";
  // The remainder by 1 wraps a cloud back to the left: with seed 3, 0.16 + 0.69 = 0.85 of the
  // width, and a sum of 1.31 becomes 0.31. This is the cloud's origin, so its body may cross the
  // picture's edge.
  const drift = (at: number) => width * ((at + seed * 0.23) % 1);
  // `halo` is defined even when the round glow is left out, because the star river fills its own
  // ellipse with it. The clouds come last and so drift in front of the light.
  return (
    `<defs>${gradient("sky", stops)}<radialGradient id="halo"><stop offset="0" stop-color="${mood.light}" stop-opacity="0.9"/><stop offset="0.3" stop-color="${mood.light}" stop-opacity="0.35"/><stop offset="1" stop-color="${mood.light}" stop-opacity="0"/></radialGradient></defs>` +
    `<rect width="${width}" height="${height}" fill="url(#sky)"/>${stars}${light === starRiver ? "" : `<circle cx="${x}" cy="${y}" r="${radius * 5}" fill="url(#halo)"/>`}<g transform="translate(${x} ${y})">${light(radius, mood)}</g>` +
    cloud(drift(0.16), height * 0.13, width * 0.0013, mood) +
    cloud(drift(0.62), height * 0.3, width * 0.0013, mood) +
    cloud(drift(0.34), height * 0.37, width * 0.001, mood)
  );
}

/** A curled cloud in layers. */
export function cloud(x: number, y: number, size: number, mood: Mood): string {
  // By night the cloud stays close to the sky's second colour; by day it is mostly white.
  const color = mix(mood.sky[1], "#ffffff", mood.night ? 0.22 : 0.75);
  return `<g transform="translate(${x} ${y}) scale(${size})" opacity="0.85"><path d="M-130,20Q-150,-10 -110,-18Q-104,-50 -66,-40Q-44,-74 -6,-56Q30,-76 52,-42Q92,-50 96,-16Q140,-14 126,18Q60,30 -130,20Z" fill="${color}"/><path d="M-66,-2Q-70,-26 -46,-24Q-30,-20 -36,-6M14,0Q8,-32 38,-28Q58,-22 48,-4" fill="none" stroke="${mix(color, mood.sky[1], 0.5)}" stroke-width="6" stroke-linecap="round"/></g>`;
}

/**
 * Draws a filled outline whose top stays between `y - rise` and `y`. `color` at the crest passes
 * into `fade` at the foot, and `soft` chooses rolling ground instead of sharp hills.
 */
export function ridge(
  width: number,
  height: number,
  y: number,
  rise: number,
  seed: number,
  color: string,
  fade: string,
  soft = false,
): string {
  const roll = dice(seed);
  // Four sine waves, from broad to fine. The sizes add up to 1, which keeps their sum between -1
  // and 1. A shift of up to 7 covers a little more than a whole turn, so a wave can start
  // anywhere.
  const waves = [1, 2, 3.7, 6.1].map((speed, i) => ({
    speed: speed * (0.8 + roll() * 0.5),
    shift: roll() * 7,
    size: [0.5, 0.28, 0.15, 0.07][i],
  }));
  let d = `M0,${height}`;
  for (let x = 0; x <= width; x += width / 60) {
    const up = waves.reduce(
      (sum, wave) => sum + wave.size * Math.sin((x / width) * Math.PI * 2 * wave.speed + wave.shift),
      0,
    );
    // Soft ground maps the sum evenly onto 0 to 1. Otherwise the absolute value folds troughs up
    // into further peaks, with a crease where the sum crosses zero. A sum of -0.5 lifts soft
    // ground by 0.25 of `rise`, a sharp ridge by about 0.57.
    d += `L${point(x, y - (soft ? 0.5 + up * 0.5 : Math.abs(up) ** 0.8) * rise)}`;
  }
  // The leading # is cut off because the id is used inside `url(#...)`. Seed and colour tell
  // ridges apart, while `fade` is not part of the id.
  const id = `r${seed}${color.slice(1)}`;
  return `<defs>${gradient(id, [
    [0, color],
    [1, mix(color, fade, 0.75)],
  ])}</defs><path d="${d}L${width},${height}Z" fill="url(#${id})"/>`;
}

/**
 * A band that is clear at its top and bottom and densest halfway, so it has no visible edge. `y`
 * is its top, not its middle.
 */
export function mist(width: number, y: number, height: number, color: string, alpha = 0.6): string {
  const id = `m${Math.round(y)}${color.slice(1)}`;
  return `<defs>${gradient(id, [
    [0, color, 0],
    [0.5, color, alpha],
    [1, color, 0],
  ])}</defs><rect y="${y}" width="${width}" height="${height}" fill="url(#${id})"/>`;
}

/** A curved roof whose eaves turn up; the ridge is at the top. */
function roof(x: number, y: number, width: number, height: number, color: string): string {
  // `y` is the level of the eaves and `x` the middle. The tips reach 1.22 times the half width, so
  // a roof sticks out beyond the width it is given.
  const half = width / 2;
  // Runs from the left tip over the ridge to the right tip and back along the lower edge. The tips
  // lie 0.14 of the height above `y` and the middle of the edge 0.1 below it, which makes the
  // corners turn up.
  const d = `M${x - half * 1.22},${y - height * 0.14}Q${x - half * 0.8},${y + height * 0.02} ${x - half * 0.5},${y - height * 0.55}L${x - half * 0.42},${y - height}L${x + half * 0.42},${y - height}L${x + half * 0.5},${y - height * 0.55}Q${x + half * 0.8},${y + height * 0.02} ${x + half * 1.22},${y - height * 0.14}Q${x + half},${y + height * 0.12} ${x},${y + height * 0.1}Q${x - half},${y + height * 0.12} ${x - half * 1.22},${y - height * 0.14}Z`;
  // Nine tile lines fan out from the narrow ridge to the wide eaves; dividing by 4.6 instead of 4
  // keeps the outer two at 0.87 of the half width, inside the shape.
  const tiles = Array.from({ length: 9 }, (_, i) => {
    const t = (i - 4) / 4.6;
    return `M${x + t * half * 0.42},${y - height * 0.96}Q${x + t * half * 0.5},${y - height * 0.4} ${x + t * half},${y + height * 0.04}`;
  }).join("");
  // The last path repeats the lower edge of the outline as a golden rim, so a change to that edge
  // must be made in both.
  return (
    `<path d="${d}" fill="${color}"/><path d="${tiles}" fill="none" stroke="${mix(color, "#ffffff", 0.16)}" stroke-width="${Math.max(1, width * 0.008)}"/>` +
    `<path d="M${x - half * 0.5},${y - height}L${x + half * 0.5},${y - height}" stroke="${mix(color, "#f0b84a", 0.55)}" stroke-width="${height * 0.1}" stroke-linecap="round"/>` +
    `<path d="M${x - half * 1.22},${y - height * 0.14}Q${x - half},${y + height * 0.12} ${x},${y + height * 0.1}Q${x + half},${y + height * 0.12} ${x + half * 1.22},${y - height * 0.14}" fill="none" stroke="${mix(color, "#f0b84a", 0.4)}" stroke-width="${height * 0.06}"/>`
  );
}

/**
 * The body is drawn for size 20 and scaled, while the halo sits outside the scaled group and works
 * out its own radius of 4.4 sizes. Lit lanterns repeat the gradient `lamp` with the same content;
 * making it depend on `color` would let one lantern's glow apply to others, since they share the
 * id. An unlit lantern gets a small glint instead of the bright core.
 */
export function lantern(x: number, y: number, size: number, lit: boolean, color = "#ef5f45"): string {
  const halo = lit
    ? `<defs><radialGradient id="lamp"><stop offset="0" stop-color="#fff0b8" stop-opacity="0.9"/><stop offset="0.3" stop-color="#ffc46a" stop-opacity="0.42"/><stop offset="1" stop-color="#ff9a4a" stop-opacity="0"/></radialGradient></defs><circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${(size * 4.4).toFixed(1)}" fill="url(#lamp)"/>`
    : "";
  return (
    `${halo}<g transform="translate(${x} ${y}) scale(${size / 20})"><path d="M0,-34L0,-20M0,20L0,38" stroke="#c98a3a" stroke-width="3"/><path d="M-14,-17Q0,-23 14,-17Q25,0 14,17Q0,23 -14,17Q-25,0 -14,-17Z" fill="${color}"/>` +
    `<path d="M-5,-19Q-13,0 -5,19M5,-19Q13,0 5,19" fill="none" stroke="${mix(color, INK, 0.28)}" stroke-width="1.6"/>${lit ? `<path d="${ellipse(0, 0, 10, 14)}" fill="#fff0b0" opacity="0.7"/>` : `<path d="${ellipse(-7, -5, 4, 8)}" fill="#fff" opacity="0.3"/>`}<path d="M-11,-21L11,-21L9,-16L-9,-16ZM-9,16L9,16L11,21L-11,21Z" fill="#f0b84a"/></g>`
  );
}

/** Lit lanterns on a slack line. */
export function garland(
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  sag: number,
  count: number,
  size: number,
): string {
  // A straight line between the ends plus a parabola that is zero at both ends and equals `sag`
  // halfway.
  const at = (t: number): [number, number] => [x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + sag * 4 * t * (1 - t)];
  // A quadratic curve goes only half as far as its control point, hence twice the sag. The drawn
  // line then matches `at` exactly, and the lanterns hang on it.
  const [mx, my] = [(x1 + x2) / 2, (y1 + y2) / 2 + sag * 2];
  const lamps = Array.from({ length: count }, (_, i) => {
    // Dividing by `count + 1` keeps the ends free: three lanterns hang at 0.25, 0.5 and 0.75. A
    // count of 0 leaves the bare line.
    const [x, y] = at((i + 1) / (count + 1));
    // A lantern's cord begins 1.7 of its own sizes above its centre, so lowering it by 1.6 sizes
    // brings the cord about up to the line.
    return lantern(x, y + size * 1.6, size * (0.85 + (i % 3) * 0.12), true, ["#ef5f45", "#f0a03c", "#e8506a"][i % 3]);
  }).join("");
  return `<path d="M${x1},${y1}Q${mx},${my} ${x2},${y2}" fill="none" stroke="#4a2f4a" stroke-width="${size * 0.12}"/>${lamps}`;
}

function windows(x: number, y: number, width: number, height: number, mood: Mood): string {
  const pane = mood.night ? "#ffd483" : mix(mood.wall, "#5a4a6a", 0.5);
  const bars = mix(mood.roof, "#7a3a34", 0.5);
  // At least two windows, otherwise as many as fit their height. With the proportions `building`
  // passes, 0.76 / (0.1584 * 1.1) is about 4.4, so its storeys have four at any width.
  const count = Math.max(2, Math.round(width / (height * 1.1)));
  return Array.from({ length: count }, (_, i) => {
    const w = (width / count) * 0.66;
    // `x` is the middle of the row. A window fills 0.66 of its slot, and 0.17 stays free on either
    // side.
    const left = x - width / 2 + (width / count) * (i + 0.17);
    return `<rect x="${left}" y="${y}" width="${w}" height="${height}" fill="${pane}"/><path d="M${left},${y}h${w}v${height}h${-w}ZM${left + w / 2},${y}v${height}M${left},${y + height / 2}h${w}" fill="none" stroke="${bars}" stroke-width="${Math.max(1.5, height * 0.07)}"/>`;
  }).join("");
}

/** A house or, with more floors, a tower; (x, base) is the middle of its foot. */
export function building(x: number, base: number, width: number, floors: number, mood: Mood, shrink = 0.82): string {
  // The loop climbs from the ground, with `y` as the foot and `w` as the width of the current
  // storey. No floors give an empty string.
  const posts = mix(mood.roof, "#c2453a", 0.6);
  let svg = "";
  let [y, w] = [base, width];
  for (let floor = 0; floor < floors; floor++) {
    const height = w * 0.36;
    // The new storey is put before the earlier markup, so lower storeys are painted later and
    // their roofs cover the foot of the one above. Appending it instead would lay the upper walls
    // over the lower roof. The wall reaches 2 further down to hide the seam.
    svg =
      `<rect x="${x - w * 0.42}" y="${y - height}" width="${w * 0.84}" height="${height + 2}" fill="${mood.wall}"/><rect x="${x - w * 0.42}" y="${y - height}" width="${w * 0.84}" height="${height * 0.3}" fill="${INK}" opacity="0.18"/>` +
      windows(x, y - height * 0.66, w * 0.76, height * 0.44, mood) +
      [-0.42, -0.14, 0.14, 0.42]
        .map(
          (t) =>
            `<rect x="${x + t * w - w * 0.013}" y="${y - height}" width="${w * 0.026}" height="${height}" fill="${posts}"/>`,
        )
        .join("") +
      roof(x, y - height, w * 1.02, w * 0.27, mood.roof) +
      svg;
    // The roof is 0.27 of the width high but the climb adds just 0.2, so the next storey starts
    // behind its ridge. For a width of 100 the second foot lies at 36 + 20 = 56 up, with a width
    // of 82.
    y -= height + w * 0.2;
    w *= shrink;
  }
  return svg;
}

/** A tree in bloom: rounded bunches, dark below and light on top. */
export function tree(x: number, base: number, size: number, mood: Mood, seed: number): string {
  // The offset gives the tree other rolls than a caller that starts its own dice from the same
  // seed, as `town` does.
  const roll = dice(seed + 31);
  const trunk = mix(mood.roof, "#6a3a3a", 0.55);
  const n = (value: number) => value.toFixed(1);
  // A round core of 0.8r with nine smaller circles around its rim, in one path. They turn the same
  // way, so overlaps fill solidly. The rim reaches at most about 1.12r.
  const bunch = (cx: number, cy: number, r: number) => {
    const turn = roll() * 6;
    // One arc cannot end where it starts, so the circle is made of two halves.
    let d = `M${n(cx - r * 0.8)},${n(cy)}a${n(r * 0.8)},${n(r * 0.8)} 0 1,0 ${n(r * 1.6)},0a${n(r * 0.8)},${n(r * 0.8)} 0 1,0 ${n(-r * 1.6)},0Z`;
    for (let i = 0; i < 9; i++) {
      const a = turn + (i * Math.PI * 2) / 9;
      const s = r * (0.3 + roll() * 0.1);
      d += `M${n(cx + Math.cos(a) * r * 0.72 - s)},${n(cy + Math.sin(a) * r * 0.72)}a${n(s)},${n(s)} 0 1,0 ${n(s * 2)},0a${n(s)},${n(s)} 0 1,0 ${n(-s * 2)},0Z`;
    }
    return d;
  };
  // Offsets across and up, and a radius, as shares of `size`. The lower bunches come first, so the
  // higher ones overlap them. With size 100 the last sits 98 above the foot with a radius between
  // 18 and 22.
  const places = [
    [-0.36, 0.68, 0.15],
    [0.38, 0.7, 0.16],
    [0.02, 0.72, 0.18],
    [-0.22, 0.84, 0.19],
    [0.22, 0.86, 0.2],
    [-0.04, 0.98, 0.2],
  ].map(([dx, dy, r]) => [x + dx * size * 1.12, base - dy * size, r * size * (0.9 + roll() * 0.2)] as const);
  const deep = mix(mood.bloom, mood.roof, 0.42);
  const crown = places
    .map(([cx, cy, r]) => {
      // A stroke of no length with round caps paints a dot, so the blossoms need just one path.
      const dots = Array.from({ length: 8 }, () => {
        const a = roll() * 7;
        // The square root spreads the dots evenly over the area; a plain roll would crowd them at
        // the centre.
        const reach = Math.sqrt(roll()) * r * 0.7;
        return `M${n(cx + Math.cos(a) * reach - r * 0.2)},${n(cy + Math.sin(a) * reach - r * 0.25)}h0`;
      }).join("");
      // The dark bunch is larger and set lower, the light one smaller and up to the left, so the
      // light seems to come from there.
      return (
        `<path d="${bunch(cx, cy + r * 0.16, r * 1.04)}" fill="${deep}"/><path d="${bunch(cx, cy, r * 0.94)}" fill="${mix(mood.bloom, mood.roof, 0.12)}"/>` +
        `<path d="${bunch(cx - r * 0.14, cy - r * 0.2, r * 0.62)}" fill="${mix(mood.bloom, "#ffffff", 0.25)}"/><path d="${dots}" stroke="${mix(mood.bloom, "#ffffff", 0.7)}" stroke-width="${n(r * 0.11)}" stroke-linecap="round"/>`
      );
    })
    .join("");
  // The limbs leave the trunk at 0.34 of the size, and their ends vanish under the crown, which is
  // painted after them.
  const limb = (dx: number, dy: number, width: number) =>
    `<path d="M${x},${base - size * 0.34}Q${x + dx * size * 0.35},${base - size * 0.5} ${x + dx * size},${base - dy * size}" fill="none" stroke="${trunk}" stroke-width="${size * width}" stroke-linecap="round"/>`;
  return (
    `<path d="M${x - size * 0.1},${base}Q${x - size * 0.02},${base - size * 0.2} ${x - size * 0.05},${base - size * 0.75}L${x + size * 0.04},${base - size * 0.75}Q${x + size * 0.03},${base - size * 0.2} ${x + size * 0.12},${base}Q${x},${base - size * 0.05} ${x - size * 0.1},${base}Z" fill="${trunk}"/>` +
    `${limb(-0.34, 0.7, 0.04)}${limb(0.36, 0.72, 0.045)}${crown}`
  );
}

/** The ground before us: light on its middle, grass, stones and flowers towards its edges. */
function meadow(width: number, height: number, mood: Mood, seed: number): string {
  const roll = dice(seed + 77);
  const top = height * 0.8;
  const grass = mix(mood.near, mix(mood.bloom, "#8fc070", 0.5), 0.3);
  // How near a point is: 0 at the far edge of the meadow, 1 at the bottom of the picture.
  const away = (y: number) => (y - top) / (height - top);
  let [tufts, stones, flowers] = ["", "", ""];
  for (let i = 0; i < 90; i++) {
    // Starts 12 percent into the band. The power of 0.8 shifts the plants slightly towards the
    // viewer: a roll of 0.25 counts as 0.33.
    const y = top + (0.12 + 0.88 * roll() ** 0.8) * (height - top);
    const out = Math.sqrt(roll());
    // Keeps the middle clear: x falls below 0.3 or above 0.7 of the width and may pass the edge by
    // 0.02. The square root above favours the outer parts.
    const x = width * (0.5 + (roll() < 0.5 ? -1 : 1) * (0.2 + 0.32 * out));
    // Nearer plants are larger: on a width of 1000 they grow from about 10 to 35.
    const s = (0.25 + away(y)) * width * 0.028;
    // Of 90 places, 10 get a stone and 20 a flower, as multiples of 9 are taken first. The rolls
    // are made before this choice, so changing it does not move any plant. Tufts are added in
    // either case.
    if (i % 9 === 0)
      stones += `<ellipse cx="${point(x, y).replace(",", '" cy="')}" rx="${(s * 1.3).toFixed(1)}" ry="${(s * 0.62).toFixed(1)}" fill="${mix(mood.near, INK, 0.3)}"/><ellipse cx="${point(x - s * 0.1, y - s * 0.2).replace(",", '" cy="')}" rx="${(s * 1.1).toFixed(1)}" ry="${(s * 0.46).toFixed(1)}" fill="${mix(mood.near, mood.light, 0.4)}"/>`;
    else if (i % 4 === 0)
      flowers += [0, 72, 144, 216, 288]
        .map((turn) => {
          // Five petals at steps of 72 degrees, flattened to 0.2 upwards against 0.26 sideways, so
          // the flower is seen at a slant.
          const a = (turn * Math.PI) / 180;
          return `M${point(x + Math.cos(a) * s * 0.26, y - s * 0.7 + Math.sin(a) * s * 0.2)}h0`;
        })
        .join("");
    tufts += `M${point(x - s * 0.5, y)}Q${point(x - s * 0.5, y - s * 0.6)} ${point(x - s * 0.8, y - s)}Q${point(x - s * 0.1, y - s * 0.7)} ${point(x, y - s * 0.1)}Q${point(x, y - s * 0.9)} ${point(x + s * 0.1, y - s * 1.4)}Q${point(x + s * 0.35, y - s * 0.7)} ${point(x + s * 0.3, y - s * 0.1)}Q${point(x + s * 0.6, y - s * 0.6)} ${point(x + s * 0.95, y - s * 0.9)}Q${point(x + s * 0.7, y - s * 0.3)} ${point(x + s * 0.6, y)}Z`;
  }
  // Nine blades step inwards from the right edge, the base height falling from 0.34 to 0.13 of the
  // width. They lean left, into the picture, and start 4 below it so that their feet do not show.
  const blades = Array.from({ length: 9 }, (_, i) => {
    const x = width - i * width * 0.03;
    const rise = width * (0.34 - i * 0.026) * (0.8 + roll() * 0.4);
    const lean = -rise * (0.35 + roll() * 0.4);
    return `M${point(x - 14, height + 4)}Q${point(x + lean * 0.2, height - rise * 0.7)} ${point(x + lean, height - rise)}Q${point(x + lean * 0.45 + 10, height - rise * 0.5)} ${point(x + 16, height + 4)}Z`;
  }).join("");
  // The light on the ground comes first and the dark blades last, in front. The blades are reused
  // in mirror image for the left side.
  return (
    `<defs><radialGradient id="meadow"><stop offset="0" stop-color="${mood.light}" stop-opacity="0.42"/><stop offset="1" stop-color="${mood.light}" stop-opacity="0"/></radialGradient></defs>` +
    `<ellipse cx="${width / 2}" cy="${height * 0.9}" rx="${width * 0.56}" ry="${(height - top) * 0.52}" fill="url(#meadow)"/>` +
    `<path d="${tufts}" fill="${grass}"/>${stones}<path d="${flowers}" stroke="${mix(mood.bloom, "#ffffff", 0.3)}" stroke-width="${(width * 0.0075).toFixed(1)}" stroke-linecap="round"/>` +
    `<g fill="${mix(mood.near, INK, 0.55)}"><path d="${blades}"/><path transform="translate(${width} 0) scale(-1 1)" d="${blades}"/></g>`
  );
}

/** A stone lamp at the wayside. */
function stoneLamp(x: number, base: number, size: number, mood: Mood): string {
  const stone = mix(mood.wall, mood.near, 0.5);
  const dark = mix(stone, INK, 0.35);
  const light = mood.night ? `<circle cx="0" cy="-64" r="80" fill="url(#lamp)"/>` : "";
  // Drawn for a size of 100 from its foot and then scaled. The tip is at 116, so the drawing ends
  // 1.16 sizes above `base`.
  return `<g transform="translate(${x} ${base}) scale(${size / 100})"><path d="M-22,0H22L16,-10H-16ZM-9,-10H9L7,-44H-7ZM-20,-44H20L24,-52H-24Z" fill="${stone}"/><path d="M-17,-52H17V-78H-17Z" fill="${dark}"/><path d="M-10,-54H10V-75H-10Z" fill="${mood.night ? "#ffe09a" : mix(stone, "#ffffff", 0.3)}"/><path d="M-34,-76Q-16,-84 -8,-100H8Q16,-84 34,-76Q0,-70 -34,-76Z" fill="${stone}"/><path d="M0,-116Q8,-106 0,-99Q-8,-106 0,-116Z" fill="${dark}"/>${light}</g>`;
}

export type Feature = "river" | "falls" | "gate" | "bamboo" | "steps";

/** What makes a place its own. */
const features: Record<Feature, (width: number, height: number, mood: Mood) => string> = {
  river: (w, h, mood) => {
    const water = mix(mood.sky[1], mood.light, 0.25);
    const d = `M${w * 0.44},${h * 0.79}Q${w * 0.34},${h * 0.84} ${w * 0.3},${h * 0.87}T${w * 0.16},${h}H${w * 0.9}Q${w * 0.86},${h * 0.9} ${w * 0.7},${h * 0.86}T${w * 0.56},${h * 0.79}Q${w * 0.5},${h * 0.782} ${w * 0.44},${h * 0.79}Z`;
    // One arch at different heights: `dy` moves it down for the dark underside and up for the
    // handrail.
    const bridge = (dy: number) =>
      `M${w * 0.2},${h * 0.8 + dy}Q${w * 0.48},${h * 0.72 + dy} ${w * 0.78},${h * 0.8 + dy}`;
    const rail = mix("#d8523c", mood.near, mood.night ? 0.35 : 0.1);
    // The post feet come from a parabola that follows the arch: at x = 0.49 it gives about 0.761
    // of the height, where the curve has 0.76. If the arch changes, this formula must change with
    // it.
    return `<path d="${d}" fill="${water}"/><path d="M${w * 0.36},${h * 0.86}h${w * 0.12}M${w * 0.5},${h * 0.9}h${w * 0.18}M${w * 0.32},${h * 0.95}h${w * 0.14}M${w * 0.46},${h * 0.82}h${w * 0.07}" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity="0.5"/><path d="${bridge(10)}" fill="none" stroke="${mix(rail, INK, 0.45)}" stroke-width="${w * 0.034}"/><path d="${bridge(0)}${bridge(-h * 0.026)}" fill="none" stroke="${rail}" stroke-width="${w * 0.012}"/><path d="${[0.24, 0.34, 0.44, 0.54, 0.64, 0.74].map((x) => `M${w * x},${h * (0.8 - 0.16 * (x - 0.2) * (0.78 - x) * 2.9)}v${-h * 0.034}`).join("")}" stroke="${rail}" stroke-width="${w * 0.014}"/>`;
  },
  falls: (w, h, mood) => {
    // Streaks and foam share this fixed dice, so the falls look alike for each seed, and the order
    // of the calls in the returned text matters.
    const roll = dice(9);
    const rock = mix(mood.far, mood.near, 0.55);
    const deep = mix(mix(mood.sky[1], "#6fb8e8", 0.55), "#ffffff", 0.2);
    const white = mix(mood.light, "#ffffff", 0.6);
    const path = (points: number[][]) => `M${points.map(([x, y]) => `${w * x},${h * y}`).join("L")}Z`;
    // Points are shares of width and height. The gap between the two lists, from 0.69 to 0.795 at
    // 0.402, is the lip over which the upper fall comes.
    const cliff = path([
      ...[
        [0.5, 0.86],
        [0.53, 0.6],
        [0.56, 0.5],
        [0.6, 0.475],
        [0.625, 0.405],
        [0.668, 0.372],
        [0.69, 0.402],
      ],
      ...[
        [0.795, 0.402],
        [0.812, 0.36],
        [0.89, 0.345],
        [0.93, 0.31],
        [1, 0.295],
        [1, 0.86],
      ],
    ]);
    const lit = path([
      [0.53, 0.6],
      [0.56, 0.5],
      [0.6, 0.475],
      [0.625, 0.415],
      [0.66, 0.395],
      [0.63, 0.54],
      [0.58, 0.66],
      [0.55, 0.86],
      [0.5, 0.86],
    ]);
    const dark = path([
      [0.83, 0.355],
      [0.89, 0.345],
      [0.93, 0.31],
      [0.95, 0.42],
      [0.9, 0.52],
      [0.93, 0.7],
      [0.9, 0.86],
      [0.84, 0.86],
      [0.86, 0.56],
    ]);
    /** Water between two heights, round where it comes over an edge; its streaks are of all lengths. */
    const fall = (top: number, foot: number, [left, right]: number[], spread: number) => {
      const [wide, tall] = [right - left, foot - top];
      // The lip is slightly arched, and the sides open towards the foot until `spread` is added on
      // both.
      const body = `M${w * left},${h * (top + 0.012)}Q${w * (left + wide / 2)},${h * (top + 0.004)} ${w * right},${h * (top + 0.012)}Q${w * (right + spread * 0.2)},${h * (top + tall * 0.4)} ${w * (right + spread)},${h * foot}H${w * (left - spread)}Q${w * (left - spread * 0.2)},${h * (top + tall * 0.4)} ${w * left},${h * (top + 0.012)}Z`;
      const streaks = Array.from({ length: 16 }, (_, i) => {
        const t = (i + 0.5) / 16;
        // Every third streak starts near the lip, so the edge looks wet throughout; the others
        // begin anywhere in the upper 60 percent.
        const begin = i % 3 ? roll() * 0.6 : 0.09;
        const end = Math.min(1, begin + 0.25 + roll() * 0.5);
        // Fans the streaks out with the water: those near the sides move by almost `spread` at the
        // foot, one in the middle would fall straight.
        const at = (down: number) =>
          `${(w * (left + wide * t + (t - 0.5) * 2 * spread * down ** 1.6)).toFixed(1)},${(h * (top + tall * down)).toFixed(1)}`;
        return `<path d="M${at(begin)}Q${at((begin + end) / 2)} ${at(end)}" stroke-width="${(w * (0.003 + roll() * 0.006)).toFixed(1)}" opacity="${(0.45 + roll() * 0.5).toFixed(2)}"/>`;
      }).join("");
      return `<path d="${body}" fill="${deep}"/><g stroke="${white}" fill="none" stroke-linecap="round">${streaks}</g>`;
    };
    // Eleven blobs in one path, so the opacity does not build up where they overlap. They are
    // shifted upwards only. `size` is in picture units, unlike the shares used for the position.
    const foam = (y: number, [from, to]: number[], size: number, opacity: number) =>
      `<path d="${Array.from({ length: 11 }, (_, i) =>
        ellipse(w * (from + ((to - from) * i) / 10), h * y - roll() * size * 0.9, size * (0.7 + roll() * 0.6)),
      ).join("")}" fill="${white}" opacity="${opacity}"/>`;
    /** A crag that parts the water, lit from the left. */
    const crag = (x: number, y: number, wide: number, tall: number) => {
      // The points are given around the crag's own centre, with `wide` and `tall` as half extents,
      // and turned into shares of the picture here.
      const at = (points: number[][]) => path(points.map(([dx, dy]) => [x + dx * wide, y + dy * tall]));
      return `<path d="${at([
        [-1, 1],
        [-0.7, 0.1],
        [-0.2, -0.6],
        [0.35, -0.4],
        [0.8, 0.3],
        [1, 1],
      ])}" fill="${mix(rock, INK, 0.12)}"/><path d="${at([
        [-1, 1],
        [-0.7, 0.1],
        [-0.2, -0.6],
        [0, 0.2],
        [-0.2, 1],
      ])}" fill="${mix(rock, mood.light, 0.2)}"/>`;
    };
    const bush = (x: number, y: number, size: number) =>
      `<path d="${[-1, 0, 1, 0.4].map((k, i) => ellipse(w * (x + k * size), h * y - (i % 2) * w * size * 0.6, w * size)).join("")}" fill="${mix(mood.near, mood.bloom, 0.3)}"/>`;
    // The lower fall starts at 0.572, a little above the foot of the upper one at 0.58, and foam
    // covers the join. The crags come after the water so that it seems to part around them, and
    // the densest foam is last.
    return (
      `<path d="${cliff}" fill="${rock}"/><path d="${lit}" fill="${mix(rock, mood.light, 0.14)}"/><path d="${dark}" fill="${mix(rock, INK, 0.18)}"/>` +
      fall(0.4, 0.58, [0.69, 0.795], 0.016) +
      fall(0.572, 0.8, [0.63, 0.8], 0.1) +
      crag(0.825, 0.56, 0.06, 0.034) +
      crag(0.62, 0.572, 0.04, 0.024) +
      foam(0.592, [0.68, 0.79], w * 0.018, 0.5) +
      bush(0.62, 0.398, 0.022) +
      bush(0.87, 0.34, 0.026) +
      `<ellipse cx="${w * 0.7}" cy="${h * 0.76}" rx="${w * 0.3}" ry="${h * 0.075}" fill="url(#halo)" opacity="0.7"/>` +
      foam(0.778, [0.53, 0.86], w * 0.036, 0.45) +
      foam(0.79, [0.55, 0.84], w * 0.028, 0.85)
    );
  },
  gate: (w, h, mood) => {
    const red = mix("#c8453c", mood.near, mood.night ? 0.3 : 0.08);
    const [x, base, s] = [w * 0.5, h * 0.83, w * 0.5];
    // The post narrows from 0.035 to 0.028 of `s` on either side and stands on a darker block;
    // `dx` is its distance from the middle in shares of `s`.
    const post = (dx: number) =>
      `<path d="M${x + dx * s - s * 0.035},${base}L${x + dx * s - s * 0.028},${base - s * 0.86}H${x + dx * s + s * 0.028}L${x + dx * s + s * 0.035},${base}Z" fill="${red}"/><rect x="${x + dx * s - s * 0.06}" y="${base - s * 0.05}" width="${s * 0.12}" height="${s * 0.05}" fill="${mix(red, INK, 0.5)}"/>`;
    return `${post(-0.4)}${post(0.4)}<rect x="${x - s * 0.46}" y="${base - s * 0.66}" width="${s * 0.92}" height="${s * 0.06}" fill="${mix(red, INK, 0.15)}"/><rect x="${x - s * 0.1}" y="${base - s * 0.8}" width="${s * 0.2}" height="${s * 0.14}" fill="${mix(mood.roof, INK, 0.2)}" stroke="#f0b84a" stroke-width="${s * 0.012}"/><g transform="translate(${x} ${base - s * 0.73})">${centred("灵", s * 0.12, "logo")}</g>${roof(x, base - s * 0.82, s * 1.06, s * 0.17, mood.roof)}${lantern(x - s * 0.26, base - s * 0.48, s * 0.055, mood.night)}${lantern(x + s * 0.26, base - s * 0.48, s * 0.055, mood.night)}`;
  },
  // The stalks keep to the sides, with x at most 0.26 or at least 0.74. The index modulo 3 varies
  // foot, height and tint together: the third stands at 0.8, is 0.68 high and has a tint of 0.65.
  bamboo: (w, h, mood) =>
    [0.03, 0.11, 0.19, 0.82, 0.9, 0.98, 0.26, 0.74]
      .map((x, k) =>
        bamboo(
          w * x,
          h * (0.84 - (k % 3) * 0.02),
          h * (0.52 + (k % 3) * 0.08),
          mix(mood.near, "#8fc060", 0.25 + (k % 3) * 0.2),
        ),
      )
      .join(""),
  steps: (w, h, mood) => {
    const stone = mix(mood.wall, mood.near, 0.35);
    const temple = building(w * 0.5, h * 0.648, w * 0.26, 2, mood);
    // Thirteen steps widen from 0.1 to 0.36 of the width as they come nearer. The power of 1.3
    // packs them closer at the top: the seventh lies at 0.729, above the midpoint of 0.75.
    const flight = Array.from({ length: 13 }, (_, i) => {
      const t = i / 12;
      const y = h * (0.64 + 0.22 * t ** 1.3);
      const half = w * (0.05 + 0.13 * t);
      const rise = h * (0.008 + 0.013 * t);
      return `<rect x="${w * 0.5 - half}" y="${y}" width="${half * 2}" height="${rise}" fill="${mix(stone, "#ffffff", 0.18)}"/><rect x="${w * 0.5 - half}" y="${y + rise}" width="${half * 2}" height="${rise * 0.9}" fill="${mix(stone, INK, 0.3)}"/>`;
    }).join("");
    // The flight comes after the temple, so its first step at 0.64 covers the temple's foot at
    // 0.648.
    return temple + flight;
  },
};

function bamboo(x: number, base: number, height: number, color: string): string {
  // Eight joints divide the stem into nine equal parts.
  const joints = Array.from(
    { length: 8 },
    (_, i) => `M${x - height * 0.012},${base - (height * (i + 1)) / 9}h${height * 0.024}`,
  ).join("");
  // Leaves begin halfway up and go on to 0.92 of the height, first to the left and then changing
  // sides.
  const leaves = Array.from({ length: 7 }, (_, i) => {
    const y = base - height * (0.5 + i * 0.07);
    const side = i % 2 ? 1 : -1;
    return `M${x},${y}Q${x + side * height * 0.07},${y - height * 0.03} ${x + side * height * 0.13},${y + height * 0.04}Q${x + side * height * 0.05},${y + height * 0.02} ${x},${y}Z`;
  }).join("");
  return `<path d="M${x},${base}L${x + height * 0.02},${base - height}" stroke="${color}" stroke-width="${height * 0.022}"/><path d="${joints}" stroke="${mix(color, "#ffffff", 0.4)}" stroke-width="2"/><path d="${leaves}" fill="${mix(color, "#d8f08a", 0.15)}"/>`;
}

export function landscape(
  width: number,
  height: number,
  mood: Mood,
  seed: number,
  extras = "",
  feature?: Feature,
): string {
  // The lowest sky colour serves as haze, so the far hills dissolve into the horizon. The cast
  // relies on `mood.sky` having at least one entry.
  const haze = mood.sky.at(-1) as string;
  // The offsets 3 and 8 give the ridges different outlines and also different gradient ids.
  const land = ridge(width, height, height * 0.8, height * 0.08, seed + 8, mood.near, mix(mood.near, INK, 0.4), true);
  const own = feature ? features[feature](width, height, mood) : "";
  const lamps =
    stoneLamp(width * 0.13, height * 0.88, width * 0.16, mood) +
    stoneLamp(width * 0.87, height * 0.88, width * 0.16, mood);
  // This order is the depth of the picture. The falls go behind the near land, which hides their
  // foot, while other features stand on it. `extras` lie before the far hills but behind the near
  // ground. The wayside lamps appear only in upright pictures.
  return (
    sky(width, height, mood, seed) +
    ridge(width, height, height * 0.52, height * 0.2, seed, mix(mood.far, haze, 0.45), haze) +
    mist(width, height * 0.42, height * 0.16, haze) +
    ridge(width, height, height * 0.6, height * 0.15, seed + 3, mood.far, haze) +
    mist(width, height * 0.52, height * 0.14, haze, 0.5) +
    extras +
    (feature === "falls" ? own + land : land + own) +
    meadow(width, height, mood, seed) +
    (height > width ? lamps : "")
  );
}

export function town(width: number, height: number, mood: Mood, seed: number): string {
  const roll = dice(seed);
  // Six houses behind, then five in front, which are larger and lower. Each house takes its x roll
  // first and its floor roll second.
  const rows = [0, 1].flatMap((row) =>
    Array.from({ length: 6 - row }, (_, i) => {
      const x = ((i + 0.5 + roll() * 0.3) / (6 - row)) * width;
      const size = width * (0.15 + row * 0.07);
      // Distance is shown by mixing walls and roofs with `mood.far`: a share of 0.4 for the back
      // row and 0.1 for the front.
      const dim = {
        ...mood,
        wall: mix(mood.wall, mood.far, 0.4 - row * 0.3),
        roof: mix(mood.roof, mood.far, 0.4 - row * 0.3),
      };
      // Gives one to three floors; three need a roll of at least 0.83, so they are the rarest.
      return building(x, height * (0.7 + row * 0.08), size, 1 + Math.floor(roll() * 2.4), dim);
    }),
  );
  // The five-storey tower comes first and stands behind the rows; the trees come last and frame
  // both sides.
  return (
    building(
      width * 0.62,
      height * 0.68,
      width * 0.2,
      5,
      { ...mood, wall: mix(mood.wall, mood.far, 0.45), roof: mix(mood.roof, mood.far, 0.45) },
      0.84,
    ) +
    rows.join("") +
    tree(width * 0.1, height * 0.82, width * 0.26, mood, seed) +
    tree(width * 0.92, height * 0.84, width * 0.3, mood, seed + 1)
  );
}
