/*
 * Builds the pictures that lie behind panels: a night landscape and small tiles of one colour.
 * night() stacks its layers from back to front, with waves() giving a repeating pattern for its
 * defs and cloud() and hills() giving shapes to paint. Positions come from fixed arithmetic, not
 * chance, so each run draws the same picture. All are marked apart, so they become files of their
 * own.
 */
import { circle, type Drawing, glow, path, rect, vertical } from "./draw";

/** Waves of overlapping fans, the pattern of the game's walls. */
function waves(radius: number, color: string, width: number): string {
  const rings = [1, 0.72, 0.44]
    .map((part) => `<circle cx="0" cy="0" r="${radius * part}" fill="none" stroke="${color}" stroke-width="${width}"/>`)
    .join("");
  const h = radius;
  const fan = (x: number, y: number) => `<g transform="translate(${x} ${y})" clip-path="url(#fan)">${rings}</g>`;
  // The tile is two radii wide and one high, so a fan that crosses its edge must be drawn again on
  // the other side. With radius 48, the fans at y 72 show their tops in the lower half of the
  // tile, and those at y 24 show the rest at the top of the next one.
  const rows = [
    fan(0, h * 0.5),
    fan(radius * 2, h * 0.5),
    fan(radius, h),
    fan(0, h * 1.5),
    fan(radius * 2, h * 1.5),
  ].join("");
  return `<clipPath id="fan"><path d="M${-radius} 0A${radius} ${radius} 0 0 1 ${radius} 0A${radius} ${radius} 0 0 0 0 ${-radius * 0.0}A${radius} ${radius} 0 0 0 ${-radius} 0Z"/></clipPath><pattern id="waves" width="${radius * 2}" height="${h}" patternUnits="userSpaceOnUse">${rows}</pattern>`;
}

function cloud(x: number, y: number, k: number, fill: string, opacity: number): string {
  const d =
    "M0 0H210A17 17 0 0 0 210-34H168A21 21 0 0 0 150-68H86A19 19 0 0 0 70-34H28A17 17 0 0 0 0 0ZM-60 34H120A15 15 0 0 0 120 6H-60A14 14 0 0 0-60 34Z";
  return `<g transform="translate(${x} ${y}) scale(${k})">${path(d, `fill="${fill}" opacity="${opacity}"`)}</g>`;
}

function hills(y: number, height: number, fill: string, seed: number): string {
  // Nine points 90 apart span the full width of 720, and each rises by 0.35 to 1 of the height, so
  // a hill never goes flat. With y 1050, height 230 and seed 0.4 the first rise is about 138.7,
  // and the line starts near y 950.
  const points = Array.from({ length: 9 }, (_, i) => {
    const x = i * 90;
    const up = height * (0.35 + 0.65 * Math.abs(Math.sin(i * 1.7 + seed)));
    return `${i ? "S" : "M"}${i ? `${x - 45} ${y - up} ` : ""}${x} ${y - up * 0.72}`;
  }).join("");
  return path(`${points}V1728H0Z`, `fill="${fill}"`);
}

/** The night that lies behind every full-screen panel. */
function night(): Drawing {
  const [width, height] = [720, 1728];
  // The factors 397 and 211 share no divisor with 720 and 620, so the stars scatter without
  // falling on each other: star 2 lands at 74, 422.
  const stars = Array.from({ length: 70 }, (_, i) => {
    const x = (i * 397) % 720;
    const y = (i * 211) % 620;
    return circle(x, y, 0.7 + (i % 4) * 0.45, `fill="#ffeec4" opacity="${0.15 + (i % 5) * 0.1}"`);
  }).join("");
  const body = [
    `<defs>${vertical("sky", "#221a45", "#3b3170", "#4a3d80", "#2b2352", "#1c1639")}${waves(48, "#b5a6f5", 2)}`,
    glow("moon", [0, "#fff3cf", 0.5], [0.3, "#ffe2a0", 0.2], [1, "#ffe2a0", 0]),
    `${vertical("fade", "#00000000", "#000000ff")}<mask id="low"><rect y="700" width="720" height="900" fill="url(#fadew)"/></mask>${vertical("fadew", "#00000000", "#ffffffff")}</defs>`,
    rect(0, 0, width, height, 0, 'fill="url(#sky)"'),
    stars,
    circle(560, 240, 260, 'fill="url(#moon)"'),
    circle(560, 240, 66, 'fill="#fff1cc" opacity="0.9"'),
    circle(546, 228, 48, 'fill="#ffe6ac" opacity="0.35"'),
    cloud(60, 330, 1, "#8d7fd0", 0.22),
    cloud(430, 300, 0.9, "#a99be6", 0.25),
    cloud(250, 520, 1.2, "#7a6cc0", 0.16),
    hills(1050, 230, "#352b66", 0.4),
    hills(1200, 200, "#2b2356", 2.1),
    hills(1360, 170, "#221b47", 4.2),
    rect(0, 0, width, height, 0, 'fill="url(#waves)" opacity="0.07"'),
  ].join("");
  return { path: "assets/bigpic/common_bg.jpg", width, height, body, apart: true };
}

function flat(name: string, fill: string, alpha: number): Drawing {
  return {
    path: `assets/common/${name}.png`,
    width: 8,
    height: 8,
    body: rect(0, 0, 8, 8, 0, `fill="${fill}" opacity="${alpha}"`),
    apart: true,
  };
}

export function backgrounds(): Drawing[] {
  return [
    night(),
    { ...night(), path: "assets/bigpic/bigpic_common.jpg" },
    // dims what lies below any panel
    { ...flat("common_bg_gray", "#0e0920", 0.82), groups: ["preload"] },
    flat("common_bg_black", "#000000", 1),
    flat("white", "#ffffff", 1),
  ];
}
