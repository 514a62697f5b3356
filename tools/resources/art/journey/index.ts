/*
 * Draws one tall map for each chapter from its land and its way, the list of places where the
 * scenes sit. The way is first turned into a smooth road; the road and the scenes then decide
 * where props may stand, and the layers are joined from the sky to the air in front. Height in the
 * picture stands for distance: sizeAt turns a y into a scale, and road, stones and props use it so
 * that they shrink together. Chance comes from dice seeded with the chapter's number, so the order
 * of the rolls is part of the picture, and an added roll changes what follows it.
 */
import { cloud, gradient, lantern, mist, point, ridge, sky } from "../land";
import type { Picture } from "../raster";
import { dice, ellipse, INK, mix } from "../sketch";
import { type Air, LANDS, type Land } from "./chapters";
import { type PropName, props } from "./props";
import { WAYS } from "./ways";

const WIDTH = 720;
/** That of the longest phone: the scenes have their places from above. */
const HEIGHT = 1728;
/**
 * Ground things begin about here. sizeAt gives 0.42 at this height and 1.24 at NEAR; halfway
 * between, at 926, it gives 0.83.
 */
const HORIZON = 292;
/** Where things are 1.24 times as large as drawn. */
const NEAR = 1560;

/**
 * In picture units, with y growing downwards and so towards the viewer.
 */
type Place = readonly [x: number, y: number];

/** Far things are small. */
const sizeAt = (y: number) => 0.42 + (0.82 * (y - HORIZON)) / (NEAR - HORIZON);

/** A line through all stops but the first and the last, with soft corners. */
function softly(stops: readonly Place[]): Place[] {
  // How strongly the neighbours of a stop pull on the curve. At 0 the stops would be joined by
  // straight lines; larger values swing wider.
  const BEND = 0.32;
  // Here b is stops[i + 1], because the slice drops the first stop. Each piece runs from b to c,
  // while a and d just give the direction at its ends. Fewer than four stops leave no piece, and
  // the result is empty.
  return stops.slice(1, -2).flatMap((b, i) => {
    const [a, c, d] = [stops[i], stops[i + 2], stops[i + 3]];
    // Sixteen points from t = 0 to 15/16. The end at t = 1 is left to the next piece, which starts
    // there, so no point comes twice; the last piece stops just short of its end.
    return Array.from({ length: 16 }, (_, k): Place => {
      const t = k / 16;
      const [t2, t3] = [t * t, t * t * t];
      // A cubic Hermite curve, for x and y in turn. At t = 0 the weights are 1, 0, 0, 0, which
      // puts the line exactly on the stop, so the road really passes through the scenes.
      const along = (n: 0 | 1) =>
        (2 * t3 - 3 * t2 + 1) * b[n] +
        (t3 - 2 * t2 + t) * BEND * (c[n] - a[n]) +
        (3 * t2 - 2 * t3) * c[n] +
        (t3 - t2) * BEND * (d[n] - b[n]);
      return [along(0), along(1)];
    });
  });
}

/** From below the picture through all scenes to the horizon. */
function roadThrough(way: readonly Place[]): Place[] {
  // The way needs at least one scene, since its first and last place are both read.
  const [x, y] = way[way.length - 1];
  // From the last scene the road swings towards the middle before it meets the horizon at x = 360.
  // The stop above the horizon is there for direction and isn't reached.
  const end: Place[] = [
    [x + (x < 360 ? 60 : -60), (y + HORIZON) / 2],
    [360, HORIZON - 2],
    [360, HORIZON - 60],
  ];
  // The first stop gives direction; the road itself starts at y = 1800, below the picture's 1728,
  // so its cut end can't be seen.
  return softly([[200, 2100], [420, 1800], [way[0][0] + 90, 1280], ...way, ...end]);
}

