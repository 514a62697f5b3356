/**
 * Holds the colours of a scene for seven kinds of light and place, as plain data without logic. A
 * drawing looks up one mood by name and takes its sky, land, buildings and blossom from that
 * single entry, so that they match. The table is keyed by any string: a misspelt name passes the
 * type check and gives undefined at run time.
 */
export interface Mood {
  /** From top to horizon. */
  sky: string[];
  light: string;
  /** Far mountains, near land, roofs, walls. */
  far: string;
  near: string;
  roof: string;
  wall: string;
  /** Windows and lanterns burn. */
  night: boolean;
  bloom: string;
}

/**
 * Each sky has three colours. Roofs are darker than walls throughout, and near land is darker than
 * far, except in snow, where the near ground is the paler.
 */
export const moods: Record<string, Mood> = {
  day: {
    sky: ["#5fb0e8", "#a8daf2", "#fdf0d2"],
    light: "#fff6d8",
    far: "#8fc0d8",
    near: "#5f9f86",
    roof: "#4b5f86",
    wall: "#f2e0bf",
    night: false,
    bloom: "#ffb9cc",
  },
  dusk: {
    sky: ["#3b2a72", "#a85a92", "#ffb27a"],
    light: "#ffe2a8",
    far: "#8a5a9c",
    near: "#4c3572",
    roof: "#33275a",
    wall: "#b9787e",
    night: true,
    bloom: "#ff9db4",
  },
  night: {
    sky: ["#120f33", "#2c2768", "#6a569c"],
    light: "#fff1c4",
    far: "#46408a",
    near: "#272150",
    roof: "#1d183e",
    wall: "#54477a",
    night: true,
    bloom: "#c79af0",
  },
  dawn: {
    sky: ["#6f7fd0", "#e5a6c4", "#ffe3b8"],
    light: "#fff0cf",
    far: "#a69ad0",
    near: "#6a7fa8",
    roof: "#4a4a7c",
    wall: "#f0d2c0",
    night: false,
    bloom: "#ffc2d2",
  },
  forest: {
    sky: ["#1e5a62", "#5fae92", "#e9f2b8"],
    light: "#fbffd0",
    far: "#5fa58e",
    near: "#2c6656",
    roof: "#274a50",
    wall: "#c9c79a",
    night: false,
    bloom: "#d6f08a",
  },
  ember: {
    sky: ["#2c1238", "#8c2f4a", "#ff8a4a"],
    light: "#ffd08a",
    far: "#7c3350",
    near: "#421d3c",
    roof: "#2c142e",
    wall: "#a0524e",
    night: true,
    bloom: "#ff8a5a",
  },
  snow: {
    sky: ["#5a7cc0", "#a8c8ec", "#f3f8ff"],
    light: "#ffffff",
    far: "#a3bce0",
    near: "#dce9f8",
    roof: "#5c739e",
    wall: "#e9e4ee",
    night: false,
    bloom: "#ffffff",
  },
};
