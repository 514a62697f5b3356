/*
 * Builds the scenery of a portrait as SVG strings: what stands behind the figure, the sparks in
 * front of it and the clouds it fades into. The element name picks three tones from ELEMENTS, the
 * scene from PLACES and the sign from EMBLEMS, so a new element needs an entry in each of them.
 * The exported functions share no state and return fragments without an svg element around them.
 * Gradients go by fixed ids, and as ids count for a whole document, air, haze and depth have to
 * stay distinct.
 */
import { lantern } from "../land";
import { dice, ellipse, mix } from "../sketch";
import { EMBLEMS } from "./dress";
import { ELEMENTS } from "./light";

type Draw = (width: number, height: number, tones: readonly [string, string, string], roll: () => number) => string;

const wave = (width: number, y: number, size: number, shift: number) => {
  let d = `M${-size + shift},${y + 400}V${y}`;
  // The three curves of a crest go 0.62, 0.12 and 0.26 of size to the right, one size in all, and
  // -0.22, 0.2 and 0.02 of it down, which is zero. So x can step by size and the waterline stays
  // level; whoever moves one end point has to make up for it in another.
  for (let x = -size + shift; x < width + size; x += size)
    d += `q${size * 0.2},${-size * 0.34} ${size * 0.62},${-size * 0.22}q${size * 0.2},${size * 0.06} ${size * 0.12},${size * 0.2}q${size * 0.1},${size * 0.06} ${size * 0.26},${size * 0.02}`;
  return `${d}V${y + 400}Z`;
};

