/*
 * Composes an evening street as SVG strings, in one piece and as separate layers. Places are given
 * by their offset from the middle, height and distance, and one projection turns them into picture
 * coordinates, so houses, stalls and cobbles agree on scale and horizon. Small helpers wrap
 * projected points in path elements; larger ones join the strings from back to front, since later
 * SVG elements cover earlier ones. Gradients and a filter are referred to by id, so their
 * definitions must go into each finished picture.
 */
import { cast } from "./cast";
import { figure } from "./figure";
import { building, garland, lantern, mist, ridge } from "./land";
import { moods } from "./moods";
import type { Picture } from "./raster";
import { dice, ellipse, INK, mix } from "./sketch";
import { unlit } from "./unlit";

const WIDTH = 720;
const HEIGHT = 1560;

/** Where the street runs to, how high we look from, and how wide it is; a unit is about a metre. */
const VANISH = { x: 365, y: 742 };
/**
 * Eye height is also the height that projects onto the horizon: a point 1.75 above the ground
 * lands at y 742 at any distance.
 */
const EYE = 1.75;
/**
 * Half the width of the street, measured from its middle. House fronts, roofs and stalls are
 * placed relative to it.
 */
const CURB = 2.15;
/**
 * Pixels that one unit takes at distance 1. At distance 4 a unit is 100 pixels.
 */
const LENS = 400;
/** The street ends at the canal. */
const END = 9;

const GLOW = "#ffc46a";
const HAZE = "#c98a9c";

/**
 * Rounds to one decimal, so a value below 0.05 becomes "0.0". Small scales need another way, as in
 * the stall keeper's transform.
 */
const num = (value: number) => value.toFixed(1);

/** From the street to the picture: to the right of the middle, above the ground, away from us. */
function at(x: number, up: number, away: number): [number, number] {
  // Distance must be above zero. For x 2.15 on the ground at distance 4 the size is 100, which
  // gives (580, 917).
  const size = LENS / away;
  return [VANISH.x + x * size, VANISH.y + (EYE - up) * size];
}

type Spot = [x: number, up: number, away: number];
/**
 * Yields a pair such as "580.0,917.0" for use inside a path. As map also hands over the index, num
 * must not gain a second parameter that matters.
 */
const spot = (...place: Spot) =>
  at(...place)
    .map(num)
    .join();
/**
 * Stays open and starts with its own M, so several results can be joined into one path, as the
 * posts of a stall are.
 */
const line = (...spots: Spot[]) => `M${spots.map((place) => spot(...place)).join("L")}`;
const path = (...spots: Spot[]) => `${line(...spots)}Z`;
const paint = (d: string, color: string, opacity = 1) =>
  `<path d="${d}" fill="${color}"${opacity < 1 ? ` opacity="${opacity}"` : ""}/>`;
/**
 * The last parameter is put in as raw attributes, for example a round line cap.
 */
const stroke = (d: string, color: string, width: number, more = "") =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${num(width)}" ${more}/>`;

/**
 * Ids used by glow, by the pools on the cobbles and by the steam of a stall. A layer without these
 * definitions would lose those fills and that blur.
 */
const DEFS =
  `<defs><radialGradient id="warm"><stop offset="0" stop-color="#fff0b8" stop-opacity="0.95"/><stop offset="0.25" stop-color="${GLOW}" stop-opacity="0.5"/><stop offset="1" stop-color="#ff9a4a" stop-opacity="0"/></radialGradient>` +
  `<radialGradient id="pool"><stop offset="0" stop-color="#ffd890" stop-opacity="0.75"/><stop offset="0.5" stop-color="#ffb060" stop-opacity="0.3"/><stop offset="1" stop-color="#ff9a4a" stop-opacity="0"/></radialGradient>` +
  `<filter id="soft" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="5"/></filter></defs>`;

const glow = (x: number, y: number, r: number, opacity = 1) =>
  `<circle cx="${num(x)}" cy="${num(y)}" r="${num(r)}" fill="url(#warm)" opacity="${opacity}"/>`;

const lamp = (x: number, y: number, size: number, color?: string) => lantern(x, y, size, true, color);

/** Far things take the colour of the evening air. */
const aired = (color: string, away: number) => mix(color, HAZE, Math.min(0.62, Math.max(0, (away - 2) * 0.075)));

/**
 * Indexed with a literal % 4, as are the two lists below, so a change in the number of entries
 * needs the same change where they are read.
 */
const WALLS = ["#8a5a52", "#7c5468", "#946a54", "#75506a"];
const ROOFS = ["#3a3468", "#43356a", "#343466", "#4a3a66"];
/**
 * Pairs of a strong and a pale tone, which alternate on awnings and door cloths.
 */
