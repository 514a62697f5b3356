/*
 * Draws the frames that hold content: dialog, sheet, cards, sunken fields, ribbon, header bar,
 * divider and tags. frames() lists them all and gives each function its colours, either from the
 * theme or written out in the call. Every picture has a grid, because it is stretched to the size
 * of what it holds: detail that must keep its shape belongs inside the borders. Outlines are often
 * made by laying a slightly smaller shape over a larger one.
 */
import { mix } from "../art/sketch";
import { blur, circle, type Drawing, horizontal, notched, path, rect, vertical } from "./draw";

type Colors = Record<string, string>;

/**
 * A body that fills with url(#g) must put this text in its own defs, since an id is looked up
 * within the same SVG.
 */
const gold = vertical("g", "#ffe9b4", "#e5a63e", "#b87623");

function dialog(c: Colors): Drawing {
  const size = 200;
  // The ornament is drawn for the upper left corner, and a factor of -1 mirrors it across or down.
  // One drawing thus serves all four corners.
  const corner = (x: number, y: number, right: 1 | -1, down: 1 | -1) =>
    `<g transform="translate(${x} ${y}) scale(${right} ${down})">${path("M28 0H13A13 13 0 0 1 0 13V28", 'fill="none" stroke="url(#f)" stroke-width="2"')}${circle(2, 2, 5.5, 'fill="url(#g)"')}${circle(2, 2, 2.4, `fill="${c.coral}"`)}</g>`;
  // The gradient is measured in the units of the mirrored group, with its centre at the corner
  // point, so one definition fits all four. It stays solid up to 14 units away and is clear at 28,
  // just where the line ends.
  const fading = `<radialGradient id="f" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="28"><stop offset="0.5" stop-color="${c.paperEdge}"/><stop offset="1" stop-color="${c.paperEdge}" stop-opacity="0"/></radialGradient>`;
  // From back to front: shadow, gold edge, indigo band, a second gold edge and paper. Each inner
  // radius shrinks by the same amount as its inset, 34 to 31.5 and 23 to 21, which keeps the edges
  // even around the corners.
  const body = [
    `<defs>${fading}${gold}${vertical("o", "#5d5299", c.indigo, c.indigoDeep)}${vertical("p", c.paperLight, c.paper)}${blur("b", 5)}</defs>`,
    rect(9, 14, size - 18, size - 22, 34, 'fill="#0f0a22" opacity="0.55" filter="url(#b)"'),
    rect(8, 6, size - 16, size - 18, 34, 'fill="url(#g)"'),
    rect(10.5, 8.5, size - 21, size - 23, 31.5, 'fill="url(#o)"'),
    rect(20, 18, size - 40, size - 42, 23, 'fill="url(#g)"'),
    rect(22, 20, size - 44, size - 46, 21, 'fill="url(#p)"'),
    // no line along the sides: rows may begin there
    corner(31, 29, 1, 1) + corner(size - 31, 29, -1, 1),
    corner(31, size - 35, 1, -1) + corner(size - 31, size - 35, -1, -1),
  ].join("");
  // An ornament reaches from 31 to 59, inside the border of 60. The lower ones start at y 165 and
  // reach up to 137, inside the bottom border of 66 that begins at 134. Moving or enlarging them
  // past these limits would distort them when the frame stretches.
  return { path: "assets/common/panel_dialog.png", width: size, height: size, body, grid: [60, 60, 60, 66] };
}

/** The paper sheet of a full-screen panel. */
function sheet(c: Colors): Drawing {
  const size = 160;
  const body = [
    `<defs>${gold}${vertical("p", c.paperLight, c.paper)}${blur("b", 4)}</defs>`,
    rect(6, 9, size - 12, size - 14, 26, 'fill="#0f0a22" opacity="0.5" filter="url(#b)"'),
    rect(5, 4, size - 10, size - 12, 26, 'fill="url(#g)"'),
    rect(7.5, 6.5, size - 15, size - 17, 23.5, 'fill="url(#p)"'),
    path(
      notched(15, 14, size - 30, size - 32, 11),
      `fill="none" stroke="${c.paperEdge}" stroke-width="1.6" opacity="0.75"`,
    ),
  ].join("");
  // The cut corners of the inner line end at 26 and the outer rounding at 31, both within the
  // border of 48.
  return { path: "assets/common/panel_sheet.png", width: size, height: size, body, grid: [48, 48, 48, 52] };
}

