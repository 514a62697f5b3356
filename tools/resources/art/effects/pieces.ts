/*
 * Draws the small parts from which effects are put together, each returned as a Frame: a piece of
 * SVG with the box it fills. A shape is written as raw SVG or built in a Sketch, then passed
 * through around or sketched, which puts the box evenly about (0, 0). The pointing hand sets its
 * own box instead, so that its fingertip is the origin. Most pieces take a hex colour and get
 * their lighter and darker tones from it with mix. Nothing is kept between calls.
 */
import { emblem } from "../icons";
import { centred } from "../lettering";
import type { Frame } from "../raster";
import { ellipse, INK, mix, polygon, Sketch, star } from "../sketch";

export const GOLD = "#ffc24a";
export const BLUE = "#74c8ff";
export const PINK = "#ff8fb4";
export const GREEN = "#8ff0a8";
export const VIOLET = "#c08cff";

/** Drawn around (0, 0). */
export function around(width: number, height: number, svg: string): Frame {
  // The corner is half the size up and left, so around(40, 40, ...) covers -20 to 20 both ways.
  // The box is taken as given and not measured, so a piece whose path grows needs larger numbers
  // here too.
  return { x: -width / 2, y: -height / 2, width, height, svg };
}

/**
 * The box is reckoned from the number of characters, not from the lettering: four at size 130 give
 * 4 * 130 * 1.1 + 30 = 602 by 195.
 */
export const word = (text: string, size: number, style = "gold"): Frame =>
  around(text.length * size * 1.1 + 30, size * 1.5, centred(text, size, style));

/** One of the icons. */
export const picture = (name: string, palette: string, size: number): Frame =>
  around(size, size, emblem(name, palette, size));

/**
 * The sketch is turned into text at once, so strokes added to it afterwards don't reach the frame.
 */
export const sketched = (size: number, sketch: Sketch): Frame => around(size, size, sketch.svg());

/**
 * Stops are offset, colour and opacity. The gradient spans the bounding box of the shape it fills,
 * so on a circle offset 1 is the rim. The id has to match the url(#...) in the caller's fill.
 */
function light(id: string, stops: [number, string, number][]): string {
  return `<defs><radialGradient id="${id}">${stops.map(([at, color, alpha]) => `<stop offset="${at}" stop-color="${color}" stop-opacity="${alpha}"/>`).join("")}</radialGradient></defs>`;
}

/**
 * The last stop is fully transparent, so the circle shows no rim where it ends.
 */
export const glow = (color: string, size = 96): Frame =>
  around(
    size,
    size,
    `${light("g", [
      [0, "#ffffff", 0.95],
      [0.25, mix(color, "#ffffff", 0.5), 0.75],
      [0.6, color, 0.28],
      [1, color, 0],
    ])}<circle r="${size / 2}" fill="url(#g)"/>`,
  );

/**
 * Offsets are shares of the radius 64: the band starts at 0.68, about 44 out, and is brightest at
 * 0.86, about 55. Inside the first stop its zero opacity carries on to the centre, which leaves
 * the middle open.
 */
export const ring = (color: string): Frame =>
  around(
    128,
    128,
    `${light("r", [
      [0.68, color, 0],
      [0.86, mix(color, "#ffffff", 0.6), 0.95],
      [0.92, color, 0.6],
      [1, color, 0],
    ])}<circle r="64" fill="url(#r)"/>`,
  );

/** Each ray is widest half way out and ends in a point. */
export function rays(color: string, count = 12): Frame {
  // Long and short rays take turns, which closes neatly only for an even count; with an odd one
  // the last and the first are both long. They are joined into one path so that a single gradient
  // spreads from the middle of the whole fan.
  const ray = Array.from({ length: count }, (_, i) => {
    const angle = (i * Math.PI * 2) / count;
    const reach = i % 2 ? 60 : 80;
    // A point at a distance from the centre, turned away from the ray's axis by an angle in
    // radians.
    const at = (far: number, turn: number) =>
      `${(Math.cos(angle + turn) * far).toFixed(1)},${(Math.sin(angle + turn) * far).toFixed(1)}`;
    // This is an angle, so the width follows from the distance: a long ray is 40 * 0.085, about
    // 3.4, to each side at its half.
    const wide = i % 2 ? 0.055 : 0.085;
    // Runs out along one side to the tip and back along the other, with the same distances and the
    // opposite sign of the angle.
    return `M0,0Q${at(reach * 0.3, -wide)} ${at(reach * 0.5, -wide)}Q${at(reach * 0.75, -wide * 0.7)} ${at(reach, 0)}Q${at(reach * 0.75, wide * 0.7)} ${at(reach * 0.5, wide)}Q${at(reach * 0.3, wide)} 0,0Z`;
  }).join("");
  return around(
    164,
    164,
    `${light("y", [
      [0, "#ffffff", 0.9],
      [0.45, color, 0.6],
      [1, color, 0.1],
    ])}<circle r="80" fill="none"/><path d="${ray}" fill="url(#y)"/>`,
  );
}