const CLOTHS = [
  ["#e8604c", "#ffe9c4"],
  ["#4a7fb8", "#f4ecd8"],
  ["#f0a83c", "#fff3d8"],
  ["#5a9c7c", "#f2f0d4"],
];

/** A house of the row. Its front stands back from the curb, its roof leans over it. */
interface House {
  /**
   * -1 is the left row and 1 the right one; multiplied into offsets from the middle, it mirrors
   * the geometry.
   */
  side: -1 | 1;
  /**
   * Counts from the nearest house outward, and picks colours, eave height and the seed for the
   * goods.
   */
  index: number;
  near: number;
  far: number;
  /**
   * The whole house is hazed by this one distance, so that its parts match in tone.
   */
  middle: number;
  /** Of a metre, in the middle of the front. */
  size: number;
  /**
   * Signed offset of the front from the middle of the street.
   */
  x: number;
  eave: number;
}

/**
 * Divides the length of a house, not a fixed measure, so longer houses get wider bays. The upper
 * floor has two windows to a bay.
 */
const BAYS = 4;

/** A bay's light, with shelves full of goods before it, and the cloth that hangs over the door. */
function shop({ index, middle, size, x }: House, bay: number, a: number, b: number, roll: () => number): string {
  // Shelves and goods go first and the cloth last, so the cloth hangs in front of the top shelf.
  // The roll function is shared by the open bays of a house, so an extra draw here changes the
  // goods that follow.
  let svg = "";
  for (const shelf of [0.5, 0.95, 1.4]) {
    svg += stroke(line([x, shelf, a], [x, shelf, b]), aired("#a8643c", middle), size * 0.045);
    for (let k = 0; k < 5; k++) {
      const [gx, gy] = at(x, shelf + 0.12, a + ((b - a) * (k + 0.6)) / 5.4);
      svg += paint(
        ellipse(gx, gy, size * 0.04, size * (0.07 + roll() * 0.06)),
        aired(["#c0503c", "#7a5a9c", "#3f7f86", "#d98a3c"][Math.floor(roll() * 4)], middle),
      );
    }
  }
  // An open bay has an even sum of index and bay, so the pair taken here is the first or the
  // third.
  const [cloth, pale] = CLOTHS[(index + bay) % 4];
  // Three strips hang from height 2 to 1.42 with the pale one in the middle. The offsets 0.04 and
  // 0.96 leave narrow gaps between them.
  for (let k = 0; k < 3; k++) {
    const [c, d] = [a + ((b - a) * (k + 0.04)) / 3, a + ((b - a) * (k + 0.96)) / 3];
    svg += paint(path([x, 2, c], [x, 1.42, c], [x, 1.42, d], [x, 2, d]), aired(k === 1 ? pale : cloth, middle));
  }
  return svg;
}

/**
 * Four uprights divide the pane into fifths. The cross bars have fixed heights that fit a pane
 * from 0.85 to 1.95 and do not follow other limits.
 */
function lattice({ size, x }: House, low: number, high: number, a: number, b: number, wood: string): string {
  let svg = "";
  for (let k = 1; k < 5; k++) {
    const z = a + ((b - a) * k) / 5;
    svg += stroke(line([x, low, z], [x, high, z]), wood, size * 0.028);
  }
  for (const up of [1.12, 1.4, 1.68]) svg += stroke(line([x, up, a], [x, up, b]), wood, size * 0.028);
  return svg;
}

/** The ground floor: open shops and latticed windows take turns, with red posts between them. */
function groundFloor(house: House): string {
  const { side, index, near, far, middle, size, x, eave } = house;
  // Gives a different seed for each of the eight houses: 2, 15, 28, 41 on the left and 5, 18, 31,
  // 44 on the right.
  const roll = dice(index * 13 + (side > 0 ? 5 : 2));
  const wood = aired("#4a2a3c", middle);
  let svg = "";
  for (let bay = 0; bay < BAYS; bay++) {
    // Leaves 8 percent free at both ends of a bay for the posts. In the nearest house, from 1.25
    // to 3.1, the first pane spans about 1.29 to 1.68.
    const [a, b] = [near + ((far - near) * (bay + 0.08)) / BAYS, near + ((far - near) * (bay + 0.92)) / BAYS];
    const isOpen = (bay + index) % 2 === 0;
    // A shop opens almost down to the ground, a window starts above a sill at 0.85.
    const [low, high] = isOpen ? [0.05, 1.95] : [0.85, 1.95];
    const pane = path([x, low, a], [x, high, a], [x, high, b], [x, low, b]);
    // Counting the distance at 0.7 keeps lit panes clearer than the wall. At a middle of 7.95 the
    // haze share falls from about 0.45 to 0.27.
    svg += paint(pane, aired("#ffcf7a", middle * 0.7));
    svg += isOpen ? shop(house, bay, a, b, roll) : lattice(house, low, high, a, b, wood);
    // The frame comes after the contents to cover the ends of shelves and bars.
    svg += stroke(pane, wood, size * 0.06);
  }
  // Four bays need five posts, hence <=. Each takes its width from its own distance, so the first
  // post of the nearest house is 32 pixels wide and its last about 13.
  for (let i = 0; i <= BAYS; i++) {
    const z = near + ((far - near) * i) / BAYS;
    svg += stroke(line([x, 0, z], [x, eave, z]), aired("#9c3f3c", middle), (LENS / z) * 0.1);
  }
  return svg;
}

