import type { Picture } from "./raster";
import { ellipse, INK, mix } from "./sketch";

/** Repeatable numbers from 0 to 1. */
function dice(seed: number): () => number {
  let state = seed * 7919 + 13;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}

export interface Mood {
  /** From top to horizon. */
  sky: string[];
  light: string;
  /** Far mountains, near land, roofs, walls. */
  far: string;
  near: string;
  roof: string;
  wall: string;
  /** Windows and lanterns burn. */
  night: boolean;
  bloom: string;
}

export const moods: Record<string, Mood> = {
  day: {
    sky: ["#5fb0e8", "#a8daf2", "#fdf0d2"],
    light: "#fff6d8",
    far: "#8fc0d8",
    near: "#5f9f86",
    roof: "#4b5f86",
    wall: "#f2e0bf",
    night: false,
    bloom: "#ffb9cc",
  },
  dusk: {
    sky: ["#3b2a72", "#a85a92", "#ffb27a"],
    light: "#ffe2a8",
    far: "#8a5a9c",
    near: "#4c3572",
    roof: "#33275a",
    wall: "#b9787e",
    night: true,
    bloom: "#ff9db4",
  },
  night: {
    sky: ["#120f33", "#2c2768", "#6a569c"],
    light: "#fff1c4",
    far: "#46408a",
    near: "#272150",
    roof: "#1d183e",
    wall: "#54477a",
    night: true,
    bloom: "#c79af0",
  },
  dawn: {
    sky: ["#6f7fd0", "#e5a6c4", "#ffe3b8"],
    light: "#fff0cf",
    far: "#a69ad0",
    near: "#6a7fa8",
    roof: "#4a4a7c",
    wall: "#f0d2c0",
    night: false,
    bloom: "#ffc2d2",
  },
  forest: {
    sky: ["#1e5a62", "#5fae92", "#e9f2b8"],
    light: "#fbffd0",
    far: "#5fa58e",
    near: "#2c6656",
    roof: "#274a50",
    wall: "#c9c79a",
    night: false,
    bloom: "#d6f08a",
  },
  ember: {
    sky: ["#2c1238", "#8c2f4a", "#ff8a4a"],
    light: "#ffd08a",
    far: "#7c3350",
    near: "#421d3c",
    roof: "#2c142e",
    wall: "#a0524e",
    night: true,
    bloom: "#ff8a5a",
  },
  snow: {
    sky: ["#5a7cc0", "#a8c8ec", "#f3f8ff"],
    light: "#ffffff",
    far: "#a3bce0",
    near: "#dce9f8",
    roof: "#5c739e",
    wall: "#e9e4ee",
    night: false,
    bloom: "#ffffff",
  },
};

const point = (x: number, y: number) => `${x.toFixed(1)},${y.toFixed(1)}`;