/** The road as a band that gets narrower with the distance. */
function band(road: readonly Place[], width: number, shift = 0): string {
  // Moves each point sideways, at a right angle to the line between its neighbours.
  const side = (sign: 1 | -1) =>
    road.map(([x, y], i) => {
      // At the ends the point stands in for its missing neighbour.
      const [px, py] = road[Math.max(0, i - 1)];
      const [nx, ny] = road[Math.min(road.length - 1, i + 1)];
      // Coinciding neighbours would give a length of 0; the 1 keeps NaN out of the path.
      const length = Math.hypot(nx - px, ny - py) || 1;
      const half = width * sizeAt(y) * 0.5 * sign;
      // seen from above and ahead: a road to the side looks thinner
      return point(x + ((ny - py) / length) * half, y + shift * sizeAt(y) - ((nx - px) / length) * half * 0.55);
    });
  // One side goes out and the other comes back reversed, which closes a band. Without the reversal
  // the outline would cross itself.
  return `M${[...side(1), ...side(-1).reverse()].join("L")}Z`;
}

/**
 * Seven ridges from the horizon to the front, each covering the foot of the one behind. Light and
 * dark tints take turns, so that neighbours stand out from each other.
 */
function hills({ ground: [far, near], mood }: Land, seed: number): string {
  return [0, 1, 2, 3, 4, 5, 6]
    .map((i) => {
      // The power of 1.25 below widens the steps towards the viewer: the first two ridges lie 116
      // apart, the last two 222.
      const t = i / 6;
      const color = mix(mix(far, near, t), i % 2 ? "#ffffff" : INK, i % 2 ? 0.07 : 0.05);
      const y = HORIZON + 26 + (NEAR - HORIZON) * t ** 1.25 * 0.86;
      return ridge(WIDTH, HEIGHT, y, 34 + t * 54, seed * 11 + i * 3, color, mix(color, mood.near, 0.35), true);
    })
    .join("");
}

/**
 * The middle of a stream, from beyond the lower right corner to the horizon. As with the road, the
 * outermost two stops only give direction.
 */
const BENDS: readonly Place[] = [
  [800, 1960],
  [740, 1740],
  [690, 1420],
  [520, 1180],
  [250, 1120],
  [60, 980],
  [240, 850],
  [470, 745],
  [640, 620],
  [430, 470],
  [250, 400],
  [330, 300],
  [330, 200],
];
/**
 * A colour left out is mixed in water from the land's mood, and without a shine no glow is drawn.
 * Sea and sky have no row, so the lookup there finds nothing and falls through to the later
 * branches.
 */
const streams: Record<"river" | "ice" | "lava", { color?: string; edge?: string; shine?: string }> = {
  river: {},
  ice: { color: "#9ed4f2", edge: "#ffffff" },
  lava: { color: "#ff8a2e", edge: "#ffd873", shine: "#ff5a1e" },
};

