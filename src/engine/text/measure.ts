import { DOMAdapter } from "pixi.js";

type Context = Pick<CanvasRenderingContext2D, "font" | "measureText">;

let context: Context | undefined;
const charWidths = new Map<string, number>();
const IDEOGRAPH = /^[\u4e00-\u9fff]$/;

/** Width of a text in a CSS font. Single characters are remembered; a font's ideographs are all of one width. */
export function measureWidth(text: string, font: string): number {
  if (text.length > 1) return measure(text, font);
  if (IDEOGRAPH.test(text)) text = "中";
  const key = text + font;
  const known = charWidths.get(key);
  if (known !== undefined) return known;
  const width = measure(text, font);
  charWidths.set(key, width);
  return width;
}

function measure(text: string, font: string): number {
  context ??= DOMAdapter.get().createCanvas(1, 1).getContext("2d") as Context;
  context.font = font;
  return context.measureText(text).width;
}