function gradient(id: string, colors: [number, string, number?][], vertical = true): string {
  const stops = colors
    .map(([at, color, alpha = 1]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${alpha}"/>`)
    .join("");
  return `<linearGradient id="${id}" x1="0" y1="0" x2="${vertical ? 0 : 1}" y2="${vertical ? 1 : 0}">${stops}</linearGradient>`;
}

export function sky(width: number, height: number, mood: Mood, lightX = 0.7, lightY = 0.2): string {
  const roll = dice(5);
  const stops = mood.sky.map((color, i) => [(i / (mood.sky.length - 1)) * 0.72, color] as [number, string]);
  const radius = width * 0.095;
  const [x, y] = [width * lightX, height * lightY];
  const stars = mood.night
    ? Array.from(
        { length: 60 },
        () =>
          `<circle cx="${(roll() * width).toFixed(0)}" cy="${(roll() * height * 0.45).toFixed(0)}" r="${(0.8 + roll() * 1.6).toFixed(1)}" fill="#fff" opacity="${(0.3 + roll() * 0.6).toFixed(2)}"/>`,
      ).join("")
    : "";
  return (
    `<defs>${gradient("sky", stops)}<radialGradient id="halo"><stop offset="0" stop-color="${mood.light}" stop-opacity="0.9"/><stop offset="0.3" stop-color="${mood.light}" stop-opacity="0.35"/><stop offset="1" stop-color="${mood.light}" stop-opacity="0"/></radialGradient></defs>` +
    `<rect width="${width}" height="${height}" fill="url(#sky)"/>${stars}<circle cx="${x}" cy="${y}" r="${radius * 5}" fill="url(#halo)"/><circle cx="${x}" cy="${y}" r="${radius}" fill="${mood.light}"/>` +
    cloud(width * 0.16, height * 0.13, width * 0.0016, mood) +
    cloud(width * 0.84, height * 0.3, width * 0.0013, mood) +
    cloud(width * 0.3, height * 0.35, width * 0.001, mood)
  );
}

/** A curled cloud in layers. */
function cloud(x: number, y: number, size: number, mood: Mood): string {
  const color = mix(mood.sky[1], "#ffffff", mood.night ? 0.22 : 0.75);
  return `<g transform="translate(${x} ${y}) scale(${size})" opacity="0.85"><path d="M-130,20Q-150,-10 -110,-18Q-104,-50 -66,-40Q-44,-74 -6,-56Q30,-76 52,-42Q92,-50 96,-16Q140,-14 126,18Q60,30 -130,20Z" fill="${color}"/><path d="M-66,-2Q-70,-26 -46,-24Q-30,-20 -36,-6M14,0Q8,-32 38,-28Q58,-22 48,-4" fill="none" stroke="${mix(color, mood.sky[1], 0.5)}" stroke-width="6" stroke-linecap="round"/></g>`;
}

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
    d += `L${point(x, y - (soft ? 0.5 + up * 0.5 : Math.abs(up) ** 0.8) * rise)}`;
  }
  const id = `r${seed}${color.slice(1)}`;
  return `<defs>${gradient(id, [
    [0, color],
    [1, mix(color, fade, 0.75)],
  ])}</defs><path d="${d}L${width},${height}Z" fill="url(#${id})"/>`;
}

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
  const half = width / 2;
  const d = `M${x - half * 1.22},${y - height * 0.14}Q${x - half * 0.8},${y + height * 0.02} ${x - half * 0.5},${y - height * 0.55}L${x - half * 0.42},${y - height}L${x + half * 0.42},${y - height}L${x + half * 0.5},${y - height * 0.55}Q${x + half * 0.8},${y + height * 0.02} ${x + half * 1.22},${y - height * 0.14}Q${x + half},${y + height * 0.12} ${x},${y + height * 0.1}Q${x - half},${y + height * 0.12} ${x - half * 1.22},${y - height * 0.14}Z`;
  const tiles = Array.from({ length: 9 }, (_, i) => {
    const t = (i - 4) / 4.6;
    return `M${x + t * half * 0.42},${y - height * 0.96}Q${x + t * half * 0.5},${y - height * 0.4} ${x + t * half},${y + height * 0.04}`;
  }).join("");
  return (
    `<path d="${d}" fill="${color}"/><path d="${tiles}" fill="none" stroke="${mix(color, "#ffffff", 0.16)}" stroke-width="${Math.max(1, width * 0.008)}"/>` +
    `<path d="M${x - half * 0.5},${y - height}L${x + half * 0.5},${y - height}" stroke="${mix(color, "#f0b84a", 0.55)}" stroke-width="${height * 0.1}" stroke-linecap="round"/>` +
    `<path d="M${x - half * 1.22},${y - height * 0.14}Q${x - half},${y + height * 0.12} ${x},${y + height * 0.1}Q${x + half},${y + height * 0.12} ${x + half * 1.22},${y - height * 0.14}" fill="none" stroke="${mix(color, "#f0b84a", 0.4)}" stroke-width="${height * 0.06}"/>`
  );
}

export function lantern(x: number, y: number, size: number, lit: boolean, color = "#ef5f45"): string {
  const halo = lit
    ? `<circle cx="${x}" cy="${y}" r="${size * 2.6}" fill="#ffb35a" opacity="0.16"/><circle cx="${x}" cy="${y}" r="${size * 1.6}" fill="#ffc46a" opacity="0.22"/>`
    : "";
  return (
    `${halo}<g transform="translate(${x} ${y}) scale(${size / 20})"><path d="M0,-34L0,-20M0,20L0,38" stroke="#c98a3a" stroke-width="3"/><path d="M-14,-17Q0,-23 14,-17Q25,0 14,17Q0,23 -14,17Q-25,0 -14,-17Z" fill="${color}"/>` +
    `<path d="M-5,-19Q-13,0 -5,19M5,-19Q13,0 5,19" fill="none" stroke="${mix(color, INK, 0.28)}" stroke-width="1.6"/>${lit ? `<path d="${ellipse(0, 0, 10, 14)}" fill="#fff0b0" opacity="0.7"/>` : `<path d="${ellipse(-7, -5, 4, 8)}" fill="#fff" opacity="0.3"/>`}<path d="M-11,-21L11,-21L9,-16L-9,-16ZM-9,16L9,16L11,21L-11,21Z" fill="#f0b84a"/></g>`
  );
}