function water(land: Land, seed: number): string {
  const { mood } = land;
  const roll = dice(seed + 60);
  // Short level strokes between y = 360 and 1708, starting at an x between from and to.
  const glints = (color: string, count: number, from: number, to: number) =>
    `<path d="${Array.from({ length: count }, () => `M${point(from + roll() * (to - from), 360 + roll() * 1348)}h${(14 + roll() * 44).toFixed(0)}`).join("")}" stroke="${color}" stroke-width="3" stroke-linecap="round" opacity="0.55"/>`;
  const stream = streams[land.water as keyof typeof streams];
  // In chapter 4 the stop at x = 740 moves to 720 - 740 = -20, so the lava comes in from the left.
  if (stream) {
    // every second one winds the other way
    const bends = BENDS.map(([x, y]): Place => [seed % 2 ? x : WIDTH - x, y]);
    const river = band(softly(bends), 150);
    const color = stream.color ?? mix(mood.sky[0], "#7fc0d0", 0.6);
    const edge = stream.edge ?? mix(color, "#ffffff", 0.45);
    const shine = stream.shine
      ? `<path d="${river}" fill="none" stroke="${stream.shine}" stroke-width="60" stroke-linejoin="round" opacity="0.22"/>`
      : "";
    // The rim is the same band with a wider stroke: 14 against 4 leaves 5 units of it showing on
    // either side.
    return `${shine}<path d="${river}" fill="${edge}" stroke="${edge}" stroke-width="14" stroke-linejoin="round"/><path d="${river}" fill="${color}" stroke-linejoin="round" stroke="${color}" stroke-width="4"/>`;
  }
  if (land.water === "sea") {
    // Two closed shapes in one path, the water along the right edge and that along the left, with
    // the beach between them. The glints are placed by side accordingly.
    const shore =
      "M720,330Q610,420 640,560T600,800Q700,960 560,1120T640,1560V1728H720Z M0,380Q90,470 60,620T40,900Q110,1040 30,1200T90,1560V1728H0Z";
    return `<path d="${shore}" fill="#fff" stroke="#fff" stroke-width="34" stroke-linejoin="round" opacity="0.75"/><path d="${shore}" fill="#4fb8d0"/><path d="${shore}" fill="none" stroke="#8fe0e4" stroke-width="12" opacity="0.7"/>${glints("#ffffff", 14, 640, 700)}${glints("#ffffff", 10, 4, 40)}`;
  }
  return "";
}

/** Above the clouds there is no ground to walk on. */
function openSky({ mood }: Land, seed: number): string {
  const roll = dice(seed + 5);
  // The banks step down by 100 from y = 352 to 1752 and grow from 0.7 to 1.96, and the nearer ones
  // cover the farther. Only their x is rolled.
  const banks = Array.from({ length: 15 }, (_, i) =>
    cloud(roll() * WIDTH, HORIZON + 60 + i * 100, 0.7 + i * 0.09, { ...mood, sky: ["#a8c4f0", "#c4d6f6", "#ffffff"] }),
  ).join("");
  return `<defs>${gradient("deep", [
    [0, "#ffe6c8", 0],
    [0.3, "#cfdcf8"],
    [1, "#7f9ad8"],
  ])}</defs><rect y="${HORIZON - 40}" width="${WIDTH}" height="${HEIGHT - HORIZON + 40}" fill="url(#deep)"/>${banks}`;
}

/**
 * Each painter gets a roll of its own, seeded apart from the props, so changing the weather
 * doesn't move what stands on the ground.
 */
const airs: Record<Air, (roll: () => number, land: Land) => string> = {
  lanterns: (roll) =>
    Array.from({ length: 12 }, () => lantern(roll() * WIDTH, 40 + roll() * 420, 6 + roll() * 9, true, "#f0a03c")).join(
      "",
    ),
  leaves: (roll) => scatter(roll, 46, (x, y) => `M${point(x, y)}q9,-9 20,-2q-9,9 -20,2Z`, "#d8f08a", 0.85),
  // All drops are one path, so where strokes cross, the opacity doesn't add up.
  rain: (roll) =>
    `<path d="${Array.from({ length: 150 }, () => `M${point(roll() * WIDTH, roll() * HEIGHT)}l-7,${(24 + roll() * 26).toFixed(0)}`).join("")}" stroke="#fff" stroke-width="2" opacity="0.32"/>`,
  embers: (roll) => scatter(roll, 80, (x, y) => ellipse(x, y, 1.5 + roll() * 3), "#ffd08a", 0.9),
  snow: (roll) => scatter(roll, 150, (x, y) => ellipse(x, y, 1.6 + roll() * 4), "#ffffff", 0.9),
  spray: (roll) =>
    `<path d="${Array.from({ length: 7 }, () => `M${point(roll() * WIDTH, 90 + roll() * 170)}q12,-12 22,0q10,-12 22,0`).join("")}" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round"/>`,
  lightning: () =>
    `<g fill="#fff6c8"><path d="M566,0L510,96H548L490,214L596,74H552L604,0Z"/><path d="M130,0L108,60H130L96,136L158,48H134L156,0Z" opacity="0.7"/></g>`,
  // Kept to the lower part of the picture, from y = 1180, so they pass in front of the near end.
  clouds: (roll, { mood }) =>
    [0, 1, 2]
      .map(() => cloud(roll() * WIDTH, 1180 + roll() * 528, 1.4, { ...mood, sky: ["#dfe8fb", "#eef3ff", "#ffffff"] }))
      .join(""),
  wisps: (roll) =>
    Array.from(
      { length: 16 },
      () =>
        `<g transform="translate(${point(roll() * WIDTH, 340 + roll() * 1100).replace(",", " ")}) scale(${(0.5 + roll() * 0.7).toFixed(2)})"><circle r="30" fill="#8fd0ff" opacity="0.18"/><path d="M0,12Q-14,4 -6,-10Q0,-16 2,-30Q16,-10 10,4Q8,12 0,12Z" fill="#c8ecff" opacity="0.9"/></g>`,
    ).join(""),
  lights: (roll) =>
    Array.from({ length: 34 }, () =>
      lantern(roll() * WIDTH, 20 + roll() * 760, 4 + roll() * 8, true, roll() < 0.5 ? "#f0a03c" : "#ef5f45"),
    ).join(""),
};