/**
 * The control points lie close to the centre, at 2, and pull the sides inwards between the four
 * tips at 18.
 */
export const spark = (color: string): Frame =>
  around(
    40,
    40,
    `<path d="M0,-18Q2,-2 18,0Q2,2 0,18Q-2,2 -18,0Q-2,-2 0,-18Z" fill="${mix(color, "#ffffff", 0.55)}"/><circle r="3.4" fill="#fff"/>`,
  );

/** Where a blow lands. */
export const impact = (color: string): Frame =>
  sketched(
    230,
    new Sketch(6)
      .fill(star(0, 0, 104, 50, 9, -80), mix(color, "#e8482a", 0.35), 0.5)
      .inside(star(0, 0, 76, 38, 9, -80), mix(color, "#ffffff", 0.35), 0.3)
      .inside(star(0, 0, 48, 26, 9, -80), "#ffffff", 0),
  );

/**
 * Three crescents, each smaller and paler than the one before, are painted over one another to
 * give a white core with a coloured edge.
 */
export const slash = (color: string): Frame =>
  around(
    220,
    120,
    `<path d="M-104,44Q-10,-66 104,-36Q14,-26 -104,44Z" fill="${color}" opacity="0.55"/><path d="M-92,36Q-4,-52 96,-34Q14,-30 -92,36Z" fill="${mix(color, "#ffffff", 0.5)}"/>` +
      `<path d="M-70,22Q0,-38 84,-33Q12,-32 -70,22Z" fill="#fff"/>`,
  );

/** A head of light with a tail; it flies to the right. */
export const comet = (color: string): Frame =>
  around(
    240,
    70,
    `<defs><linearGradient id="t"><stop offset="0" stop-color="${color}" stop-opacity="0"/><stop offset="1" stop-color="${color}"/></linearGradient></defs><path d="M-116,0Q20,-34 88,-26Q116,-16 116,0Q116,16 88,26Q20,34 -116,0Z" fill="url(#t)"/>` +
      `<path d="M-40,0Q50,-18 90,-14Q106,-8 106,0Q106,8 90,14Q50,18 -40,0Z" fill="${mix(color, "#ffffff", 0.75)}"/>`,
  );

/**
 * The dip to -9 between the two tops at -13 is the notch of the petal; its point is at the bottom.
 */
export const petal = (color: string): Frame =>
  sketched(40, new Sketch(2).fill("M0,15Q-17,2 -9,-13Q-3,-16 0,-9Q3,-16 9,-13Q17,2 0,15Z", color));
export const flame = (color: string): Frame =>
  around(
    60,
    90,
    `<path d="M0,40Q-30,32 -24,2Q-20,-12 -12,-16Q-12,-2 -4,-4Q-8,-28 8,-42Q6,-22 18,-10Q32,14 18,32Q10,40 0,40Z" fill="${color}" opacity="0.92"/><path d="M0,38Q-16,32 -12,14Q-6,2 0,-10Q4,6 12,14Q16,32 0,38Z" fill="${mix(color, "#fff6c0", 0.72)}"/>`,
  );
export const drop = (color: string): Frame =>
  sketched(
    60,
    new Sketch(3)
      .fill("M0,-26Q22,2 16,14Q8,26 0,26Q-8,26 -16,14Q-22,2 0,-26Z", color)
      .raw(`<path d="${ellipse(-6, 10, 3.5, 6)}" fill="#fff" opacity="0.85"/>`),
  );
/**
 * The curl on top stays white whatever the colour, so a white puff shows it least.
 */
export const smoke = (color: string): Frame =>
  around(
    84,
    70,
    `<path d="M-34,16Q-44,-8 -20,-14Q-14,-34 8,-28Q30,-30 30,-8Q42,4 30,18Q0,32 -34,16Z" fill="${color}" opacity="0.8"/><path d="M-24,8Q-26,-8 -10,-8Q-4,-22 10,-18" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" opacity="0.6"/>`,
  );
export const rock = (color: string): Frame =>
  sketched(
    70,
    new Sketch(4)
      .fill(
        polygon([
          [-24, 10],
          [-18, -18],
          [6, -26],
          [26, -8],
          [20, 18],
          [-6, 26],
        ]),
        color,
      )
      .line("M-10,-8L4,0L14,-8", INK, 2),
  );
/**
 * The box is centred, so the origin is the middle of the bolt and its lower tip is at y 106. To
 * strike a point, a layer must be raised by about that much.
 */