/** A second row of small lit windows under the eaves. */
function upperWindows({ near, far, middle, x }: House): string {
  const count = BAYS * 2;
  // Windows 0, 3 and 6 of the eight stay dark. They end at height 2.5, below the lowest eave of
  // 2.75.
  return Array.from({ length: count }, (_, i) => {
    const [a, b] = [near + ((far - near) * (i + 0.2)) / count, near + ((far - near) * (i + 0.8)) / count];
    return paint(
      path([x, 2.2, a], [x, 2.5, a], [x, 2.5, b], [x, 2.2, b]),
      aired(i % 3 ? "#ffd98e" : "#6a4a62", middle * 0.7),
    );
  }).join("");
}

/** Below the roof lies shade, along its edge the last light. */
function roof({ side, index, near, far, middle, size, x, eave }: House): string {
  const color = aired(ROOFS[index % 4], middle);
  // The edge stands 0.7 closer to the street than the front, which makes the overhang.
  const out = side * (CURB + 0.05);
  const back = side * (CURB + 2.4);
  const top = eave + 1.15;
  // Corners are lifted by 0.22 and pushed a little into the street, which gives the upturned ends.
  const corner = (z: number): string => spot(out - side * 0.12, eave + 0.22, z);
  const control = (z: number): string => spot(side * (CURB + 0.9), eave + 0.12, z);
  const ridgeAt = (z: number): string => spot(back, top, z);
  // Runs from the near corner to the far one and must stay open: the same string begins the roof
  // surface, which goes on over the ridge, and is stroked alone as the lit edge.
  const edge = `M${corner(near)}Q${spot(out, eave - 0.14, near + (far - near) * 0.16)} ${spot(out, eave - 0.08, near + (far - near) * 0.35)}L${spot(out, eave - 0.08, near + (far - near) * 0.7)}Q${spot(out, eave - 0.12, far - 0.1)} ${corner(far)}`;
  // The 22 tile lines use the same control and ridge points as the gable ends, so they follow the
  // curve of the surface.
  const tiles = Array.from({ length: 22 }, (_, i) => {
    const z = near + ((far - near) * (i + 0.5)) / 22;
    return `M${spot(out, eave - 0.06, z)}Q${control(z)} ${ridgeAt(z)}`;
  }).join("");
  const shade = path([x, eave, near], [out, eave - 0.1, near], [out, eave - 0.1, far], [x, eave, far]);
  const round = 'stroke-linecap="round"';
  // The shade lies under the surface, so it is painted first. The caps keep near outlines from
  // growing heavy: at a middle of 2.175 the edge would be about 7.4 pixels wide and is held at 5.
  return (
    paint(shade, mix(color, INK, 0.5)) +
    paint(`${edge}Q${control(far)} ${ridgeAt(far)}L${ridgeAt(near)}Q${control(near)} ${corner(near)}Z`, color) +
    stroke(tiles, mix(color, "#8a7ac8", 0.28), size * 0.03) +
    stroke(edge, aired("#e89a86", middle), Math.min(5, size * 0.04), round) +
    stroke(`M${ridgeAt(near)}L${ridgeAt(far)}`, aired("#b87888", middle), Math.min(9, size * 0.07), round)
  );
}

/**
 * Each lamp is placed and sized by its own distance, so the three shrink along the eave. The
 * middle one has another colour.
 */
function eaveLamps({ side, near, far, eave }: House): string {
  return [0.12, 0.5, 0.88]
    .map((share) => {
      const z = near + (far - near) * share;
      const [x, y] = at(side * (CURB + 0.05), eave - 0.55, z);
      return lamp(x, y, (LENS / z) * 0.115, share === 0.5 ? "#f0a03c" : "#ef5f45");
    })
    .join("");
}

