/*
 * Draws push buttons in two shapes, wide plates and round ones with a sign, and the two looks of a
 * tab. buttons() turns the theme colours into faces and hands each face with a state to plate() or
 * round(), which derive their tones from the two. The state is also the end of the file name.
 * Plates and tabs carry a grid so that they can stretch, while round buttons keep one size.
 */
import { mix } from "../art/sketch";
import { blur, circle, type Drawing, path, rect, vertical } from "./draw";

type Colors = Record<string, string>;

/**
 * The face runs from top to bottom colour, the lip is the darker edge beneath it, and the rim is
 * the light line around it. Colours must be six-digit hex: plate() appends two alpha digits to the
 * rim, and grey() reads the digits by position.
 */
interface Face {
  top: string;
  bottom: string;
  lip: string;
  rim: string;
  /** Colour of a sign on it; white when absent. */
  ink?: string;
}

const faces = (c: Colors): Record<string, Face> => ({
  gold: { top: "#ffdf93", bottom: "#eda53a", lip: "#a8621b", rim: "#fff3cf", ink: "#6b3c10" },
  indigo: { top: "#7a6ec0", bottom: c.indigo, lip: "#241d4a", rim: "#b7a7f0" },
  paper: { top: c.paperLight, bottom: "#f0dcb6", lip: "#bd9d68", rim: "#ffffff" },
  coral: { top: "#f9927a", bottom: "#dd5440", lip: "#94301f", rim: "#ffd2c2" },
});

/** Any button that can't be pressed: light enough for its label to be read. */
const disabled: Face = { top: "#dcd7e2", bottom: "#c3bdcd", lip: "#8f879f", rim: "#ffffff" };

/** A plate with a lower lip that the finger presses in. */
function plate(name: string, face: Face, state: "" | "_down"): Drawing {
  const [width, height, radius, lip] = [96, 84, 22, 6];
  const sink = state === "_down" ? 4 : 0;
  const shade = (color: string) => (state === "_down" ? mix(color, face.lip, 0.22) : color);
  // The face is 70 high and the lip behind it 77, so 7 units of lip show below. When pressed, both
  // start 4 lower, but the lip also loses 4 in height: its bottom stays at 79 and only 3 units
  // show, which makes the plate seem to sink.
  const h = height - 8 - lip;
  const body = [
    `<defs>${vertical("f", shade(face.top), shade(mix(face.top, face.bottom, 0.72)), shade(face.bottom))}`,
    `${vertical("r", `${face.rim}ff`, `${face.rim}33`)}${vertical("s", "#ffffff66", "#ffffff00")}${blur("b", 2)}</defs>`,
    rect(4, 7, width - 8, height - 10, radius, 'fill="#150e2c" opacity="0.38" filter="url(#b)"'),
    rect(3, 2 + sink, width - 6, height - 7 - sink, radius, `fill="${face.lip}"`),
    rect(3, 2 + sink, width - 6, h, radius, 'fill="url(#f)"'),
    rect(7, 5 + sink, width - 14, h * 0.42, radius - 5, `fill="url(#s)" opacity="${state ? 0.35 : 0.8}"`),
    rect(
      4,
      3 + sink,
      width - 8,
      h - 2,
      radius - 1,
      `fill="none" stroke="url(#r)" stroke-width="2" opacity="${state ? 0.5 : 1}"`,
    ),
    rect(
      9,
      8 + sink,
      width - 18,
      h - 12,
      radius - 6,
      `fill="none" stroke="${face.lip}" stroke-width="1.2" opacity="0.28"`,
    ),
  ].join("");
  // The borders keep the rounded corners out of the stretched middle. At rest the lower corners of
  // the face start to curve at y 50, just where the bottom border of 34 begins.
  return { path: `assets/common/btn_${name}${state}.png`, width, height, body, grid: [32, 30, 32, 34] };
}

/**
 * Weighs the channels by how bright they look to the eye. "#f9927a" is 249, 146, 122, which gives
 * 174 and so "#aeaeae". The weights add up to 1, so the level stays within two hex digits, and the
 * padding keeps dark levels at two.
 */
function grey(color: string): string {
  const [r, g, b] = [1, 3, 5].map((i) => Number.parseInt(color.slice(i, i + 2), 16));
  const level = Math.round(r * 0.3 + g * 0.59 + b * 0.11);
  return `#${level.toString(16).padStart(2, "0").repeat(3)}`;
}

/**
 * No stroke colour is set here, so a sign takes it from the group around it. That lets round()
 * paint the same sign once as a shadow and once in its own colour.
 */
const line = (d: string, width = 7) =>
  path(d, `fill="none" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"`);

/** Signs of the round buttons, on a field of 40 × 40 around its middle. */
const signs: Record<string, string> = {
  close: line("M-11-11L11 11M11-11L-11 11", 8),
  back: line("M6-14L-10 0L6 14M-9 0H15", 7),
  home: `${line("M-16-1L0-15L16-1", 6)}${path("M-11 1V14H-4V6H4V14H11V1L0-8Z", 'stroke="none" fill="currentColor"')}`,
  help: `${line("M-8-7A8 8 0 1 1 3 1Q0 3 0 6", 6)}${circle(0, 15, 3.8, 'stroke="none" fill="currentColor"')}`,
  plus: line("M-12 0H12M0-12V12", 8),
  minus: line("M-12 0H12", 8),
  left: line("M6-13L-7 0L6 13", 8),
  right: line("M-6-13L7 0L-6 13", 8),
  first: line("M10-12L-2 0L10 12M-11-12V12", 7),
  last: line("M-10-12L2 0L-10 12M11-12V12", 7),
  check: line("M-13 0L-4 10L14-10", 8),
  refresh: `${line("M12-7A14 14 0 1 0 14 4", 6)}${path("M17-17V-3H3Z", 'stroke="none" fill="currentColor"')}`,
};

