/*
 * Draws the small parts of the interface: progress bars, switches, check and radio boxes, stars,
 * marks, arrows, a lock, a glow and the picture for an empty list. controls() calls a function for
 * each and passes theme colours to those that need them. Parts with two states take a flag that
 * picks both the colours and the end of the file name. Within a body, later shapes cover earlier
 * ones, so shadows come first and highlights last.
 */
import { mix } from "../art/sketch";
import { blur, circle, type Drawing, glow, path, rect, starPath, vertical } from "./draw";

type Colors = Record<string, string>;

/**
 * One colour gives the whole bar: a lighter top, the colour itself halfway down and a darker foot.
 * The 3 units left free on each side let the track show around it.
 */
function bar(name: string, color: string): Drawing {
  const [width, height] = [48, 24];
  const body = [
    `<defs>${vertical("p", mix(color, "#ffffff", 0.45), color, mix(color, "#1b1636", 0.28))}</defs>`,
    rect(3, 3, width - 6, height - 6, 9, 'fill="url(#p)"'),
    rect(8, 5.5, width - 16, 4, 2, 'fill="#ffffff" opacity="0.55"'),
  ].join("");
  return { path: `assets/common/bar_${name}.png`, width, height, body, grid: [14, 10, 14, 10] };
}

/**
 * Size and grid equal those of bar(), so a track and a bar stretched to the same size stay
 * aligned. Change them together. The inset of 0.8 is half the stroke, which puts the outer edge of
 * the line exactly on the edge of the picture.
 */
function barTrack(): Drawing {
  const [width, height] = [48, 24];
  const body = [
    `<defs>${vertical("p", "#120d29", "#2c2453")}</defs>`,
    rect(0.8, 0.8, width - 1.6, height - 1.6, 11.2, 'fill="url(#p)" stroke="#8d7fc4" stroke-width="1.6"'),
  ].join("");
  return { path: "assets/common/bar_track.png", width, height, body, grid: [14, 10, 14, 10] };
}

function toggle(c: Colors, on: boolean): Drawing {
  const [width, height] = [100, 56];
  // The knob has radius 23, so its centre at 28 or 72 keeps it 5 units from the nearer side in
  // both states.
  const x = on ? width - 28 : 28;
  const body = [
    `<defs>${on ? vertical("t", "#3f9a55", "#7cd08a") : vertical("t", "#8d8299", "#b9afc0")}${vertical("k", "#ffffff", "#ecdcbc")}${blur("b", 1.6)}</defs>`,
    rect(2, 5, width - 4, height - 10, 23, `fill="url(#t)" stroke="${on ? "#2b6e3d" : "#6d6379"}" stroke-width="2"`),
    circle(x, 31, 23, 'fill="#1b1636" opacity="0.4" filter="url(#b)"'),
    circle(x, 28, 23, `fill="url(#k)" stroke="${on ? c.goldDeep : "#9b8f82"}" stroke-width="2"`),
    circle(x, 28, 8, `fill="${on ? c.gold : "#d3c6b2"}"`),
  ].join("");
  return { path: `assets/common/toggle${on ? "_on" : ""}.png`, width, height, body };
}

function box(c: Colors, round: boolean, on: boolean): Drawing {
  const size = 48;
  // A radius of 21 on a square of 42 makes a full circle, so one rectangle serves both radio and
  // check boxes.
  const r = round ? 21 : 12;
  // The tick is drawn twice along the same line: the dark stroke of 10 under the coral one of 6.5
  // leaves an outline of 1.75 on each side.
  const mark = round
    ? circle(24, 24, 11, 'fill="url(#m)" stroke="#8c2b1d" stroke-width="1.5"')
    : path(
        "M12 24L21 34L39 10",
        'fill="none" stroke="#8c2b1d" stroke-width="10" stroke-linecap="round" stroke-linejoin="round"',
      ) +
      path(
        "M12 24L21 34L39 10",
        `fill="none" stroke="${c.coral}" stroke-width="6.5" stroke-linecap="round" stroke-linejoin="round"`,
      );
  // Both marks share the gradients defined here, though only the radio dot uses "m". The inner
  // line shrinks its radius by 3 along with its inset, 21 to 18 and 12 to 9, so it stays parallel
  // to the outer one.
  const body = [
    `<defs>${vertical("p", "#efe0c0", "#fffaf0")}${vertical("m", "#ff9a83", "#d94d38")}</defs>`,
    rect(3, 3, 42, 42, r, `fill="url(#p)" stroke="${on ? c.goldDeep : "#b0986c"}" stroke-width="3"`),
    rect(6, 6, 36, 36, Math.max(r - 3, 8), 'fill="none" stroke="#ffffff" stroke-width="1.4" opacity="0.7"'),
    on ? mark : "",
  ].join("");
  return { path: `assets/common/${round ? "radio" : "check"}${on ? "_on" : ""}.png`, width: size, height: size, body };
}