/** Lanterns on a slack line. */
export function garland(
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  sag: number,
  count: number,
  size: number,
  lit: boolean,
): string {
  const at = (t: number): [number, number] => [x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + sag * 4 * t * (1 - t)];
  const [mx, my] = [(x1 + x2) / 2, (y1 + y2) / 2 + sag * 2];
  const lamps = Array.from({ length: count }, (_, i) => {
    const [x, y] = at((i + 1) / (count + 1));
    return lantern(x, y + size * 1.6, size * (0.85 + (i % 3) * 0.12), lit, ["#ef5f45", "#f0a03c", "#e8506a"][i % 3]);
  }).join("");
  return `<path d="M${x1},${y1}Q${mx},${my} ${x2},${y2}" fill="none" stroke="#4a2f4a" stroke-width="${size * 0.12}"/>${lamps}`;
}

function windows(x: number, y: number, width: number, height: number, mood: Mood): string {
  const pane = mood.night ? "#ffd483" : mix(mood.wall, "#5a4a6a", 0.5);
  const bars = mix(mood.roof, "#7a3a34", 0.5);
  const count = Math.max(2, Math.round(width / (height * 1.1)));
  return Array.from({ length: count }, (_, i) => {
    const w = (width / count) * 0.66;
    const left = x - width / 2 + (width / count) * (i + 0.17);
    return `<rect x="${left}" y="${y}" width="${w}" height="${height}" fill="${pane}"/><path d="M${left},${y}h${w}v${height}h${-w}ZM${left + w / 2},${y}v${height}M${left},${y + height / 2}h${w}" fill="none" stroke="${bars}" stroke-width="${Math.max(1.5, height * 0.07)}"/>`;
  }).join("");
}

/** A house or, with more floors, a tower; (x, base) is the middle of its foot. */
export function building(x: number, base: number, width: number, floors: number, mood: Mood, shrink = 0.82): string {
  const posts = mix(mood.roof, "#c2453a", 0.6);
  let svg = "";
  let [y, w] = [base, width];
  for (let floor = 0; floor < floors; floor++) {
    const height = w * 0.36;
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
    y -= height + w * 0.2;
    w *= shrink;
  }
  return svg;
}

/** A tree in bloom: dark blossom below, light blossom on top. */
export function tree(x: number, base: number, size: number, mood: Mood, seed: number): string {
  const roll = dice(seed + 31);
  const trunk = mix(mood.roof, "#6a3a3a", 0.55);
  const tones = [
    mix(mood.bloom, mood.roof, 0.42),
    mix(mood.bloom, mood.roof, 0.16),
    mix(mood.bloom, "#ffffff", 0.12),
    mix(mood.bloom, "#ffffff", 0.45),
  ];
  const blobs = tones.map((tone, layer) => {
    const d = Array.from({ length: 24 - layer * 3 }, () => {
      const angle = roll() * Math.PI * 2;
      const reach = Math.sqrt(roll()) * size * (0.5 - layer * 0.03);
      const r = size * (0.06 + roll() * 0.075) * (1 - layer * 0.17);
      return ellipse(
        Math.round(x + Math.cos(angle) * reach * 1.15 - layer * size * 0.02),
        Math.round(base - size * (0.92 + layer * 0.045) + Math.sin(angle) * reach * 0.62),
        Math.round(r * 10) / 10,
      );
    }).join("");
    return `<path d="${d}" fill="${tone}"/>`;
  });
  const limb = (dx: number, dy: number, width: number) =>
    `<path d="M${x},${base - size * 0.42}Q${x + dx * size * 0.4},${base - size * 0.55} ${x + dx * size},${base - dy * size}" fill="none" stroke="${trunk}" stroke-width="${size * width}" stroke-linecap="round"/>`;
  return `<path d="M${x - size * 0.08},${base}Q${x},${base - size * 0.3} ${x - size * 0.03},${base - size * 0.75}L${x + size * 0.03},${base - size * 0.75}Q${x + size * 0.05},${base - size * 0.3} ${x + size * 0.1},${base}Z" fill="${trunk}"/>${limb(-0.32, 0.8, 0.035)}${limb(0.34, 0.84, 0.04)}${blobs.join("")}`;
}

