/*
 * Looks up a spirit, guardian or suit by id and joins the parts of its figure, in their order,
 * into a single SVG frame; bosses aren't searched.
 */
import { cast } from "../cast";
import { figure } from "../figure";
import type { Frame } from "../raster";

/** A member of the cast in one piece, standing on (0, 0). */
export function actor(id: number, size = 1): Frame {
  const found = [...cast.spirits, ...cast.guardians, ...cast.suits].find((member) => member.id === id);
  if (!found) throw new Error(`The cast has no ${id}`);
  const drawing = figure(found.look)
    .parts.map((part) => part.sketch.svg())
    .join("");
  // The box grows with the drawing: at size 1 it reaches from 370 above the feet to 20 below them.
  return {
    x: -180 * size,
    y: -370 * size,
    width: 360 * size,
    height: 390 * size,
    svg: `<g transform="scale(${size})">${drawing}</g>`,
  };
}