function scatter(
  roll: () => number,
  count: number,
  shape: (x: number, y: number) => string,
  color: string,
  opacity: number,
): string {
  // The position is rolled before the shape is called, which may roll again for its own size.
  return `<path d="${Array.from({ length: count }, () => shape(roll() * WIDTH, roll() * HEIGHT)).join("")}" fill="${color}" opacity="${opacity}"/>`;
}

/**
 * A prop that has found its place. x and y are where its own origin goes, size is its final scale.
 */
interface Standing {
  x: number;
  y: number;
  size: number;
  name: PropName;
}

/** Landmarks beside the scenes, and what else fits where neither road nor scenes are. */
function furnish(
  { marks, around, spread = 1 }: Land,
  way: readonly Place[],
  road: readonly Place[],
  seed: number,
): Standing[] {
  const roll = dice(seed * 31 + 7);
  const standing: Standing[] = [];
  // Landmarks come first, so that the random props afterwards have to make room for them.
  for (const [i, [x, y]] of way.entries()) {
    const reach = 118 + 40 * sizeAt(y);
    // Eight candidates: left and right of the scene, each at y - 36, y + 4, y + 44 and y + 84.
    const places = [-1, 1].flatMap((side) =>
      [-70, -30, 10, 50].map((down): Place => [x + side * reach, y + 34 + down]),
    );
    // The distance to whatever is closest: a side of the picture, a scene or an earlier landmark.
    // The factor 0.8 makes landmarks count as nearer than they are, which keeps them further
    // apart.
    const clearance = ([px, py]: Place) =>
      Math.min(
        px - 20,
        WIDTH - 20 - px,
        // a scene's icon and its name
        ...way.map(([wx, wy]) => Math.hypot(wx - px, (wy + 20 - (py - 40)) * 1.1)),
        ...standing.map((other) => Math.hypot(other.x - px, (other.y - py) * 1.4) * 0.8),
      );
    // The candidate with the most room wins; on a tie the earlier one does, as the sort is stable.
    const [best] = places.toSorted((a, b) => clearance(b) - clearance(a));
    standing.push({ x: best[0], y: best[1], size: 1.4 * sizeAt(y) + 0.2, name: marks[i] });
  }
  // The limit on tries ends the loop when the map is too full to reach the number wanted. With a
  // spread of 0.62 it allows 1452 tries and 167 props, landmarks included, against 900 and 64 with
  // a spread of 1.
  for (let tries = 0; tries < 900 / spread && standing.length < 64 / spread ** 2; tries++) {
    // An exponent below 1 favours the front a little: a roll of 0.5 gives y = 1108, not 1030.
    const y = HORIZON + 30 + roll() ** 0.85 * (HEIGHT - HORIZON - 20);
    const x = -20 + roll() * (WIDTH + 40);
    const size = sizeAt(y);
    // Heights are stretched in the comparisons with road and props, so things may stand closer
    // behind each other than side by side. Two props of size 1 at spread 1 need 99 units sideways
    // but 58 in depth.
    const isFree =
      road.every(([rx, ry]) => Math.hypot(rx - x, (ry - y) * 1.5) > 84 * size + 16) &&
      way.every(([wx, wy]) => Math.hypot(wx - x, wy + 20 - y) > 112) &&
      standing.every((other) => Math.hypot(other.x - x, (other.y - y) * 1.7) > 66 * spread * (size + other.size * 0.5));
    if (isFree)
      standing.push({ x, y, size: size * (0.82 + roll() * 0.3), name: around[Math.floor(roll() * around.length)] });
  }
  // Sorted by foot, so nearer props are painted over farther ones.
  return standing.sort((a, b) => a.y - b.y);
}

