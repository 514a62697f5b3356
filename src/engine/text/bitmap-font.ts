import { CanvasSource, DOMAdapter, Rectangle, Texture } from "pixi.js";
import { measureWidth } from "./measure";
import { cssColor } from "./text-run";

export interface Glyph {
  texture: Texture;
  offsetX: number;
  offsetY: number;
  advance: number;
}

/** Frames of a font picture by character. */
export interface BitmapFontData {
  frames: Record<
    string,
    { x: number; y: number; w: number; h: number; offX?: number; offY?: number; sourceW?: number; sourceH?: number }
  >;
}

export interface DrawnFontOptions {
  chars: string;
  font: string;
  size: number;
  color?: string | number;
  stroke?: number;
  strokeColor?: string | number;
}

/** Characters cut from one picture, so that labels which change all the time need no canvas of their own. */
export class BitmapFont {
  readonly glyphs = new Map<string, Glyph>();
  lineHeight = 0;

  /** A font of the resource set: its description and its picture. */
  static fromPicture(data: BitmapFontData, picture: Texture): BitmapFont {
    const font = new BitmapFont();
    for (const [char, frame] of Object.entries(data.frames)) {
      const { x, y, w, h, offX = 0, offY = 0, sourceW = w, sourceH = h } = frame;
      const area = new Rectangle(picture.frame.x + x, picture.frame.y + y, w, h);
      font.glyphs.set(char, {
        texture: new Texture({ source: picture.source, frame: area }),
        offsetX: offX,
        offsetY: offY,
        advance: sourceW,
      });
      font.lineHeight = Math.max(font.lineHeight, sourceH, offY + h);
    }
    return font;
  }

  /** A font drawn once from a system font. */
  static draw({ chars, font: family, size, color = "#fff", stroke = 0, strokeColor = "#000" }: DrawnFontOptions) {
    const font = new BitmapFont();
    const css = `bold ${size}px ${family}`;
    const pad = Math.ceil(stroke / 2) + 1;
    const widths = [...chars].map((char) => Math.ceil(measureWidth(char, css)));
    const cellHeight = Math.ceil(size * 1.25) + 2 * pad;
    const totalWidth = widths.reduce((sum, width) => sum + width + 2 * pad, 0);

    const canvas = DOMAdapter.get().createCanvas(totalWidth, cellHeight);
    const context = canvas.getContext("2d") as unknown as CanvasRenderingContext2D;
    Object.assign(context, { font: css, lineJoin: "round", lineWidth: stroke });
    context.strokeStyle = cssColor(strokeColor);
    context.fillStyle = cssColor(color);

    const source = new CanvasSource({ resource: canvas, alphaMode: "premultiply-alpha-on-upload" });
    let x = 0;
    [...chars].forEach((char, i) => {
      if (stroke > 0) context.strokeText(char, x + pad, pad + size);
      context.fillText(char, x + pad, pad + size);
      const frame = new Rectangle(x, 0, widths[i] + 2 * pad, cellHeight);
      const texture = new Texture({ source, frame });
      font.glyphs.set(char, { texture, offsetX: -pad, offsetY: -pad, advance: widths[i] });
      x += frame.width;
    });
    font.lineHeight = Math.ceil(size * 1.25);
    return font;
  }

  /** Frees the glyphs; the picture itself belongs to whoever loaded it, unless the font drew it. */
  destroy(withPicture = false): void {
    const [first] = this.glyphs.values();
    if (withPicture) first?.texture.source.destroy();
    for (const glyph of this.glyphs.values()) glyph.texture.destroy();
    this.glyphs.clear();
  }
}

const installed = new Map<string, BitmapFont>();

/** Makes a font available to every `BitmapLabel` under a name. */
export function installFont(name: string, font: BitmapFont): void {
  installed.set(name, font);
}

export function installedFont(name: string): BitmapFont | undefined {
  return installed.get(name);
}