/**
 * The unlit star is the one with a suffix, star_empty, whereas the switches and boxes mark their
 * lit state with _on.
 */
function star(lit: boolean): Drawing {
  const size = 44;
  const body = [
    `<defs>${lit ? vertical("p", "#fff1b8", "#f7c04a", "#e08a25") : vertical("p", "#a79cc4", "#c9c0dc")}${blur("b", 1)}</defs>`,
    path(starPath(22, 24.5, 20, 9.5), 'fill="#140e2a" opacity="0.45" filter="url(#b)"'),
    path(
      starPath(22, 23, 19, 9),
      `fill="url(#p)" stroke="${lit ? "#8f4e12" : "#6f6392"}" stroke-width="2.4" stroke-linejoin="round"`,
    ),
    lit ? path("M22 8L25.6 17.5L22 23L14 18Z", 'fill="#ffffff" opacity="0.5"') : "",
  ].join("");
  return { path: `assets/common/star${lit ? "" : "_empty"}.png`, width: size, height: size, body };
}

function redDot(): Drawing {
  const size = 32;
  const body = [
    `<defs>${vertical("p", "#ff8d78", "#e0412d")}${blur("b", 1.4)}</defs>`,
    circle(16, 18, 12, 'fill="#1b1636" opacity="0.5" filter="url(#b)"'),
    circle(16, 16, 13, 'fill="#fffaf0"'),
    circle(16, 16, 10.5, 'fill="url(#p)"'),
    '<ellipse cx="13" cy="11.5" rx="5" ry="3" fill="#ffffff" opacity="0.65"/>',
  ].join("");
  return { path: "assets/common/common_redpoint.png", width: size, height: size, body };
}

/**
 * A radius of 17 on a height of 34 rounds the ends fully. The side borders of 19 hold those ends,
 * so a wider badge only stretches the strip of 6 between them.
 */
function badge(): Drawing {
  const [width, height] = [44, 36];
  const body = [
    `<defs>${vertical("p", "#ff8d78", "#e0412d")}</defs>`,
    rect(1, 1, width - 2, height - 2, 17, 'fill="#fffaf0"'),
    rect(3.5, 3.5, width - 7, height - 7, 14.5, 'fill="url(#p)"'),
  ].join("");
  return { path: "assets/common/badge.png", width, height, body, grid: [19, 16, 19, 16] };
}

/**
 * Flipping mirrors the shape to negative y and then moves it back down by 36, so the tip at y 3
 * ends at 33. The gradient turns with it, which keeps the first colour at the tip in both
 * directions.
 */
function arrow(name: string, color: string[], edge: string, flip: boolean): Drawing {
  const shape = "M18 3L33 19H24V33H12V19H3Z";
  const body = `<defs>${vertical("p", ...color)}</defs><g ${flip ? 'transform="translate(0 36) scale(1 -1)"' : ""}>${path(shape, `fill="url(#p)" stroke="${edge}" stroke-width="2.4" stroke-linejoin="round"`)}</g>`;
  return { path: `assets/common/${name}.png`, width: 36, height: 36, body };
}