/** One house of the row, from its near to its far end. */
function house(side: -1 | 1, near: number, far: number, index: number): string {
  const middle = (near + far) / 2;
  const x = side * (CURB + 0.75);
  // Neighbours alternate between 2.75 and 3.1, so the roof line steps.
  const eave = 2.75 + (index % 2) * 0.35;
  const one: House = { side, index, near, far, middle, size: LENS / middle, x, eave };
  const wall = path([x, 0, near], [x, eave, near], [x, eave, far], [x, 0, far]);
  // The offset of 2 on the right gives houses that face each other different walls. The wall goes
  // first, as the other parts lie on it.
  return (
    paint(wall, aired(WALLS[(index + (side > 0 ? 2 : 0)) % 4], middle)) +
    groundFloor(one) +
    upperWindows(one) +
    roof(one) +
    eaveLamps(one)
  );
}

/** A stall under a striped cloth, with somebody behind it. */
function stall(side: -1 | 1, away: number, cloth: number, keeper: number): string {
  const size = LENS / away;
  const x = side * (CURB - 0.1);
  const [a, b] = [away - 0.42, away + 0.42];
  // The street side of the counter, 0.52 nearer the middle than its back at x.
  const out = side * (CURB - 0.62);
  // If no spirit has this id, the stall is drawn without a keeper.
  const look = cast.spirits.find(({ id }) => id === keeper)?.look;
  const [kx, ky] = at(x, 0.28, away);
  // The factor 100 and the "e-2" save two digits from rounding. At distance 6.2 the scale is
  // written 33.5e-2, where plain rounding would leave 0.3.
  const who = look
    ? `<g transform="translate(${num(kx)} ${num(ky)}) scale(${num(size * 0.0052 * 100)}e-2)">${figure(look)
        .parts.map((part) => part.sketch.svg())
        .join("")}</g>`
    : "";
  const [color, pale] = CLOTHS[cloth];
  // Eight stripes cover the stall and 0.12 beyond either end, sloping from 2.06 at the back to
  // 1.62 in front. Each also gets a darker scallop that hangs from its front edge.
  const stripes = Array.from({ length: 8 }, (_, i) => {
    const [c, d] = [a - 0.12 + ((b - a + 0.24) * i) / 8, a - 0.12 + ((b - a + 0.24) * (i + 1)) / 8];
    const tone = i % 2 ? pale : color;
    const [p, q] = [at(out - side * 0.12, 1.62, c), at(out - side * 0.12, 1.62, d)];
    const drop = size * 0.13;
    return (
      paint(
        path([x, 2.06, c], [out - side * 0.12, 1.62, c], [out - side * 0.12, 1.62, d], [x, 2.06, d]),
        aired(tone, away),
      ) +
      paint(
        `M${num(p[0])},${num(p[1])}L${num(q[0])},${num(q[1])}V${num(q[1] + drop * 0.7)}Q${num((p[0] + q[0]) / 2)},${num((p[1] + q[1]) / 2 + drop * 1.5)} ${num(p[0])},${num(p[1] + drop * 0.7)}Z`,
        aired(mix(tone, INK, 0.14), away),
      )
    );
  }).join("");
  // Of the six goods, numbers 1 and 4 are dishes and the others are heaps of three, so the colour
  // list is read at 0 and 2.
  const goods = Array.from({ length: 6 }, (_, i) => {
    const [gx, gy] = at((x + out) / 2, 0.86, a + ((b - a) * (i + 0.5)) / 6);
    const r = size * 0.075;
    return i % 3 === 1
      ? `<path d="M${num(gx - r * 1.3)},${num(gy - r)}h${num(r * 2.6)}v${num(r * 1.5)}h${num(-r * 2.6)}Z" fill="#d9a868" stroke="${INK}" stroke-width="${num(size * 0.014)}"/><path d="${ellipse(gx, gy - r, r * 1.3, r * 0.5)}" fill="#fff3dc"/>`
      : `<path d="${ellipse(gx - r * 0.7, gy, r * 0.8)}${ellipse(gx + r * 0.7, gy, r * 0.8)}${ellipse(gx, gy - r * 0.9, r * 0.8)}" fill="${["#f0703c", "#f2c04a", "#d84a5c"][i % 3]}" stroke="${INK}" stroke-width="${num(size * 0.012)}"/>`;
  }).join("");
  const [sx, sy] = at((x + out) / 2, 1.0, away - 0.1);
  const steam = `<g filter="url(#soft)" opacity="0.4"><path d="M${num(sx)},${num(sy)}q${num(-size * 0.14)},${num(-size * 0.25)} 0,${num(-size * 0.46)}t${num(size * 0.06)},${num(-size * 0.5)}M${num(sx + size * 0.12)},${num(sy)}q${num(size * 0.14)},${num(-size * 0.22)} 0,${num(-size * 0.4)}t${num(-size * 0.02)},${num(-size * 0.4)}" fill="none" stroke="#fff6e8" stroke-width="${num(size * 0.05)}" stroke-linecap="round"/></g>`;
  const wood = aired("#7a4a3a", away);
  const [hx, hy] = at(out, 1.32, away);
  // The order is that of depth: glow, back posts, keeper, counter, goods, steam, front posts,
  // awning, lamp. The counter must follow the keeper to hide the lower part of the figure.
  return (
    glow(...at(x, 1.1, away), size * 1.25, 0.75) +
    stroke(line([x, 0, b], [x, 2.06, b]) + line([x, 0, a], [x, 2.06, a]), wood, size * 0.05) +
    who +
    paint(path([x, 0, a], [x, 0.8, a], [out, 0.8, a], [out, 0, a]), mix(wood, INK, 0.35)) +
    paint(path([out, 0, a], [out, 0.8, a], [out, 0.8, b], [out, 0, b]), wood) +
    paint(path([out, 0.1, a], [out, 0.72, a], [out, 0.72, b], [out, 0.1, b]), aired(mix(color, INK, 0.2), away)) +
    paint(path([x, 0.8, a], [out, 0.8, a], [out, 0.8, b], [x, 0.8, b]), aired("#e0a86a", away)) +
    goods +
    steam +
    stroke(line([out, 0, b], [out, 1.62, b]) + line([out, 0, a], [out, 1.62, a]), wood, size * 0.045) +
    stripes +
    lamp(hx, hy, size * 0.09)
  );
}

