/*
 * Builds the SVG for a fixed list of background pictures and pairs each with its output path and
 * size. One lake scene is composed by hand from two layers, while most others go through a shared
 * helper that lets a seed choose the feature and, with it, whether a town or a tree is drawn.
 * Nothing is rendered here; callers get plain descriptions.
 */
import { type Feature, gradient, landscape, lantern, mist, town, tree } from "./land";
import { type Mood, moods } from "./moods";
import type { Picture } from "./raster";
import { dice, INK, mix } from "./sketch";

const WIDTH = 720;
const HEIGHT = 1560;

/** The town beyond the lake, in two layers between which somebody can stand. */
export function lakeside(mood: Mood): [behind: string, front: string] {
  const water = mix(mood.sky[1], mood.near, 0.4);
  // Glints and floating lanterns draw from this one sequence, so an extra or reordered roll moves
  // everything after it.
  const roll = dice(8);
  const glints = Array.from({ length: 46 }, () => {
    // From 1160 to 1550, which stays within the water rectangle of 1130 to 1560.
    const y = 1160 + roll() * 390;
    return `<path d="M${(roll() * WIDTH).toFixed(0)},${y.toFixed(0)}h${(20 + roll() * 70).toFixed(0)}" stroke="${mood.light}" stroke-width="3" stroke-linecap="round" opacity="${(0.12 + roll() * 0.3).toFixed(2)}"/>`;
  }).join("");
  const floating = Array.from({ length: 15 }, (_, i) =>
    lantern(roll() * WIDTH, 330 + roll() * 560, 9 + (i % 4) * 6, true),
  ).join("");
  // The water begins at 1130 and covers the foot of the 1330 high landscape, so the second string
  // must be drawn after the first.
  return [
    landscape(WIDTH, 1330, mood, 4, town(WIDTH, 1400, mood, 4)) + tree(770, 1230, 560, mood, 12) + floating,
    `<defs>${gradient("water", [
      [0, mix(water, mood.light, 0.35)],
      [1, mix(water, INK, 0.45)],
    ])}</defs><rect y="1130" width="${WIDTH}" height="430" fill="url(#water)"/>${mist(WIDTH, 1030, 190, mood.sky.at(-1) as string, 0.6)}${glints}` +
      [90, 250, 520, 640].map((x, i) => lantern(x, 1290 + (i % 3) * 80, 17, true, "#f0a03c")).join(""),
  ];
}

export function sceneryPictures(): Picture[] {
  // Key order decides which mood a picture gets. Indexes reach 6, so seven moods are needed; the
  // eighth area starts again at the first.
  const names = Object.keys(moods);
  const kinds: (Feature | undefined)[] = ["river", "gate", "falls", undefined, "steps", "bamboo"];
  const scene = (path: string, width: number, height: number, mood: Mood, seed: number, built = true): Picture => {
    // Seed 7 gives 7 % 6 = 1, the gate; seeds 3 and 9 give no feature.
    const feature = kinds[seed % kinds.length];
    const homes = built && feature !== "bamboo" && feature !== "falls";
    const grove = tree(width * 0.15, height * 0.86, Math.min(width, height) * 0.5, mood, seed);
    return {
      path,
      width,
      height,
      svg: landscape(width, height, mood, seed, homes ? town(width, height, mood, seed) : grove, feature),
    };
  };
  return [
    { path: "assets/bigpic/bigpic3.jpg", width: WIDTH, height: HEIGHT, svg: lakeside(moods.night).join("") },
    {
      path: "assets/bigpic/bigpic_illustrated.jpg",
      width: WIDTH,
      height: HEIGHT,
      svg: landscape(WIDTH, HEIGHT, moods.dawn, 4, tree(90, 1300, 420, moods.dawn, 2)),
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
    ...Array.from({ length: 5 }, (_, i) =>
      scene(`assets/icon/exercise_area/area_${i + 1}.jpg`, 720, 1000, moods[names[i]], i + 2),
    ),
    ...Array.from({ length: 4 }, (_, i) =>
      scene(`assets/icon/exercise_awaken/awaken_${i + 1}.jpg`, 720, 1000, moods[names[6 - i]], i + 7, false),
    ),
  ];
}