/**
 * The fill lists colours from top to bottom, and eight-digit ones become partly clear stops.
 * Without a rim the inner line is a white gradient that fades downwards. The shadow is an opacity,
 * and 0 leaves the shadow out.
 */
interface Card {
  fill: string[];
  edge: string;
  rim?: string;
  shadow?: number;
}

/**
 * A card with a half-clear fill, such as card_glass, passes a shadow of 0, because the dark shape
 * behind it would show through.
 */
function card(name: string, { fill, edge, rim, shadow = 0.16 }: Card, radius = 18): Drawing {
  const size = 80;
  const body = [
    `<defs>${vertical("p", ...fill)}${blur("b", 1.6)}${vertical("w", "#ffffffcc", "#ffffff00")}</defs>`,
    shadow ? rect(3, 5, size - 6, size - 7, radius, `fill="#2a1b10" opacity="${shadow}" filter="url(#b)"`) : "",
    rect(2, 2, size - 4, size - 6, radius, `fill="url(#p)" stroke="${edge}" stroke-width="2"`),
    rect(4, 4, size - 8, size - 10, radius - 2, `fill="none" stroke="${rim ?? "url(#w)"}" stroke-width="1.6"`),
  ].join("");
  return { path: `assets/common/${name}.png`, width: size, height: size, body, grid: [26, 26, 26, 28] };
}

/** A sunken field: what holds text to write, slots and bars. */
function well(name: string, fill: string[], edge: string, radius = 16): Drawing {
  const size = 64;
  // The second shape is an open line along the top edge and its two corners only. Its dark
  // gradient fades out where the corners end, so the field looks lit from above and set into the
  // surface.
  const body = [
    `<defs>${vertical("p", ...fill)}${vertical("d", "#1b163655", "#1b163600")}</defs>`,
    rect(1, 1, size - 2, size - 2, radius, `fill="url(#p)" stroke="${edge}" stroke-width="2"`),
    path(
      `M3 ${radius + 2}A${radius - 1} ${radius - 1} 0 0 1 ${radius + 2} 3H${size - radius - 2}A${radius - 1} ${radius - 1} 0 0 1 ${size - 3} ${radius + 2}`,
      'fill="none" stroke="url(#d)" stroke-width="3"',
    ),
  ].join("");
  return { path: `assets/common/${name}.png`, width: size, height: size, body, grid: [22, 22, 22, 22] };
}

function ribbon(c: Colors): Drawing {
  const [width, height] = [300, 84];
  // The tail is drawn for the left end. The right one mirrors it with x becoming 300 - x, so its
  // outer edge at 4 lands on 296.
  const tail = (flip: string) =>
    `<g transform="${flip}">${path("M4 22H62V74H4L20 48Z", 'fill="url(#k)"')}${path("M62 64V76L40 64Z", 'fill="#5f1d14"')}${path("M10 26H60M10 70H60", 'stroke="#e7b04e" stroke-width="1.6" opacity="0.8" fill="none"')}</g>`;
  // The tails must come before the band, which starts at x 40 and hides their inner ends. The dark
  // triangle hangs from y 64, exactly the lower edge of the band, and so reads as the fold.
  const body = [
    `<defs>${gold}${vertical("r", "#f58873", c.coral, "#c8432f")}${vertical("k", "#b63d2c", "#8c2b1d")}${vertical("s", "#ffffff55", "#ffffff00")}${blur("b", 3)}</defs>`,
    rect(44, 12, width - 88, 60, 10, 'fill="#0f0a22" opacity="0.45" filter="url(#b)"'),
    tail(""),
    tail(`translate(${width} 0) scale(-1 1)`),
    rect(40, 6, width - 80, 58, 9, 'fill="url(#g)"'),
    rect(42.5, 8.5, width - 85, 53, 7, 'fill="url(#r)"'),
    rect(46, 11, width - 92, 22, 5, 'fill="url(#s)"'),
    rect(48, 14, width - 96, 42, 5, 'fill="none" stroke="#ffd9a0" stroke-width="1.5" opacity="0.7"'),
    [58, width - 58]
      .map((x) => path(`M${x} 27L${x + 8} 35L${x} 43L${x - 8} 35Z`, 'fill="url(#g)" stroke="#8c2b1d" stroke-width="1"'))
      .join(""),
  ].join("");
  // The side borders of 80 hold the tails and the diamonds, whose outermost points lie at 50 to 66
  // and 234 to 250, so a longer title stretches only the plain band.
  return { path: "assets/common/title_ribbon.png", width, height, body, grid: [80, 36, 80, 36] };
}

