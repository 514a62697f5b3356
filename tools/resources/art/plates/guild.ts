import { emblem } from "../icons";
import type { Picture } from "../raster";
import { Sketch } from "../sketch";
import { picture, QUALITIES, range, TYPE_COLORS, token } from "./draw";

/** Ranks, badges and their grounds. */
export const guild = (): Picture[] => [
  ...["crown", "laurels", "scroll-quill", "asian-lantern", "person"].map((name, i) =>
    token(`icon/gulid/grade_${i + 1}`, 72, [...QUALITIES].reverse()[i], emblem(name, i ? "paper" : "gold", 46)),
  ),
  ...range(6, (i) =>
    token(
      `icon/gulid/badge_${i + 1}`,
      96,
      TYPE_COLORS[i % 5],
      emblem(["wolf-head", "lotus-flower", "dragon-head", "big-wave", "fire-silhouette", "mountains"][i], "paper", 60),
    ),
  ),
  ...range(6, (i) =>
    picture(
      `icon/gulid/ground_${i + 1}`,
      110,
      130,
      new Sketch(5)
        .fill("M12,10L98,10L98,90Q84,116 55,124Q26,116 12,90Z", QUALITIES[i])
        .line("M22,20L88,20L88,86Q76,106 55,113Q34,106 22,86Z", "#fff3c8", 3)
        .svg(),
    ),
  ),
];