function journey(land: Land, way: readonly Place[], seed: number): string {
  const { mood, road: color } = land;
  const road = roadThrough(way);
  const haze = mood.sky.at(-1) as string;
  const isInSky = land.water === "sky";
  const ground = isInSky
    ? openSky(land, seed)
    : ridge(WIDTH, HEIGHT, HORIZON - 6, 150, seed + 2, mix(mood.far, haze, 0.35), haze) +
      mist(WIDTH, HORIZON - 90, 150, haze, 0.6) +
      hills(land, seed) +
      water(land, seed);
  // The index in the sorted order goes into the seed, so two props of one kind in a map can look
  // different.
  const standing = furnish(land, way, road, seed)
    .map(
      ({ x, y, size, name }, i) =>
        `<g transform="translate(${x.toFixed(0)} ${y.toFixed(0)}) scale(${size.toFixed(2)})">${props[name](mood, seed * 7 + i)}</g>`,
    )
    .join("");
  // Every third point of the road gets a stone. The index is counted anew after the filter, so the
  // stones fall left and right in turn.
  const stones = road
    .filter((_, i) => i % 3 === 0)
    .map(([x, y], i) =>
      ellipse(Math.round(x + (i % 2 ? 11 : -11) * sizeAt(y)), Math.round(y), 9 * sizeAt(y), 4.5 * sizeAt(y)),
    )
    .join("");
  const clearings = way
    .map(
      ([x, y]) =>
        `<ellipse cx="${x}" cy="${y + 38}" rx="${74}" ry="26" fill="${mix(color, "#ffffff", 0.15)}"/><ellipse cx="${x}" cy="${y + 38}" rx="62" ry="20" fill="${color}"/>`,
    )
    .join("");
  // The order is the depth. The sky is drawn 780 high and the ground covers what is below. The
  // wider band, lowered by up to some 9 units near the viewer, shows under the road as its edge;
  // clearings hide the road at the scenes, and props stand on top of both.
  return (
    sky(WIDTH, NEAR * 0.5, mood, seed) +
    ground +
    `<path d="${band(road, 74, 7)}" fill="${mix(color, INK, 0.45)}" opacity="${isInSky ? 0.35 : 0.6}"/><path d="${band(road, 66)}" fill="${color}"/><path d="${stones}" fill="${mix(color, mood.near, 0.25)}" opacity="0.7"/>` +
    clearings +
    standing +
    airs[land.air](dice(seed + 90), land)
  );
}

/** The maps of the chapters, in their order. */
export function journeyPictures(): Picture[] {
  // WAYS must have a way for each land, in the same order. The seed starts at 1 like the file
  // names.
  return LANDS.map((land, i) => ({
    path: `assets/bigpic/bigpic_chapter${i + 1}.jpg`,
    width: WIDTH,
    height: HEIGHT,
    svg: journey(land, WAYS[i], i + 1),
  }));
}