function bamboo(x: number, base: number, height: number, color: string): string {
  const joints = Array.from(
    { length: 8 },
    (_, i) => `M${x - height * 0.012},${base - (height * (i + 1)) / 9}h${height * 0.024}`,
  ).join("");
  const leaves = Array.from({ length: 7 }, (_, i) => {
    const y = base - height * (0.5 + i * 0.07);
    const side = i % 2 ? 1 : -1;
    return `M${x},${y}Q${x + side * height * 0.07},${y - height * 0.03} ${x + side * height * 0.13},${y + height * 0.04}Q${x + side * height * 0.05},${y + height * 0.02} ${x},${y}Z`;
  }).join("");
  return `<path d="M${x},${base}L${x + height * 0.02},${base - height}" stroke="${color}" stroke-width="${height * 0.022}"/><path d="${joints}" stroke="${mix(color, "#ffffff", 0.4)}" stroke-width="2"/><path d="${leaves}" fill="${mix(color, "#d8f08a", 0.15)}"/>`;
}

/** Ground that runs towards the horizon, laid with slabs. */
function street(width: number, height: number, horizon: number, vanish: number, mood: Mood): string {
  const stone = mix(mood.wall, mood.sky[1], 0.35);
  const lines: string[] = [];
  for (let i = -9; i <= 9; i++) lines.push(`M${vanish + i * 5},${horizon}L${vanish + i * width * 0.17},${height}`);
  for (let i = 1; i < 13; i++) lines.push(`M0,${horizon + (height - horizon) * (i / 13) ** 2}H${width}`);
  return (
    `<defs>${gradient("street", [
      [0, mix(stone, mood.light, 0.6)],
      [0.35, stone],
      [1, mix(stone, "#3a2c5e", 0.42)],
    ])}</defs><rect y="${horizon}" width="${width}" height="${height - horizon}" fill="url(#street)"/>` +
    `<path d="${lines.join("")}" stroke="${mix(stone, "#3a2c5e", 0.38)}" stroke-width="2.5" opacity="0.5"/>`
  );
}

/** A row of shops along one side of the street, growing towards us. */
function shops(width: number, horizon: number, side: -1 | 1, mood: Mood): string {
  const edge = (depth: number) => (side < 0 ? 0 : width) - side * width * (0.36 - depth * 0.36);
  return [0.05, 0.3, 0.62, 1]
    .map((depth, i) => {
      const size = 120 + depth * 330;
      const x = edge(depth) + side * size * 0.12;
      const base = horizon + 14 + depth ** 1.5 * 360;
      const sign = side < 0 ? x + size * 0.5 : x - size * 0.5;
      return (
        building(x, base, size, i % 2 ? 1 : 2, {
          ...mood,
          wall: mix(mood.wall, mood.light, 0.4 - depth * 0.4),
          roof: mix(mood.roof, mood.far, 0.5 - depth * 0.5),
        }) + lantern(sign, base - size * 0.28, 7 + depth * 17, mood.night)
      );
    })
    .join("");
}

function landscape(width: number, height: number, mood: Mood, seed: number, extras = ""): string {
  const haze = mood.sky.at(-1) as string;
  return (
    sky(width, height, mood, 0.3 + ((seed * 3) % 5) * 0.1, 0.18) +
    ridge(width, height, height * 0.52, height * 0.2, seed, mix(mood.far, haze, 0.45), haze) +
    mist(width, height * 0.42, height * 0.16, haze) +
    ridge(width, height, height * 0.6, height * 0.15, seed + 3, mood.far, haze) +
    mist(width, height * 0.52, height * 0.14, haze, 0.5) +
    extras +
    ridge(width, height, height * 0.8, height * 0.08, seed + 8, mood.near, mix(mood.near, INK, 0.4), true)
  );
}

