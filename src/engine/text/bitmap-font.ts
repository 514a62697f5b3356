import { Rectangle, type Texture } from "pixi.js";
import { regionOf } from "../resources/region";
import type { SheetFrameJson } from "../resources/sprite-sheet";

interface Glyph {
  texture: Texture;
  offsetX: number;
  offsetY: number;
  advance: number;
}

/** Frames of a font picture by character. */
export interface BitmapFontData {
  frames: Record<string, SheetFrameJson>;
}

/** Characters cut from one picture, so that labels which change all the time need no canvas of their own. */
export class BitmapFont {
  readonly glyphs = new Map<string, Glyph>();
  readonly lineHeight: number = 0;

  constructor(
    readonly texture: Texture,
    { frames }: BitmapFontData,
  ) {
    const { source, frame } = texture;
    for (const [char, { x, y, w, h, offX = 0, offY = 0, sourceW = w, sourceH = h }] of Object.entries(frames)) {
      this.glyphs.set(char, {
        texture: regionOf(source, { frame: new Rectangle(frame.x + x, frame.y + y, w, h) }),
        offsetX: offX,
        offsetY: offY,
        advance: sourceW,
      });
      this.lineHeight = Math.max(this.lineHeight, sourceH, offY + h);
    }
  }
}
