import { building, type Feature, landscape, town, tree } from "./land";
import { moods } from "./moods";
import type { Picture } from "./raster";

/** Where each mode of the hub takes place: mood, seed and what stands there. */
const BANNERS: Record<string, [mood: string, seed: number, feature: Feature]> = {
  arena: ["ember", 4, "gate"],
  exercise: ["dawn", 6, "falls"],
  awaken: ["snow", 5, "steps"],
  tower: ["night", 9, "steps"],
  demon: ["forest", 8, "bamboo"],
  champion: ["dusk", 3, "gate"],
  seasons: ["day", 7, "river"],
  beasts: ["ember", 11, "steps"],
};
const [WIDTH, HEIGHT] = [676, 330];

function banner(name: string, [moodName, seed, feature]: (typeof BANNERS)[string]): Picture[] {
  const mood = moods[moodName];
  const behind =
    feature === "bamboo" || feature === "falls"
      ? tree(WIDTH * 0.12, HEIGHT * 0.9, HEIGHT * 0.6, mood, seed)
      : town(WIDTH, HEIGHT, mood, seed);
  const size = { width: WIDTH, height: HEIGHT, svg: landscape(WIDTH, HEIGHT, mood, seed, behind, feature) };
  return [
    { ...size, path: `assets/icon/challenge/${name}.png`, scale: 1 },
    // stands there until the other one has come
    { ...size, path: `assets/ui/challenge/${name}.png`, scale: 0.16 },
  ];
}

/** A storey of the tower, whose windows shine once it has been passed. */
function storey(name: string, isLit: boolean): Picture {
  const night = moods.night;
  const mood = {
    ...night,
    night: isLit,
    wall: isLit ? "#a5654a" : "#3a3268",
    roof: isLit ? "#5a3f8e" : "#2c2558",
  };
  return {
    path: `assets/ui/challenge/storey_${name}.png`,
    width: 320,
    height: 140,
    svg: building(160, 140, 250, 1, mood),
    scale: 1.5,
  };
}

export const challengePictures = (): Picture[] => [
  ...Object.entries(BANNERS).flatMap(([name, line]) => banner(name, line)),
  storey("lit", true),
  storey("dark", false),
];