function sky(): string {
  const roll = dice(11);
  const stars = Array.from({ length: 90 }, () => {
    // The power crowds the stars towards the top: a roll of 0.5 gives y 142 instead of 215. Lower
    // stars are fainter too, but stay visible down to y 430.
    const y = roll() ** 1.6 * 430;
    return `<circle cx="${num(roll() * WIDTH)}" cy="${num(y)}" r="${num(0.7 + roll() * 1.5)}" fill="#fff6e0" opacity="${num(0.9 - y / 560)}"/>`;
  }).join("");
  const streak = (x: number, y: number, size: number, color: string, opacity: number) =>
    `<path transform="translate(${x} ${y}) scale(${size})" opacity="${opacity}" d="M-170,6Q-120,-10 -84,-6Q-70,-30 -30,-24Q-6,-44 34,-28Q64,-34 78,-12Q130,-14 176,4Q120,16 40,12Q-60,18 -170,6Z" fill="${color}"/>`;
  // The last colour stop falls at y 780, just below the upper edge of the canal at 776, which is
  // painted over it.
  return (
    `<defs><linearGradient id="evening" x2="0" y2="1"><stop offset="0" stop-color="#221c52"/><stop offset="0.2" stop-color="#4a3882"/><stop offset="0.34" stop-color="#9a5a94"/><stop offset="0.43" stop-color="#e88a86"/><stop offset="0.5" stop-color="#ffc98a"/></linearGradient>` +
    `<radialGradient id="sunset"><stop offset="0" stop-color="#fff0bc" stop-opacity="0.95"/><stop offset="0.35" stop-color="#ffcf8a" stop-opacity="0.45"/><stop offset="1" stop-color="#ffb07a" stop-opacity="0"/></radialGradient></defs>` +
    `<rect width="${WIDTH}" height="${HEIGHT}" fill="url(#evening)"/>${stars}` +
    `${glow(150, 418, 170, 0.45)}<circle cx="150" cy="418" r="42" fill="#fff3d6"/><path d="${ellipse(137, 408, 9, 7)}${ellipse(162, 428, 12, 8)}${ellipse(158, 402, 5)}" fill="#f2dcb4"/>` +
    `<circle cx="365" cy="660" r="330" fill="url(#sunset)"/>` +
    streak(210, 476, 0.8, "#c8789c", 0.75) +
    streak(224, 486, 0.62, "#ffb890", 0.7) +
    streak(600, 430, 1.1, "#d98098", 0.6) +
    streak(580, 446, 0.85, "#ffcf9a", 0.7) +
    streak(300, 500, 0.9, "#f2a08c", 0.7)
  );
}

function farBank(): string {
  // A copy of the dusk mood with its own colours; the shared mood stays unchanged.
  const mood = { ...moods.dusk, wall: "#c98a86", roof: "#7a5088", far: "#a8709c" };
  const haze = "#ffc49a";
  const small = [262, 306, 440, 486, 214, 528]
    .map((x, i) =>
      building(x, 778 + (i % 2) * 4, 62 + (i % 3) * 10, 1 + (i % 2), {
        ...mood,
        wall: mix(mood.wall, haze, 0.15),
        roof: mix(mood.roof, haze, 0.1),
      }),
    )
    .join("");
  // Layers of mist go between the ridges and the buildings, so what is painted earlier looks paler
  // and farther off.
  return (
    ridge(WIDTH, HEIGHT, 610, 240, 4, "#b8749c", haze) +
    mist(WIDTH, 500, 220, haze, 0.5) +
    ridge(WIDTH, HEIGHT, 690, 130, 9, "#8f5a90", haze) +
    building(370, 772, 128, 6, { ...mood, wall: mix("#d99a88", haze, 0.25), roof: mix("#6a4888", haze, 0.12) }, 0.86) +
    glow(370, 640, 150, 0.5) +
    mist(WIDTH, 640, 150, haze, 0.6) +
    small +
    mist(WIDTH, 720, 80, "#ffd0a4", 0.6)
  );
}

