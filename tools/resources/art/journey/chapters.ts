/*
 * Describes the ten places of the journey as plain data: colours, weather, water, landmarks and
 * growth, without drawing any of it. The drawing code walks LANDS by position, takes the way with
 * the same index and numbers the picture one higher, so the order of the list is the order of the
 * chapters. Three moods are made here from the shared ones; the other places use a shared mood as
 * it is.
 */
import { type Mood, moods } from "../moods";
import type { PropName } from "./props";

/**
 * The drawing code keeps a table with one painter for each of these names, so a new name needs a
 * painter there before the types agree.
 */
export type Air =
  "lanterns" | "leaves" | "rain" | "embers" | "snow" | "spray" | "lightning" | "clouds" | "wisps" | "lights";

/**
 * One chapter's place. The entries of marks belong to the scenes by position, six in each place,
 * while around is drawn from at random: three houses among eight names make a house three times as
 * likely as a bush. With "sky" as water the hills are replaced by clouds altogether.
 */
export interface Land {
  /**
   * Also handed to every prop, so it tints the plants and houses along with the sky and hills.
   */
  mood: Mood;
  /** Far and near ground, and the road. */
  ground: [far: string, near: string];
  /**
   * The clearings under the scenes and the darker rim of the road are mixed from it too.
   */
  road: string;
  /** What stands at each scene. */
  marks: PropName[];
  /** What grows and stands anywhere; the more often a name, the more there is of it. */
  around: PropName[];
  /** How far apart that stands; 1 without it. */
  spread?: number;
  /**
   * Painted last, in front of road and props.
   */
  air: Air;
  /** What flows beside the road. */
  water?: "river" | "ice" | "lava" | "sea" | "sky";
}

/**
 * What isn't named here, such as roof and wall, stays as in dusk. The order counts: the spread has
 * to come first, or it would undo the changes.
 */
const storm: Mood = {
  ...moods.dusk,
  sky: ["#1f2150", "#4a4a92", "#a49ad0"],
  light: "#e8e0ff",
  far: "#5a5a9a",
  near: "#4f6a78",
  bloom: "#b8a0e8",
};
/**
 * The first sky colour does double duty, since the river's colour is mixed from it; the last one
 * becomes the haze at the horizon.
 */
const rain: Mood = {
  ...moods.dawn,
  sky: ["#4a6a8a", "#88aebc", "#dce9dc"],
  far: "#7fa4ae",
  near: "#5a9486",
  roof: "#3f5670",
  bloom: "#f2b0c4",
};
/**
 * Darkest above and warm at the horizon, so the haze that the farthest ridge fades into is orange
 * here.
 */
const gold: Mood = {
  ...moods.night,
  sky: ["#151038", "#4a2f78", "#e0905c"],
  light: "#ffe9a8",
  far: "#5c4090",
  near: "#3c2c6a",
  wall: "#a87868",
  bloom: "#ffc46a",
};

/** The places of the ten chapters. */
export const LANDS: readonly Land[] = [
  {
    mood: moods.dusk,
    ground: ["#a4688c", "#4f3a72"],
    road: "#d9a486",
    air: "lanterns",
    marks: ["greatLamp", "stall", "teapot", "forge", "garden", "gate"],
    around: ["house", "house", "house", "stall", "lamp", "lamp", "bloom", "bush"],
  },
  {
    mood: moods.forest,
    ground: ["#8cc49a", "#2f6a54"],
    road: "#d8d2a0",
    air: "leaves",
    marks: ["lion", "mushroom", "teapot", "pavilion", "flowers", "gate"],
    around: ["bamboo", "bamboo", "bamboo", "bamboo", "bamboo", "bamboo", "mushroom", "flowers", "lamp", "bush"],
    spread: 0.62,
  },
  {
    mood: rain,
    ground: ["#a8ccb0", "#4a8476"],
    road: "#e0d2b0",
    air: "rain",
    water: "river",
    marks: ["boat", "bridge", "well", "lotus", "lampGroup", "rock"],
    around: ["willow", "willow", "house", "bush", "flowers", "lamp", "rock"],
  },
  {
    mood: moods.ember,
    ground: ["#b8604c", "#54283c"],
    road: "#e8b890",
    air: "embers",
    water: "lava",
    marks: ["lion", "mine", "clock", "arena", "rock", "peak"],
    around: ["peak", "rock", "bareTree", "peak", "bareTree", "pine", "forge", "lamp", "house"],
  },
  {
    mood: moods.snow,
    ground: ["#f4f9ff", "#9fbce6"],
    road: "#b89ac0",
    air: "snow",
    water: "ice",
    marks: ["cabin", "snowPine", "post", "frozenLake", "wolfDen", "bell"],
    around: ["snowPine", "snowPine", "snowPine", "snowPine", "snowPine", "crystal", "cabin", "lamp"],
  },
  {
    mood: moods.day,
    ground: ["#ffe9b8", "#f0c888"],
    road: "#fff6dc",
    air: "spray",
    water: "sea",
    marks: ["shell", "palm", "wreck", "stall", "seaEye", "conch"],
    around: ["palm", "palm", "coral", "shell", "rock", "coral", "boat"],
  },
  {
    mood: storm,
    ground: ["#9a94d0", "#2f5470"],
    road: "#e4d4f0",
    water: "river",
    air: "lightning",
    marks: ["sheep", "windmill", "drum", "fallenStar", "rod", "drum"],
    around: ["flowers", "flowers", "bloom", "bush", "rod", "sheep", "sheep", "drum", "house", "willow"],
  },
  {
    mood: moods.dawn,
    ground: ["#e8eefc", "#b8c8f0"],
    road: "#fff3d8",
    air: "clouds",
    water: "sky",
    marks: ["isle", "kite", "school", "tea", "bloom", "books"],
    around: ["puff", "puff", "isle", "puff", "kite", "isle"],
  },
  {
    mood: moods.night,
    ground: ["#5a4a98", "#251f50"],
    road: "#9a86c8",
    air: "wisps",
    marks: ["teapot", "grave", "theatre", "lute", "butterflies", "court"],
    around: ["bareTree", "grave", "bush", "house", "lamp", "bloom", "butterflies", "grave"],
  },
  {
    mood: gold,
    ground: ["#a8708c", "#3a2a68"],
    road: "#ffd08a",
    air: "lights",
    marks: ["tower", "gate", "sword", "phoenix", "greatLamp", "greatTower"],
    around: ["lampGroup", "lampGroup", "lamp", "house", "tower", "bloom", "rock"],
  },
];