/** What lies behind somebody, by element. */
const PLACES: Record<string, Draw> = {
  // Multiples of 0.37 taken modulo 1 spread the lanterns without bunching: 0, 0.37, 0.74, 0.11,
  // 0.48, 0.85, 0.22. Only their height is rolled, so two never share a column.
  fire: (w, h, [light, middle, deep], roll) =>
    `<path d="M0,${h}V${h * 0.62}Q${w * 0.06},${h * 0.5} ${w * 0.04},${h * 0.36}Q${w * 0.16},${h * 0.52} ${w * 0.13},${h * 0.66}Q${w * 0.2},${h * 0.6} ${w * 0.2},${h * 0.52}Q${w * 0.3},${h * 0.7} ${w * 0.24},${h}ZM${w},${h}V${h * 0.56}Q${w * 0.95},${h * 0.46} ${w * 0.97},${h * 0.3}Q${w * 0.84},${h * 0.5} ${w * 0.88},${h * 0.62}Q${w * 0.8},${h * 0.58} ${w * 0.81},${h * 0.48}Q${w * 0.7},${h * 0.7} ${w * 0.78},${h}Z" fill="${mix(deep, middle, 0.55)}"/>` +
    `<path d="M0,${h}V${h * 0.74}Q${w * 0.08},${h * 0.66} ${w * 0.06},${h * 0.54}Q${w * 0.18},${h * 0.76} ${w * 0.15},${h}ZM${w},${h}V${h * 0.7}Q${w * 0.93},${h * 0.62} ${w * 0.94},${h * 0.5}Q${w * 0.83},${h * 0.74} ${w * 0.86},${h}Z" fill="${mix(light, middle, 0.5)}"/>` +
    Array.from({ length: 7 }, (_, i) =>
      lantern(w * (0.06 + 0.88 * ((i * 0.37) % 1)), h * (0.08 + roll() * 0.34), 10 + (i % 3) * 6, true),
    ).join(""),
  // Nearer waves sit lower, are longer and start further left, so their crests don't line up:
  // sizes 130, 160, 190 with shifts 0, -50, -100. Later ones paint over the foot of those before.
  water: (w, h, [light, middle, deep]) =>
    [0.6, 0.7, 0.8]
      .map(
        (y, i) =>
          `<path d="${wave(w, h * y, 130 + i * 30, i * -50)}" fill="${mix(deep, middle, 0.3 + i * 0.28)}"/><path d="${wave(w, h * y + 16, 130 + i * 30, i * -50)}" fill="none" stroke="${mix(light, middle, 0.3)}" stroke-width="4" opacity="0.6"/>`,
      )
      .join(""),
  wind: (w, h, [light, middle, deep], roll) =>
    [0.05, 0.15, 0.88, 0.97, 0.78]
      .map((x, i) => {
        const color = mix(deep, middle, 0.25 + (i % 3) * 0.22);
        const leaves = Array.from({ length: 9 }, (_, k) => {
          const [lx, ly] = [x * w + (roll() - 0.5) * 20, h * (0.04 + k * 0.08 + roll() * 0.05)];
          const side = k % 2 ? 1 : -1;
          // Both curves together return to the start, 56 out and 56 back, so each leaf is closed
          // at its stem; side mirrors it for every other k.
          return `M${lx},${ly}q${side * 26},-14 ${side * 56},14q${side * -30},4 ${side * -56},-14Z`;
        }).join("");
        return `<path d="M${x * w},${h}L${x * w + 8},0" stroke="${color}" stroke-width="${12 + (i % 2) * 5}"/><path d="${leaves}" fill="${mix(color, light, 0.2)}"/>`;
      })
      .join("") +
    `<path d="M-20,${h * 0.62}Q${w * 0.3},${h * 0.4} ${w * 0.6},${h * 0.56}T${w + 20},${h * 0.4}M-20,${h * 0.74}Q${w * 0.3},${h * 0.6} ${w * 0.66},${h * 0.7}T${w + 20},${h * 0.56}" fill="none" stroke="${light}" stroke-width="7" opacity="0.5" stroke-linecap="round"/>`,
  earth: (w, h, [light, middle, deep]) =>
    `<path d="M0,${h}V${h * 0.52}L${w * 0.2},${h * 0.28}L${w * 0.36},${h * 0.5}L${w * 0.62},${h * 0.34}L${w * 0.84},${h * 0.2}L${w},${h * 0.42}V${h}Z" fill="${mix(middle, light, 0.3)}"/><path d="M0,${h}V${h * 0.66}L${w * 0.14},${h * 0.5}L${w * 0.34},${h * 0.7}L${w * 0.7},${h * 0.56}L${w * 0.88},${h * 0.46}L${w},${h * 0.6}V${h}Z" fill="${mix(middle, deep, 0.35)}"/>` +
    `<path d="M0,${h}V${h * 0.82}Q${w * 0.3},${h * 0.7} ${w * 0.6},${h * 0.82}T${w},${h * 0.78}V${h}Z" fill="${mix("#6f9a3c", deep, 0.45)}"/>`,
  thunder: (w, h, [light, , deep]) => {
    const cloud = (y: number, color: string, shift: number) => {
      let d = `M-40,-40H${w + 40}V${y}`;
      // A puff moves 44 and then 40 to the left, 84 in all like the step of x, and ends at the
      // height where it began.
      for (let x = w + 40; x > -60; x -= 84) d += `q-10,${44 + ((x + shift) % 3) * 8} -44,${34}q-26,-6 -40,-34`;
      return `<path d="${d}Z" fill="${color}"/>`;
    };
    // The bolts go between the two clouds: the second cloud hangs in front and hides the top of
    // the right bolt, which starts at 0.06 of the height.
    return (
      cloud(h * 0.15, mix(deep, "#1a1240", 0.25), 1) +
      `<path d="M${w * 0.14},${h * 0.1}L${w * 0.04},${h * 0.42}L${w * 0.11},${h * 0.4}L${w * 0.05},${h * 0.72}L${w * 0.21},${h * 0.34}L${w * 0.14},${h * 0.35}L${w * 0.22},${h * 0.1}ZM${w * 0.86},${h * 0.06}L${w * 0.8},${h * 0.32}L${w * 0.87},${h * 0.31}L${w * 0.84},${h * 0.58}L${w * 0.97},${h * 0.25}L${w * 0.9},${h * 0.26}L${w * 0.96},${h * 0.06}Z" fill="${light}"/>` +
      cloud(h * 0.07, mix(deep, "#1a1240", 0.55), 2)
    );
  },
  // The crescent is measured in widths on both axes, so it keeps its form in any format. Its tips
  // lie about 0.158 widths apart, which the inner arc with radius 0.08 just spans; SVG would
  // enlarge a smaller radius until it fits.
  shadow: (w, h, [light, middle, deep]) =>
    `<path d="M${w * 0.8},${h * 0.06}a${w * 0.1},${w * 0.1} 0 1,0 ${w * 0.09},${w * 0.13}a${w * 0.08},${w * 0.08} 0 1,1 ${-w * 0.09},${-w * 0.13}Z" fill="${light}"/>` +
    `<path d="M-10,${h * 0.9}Q${w * 0.1},${h * 0.6} ${w * 0.04},${h * 0.3}M${w * 0.06},${h * 0.5}Q${w * 0.16},${h * 0.4} ${w * 0.2},${h * 0.2}M${w * 0.05},${h * 0.38}Q${w * 0.0},${h * 0.26} ${w * 0.05},${h * 0.12}M${w + 10},${h * 0.9}Q${w * 0.9},${h * 0.66} ${w * 0.95},${h * 0.4}M${w * 0.93},${h * 0.58}Q${w * 0.82},${h * 0.5} ${w * 0.82},${h * 0.36}" fill="none" stroke="${mix(deep, "#120a30", 0.5)}" stroke-width="13" stroke-linecap="round"/>` +
    `<path d="M0,${h}V${h * 0.8}Q${w * 0.2},${h * 0.68} ${w * 0.44},${h * 0.8}T${w},${h * 0.72}V${h}Z" fill="${mix(deep, middle, 0.3)}"/>`,
};