function canal(): string {
  // Height in the picture of the ground at the end of the street, about 819.8. The cobbles compute
  // the same value and must keep to it, or water and street would part.
  const shore = VANISH.y + (EYE * LENS) / END;
  const roll = dice(3);
  const glints = Array.from({ length: 40 }, () => {
    const y = 779 + roll() * (shore - 781);
    return `<path d="M${num(roll() * WIDTH)},${num(y)}h${num(8 + roll() * 26)}" stroke="${roll() < 0.5 ? "#ffd89a" : "#ffeccc"}" stroke-width="2" stroke-linecap="round" opacity="${num(0.35 + roll() * 0.5)}"/>`;
  }).join("");
  // A quadratic curve rises half as far as its control point, so a rise of 62 lifts the middle of
  // the bridge by 31.
  const deck = (y: number, rise: number) => `M262,${y}Q365,${y - rise} 468,${y}`;
  const posts = Array.from({ length: 11 }, (_, i) => {
    const t = i / 10;
    const x = 262 + 206 * t;
    // The same curve in closed form, which is why 31 stands here for the 62 of the deck. At t 0.5
    // a post starts 31 higher than at the ends.
    const y = shore - 4 - 4 * 31 * t * (1 - t);
    return `M${num(x)},${num(y)}v-17`;
  }).join("");
  // The water reaches 2 pixels below the shore, so that the street painted later overlaps it
  // without a seam.
  return (
    `<defs><linearGradient id="canal" x2="0" y2="1"><stop offset="0" stop-color="#f0a088"/><stop offset="1" stop-color="#6a4a86"/></linearGradient></defs><rect y="776" width="${WIDTH}" height="${num(shore - 774)}" fill="url(#canal)"/>${glints}` +
    `<path d="${deck(shore + 4, 62)}L468,${shore + 8}Q365,${shore - 30} 262,${shore + 8}Z" fill="#7a2f48"/>${stroke(deck(shore - 2, 62), "#d9604e", 7)}${stroke(posts, "#e8705a", 3.4)}${stroke(deck(shore - 19, 62), "#f08a68", 4.4)}` +
    [276, 330, 400, 454].map((x, i) => lamp(x, shore - 42 - (i === 1 || i === 2 ? 18 : 2), 5.5)).join("")
  );
}