function headerBar(c: Colors): Drawing {
  // The bar itself is 100 high, and the last 12 units are the shadow it casts on what lies below.
  // The bottom border of 24 starts at 88, so both gold lines and the shadow keep their thickness.
  const [width, height] = [120, 112];
  const body = [
    `<defs>${vertical("p", "#564b92", c.indigo, c.indigoDeep)}${gold}${vertical("d", "#0f0a2299", "#0f0a2200")}</defs>`,
    rect(0, 100, width, 12, 0, 'fill="url(#d)"'),
    rect(0, 0, width, 100, 0, 'fill="url(#p)"'),
    rect(0, 92, width, 1.5, 0, 'fill="#f0b84a" opacity="0.4"'),
    rect(0, 97, width, 4, 0, 'fill="url(#g)"'),
  ].join("");
  return { path: "assets/common/header_bar.png", width, height, body, grid: [10, 10, 10, 24] };
}

function divider(c: Colors): Drawing {
  const [width, height] = [400, 16];
  // Two zeros after the colour make it fully clear, which works only while paperEdge is a
  // six-digit hex colour.
  const body = [
    `<defs>${horizontal("l", `${c.paperEdge}00`, c.goldDeep, `${c.paperEdge}00`)}</defs>`,
    rect(0, 7, width, 2, 1, 'fill="url(#l)"'),
    path("M200 1L208 8L200 15L192 8Z", `fill="${c.coral}" stroke="${c.gold}" stroke-width="1.5"`),
    path("M182 4L187 8L182 12L177 8ZM218 4L223 8L218 12L213 8Z", `fill="${c.gold}"`),
  ].join("");
  return { path: "assets/common/divider.png", width, height, body, grid: [100, 4, 100, 4] };
}

/**
 * Body, shine and edge all derive from one colour, so a tag needs nothing else from the theme.
 */
function tag(name: string, color: string): Drawing {
  const [width, height] = [64, 34];
  const body = [
    `<defs>${vertical("p", mix(color, "#ffffff", 0.25), color, mix(color, "#1b1636", 0.2))}</defs>`,
    rect(1, 1, width - 2, height - 2, 9, `fill="url(#p)" stroke="${mix(color, "#1b1636", 0.45)}" stroke-width="1.6"`),
    rect(3, 3, width - 6, height - 6, 7, 'fill="none" stroke="#ffffff" stroke-width="1.2" opacity="0.4"'),
  ].join("");
  return { path: `assets/common/tag_${name}.png`, width, height, body, grid: [14, 12, 14, 12] };
}

export function frames(c: Colors): Drawing[] {
  return [
    dialog(c),
    sheet(c),
    ribbon(c),
    headerBar(c),
    divider(c),
    card("card", { fill: ["#fffdf7", "#fbf1dc"], edge: "#dcc597" }),
    card("card_selected", { fill: ["#fff6d8", "#ffe4a3"], edge: "#d98e27", rim: "#ffffff" }),
    card("card_dim", { fill: ["#eadfcb", "#dccdb2"], edge: "#c4b08b" }),
    card("card_blue", { fill: ["#f4faff", "#cfe3f6"], edge: "#7fa9d2" }),
    card("card_purple", { fill: ["#fbf6ff", "#e2d2f4"], edge: "#ab86cf" }),
    card("card_orange", { fill: ["#fff8ea", "#ffd9a6"], edge: "#de9a48" }),
    card("card_dark", { fill: ["#3d3470", "#2e2657"], edge: "#7d70bd", rim: "#ffffff1c", shadow: 0.3 }),
    card("card_glass", { fill: ["#1b1636b8", "#1b1636d9"], edge: "#8d80cb66", rim: "#ffffff14", shadow: 0 }),
    card("tooltip", { fill: ["#2d2556", "#1d1840"], edge: "#e0a23e", rim: "#ffffff22", shadow: 0.45 }, 20),
    well("well", ["#ead9b6", "#f3e6ca"], "#cdb381"),
    well("well_focus", ["#fffaf0", "#fffdf7"], "#e0962c"),
    well("well_dark", ["#17122f", "#262049"], "#5b5093"),
    well("plate_dark", ["#130e2bcc", "#221b47cc"], "#7a6db888", 22),
    ...(["gold", "coral", "green", "blue", "purple", "orange", "indigo"] as const).map((name) => tag(name, c[name])),
  ];
}