function town(width: number, height: number, mood: Mood, seed: number): string {
  const roll = dice(seed);
  const rows = [0, 1].flatMap((row) =>
    Array.from({ length: 6 - row }, (_, i) => {
      const x = ((i + 0.5 + roll() * 0.3) / (6 - row)) * width;
      const size = width * (0.15 + row * 0.07);
      const dim = {
        ...mood,
        wall: mix(mood.wall, mood.far, 0.4 - row * 0.3),
        roof: mix(mood.roof, mood.far, 0.4 - row * 0.3),
      };
      return building(x, height * (0.7 + row * 0.08), size, 1 + Math.floor(roll() * 2.4), dim);
    }),
  );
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

const WIDTH = 720;
const HEIGHT = 1560;

function home(): Picture[] {
  const mood = moods.day;
  const horizon = 760;
  const far =
    sky(WIDTH, HEIGHT, mood, 0.72, 0.12) +
    ridge(WIDTH, HEIGHT, 620, 260, 4, mix(mood.far, "#fdf0d2", 0.4), "#fdf0d2") +
    mist(WIDTH, 480, 240, "#fdf4e0") +
    ridge(WIDTH, HEIGHT, 720, 150, 9, mood.far, "#fdf0d2") +
    building(370, 760, 150, 5, { ...mood, wall: "#f3e6d2", roof: "#7a93b8" }, 0.84) +
    [90, 200, 290, 470, 560, 660]
      .map((x, i) =>
        building(x, 768 + (i % 2) * 6, 110 + (i % 3) * 14, 1 + (i % 2), { ...mood, wall: "#f3e6d2", roof: "#7488ae" }),
      )
      .join("") +
    mist(WIDTH, 680, 170, "#fff3dc", 0.75) +
    street(WIDTH, HEIGHT, horizon, 370, mood);
  const houses =
    shops(WIDTH, horizon, -1, mood) +
    shops(WIDTH, horizon, 1, mood) +
    garland(40, 600, 690, 580, 46, 6, 15, false) +
    garland(-10, 420, 740, 470, 70, 5, 22, false);
  const front =
    tree(-40, 900, 330, mood, 3) +
    tree(770, 840, 300, mood, 5) +
    `<g opacity="0.95">${garland(-20, 40, 300, -30, 50, 3, 30, false)}${garland(440, -30, 760, 50, 50, 3, 30, false)}</g>`;
  const place = (name: string, svg: string, more = {}): Picture => ({
    path: `assets/ui/mian/home_${name}`,
    width: WIDTH,
    height: HEIGHT,
    svg,
    ...more,
  });
  return [
    place("far.jpg", far),
    place("street.png", houses, { scale: 1 }),
    place("front.png", front, { scale: 1 }),
    place("whole.jpg", far + houses),
  ];
}

/** Round stones on which the enemies stand; the picture is laid around its middle. */
function plate(color: string, accent: string): string {
  const ring = (rx: number, ry: number, paint: string) => `<path d="${ellipse(520, 290, rx, ry)}" ${paint}/>`;
  const marks = Array.from({ length: 16 }, (_, i) => {
    const a = (i * Math.PI) / 8;
    return `M${point(520 + Math.cos(a) * 330, 290 + Math.sin(a) * 148)}L${point(520 + Math.cos(a) * 420, 290 + Math.sin(a) * 190)}`;
  }).join("");
  return (
    `<defs>${gradient("top", [
      [0, mix(color, "#ffffff", 0.35)],
      [1, mix(color, INK, 0.15)],
    ])}</defs><path d="${ellipse(520, 330, 512, 236)}" fill="${INK}" opacity="0.28"/><path d="M20,290Q30,360 60,390Q240,540 520,540Q800,540 980,390Q1010,360 1020,290Z" fill="${mix(color, INK, 0.5)}"/>` +
    ring(500, 226, `fill="url(#top)"`) +
    ring(470, 211, `fill="none" stroke="${accent}" stroke-width="8" opacity="0.9"`) +
    ring(426, 192, `fill="none" stroke="${mix(color, INK, 0.35)}" stroke-width="4"`) +
    ring(330, 148, `fill="${mix(color, "#ffffff", 0.18)}" stroke="${accent}" stroke-width="5"`) +
    `<path d="${marks}" stroke="${mix(color, INK, 0.35)}" stroke-width="4"/><path d="M520,166Q690,200 520,290Q350,380 520,414Q800,400 790,290Q780,180 520,166Z" fill="${accent}" opacity="0.35"/>`
  );
}

const BATTLES: [string, string, string][] = [
  ["dusk", "#a98bb8", "#f0b84a"],
  ["forest", "#8fae9a", "#e8e08a"],
  ["night", "#7a78b8", "#8fd0ff"],
  ["ember", "#a8706c", "#ff9a4a"],
  ["snow", "#b8cbe6", "#ffffff"],
  ["dawn", "#c8a8b8", "#ffe0a0"],
  ["night", "#8a80c0", "#f0b84a"],
];

function battles(): Picture[] {
  return BATTLES.flatMap(([name, stone, accent], i): Picture[] => {
    const mood = moods[name];
    const groves =
      name === "forest"
        ? [40, 120, 600, 680, 190, 540]
            .map((x, k) => bamboo(x, 1010, 560 + (k % 3) * 90, mix(mood.near, "#8fc060", 0.3 + (k % 2) * 0.2)))
            .join("")
        : "";
    const middle =
      i % 2 ? groves + tree(70, 980, 330, mood, i) + tree(660, 990, 300, mood, i + 4) : town(WIDTH, 1330, mood, i + 2);
    const svg = landscape(WIDTH, HEIGHT, mood, i + 1, middle) + mist(WIDTH, 900, 330, mood.sky.at(-1) as string, 0.4);
    return [
      { path: `assets/battle_bg/battle_background${i + 1}.jpg`, width: WIDTH, height: HEIGHT, svg },
      {
        path: `assets/battle_bg/battle_plate${i + 1}.png`,
        width: 1300,
        height: 700,
        svg: `<g transform="scale(1.25)">${plate(stone, accent)}</g>`,
        scale: 0.8,
      },
    ];
  });
}

function login(mood: Mood): string {
  const water = mix(mood.sky[1], mood.near, 0.4);
  const roll = dice(8);
  const glints = Array.from({ length: 46 }, () => {
    const y = 1160 + roll() * 390;
    return `<path d="M${(roll() * WIDTH).toFixed(0)},${y.toFixed(0)}h${(20 + roll() * 70).toFixed(0)}" stroke="${mood.light}" stroke-width="3" stroke-linecap="round" opacity="${(0.12 + roll() * 0.3).toFixed(2)}"/>`;
  }).join("");
  const floating = Array.from({ length: 15 }, (_, i) =>
    lantern(roll() * WIDTH, 330 + roll() * 560, 9 + (i % 4) * 6, true),
  ).join("");
  return (
    landscape(WIDTH, 1330, mood, 6, town(WIDTH, 1400, mood, 4)) +
    `<defs>${gradient("water", [
      [0, mix(water, mood.light, 0.35)],
      [1, mix(water, INK, 0.45)],
    ])}</defs><rect y="1130" width="${WIDTH}" height="430" fill="url(#water)"/>${mist(WIDTH, 1060, 140, mood.sky.at(-1) as string, 0.55)}${glints}${floating}` +
    [90, 250, 520, 640].map((x, i) => lantern(x, 1240 + (i % 3) * 90, 17, true, "#f0a03c")).join("") +
    tree(760, 1330, 560, mood, 12)
  );
}

function worldMap(): string {
  const land = moods.day;
  const roll = dice(21);
  const islands = [
    [180, 300, 190, 130],
    [530, 420, 200, 150],
    [220, 700, 210, 150],
    [520, 900, 200, 160],
    [210, 1170, 210, 160],
    [540, 1330, 190, 130],
  ]
    .map(([x, y, rx, ry], i) => {
      const mood = Object.values(moods)[i];
      const ground = mix(mood.near, "#9ccf7a", mood.night ? 0.25 : 0.45);
      const blob = Array.from({ length: 14 }, (_, k) => {
        const a = (k / 14) * Math.PI * 2;
        const r = 0.86 + roll() * 0.2;
        return [x + Math.cos(a) * rx * r, y + Math.sin(a) * ry * r];
      });
      const d = `M${blob
        .map(([px, py], k) => {
          const [nx, ny] = blob[(k + 1) % 14];
          return `${k ? "Q" : ""}${k ? point(px, py) : point((px + nx) / 2, (py + ny) / 2)}${k ? ` ${point((px + nx) / 2, (py + ny) / 2)}` : ""}`;
        })
        .join(
          "",
        )}Q${point(blob[0][0], blob[0][1])} ${point((blob[0][0] + blob[1][0]) / 2, (blob[0][1] + blob[1][1]) / 2)}Z`;
      return (
        `<path d="${d}" transform="translate(0 26)" fill="#2f5f86"/><path d="${d}" fill="none" stroke="#dff4f2" stroke-width="22" opacity="0.5"/><path d="${d}" transform="translate(0 14)" fill="#b98f5f"/><path d="${d}" fill="${ground}"/>` +
        building(x + 10, y + 30, 100, 1 + (i % 3), mood) +
        tree(x - rx * 0.55, y + 50, 90, mood, i) +
        tree(x + rx * 0.6, y + 20, 80, mood, i + 9)
      );
    })
    .join("");
  const waves = Array.from(
    { length: 60 },
    () => `M${(roll() * WIDTH).toFixed(0)},${(roll() * HEIGHT).toFixed(0)}q9,-9 18,0q9,9 18,0`,
  ).join("");
  return (
    `<defs>${gradient("sea", [
      [0, "#6fc3dc"],
      [1, "#3c6fb4"],
    ])}</defs><rect width="${WIDTH}" height="${HEIGHT}" fill="url(#sea)"/><path d="${waves}" fill="none" stroke="#c8f0f4" stroke-width="3" opacity="0.45" stroke-linecap="round"/>` +
    `<path d="M180,330Q420,330 530,440T220,720T520,920T210,1190T540,1340" fill="none" stroke="#fff3d0" stroke-width="8" stroke-dasharray="4 20" stroke-linecap="round"/>${islands}${cloud(90, 110, 1.1, land)}${cloud(640, 640, 1, land)}${cloud(60, 940, 0.9, land)}`
  );
}

export function sceneryPictures(): Picture[] {
  const names = Object.keys(moods);
  const scene = (path: string, width: number, height: number, mood: Mood, seed: number, built = true): Picture => ({
    path,
    width,
    height,
    svg: landscape(
      width,
      height,
      mood,
      seed,
      built
        ? town(width, height, mood, seed)
        : tree(width * 0.15, height * 0.86, Math.min(width, height) * 0.4, mood, seed),
    ),
  });
  return [
    ...home(),
    ...battles(),
    { path: "assets/bigpic/bigpic4.jpg", width: WIDTH, height: HEIGHT, svg: login(moods.dusk), groups: ["loading"] },
    { path: "assets/bigpic/bigpic3.jpg", width: WIDTH, height: HEIGHT, svg: login(moods.night) },
    {
      path: "assets/bigpic/bigpic_illustrated.jpg",
      width: WIDTH,
      height: HEIGHT,
      svg: landscape(WIDTH, HEIGHT, moods.dawn, 4, tree(90, 1300, 420, moods.dawn, 2)),
    },
    { path: "assets/bigpic/bigpic_world.jpg", width: WIDTH, height: HEIGHT, svg: worldMap() },
    {
      path: "assets/bigpic/ui_world_map_resources1.jpg",
      width: 640,
      height: 640,
      svg: `<svg viewBox="0 300 720 720" width="640" height="640">${worldMap()}</svg>`,
    },
    ...[1, 2, 3, 4].map((line) =>
      scene(
        `assets/bigpic/bg_juexing${line}.jpg`,
        WIDTH,
        HEIGHT,
        moods[["dawn", "snow", "ember", "forest"][line - 1]],
        line + 3,
        line % 2 === 0,
      ),
    ),
    ...Array.from({ length: 8 }, (_, i) =>
      scene(`assets/bigpic/bigpic_area0${i + 1}.jpg`, WIDTH, HEIGHT, moods[names[i % 7]], i + 1),
    ),
    ...Array.from({ length: 6 }, (_, i) =>
      scene(`assets/icon/loading/loading_switch${i + 1}.jpg`, WIDTH, HEIGHT, moods[names[(i + 1) % 7]], i + 5),
    ),
    ...Array.from({ length: 7 }, (_, i) =>
      scene(`assets/icon/exercise_area/area_${i + 1}.jpg`, 600, 240, moods[names[i]], i + 2),
    ),
    ...Array.from({ length: 4 }, (_, i) =>
      scene(`assets/icon/exercise_awaken/awaken_${i + 1}.jpg`, 600, 240, moods[names[6 - i]], i + 7, false),
    ),
    ...Array.from({ length: 8 }, (_, i) =>
      scene(`assets/icon/start_rank/rank_${i + 1}.jpg`, 660, 260, moods[names[(i + 2) % 7]], i + 11),
    ),
  ];
}
