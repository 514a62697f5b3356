/*
 * Cuts a sheet's picture into textures ahead of use: the constructor walks the JSON once, and
 * later lookups are plain map reads. Each cut is built over the source of the sheet's own texture,
 * so freeing that source takes its frames along.
 */
import { Rectangle, type Texture } from "pixi.js";
import { regionOf } from "./region";

export interface SheetJson {
  file?: string;
  frames: Record<string, SheetFrameJson>;
}

export interface SheetFrameJson {
  x: number;
  y: number;
  w: number;
  h: number;
  /** Where the trimmed frame lies in its untrimmed box. */
  offX?: number;
  offY?: number;
  sourceW?: number;
  sourceH?: number;
  /** "left,top,width,height" of the middle part, in the untrimmed box. */
  scale9grid?: string;
}

/** One picture cut into named frames. */
export class SpriteSheet {
  readonly frames = new Map<string, Texture>();

  constructor(
    readonly texture: Texture,
    json: SheetJson,
  ) {
    for (const [name, frame] of Object.entries(json.frames)) this.frames.set(name, cut(texture, frame));
  }

  getTexture(name: string): Texture | undefined {
    return this.frames.get(name);
  }
}

function cut(sheet: Texture, frame: SheetFrameJson): Texture {
  const { x, y, w, h, offX = 0, offY = 0, sourceW = w, sourceH = h } = frame;
  // Sizes left out fall back to w and h, so a plain frame gets no trim rectangle.
  const trimmed = offX !== 0 || offY !== 0 || sourceW !== w || sourceH !== h;
  return regionOf(sheet.source, {
    frame: new Rectangle(x, y, w, h),
    orig: new Rectangle(0, 0, sourceW, sourceH),
    trim: trimmed ? new Rectangle(offX, offY, w, h) : undefined,
    defaultBorders: frame.scale9grid ? borders(frame.scale9grid, sourceW, sourceH) : undefined,
  });
}

function borders(grid: string, sourceW: number, sourceH: number) {
  const [left, top, width, height] = grid.split(",").map(Number);
  // The grid gives the size of the middle, the borders need what is left beside it: "10,20,30,40"
  // in a 100 by 100 box gives right 60 and bottom 40.
  return { left, top, right: sourceW - left - width, bottom: sourceH - top - height };
}
