/*
 * Gathers the drawings of all five builders into one flat list; backgrounds() takes no parameter
 * and simply ignores the colours it is handed.
 */
import type { Theme } from "../theme";
import { backgrounds } from "./backgrounds";
import { buttons } from "./buttons";
import { controls } from "./controls";
import type { Drawing } from "./draw";
import { frames } from "./frames";
import { items } from "./items";

/** Every picture of the theme. */
export function themeDrawings({ colors }: Theme): Drawing[] {
  return [buttons, frames, controls, items, backgrounds].flatMap((draw) => draw(colors));
}
