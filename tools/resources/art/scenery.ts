import { building, cloud, type Feature, gradient, landscape, lantern, mist, point, town, tree } from "./land";
import { type Mood, moods } from "./moods";
import type { Picture } from "./raster";
import { dice, INK, mix } from "./sketch";

const WIDTH = 720;
const HEIGHT = 1560;

/** The town beyond the lake, in two layers between which somebody can stand. */
export function lakeside(mood: Mood): [behind: string, front: string] {
  const water = mix(mood.sky[1], mood.near, 0.4);
  const roll = dice(8);
  const glints = Array.from({ length: 46 }, () => {
    const y = 1160 + roll() * 390;
    return `<path d="M${(roll() * WIDTH).toFixed(0)},${y.toFixed(0)}h${(20 + roll() * 70).toFixed(0)}" stroke="${mood.light}" stroke-width="3" stroke-linecap="round" opacity="${(0.12 + roll() * 0.3).toFixed(2)}"/>`;
  }).join("");
  const floating = Array.from({ length: 15 }, (_, i) =>
    lantern(roll() * WIDTH, 330 + roll() * 560, 9 + (i % 4) * 6, true),
  ).join("");
  return [
    landscape(WIDTH, 1330, mood, 4, town(WIDTH, 1400, mood, 4)) + tree(770, 1230, 560, mood, 12) + floating,
    `<defs>${gradient("water", [
      [0, mix(water, mood.light, 0.35)],
      [1, mix(water, INK, 0.45)],
    ])}</defs><rect y="1130" width="${WIDTH}" height="430" fill="url(#water)"/>${mist(WIDTH, 1030, 190, mood.sky.at(-1) as string, 0.6)}${glints}` +
      [90, 250, 520, 640].map((x, i) => lantern(x, 1240 + (i % 3) * 90, 17, true, "#f0a03c")).join(""),
  ];
}

function worldMap(): string {
  const land = moods.day;
  const roll = dice(21);
  const islands = (
    [
      [180, 300, 190, 130, "day", "#8fce6a"],
      [530, 420, 200, 150, "dusk", "#e0a35c"],
      [220, 700, 210, 150, "night", "#7a78c8"],
      [520, 900, 200, 160, "dawn", "#e8b0b8"],
      [210, 1170, 210, 160, "forest", "#5fb58a"],
      [540, 1330, 190, 130, "snow", "#e6f0fb"],
    ] as const
  )
    .map(([x, y, rx, ry, name, ground], i) => {
      const mood = moods[name];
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
        `<path d="${d}" transform="translate(0 26)" fill="#2f5f86"/><path d="${d}" fill="none" stroke="#dff4f2" stroke-width="22" opacity="0.5"/><path d="${d}" transform="translate(0 18)" fill="#a87c52"/><path d="${d}" fill="#f2dca6"/><path d="${d}" transform="translate(${x} ${y}) scale(0.93 0.9) translate(${-x} ${-y})" fill="${ground}"/><path d="${d}" transform="translate(${x} ${y - 8}) scale(0.72 0.6) translate(${-x} ${-y})" fill="${mix(ground, "#ffffff", 0.22)}"/>` +
        [-0.62, 0.5, 0.16]
          .map((at, k) => {
            const [px, py, s] = [x + at * rx, y - ry * (0.28 - k * 0.05), 62 - k * 12];
            const rock = mix(ground, "#5a5a86", 0.45);
            return `<path d="M${px - s},${py}Q${px - s * 0.4},${py - s * 0.8} ${px},${py - s * 1.5}Q${px + s * 0.5},${py - s * 0.7} ${px + s},${py}Z" fill="${rock}"/><path d="M${px},${py - s * 1.5}Q${px + s * 0.5},${py - s * 0.7} ${px + s},${py}L${px + s * 0.1},${py}Q${px + s * 0.2},${py - s * 0.7} ${px},${py - s * 1.5}Z" fill="${mix(rock, INK, 0.25)}"/><path d="M${px},${py - s * 1.5}L${px - s * 0.26},${py - s}L${px - s * 0.06},${py - s * 1.08}L${px + s * 0.1},${py - s * 0.94}L${px + s * 0.28},${py - s * 1.04}Z" fill="#fff" opacity="0.85"/>`;
          })
          .join("") +
        building(x + 6, y + 38, 112, 1 + (i % 3), { ...mood, wall: mix(mood.wall, "#ffe9c4", 0.45) }) +
        tree(x - rx * 0.55, y + 62, 104, mood, i) +
        tree(x + rx * 0.6, y + 44, 92, mood, i + 9) +
        tree(x - rx * 0.2, y + 92, 62, mood, i + 4)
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
  const kinds: (Feature | undefined)[] = ["river", "gate", "falls", undefined, "steps", "bamboo"];
  const scene = (path: string, width: number, height: number, mood: Mood, seed: number, built = true): Picture => {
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
    ...Array.from({ length: 7 }, (_, i) =>
      scene(`assets/icon/exercise_area/area_${i + 1}.jpg`, 720, 1000, moods[names[i]], i + 2),
    ),
    ...Array.from({ length: 4 }, (_, i) =>
      scene(`assets/icon/exercise_awaken/awaken_${i + 1}.jpg`, 720, 1000, moods[names[6 - i]], i + 7, false),
    ),
    ...Array.from({ length: 8 }, (_, i) =>
      scene(`assets/icon/start_rank/rank_${i + 1}.jpg`, 660, 260, moods[names[(i + 2) % 7]], i + 11),
    ),
  ];
}
