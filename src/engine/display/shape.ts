/*
 * Draws vector paths as a display object that takes part in the layout: `fill`, `stroke` and
 * `clear` mark the box, so that a later pass measures the drawing again.
 */
import { type ColorSource, type FillInput, Graphics, type StrokeInput } from "pixi.js";
import type { Box } from "../layout/box";
import { displayable } from "./displayable";

function isColor(style: unknown): style is string | number {
  return typeof style === "string" || typeof style === "number";
}

/** Vector drawing: a path (`rect`, `circle`, `moveTo`, `lineTo` …), then `fill` or `stroke`. */
export class Shape extends displayable(Graphics) {
  override fill(color?: FillInput, alpha = 1): this {
    // `alpha` counts only with a plain string or number; other styles go through unchanged.
    super.fill(isColor(color) ? { color, alpha } : color);
    this.invalidate();
    return this;
  }

  override stroke(width?: number | StrokeInput, color: ColorSource = 0, alpha = 1): this {
    super.stroke(typeof width === "number" ? { width, color, alpha, cap: "round", join: "round" } : width);
    this.invalidate();
    return this;
  }

  override clear(): this {
    super.clear();
    // PixiJS clears once while it constructs the object
    this.box?.invalidate();
    return this;
  }

  override measure(box: Box): void {
    const bounds = this.context.bounds;
    const empty = !(bounds.maxX > bounds.minX);
    // Counted from the origin: a rect from x 10 to x 50 makes a width of 50.
    box.naturalWidth = empty ? 0 : Math.max(0, bounds.maxX);
    box.naturalHeight = empty ? 0 : Math.max(0, bounds.maxY);
  }

  override covers(x: number, y: number): boolean {
    return this.containsPoint({ x, y });
  }
}
