/*
 * Draws the three meals of a day twice, once as food from an icon and once as the empty dish left
 * behind. The dishes are hand-drawn on the same 150 by 150 ground as the icons, so either picture
 * fits the same place. Names, icons, palettes and dishes are matched by position in parallel
 * lists, which must keep the same order.
 */
import { icon } from "../icons";
import type { Picture } from "../raster";
import { ellipse, mix, Sketch } from "../sketch";
import { picture } from "./draw";

/**
 * The first of each pair colours the outside of a dish, the second the hollow inside; the bowl's
 * foot takes the darker one too.
 */
const [CLAY, CLAY_SHADE] = ["#d8584e", "#8a2f48"];
const [JADE, JADE_SHADE] = ["#5bb78e", "#2c6f68"];
const CRUMB = "#fff1dc";
/**
 * Gives bare path data, not an element, so the result has to go into a "d" attribute.
 */
const crumbs = (...places: [x: number, y: number][]) => places.map(([x, y]) => ellipse(x, y, 4, 2.6)).join("");

/** What is left of the three meals of a day. */
function emptyBowl(): string {
  // Painted from back to front: the foot, the bowl over it, the light rim, the dark hollow, then
  // the crumbs and the sticks across the top.
  return new Sketch(5)
    .fill("M54,116H96V128H54Z", CLAY_SHADE)
    .fill("M18,66Q22,116 62,120H88Q128,116 132,66Z", CLAY)
    .fill(ellipse(75, 66, 57, 17), mix(CLAY, "#ffffff", 0.35))
    .fill(ellipse(75, 69, 45, 11), CLAY_SHADE)
    .raw(`<path d="${crumbs([62, 72], [84, 74], [96, 68])}" fill="${CRUMB}"/>`)
    .cord("M12,50L138,40M12,58L138,52", "#c98a52", 5)
    .svg();
}

function emptyCup(): string {
  // The saucer and the handle come before the cup, so that the cup covers the ends of the handle
  // and stands on the saucer.
  return new Sketch(5)
    .fill(ellipse(75, 112, 58, 17), mix(JADE, "#ffffff", 0.35))
    .cord("M108,66Q138,66 132,86Q126,102 102,98", JADE, 9)
    .fill("M34,52Q36,112 62,114H88Q114,112 116,52Z", JADE)
    .fill(ellipse(75, 52, 41, 13), mix(JADE, "#ffffff", 0.35))
    .fill(ellipse(75, 55, 31, 8), JADE_SHADE)
    .raw(`<path d="M62,56Q70,48 80,56Q70,60 62,56Z" fill="#9fc77a"/>`)
    .svg();
}

function emptySteamer(): string {
  const [straw, band] = ["#c9a878", "#8a6a4a"];
  return new Sketch(5)
    .fill("M14,66V104Q20,128 75,130Q130,128 136,104V66Z", straw)
    .line("M16,92Q30,112 75,113Q120,112 134,92", band, 6)
    .fill(ellipse(75, 66, 61, 22), mix(straw, "#ffffff", 0.35))
    .fill(ellipse(75, 68, 50, 15), band)
    .line("M38,62L112,62M30,69L120,69M40,76L110,76", straw, 3)
    .raw(`<path d="${crumbs([58, 66], [88, 72], [100, 64])}" fill="${CRUMB}"/>`)
    .svg();
}

/** Before and after. */
export const meals = (): Picture[] =>
  ["noon", "evening", "night"].flatMap((name, i) => {
    // The middle entry, for example, pairs "evening" with the teapot in jade and with emptyCup.
    const food = icon(["bowl-of-rice", "teapot", "dumpling"][i], ["ember", "jade", "paper"][i], 150);
    return [
      picture(`ui/power_recovery/${name}`, 150, 150, food),
      picture(`ui/power_recovery/${name}_over`, 150, 150, [emptyBowl, emptyCup, emptySteamer][i]()),
    ];
  });