function lock(): Drawing {
  // The shackle is a dark line of 10 under a light one of 5.5. Its ends reach y 24 and the body,
  // drawn after it, starts at 21 and hides them.
  const body = [
    `<defs>${vertical("p", "#ffe2a0", "#d08c2c")}${vertical("s", "#e9e4f4", "#9a90b8")}</defs>`,
    path("M14 24V16A10 10 0 0 1 34 16V24", 'fill="none" stroke="#2a2350" stroke-width="10"'),
    path("M14 24V16A10 10 0 0 1 34 16V24", 'fill="none" stroke="url(#s)" stroke-width="5.5"'),
    rect(7, 21, 34, 25, 7, 'fill="url(#p)" stroke="#2a2350" stroke-width="2.4"'),
    path("M24 29A3.6 3.6 0 0 1 26 36L27 41H21L22 36A3.6 3.6 0 0 1 24 29Z", 'fill="#4a2a0c"'),
  ].join("");
  return { path: "assets/common/lock.png", width: 48, height: 50, body };
}

function halo(): Drawing {
  // The circle touches all four sides, and its last stop is fully clear, so the glow fades out
  // before the edge and shows no rim.
  const body = `<defs>${glow("g", [0, "#fff2c4", 0.95], [0.35, "#f9c860", 0.5], [1, "#f0b84a", 0])}</defs>${circle(120, 120, 120, 'fill="url(#g)"')}`;
  return { path: "assets/common/halo.png", width: 240, height: 240, body, apart: true };
}

/** Moon, cloud and an unlit lantern: nothing here yet. */
function empty(): Drawing {
  // The moon is a crescent between two arcs, of radius 74 and 62, that share their end points. The
  // cloud comes after it and covers its lower part, and the lantern hangs in front of both.
  const body = [
    `<defs>${vertical("m", "#f6e3b4", "#e4c585")}${vertical("c", "#efe3cb", "#dccbaa")}${vertical("l", "#d9c3a4", "#bfa17a")}</defs>`,
    '<ellipse cx="150" cy="212" rx="104" ry="10" fill="#8d7350" opacity="0.16"/>',
    path("M176 22A74 74 0 1 0 222 142A62 62 0 1 1 176 22Z", 'fill="url(#m)"'),
    path(starPath(214, 52, 12, 5, 4), 'fill="#e4c585"') + path(starPath(246, 88, 8, 3.4, 4), 'fill="#e4c585"'),
    path(
      "M34 186H214A19 19 0 0 0 214 148H196A27 27 0 0 0 150 126A34 34 0 0 0 88 134A24 24 0 0 0 58 148H34A19 19 0 0 0 34 186Z",
      'fill="url(#c)" stroke="#cdb68d" stroke-width="2.5"',
    ),
    path("M218 100V124", 'stroke="#a58a62" stroke-width="3"'),
    rect(194, 126, 48, 58, 20, 'fill="url(#l)" stroke="#a58a62" stroke-width="2.5"'),
    path("M200 140H236M196 155H240M200 170H236", 'stroke="#a58a62" stroke-width="1.6" opacity="0.7"'),
    rect(204, 121, 28, 8, 3, 'fill="#a58a62"') + rect(204, 181, 28, 8, 3, 'fill="#a58a62"'),
    path("M218 189V206", 'stroke="#c98e78" stroke-width="5" stroke-linecap="round"'),
  ].join("");
  return { path: "assets/common/empty.png", width: 300, height: 228, body };
}

/**
 * Each bar name is both a key of the theme colours and part of the file name, so a new bar needs a
 * colour of the same name.
 */
export function controls(c: Colors): Drawing[] {
  return [
    barTrack(),
    ...(["gold", "green", "blue", "purple", "coral"] as const).map((name) => bar(name, c[name])),
    ...[false, true].flatMap((on) => [toggle(c, on), box(c, false, on), box(c, true, on), star(on)]),
    redDot(),
    badge(),
    lock(),
    halo(),
    empty(),
    arrow("common_power_up", ["#bdf2b4", "#3fa357"], "#1c5430", false),
    arrow("common_up", ["#ffe9a0", "#e08a1c"], "#7a3a10", false),
    arrow("common_power_down", ["#ffb3a3", "#d3432f"], "#7a2216", true),
  ];
}