export const bolt = (color: string): Frame =>
  around(
    90,
    220,
    `<path d="M14,-108L-28,2L-2,0L-20,106L36,-22L8,-18L30,-108Z" fill="${color}" opacity="0.65"/><path d="M14,-100L-18,-6L8,-8L-8,76L26,-16L2,-12L24,-100Z" fill="#fffbe0"/>`,
  );
export const leaf = (color: string): Frame =>
  sketched(
    50,
    new Sketch(3).fill("M-20,12Q-18,-18 20,-16Q18,14 -20,12Z", color).line("M-18,11L12,-10", mix(color, INK, 0.4), 2),
  );
/**
 * Unlike glow it stays nearly solid, with 0.85 still at four fifths of the radius, and fades only
 * in the last fifth.
 */
export const orb = (color: string): Frame =>
  around(
    80,
    80,
    `${light("o", [
      [0, "#ffffff", 1],
      [0.4, color, 0.95],
      [0.8, mix(color, INK, 0.4), 0.85],
      [1, color, 0],
    ])}<circle r="38" fill="url(#o)"/>`,
  );
/**
 * The fill fades to the left and right, the mask to the top and bottom. Black in the mask hides
 * and white shows, so the light builds up over the upper 55 percent and is cut off softly in the
 * last 5 percent, 21 units above the foot.
 */
export const column = (color: string): Frame =>
  around(
    150,
    420,
    `<defs><linearGradient id="c"><stop offset="0" stop-color="${color}" stop-opacity="0"/><stop offset="0.5" stop-color="#fff" stop-opacity="0.9"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></linearGradient>` +
      `<linearGradient id="m" x2="0" y2="1"><stop offset="0" stop-color="#000"/><stop offset="0.55" stop-color="#fff"/><stop offset="0.95" stop-color="#fff"/><stop offset="1" stop-color="#000"/></linearGradient>` +
      `<mask id="k"><rect x="-75" y="-210" width="150" height="420" fill="url(#m)"/></mask></defs><rect x="-75" y="-210" width="150" height="420" fill="url(#c)" mask="url(#k)"/>`,
  );
/** A pointing hand; the fingertip is at (0, 0). */
export const hand = (): Frame => ({
  x: -20,
  y: -14,
  width: 120,
  height: 130,
  svg: new Sketch(5)
    .fill(
      "M-4,6Q-8,-6 4,-8Q12,-8 16,2L30,32Q34,24 42,28Q46,20 54,26Q60,20 68,28Q84,52 78,78L84,96L44,112L36,94Q12,84 6,62Q2,52 12,50L22,56Z",
      "#ffe9d4",
    )
    .line("M42,28L50,46M54,26L62,42", INK, 2.4)
    .fill("M34,92L78,74L88,100L46,116Z", "#e8604c")
    .svg(),
});
/**
 * Points down, with its tip at y 32, so it belongs above whatever it marks.
 */
export const arrow = (color: string): Frame =>
  sketched(80, new Sketch(5).fill("M-16,-30L16,-30L16,0L32,0L0,32L-32,0L-16,0Z", color));
/**
 * The size multiplies the box, the radii and the sketch's own number alike, which keeps the
 * proportions the same at any size.
 */
export const starlet = (color: string, size = 1): Frame =>
  sketched(
    90 * size,
    new Sketch(5 * size)
      .fill(star(0, 0, 38 * size, 18 * size, 5), color)
      .inside(star(0, 0, 24 * size, 12 * size, 5), mix(color, "#ffffff", 0.5)),
  );
/**
 * The square in the middle is painted in a darker gold, not cut out, so nothing behind the coin
 * shows through it.
 */
export const coin = (): Frame =>
  sketched(
    44,
    new Sketch(3)
      .fill(ellipse(0, 0, 17), GOLD)
      .line(ellipse(0, 0, 12.5), "#fff3c4", 2)
      .inside("M-5,-5H5V5H-5Z", mix(GOLD, INK, 0.6), 0),
  );
export const feather = (): Frame =>
  sketched(
    56,
    new Sketch(3)
      .fill("M-22,18Q-20,-16 22,-20Q20,6 4,10Q8,14 -4,16Q-12,18 -22,18Z", "#e6f4ff", 0.5)
      .line("M-22,18L12,-12", "#8fb8e0", 2),
  );
/**
 * Each T mirrors the control point before it, which makes the curls swing to alternate sides.
 */
export const streamer = (): Frame => sketched(56, new Sketch(2).cord("M-20,8Q-12,-14 -4,4T12,0T22,-12", "#ff7a8a", 6));
/**
 * The extra 8 leaves a margin of 4 on every side of the rectangle.
 */
export const box = (width: number, height: number, color: string, radius = 12): Frame =>
  around(
    width + 8,
    height + 8,
    `<rect x="${-width / 2}" y="${-height / 2}" width="${width}" height="${height}" rx="${radius}" fill="${color}"/>`,
  );