/** Cobbles, wet enough to hold the light of sky and shops. */
function cobbles(): string {
  const shore = VANISH.y + (EYE * LENS) / END;
  const roll = dice(17);
  let stones = "";
  let row = 0;
  // Runs from the canal towards the viewer. The limit of 0.84 carries the rows past the lower
  // edge, as ground at that distance lies at about y 1575 of 1560.
  for (let away = END; away > 0.84; row++) {
    // Rows are 0.34 deep far away and get shorter nearby, for example 0.19 at distance 2.
    const depth = Math.min(0.34, 0.1 + away * 0.045);
    const next = away - depth;
    const size = LENS / away;
    for (let k = -9; k <= 9; k++) {
      // Every second row is shifted by half a stone.
      const x = k * 0.3 + (row % 2) * 0.15;
      // The far left and near right corners, with a joint of 0.015 on each side. The floor of 0.7
      // keeps the last row from coming too near the eye, where the projection grows without limit.
      const [a, b] = [at(x + 0.015, 0, away - 0.015), at(x + 0.285, 0, Math.max(0.7, next + 0.015))];
      // Skips stones outside the picture or beyond the curb. It stands before the rolls, so a
      // changed limit also shifts the tones of later stones.
      if (b[0] < -60 || a[0] > WIDTH + 60 || Math.abs(x) > CURB + 0.2) continue;
      const left = at(x + 0.015, 0, Math.max(0.7, next + 0.015))[0];
      const right = at(x + 0.285, 0, away - 0.015)[0];
      // Light is strongest at x -0.2 and fades to nothing 1.6 to either side.
      const shine = Math.max(0, 1 - Math.abs(x + 0.2) / 1.6) * 0.3;
      const tone = mix(mix("#5f4a7e", "#8a6a94", roll()), "#ffbe92", shine * Math.min(1, away / 4) + roll() * 0.07);
      // Corner rounding is held to 40 percent of the height of the stone, so flat stones far away
      // do not fold over themselves.
      const r = Math.min(size * 0.05, (b[1] - a[1]) * 0.4);
      stones += `<path d="M${num(a[0] + r)},${num(a[1])}L${num(right - r)},${num(a[1])}Q${num(right)},${num(a[1])} ${num(right + (b[0] - right) * 0.2)},${num(a[1] + r)}L${num(b[0])},${num(b[1] - r)}Q${num(b[0])},${num(b[1])} ${num(b[0] - r)},${num(b[1])}L${num(left + r)},${num(b[1])}Q${num(left)},${num(b[1])} ${num(left)},${num(b[1] - r)}L${num(a[0] + (left - a[0]) * 0.2)},${num(a[1] + r)}Q${num(a[0])},${num(a[1])} ${num(a[0] + r)},${num(a[1])}Z" fill="${tone}"/>`;
    }
    away = next;
  }
  const pools = [
    [-1.5, 2.3],
    [1.5, 2.6],
    [-1.4, 3.9],
    [1.5, 4.2],
    [-1.4, 5.8],
    [1.4, 6.4],
    [0, 7.4],
    [-1.1, 1.5],
    [1.3, 1.55],
  ]
    .map(([x, away]) => {
      const [px, py] = at(x, 0, away);
      const size = LENS / away;
      return `<ellipse cx="${num(px)}" cy="${num(py)}" rx="${num(size * 1.15)}" ry="${num(size * 0.42)}" fill="url(#pool)"/>`;
    })
    .join("");
  // The pools come after the darkening gradient, otherwise it would dull their light.
  return (
    `<defs><linearGradient id="street" x2="0" y2="1"><stop offset="0" stop-color="#a8708c"/><stop offset="0.3" stop-color="#54406f"/><stop offset="1" stop-color="#31275a"/></linearGradient><linearGradient id="dim" x2="0" y2="1"><stop offset="0" stop-color="#ffb08a" stop-opacity="0.35"/><stop offset="0.35" stop-color="#3a2c66" stop-opacity="0"/><stop offset="1" stop-color="#1f1846" stop-opacity="0.72"/></linearGradient></defs>` +
    `<rect y="${num(shore)}" width="${WIDTH}" height="${num(HEIGHT - shore)}" fill="url(#street)"/>${stones}<rect y="${num(shore)}" width="${WIDTH}" height="${num(HEIGHT - shore)}" fill="url(#dim)"/>${pools}`
  );
}

/**
 * Borders between the houses by distance: five values make four houses on each side. The last
 * stays just short of the canal at 9.
 */
const ROW = [1.25, 3.1, 5, 7, 8.9];

function houses(): string {
  let svg = "";
  for (const side of [-1, 1] as const) {
    const x = side * (CURB - 0.12);
    const wall = side * (CURB + 0.9);
    // Goes from far to near, so that a nearer house covers the one behind it. The pavement is laid
    // before its house and reaches 0.15 behind the front, which leaves no gap.
    for (let i = ROW.length - 2; i >= 0; i--) {
      svg += paint(path([x, 0, ROW[i]], [wall, 0, ROW[i]], [wall, 0, ROW[i + 1]], [x, 0, ROW[i + 1]]), "#6f5280");
      svg += stroke(line([x, 0, ROW[i]], [x, 0, ROW[i + 1]]), "#b58496", (LENS / ROW[i]) * 0.035);
      svg += house(side, ROW[i], ROW[i + 1], i);
    }
  }
  // Stalls stand before the houses and are listed from the farthest to the nearest for the same
  // reason; a new one belongs at its place by distance.
  return svg + stall(-1, 6.2, 2, 32400) + stall(1, 5.4, 1, 33800) + stall(-1, 3.75, 0, 32800) + stall(1, 3.2, 3, 32900);
}