export function backdrop(element: string, width: number, height: number): string {
  const tones = ELEMENTS[element];
  const [light, middle, deep] = tones;
  const x = width * 0.5;
  const y = height * 0.36;
  // From large to small, as a later ring paints over the earlier ones and a big one on top would
  // tint them all.
  const rings = [0.46, 0.38, 0.3]
    .map(
      (r, i) => `<path d="${ellipse(x, y, width * r)}" fill="${mix(middle, light, 0.25 + i * 0.25)}" opacity="0.6"/>`,
    )
    .join("");
  return (
    `<defs><linearGradient id="air" x2="0" y2="1"><stop offset="0" stop-color="${mix(deep, "#1a1240", 0.25)}"/><stop offset="0.55" stop-color="${mix(deep, middle, 0.65)}"/><stop offset="1" stop-color="${mix(middle, light, 0.35)}"/></linearGradient></defs>` +
    `<rect width="${width}" height="${height}" fill="url(#air)"/>${rings}${PLACES[element](width, height, tones, dice(7))}`
  );
}

/** Sparks before the figure: some near and soft, some small and sharp, some in the element's sign. */
export function sparks(element: string, width: number, height: number): string {
  const [light, middle] = ELEMENTS[element];
  const roll = dice(23);
  // Takes two rolls, one for the side and one for the distance from that edge. 0.4 and 0.5 give
  // 0.15 of the width, 0.6 and 0.5 give 0.85; the middle stays free for the figure.
  const side = () => (roll() < 0.5 ? roll() * 0.3 : 1 - roll() * 0.3) * width;
  const soft = Array.from(
    { length: 7 },
    () =>
      `<circle cx="${side().toFixed(0)}" cy="${(height * (0.3 + roll() * 0.7)).toFixed(0)}" r="${(12 + roll() * 18).toFixed(0)}" fill="${light}" opacity="0.28"/>`,
  ).join("");
  const small = Array.from(
    { length: 26 },
    () =>
      `<circle cx="${(roll() * width).toFixed(0)}" cy="${(height * (0.1 + roll() * 0.9)).toFixed(0)}" r="${(1.5 + roll() * 2.5).toFixed(1)}" fill="#fffbe8"/>`,
  ).join("");
  // SVG applies the transforms from right to left. The sign is scaled and turned around its own
  // centre first and moved last, so neither changes where it lands.
  const signs = Array.from(
    { length: 9 },
    () =>
      `<path transform="translate(${side().toFixed(0)} ${(height * (0.12 + roll() * 0.8)).toFixed(0)}) rotate(${(roll() * 80 - 40).toFixed(0)}) scale(${(0.8 + roll() * 1.1).toFixed(2)})" d="${EMBLEMS[element]}" fill="${mix(light, "#ffffff", 0.3)}"/>`,
  ).join("");
  return (
    `<defs><linearGradient id="haze" x2="0" y2="1"><stop offset="0" stop-color="${middle}" stop-opacity="0"/><stop offset="1" stop-color="${mix(light, middle, 0.3)}" stop-opacity="0.85"/></linearGradient></defs>` +
    `<rect y="${height * 0.76}" width="${width}" height="${height * 0.24}" fill="url(#haze)"/>${soft}${small}${signs}`
  );
}

/** Banks of cloud, the lower the darker, from this height down. Whoever fades out at the hem stands in them. */
export function cloudBanks(element: string, width: number, top: number, height: number): string {
  const [light, middle, deep] = ELEMENTS[element];
  const roll = dice(31);
  const bank = (y: number, color: string) => {
    const puffs = Array.from({ length: 8 }, (_, i) => {
      // Each puff keeps to the middle 60 percent of its own eighth of the width, so chance can't
      // leave a wide hole in the bank.
      const [x, r] = [((i + 0.2 + roll() * 0.6) / 8) * width, 58 + roll() * 22];
      return `<circle cx="${x.toFixed(0)}" cy="${(y + 40 + roll() * 12).toFixed(0)}" r="${r.toFixed(0)}"/>`;
    }).join("");
    // The rect begins above the centres of the puffs, which lie at least 40 below y, and so closes
    // the gaps between them.
    return `<g fill="${color}">${puffs}<rect y="${y + 24}" width="${width}" height="${height - y}"/></g>`;
  };
  // Painted from the top down, each bank over the lower part of the one before. The height has to
  // exceed top by more than 124, or the rect of the third bank has no height left.
  return (
    bank(top, mix(light, "#ffffff", 0.25)) +
    bank(top + 58, mix(light, middle, 0.5)) +
    bank(top + 124, mix(middle, deep, 0.25)) +
    `<defs><linearGradient id="depth" x2="0" y2="1"><stop offset="0" stop-color="${deep}" stop-opacity="0"/><stop offset="1" stop-color="${mix(deep, "#1a1240", 0.5)}"/></linearGradient></defs>` +
    `<rect y="${top + 40}" width="${width}" height="${height - top - 40}" fill="url(#depth)"/>`
  );
}
