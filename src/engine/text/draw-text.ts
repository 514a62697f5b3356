import { DOMAdapter, type ICanvas } from "pixi.js";
import type { TextFlow } from "./text-flow";
import { cssColor, type TextStyle } from "./text-run";

export type TextAlign = "left" | "center" | "right";

/** Room around the text for outlines and slanted letters. */
export function paddingOf(flow: TextFlow, style: TextStyle): number {
  let stroke = style.stroke;
  for (const line of flow.lines) for (const { run } of line.pieces) stroke = Math.max(stroke, run.stroke ?? 0);
  return Math.ceil(stroke / 2) + 2;
}

/** How far a line stands from the left edge of the text. */
export function lineOffset(lineWidth: number, width: number, align: TextAlign): number {
  if (align === "left") return 0;
  return align === "right" ? width - lineWidth : (width - lineWidth) / 2;
}

/** Draws a text into a canvas of its own. */
export function drawText(flow: TextFlow, style: TextStyle, align: TextAlign, resolution: number): ICanvas {
  const padding = paddingOf(flow, style);
  const canvas = DOMAdapter.get().createCanvas(
    Math.ceil((flow.width + 2 * padding) * resolution),
    Math.ceil((flow.height + 2 * padding) * resolution),
  );
  const context = canvas.getContext("2d") as unknown as CanvasRenderingContext2D;
  context.scale(resolution, resolution);
  context.lineJoin = "round";

  for (const line of flow.lines) {
    const left = padding + lineOffset(line.width, flow.width, align);
    const baseline = padding + line.y + line.size;
    for (const { run, text, font, size, x, width } of line.pieces) {
      const stroke = run.stroke ?? style.stroke;
      const color = cssColor(run.color ?? style.color);
      context.font = font;
      if (stroke > 0) {
        context.lineWidth = stroke;
        context.strokeStyle = cssColor(run.strokeColor ?? style.strokeColor);
        context.strokeText(text, left + x, baseline);
      }
      context.fillStyle = color;
      context.fillText(text, left + x, baseline);
      if (run.underline) context.fillRect(left + x, baseline + size * 0.12, width, Math.max(1, size / 14));
    }
  }
  return canvas;
}