function round(name: string, sign: string, face: Face, size: number, state: "" | "_down" | "_disabled" = ""): Drawing {
  // The margin of 4 leaves room for the shadow, which is the same circle set 3 lower.
  const r = size / 2 - 4;
  const m = size / 2;
  const sink = state === "_down" ? 3 : 0;
  // Only the disabled state loses its colour: each tone turns grey first and then takes on some of
  // the violet used for the ring.
  const dull = (color: string) => (state === "_disabled" ? mix(grey(color), "#8f879f", 0.35) : color);
  const color = face.ink ?? "#fffaf0";
  // Signs and line widths are drawn for a button of 76, so a button of 100 enlarges them by about
  // 1.32.
  const k = size / 76;
  const body = [
    `<defs>${vertical("f", dull(face.top), dull(face.bottom))}${vertical("g", "#ffe9b4", "#c98526")}${vertical("s", "#ffffff77", "#ffffff00")}${blur("b", 2)}</defs>`,
    circle(m, m + 3, r, 'fill="#150e2c" opacity="0.42" filter="url(#b)"'),
    circle(m, m, r, `fill="${state === "_disabled" ? "#8f879f" : "url(#g)"}"`),
    circle(m, m, r - 3 * k, `fill="${dull(face.lip)}"`),
    circle(m, m - 1 + sink / 2, r - 4.5 * k, 'fill="url(#f)"'),
    `<ellipse cx="${m}" cy="${m - r * 0.42 + sink}" rx="${r * 0.66}" ry="${r * 0.36}" fill="url(#s)"/>`,
    `<g transform="translate(${m} ${m + 2 * k + sink / 2}) scale(${k})" stroke="${dull(face.lip)}" color="${dull(face.lip)}" opacity="0.5">${signs[sign]}</g>`,
    `<g transform="translate(${m} ${m + sink / 2}) scale(${k})" stroke="${color}" color="${color}">${signs[sign]}</g>`,
  ].join("");
  return { path: `assets/common/${name}${state}.png`, width: size, height: size, body };
}

/** The tab whose disabled state reads as "selected": a paper leaf that joins the sheet below. */
function tab(c: Colors, selected: boolean): Drawing {
  const [width, height] = [100, 76];
  // The outline runs straight down to the lower edge of the picture with no bottom corners, so the
  // tab meets what lies under it without a gap.
  const shape = (inset: number, top: number) =>
    `M${inset} ${height}V${top + 20}A20 20 0 0 1 ${inset + 20} ${top}H${width - inset - 20}A20 20 0 0 1 ${width - inset} ${top + 20}V${height}Z`;
  // The selected tab stands 8 units taller than the others.
  const top = selected ? 2 : 10;
  const body = [
    `<defs>${selected ? vertical("f", c.paperLight, c.paper) : vertical("f", "#5a4f98", "#3a3169")}${vertical("g", "#ffe9b4", "#d1902f")}${vertical("d", "#1b163600", "#1b163688")}</defs>`,
    path(shape(2, top), `fill="${selected ? "url(#g)" : "#8c80c9"}" opacity="${selected ? 1 : 0.7}"`),
    path(shape(selected ? 5 : 4, top + (selected ? 3 : 2)), 'fill="url(#f)"'),
    selected ? rect(34, 8, width - 68, 4, 2, `fill="${c.coral}"`) : path(shape(4, top + 2), 'fill="url(#d)"'),
  ].join("");
  // The side borders of 34 leave a middle of 32, exactly the span of the coral line on the
  // selected tab, so that line grows with the tab while the corners keep their shape.
  return { path: `assets/common/tab${selected ? "_selected" : ""}.png`, width, height, body, grid: [34, 30, 34, 8] };
}

/**
 * The keys of the faces become file names, so a new face there also adds a plate and its pressed
 * twin, such as btn_gold.png and btn_gold_down.png. One disabled plate serves all of them, while
 * each round button except btn_add has a disabled picture of its own.
 */
export function buttons(c: Colors): Drawing[] {
  const face = faces(c);
  const states = ["", "_down", "_disabled"] as const;
  return [
    ...Object.entries(face).flatMap(([name, one]) => [plate(name, one, ""), plate(name, one, "_down")]),
    plate("disabled", disabled, ""),
    ...states.flatMap((state) => [
      round("btn_close", "close", face.coral, 76, state),
      round("btn_back", "back", face.indigo, 100, state),
      round("btn_home", "home", face.indigo, 76, state),
      round("btn_help", "help", face.indigo, 72, state),
      round("btn_plus", "plus", face.gold, 72, state),
      round("btn_minus", "minus", face.gold, 72, state),
      round("btn_left", "left", face.gold, 76, state),
      round("btn_right", "right", face.gold, 76, state),
      round("btn_first", "first", face.gold, 76, state),
      round("btn_last", "last", face.gold, 76, state),
      round("btn_refresh", "refresh", face.indigo, 76, state),
    ]),
    round("btn_add", "plus", { ...face.gold, top: "#9be08c", bottom: "#4da55e", lip: "#1f5c33", ink: "#fffaf0" }, 44),
    tab(c, false),
    tab(c, true),
  ];
}