/** A bough in blossom that grows from (0, 0) to the right and hangs a little. */
export function bough(seed: number, length: number): string {
  const roll = dice(seed);
  const wood = "#4a2a48";
  // Height of the bough at a share t of its length. As y grows downward, the bough sinks, by about
  // 73 at the tip for a length of 300.
  const y = (t: number) => Math.sin(t * 2.6) * length * 0.16 + t * t * length * 0.16;
  let d = `M-30,-14Q${num(length * 0.3)},${num(y(0.3) - 12)} ${num(length * 0.62)},${num(y(0.62))}T${num(length)},${num(y(1))}`;
  const tips: [number, number][] = [];
  for (let i = 0; i < 9; i++) {
    const t = 0.12 + i * 0.098;
    const [x0, y0] = [t * length, y(t)];
    const reach = length * (0.1 + roll() * 0.13);
    // The value 1 sends a twig down the picture and -1 up, so the twigs alternate.
    const up = i % 2 ? 1 : -1;
    const tip: [number, number] = [x0 + reach * 0.8, y0 + up * reach * 0.75];
    d += `M${num(x0)},${num(y0)}Q${num(x0 + reach * 0.5)},${num(y0 + up * reach * 0.2)} ${num(tip[0])},${num(tip[1])}`;
    // Blossoms gather around the end, the middle and the root of each twig. With the tip of the
    // bough this makes 28 places.
    tips.push(tip, [(x0 + tip[0]) / 2, (y0 + tip[1]) / 2], [x0, y0]);
  }
  tips.push([length, y(1)]);
  const flower = (x: number, fy: number, r: number, color: string) => {
    // Five petals repeat after 72 degrees, so a larger turn would add nothing new.
    const turn = roll() * 72;
    const petals = Array.from({ length: 5 }, (_, i) => {
      const a = ((turn + i * 72) * Math.PI) / 180;
      return ellipse(
        Number(num(x + Math.cos(a) * r * 0.58)),
        Number(num(fy + Math.sin(a) * r * 0.58)),
        Number(num(r * 0.52)),
      );
    }).join("");
    return `<path d="${petals}" fill="${color}"/><circle cx="${num(x)}" cy="${num(fy)}" r="${num(r * 0.24)}" fill="#ffe08a"/>`;
  };
  // Picks a place, scatters around it and varies the size between 0.75 and 1.25. It relies on
  // rolls below 1, or the index would run past the list.
  const bunch = (count: number, spread: number, size: number, colors: string[]) =>
    Array.from({ length: count }, () => {
      const [tx, ty] = tips[Math.floor(roll() * tips.length)];
      return flower(
        tx + (roll() - 0.5) * spread,
        ty + (roll() - 0.5) * spread * 0.8,
        size * (0.75 + roll() * 0.5),
        colors[Math.floor(roll() * colors.length)],
      );
    }).join("");
  // Dark blossoms lie behind the wood and lighter ones before it. The bunches share one roll
  // function, so swapping them would change their shapes as well as their depth.
  return (
    bunch(40, length * 0.2, length * 0.034, ["#a8588c", "#b8648f"]) +
    `<path d="${d}" fill="none" stroke="${wood}" stroke-width="${num(length * 0.022)}" stroke-linecap="round"/>` +
    bunch(74, length * 0.15, length * 0.034, ["#f08cae", "#f7a3bd", "#e87fa6"]) +
    bunch(34, length * 0.13, length * 0.032, ["#ffd0da", "#ffe3e4"])
  );
}

/**
 * The first bough is mirrored to grow inward from the right edge, the second comes in from the
 * left.
 */
function front(): string {
  return (
    garland(-20, 282, 740, 300, 46, 5, 19) +
    `<g transform="translate(744 392) scale(-1 1) rotate(-8)">${bough(9, 300)}</g><g transform="translate(-20 610) rotate(-30) scale(0.8)">${bough(4, 200)}</g>`
  );
}

const far = () => DEFS + sky() + farBank() + canal() + cobbles();

/** The street of lanterns in one piece. */
export const lampStreet = () => far() + houses() + garland(40, 600, 690, 580, 46, 6, 15);

/** The square before the player's house, in layers that can move against each other. */
export function homePictures(): Picture[] {
  // The nearer line hangs bare: the home screen ties its own lanterns to it, which swing.
  const street = `${DEFS}${houses()}<path d="M40,600Q365,682 690,580" fill="none" stroke="#3a2448" stroke-width="2.4"/>`;
  // Extra properties are spread last, so they can override the defaults.
  const place = (name: string, svg: string, more = {}): Picture => ({
    path: `assets/ui/mian/home_${name}`,
    width: WIDTH,
    height: HEIGHT,
    svg,
    ...more,
  });
  // Has the same centre as the moon in the sky, (150, 418), and must move with it.
  const moonshine = `<defs><radialGradient id="moonshine"><stop offset="0.1" stop-color="#c8d6ff" stop-opacity="0.55"/><stop offset="0.4" stop-color="#8ea6f0" stop-opacity="0.2"/><stop offset="1" stop-color="#7088e0" stop-opacity="0"/></radialGradient></defs><circle cx="150" cy="418" r="330" fill="url(#moonshine)"/>`;
  // The street and front layers are PNG because what lies behind must show through. The moonlight
  // is added after the darkening, so it is not dimmed with the rest.
  return [
    place("far.jpg", far()),
    place("street.png", street, { scale: 1 }),
    place("front.png", DEFS + front(), { scale: 1 }),
    // before and after the night in which the lamps went out
    place("whole.jpg", lampStreet(), { scale: 1.5 }),
    place("dark.jpg", unlit(lampStreet()) + moonshine, { scale: 1.5 }),
  ];
}
