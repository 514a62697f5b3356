/*
 * Paints a laid-out flow onto a canvas context, line by line and piece by piece. Positions are in
 * layout units, so the caller sets the context's scale beforehand. The padding should be at least
 * what paddingOf gives for the same flow and style, or wide outlines are cut off at the edge.
 */
import type { TextFlow } from "./text-flow";
import { cssColor, inks, type TextStyle } from "./text-run";

export type TextAlign = "left" | "center" | "right";

/** Room around the text for outlines and slanted letters. */
export function paddingOf(flow: TextFlow, style: TextStyle): number {
  let stroke = style.stroke;
  // Half of the widest outline lies outside its letters: a stroke of 5 gives ceil(2.5) + 2 = 5.
  for (const line of flow.lines) for (const { run } of line.pieces) stroke = Math.max(stroke, run.stroke ?? 0);
  return Math.ceil(stroke / 2) + 2;
}

/** How far a line stands from the left edge of the text. */
export function lineOffset(lineWidth: number, width: number, align: TextAlign): number {
  if (align === "left") return 0;
  return align === "right" ? width - lineWidth : (width - lineWidth) / 2;
}

/** Draws a text with its padding at the origin. */
export function drawText(
  context: CanvasRenderingContext2D,
  flow: TextFlow,
  style: TextStyle & { onPaper?: boolean },
  align: TextAlign,
  padding: number,
): void {
  context.lineJoin = "round";
  for (const line of flow.lines) {
    const left = padding + lineOffset(line.width, flow.width, align);
    const baseline = padding + line.y + line.size;
    for (const { run, text, font, size, x, width } of line.pieces) {
      const stroke = run.stroke ?? style.stroke;
      const wanted = cssColor(run.color ?? style.color);
      // With an outline, or without an ink for it, the colour stays as wanted.
      const color = (style.onPaper && stroke === 0 && inks.get(wanted)) || wanted;
      context.font = font;
      if (stroke > 0) {
        context.lineWidth = stroke;
        context.strokeStyle = cssColor(run.strokeColor ?? style.strokeColor);
        // Drawn before the fill, which then covers the outline's inner half.
        context.strokeText(text, left + x, baseline);
      }
      context.fillStyle = color;
      context.fillText(text, left + x, baseline);
      if (run.underline) context.fillRect(left + x, baseline + size * 0.12, width, Math.max(1, size / 14));
    }
  }
}
