/*
 * Packs many small texts onto shared canvases, so that they can use one texture source. A
 * SheetPicture draws its text on a common pen canvas, takes a room from a sheet of the same
 * resolution and has the sheet copy the picture in. The uploader then sends just that picture, if
 * the texture on the graphics card already has its full size. The sheets stand in one list for all
 * pictures: one is added when none has room, and one that becomes empty is destroyed unless it is
 * the last.
 */
import {
  CanvasSource,
  DOMAdapter,
  ExtensionType,
  extensions,
  type GLTextureUploader,
  type ICanvas,
  Rectangle,
  Texture,
} from "pixi.js";
import { askForPicture } from "../display/changes";
import { drawText, paddingOf, type TextAlign } from "./draw-text";
import type { TextFlow } from "./text-flow";
import { PEN, sizeOf, TextPicture } from "./text-picture";
import type { TextStyle } from "./text-run";

/** In pixels: room for some 150 names. */
const WIDTH = 2048;
const HEIGHT = 512;

/**
 * Gaps are sorted by x and don't overlap; a used up one stays in the list with width 0.
 */
interface Row {
  y: number;
  height: number;
  /** From the left. */
  gaps: { x: number; width: number }[];
}

/** Rooms for texts on one canvas, in rows of one height. */
export class SheetPlan {
  private rows: Row[] = [];

  constructor(
    private readonly width: number,
    private readonly height: number,
  ) {}

  get isEmpty(): boolean {
    return this.rows.length === 0;
  }

  /** Null when there is none left. */
  take(width: number, height: number): Rectangle | null {
    const hasGap = (row: Row) => row.height === height && row.gaps.some((gap) => gap.width >= width);
    // Only a row of exactly this height will do; otherwise a new one is opened below the last.
    const row = this.rows.find(hasGap) ?? this.addRow(height);
    const gap = row?.gaps.find((one) => one.width >= width);
    if (!row || !gap) return null;
    const room = new Rectangle(gap.x, row.y, width, height);
    // The room is cut from the gap's left end: 20 taken from a gap at 40 of width 60 leaves one at
    // 60 of width 40.
    gap.x += width;
    gap.width -= width;
    return room;
  }

  private addRow(height: number): Row | null {
    const last = this.rows.at(-1);
    const y = last ? last.y + last.height : 0;
    if (y + height > this.height) return null;
    const row = { y, height, gaps: [{ x: 0, width: this.width }] };
    this.rows.push(row);
    return row;
  }

  giveBack({ x, y, width }: Rectangle): void {
    // Rows lie below each other, so y alone tells which one the room came from.
    const row = this.rows.find((one) => one.y === y);
    if (!row) return;
    const gaps: Row["gaps"] = [];
    // The sort is stable and the returned room stands last, so a gap of width 0 at the same x
    // comes before it and melts into it.
    for (const gap of [...row.gaps, { x, width }].sort((a, b) => a.x - b.x)) {
      const last = gaps.at(-1);
      if (last && last.x + last.width === gap.x) last.width += gap.width;
      else gaps.push(gap);
    }
    row.gaps = gaps;
    // the last rows may serve for another height
    while (this.rows.at(-1)?.gaps[0]?.width === this.width) this.rows.pop();
  }
}

/** Only what has changed of it goes to the graphics card. */
class TextSheet extends CanvasSource {
  readonly plan = new SheetPlan(WIDTH, HEIGHT);
  /** The text that comes onto it now. */
  change: { picture: ICanvas; x: number; y: number } | null = null;
  private readonly context: CanvasRenderingContext2D;

  constructor(resolution: number) {
    const resource = DOMAdapter.get().createCanvas(WIDTH, HEIGHT);
    super({ resource, resolution, alphaMode: "premultiply-alpha-on-upload" });
    // Makes Pixi send this source with the uploader below instead of its usual one for canvases.
    this.uploadMethodId = uploader.id;
    this.context = resource.getContext("2d", PEN) as CanvasRenderingContext2D;
  }

  put(picture: ICanvas, { x, y, width, height }: Rectangle): void {
    // The room may still hold an earlier text, which would show through the transparent parts of
    // the new one.
    this.context.clearRect(x, y, width, height);
    this.context.drawImage(picture as HTMLCanvasElement, x, y);
    // Set only while update() runs: an upload at another time finds null and sends the whole
    // canvas.
    this.change = { picture, x, y };
    this.update();
    this.change = null;
  }
}

const uploader: GLTextureUploader & { extension: object } = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: "text-sheet" },
  id: "text-sheet",
  upload(source, texture, gl) {
    const { change, resource, pixelWidth, pixelHeight } = source as TextSheet;
    const { target, internalFormat, format, type } = texture;
    // A part can only be written into a texture that has its full size; the first upload creates
    // it from the whole canvas, which holds the new text already.
    if (change && texture.width === pixelWidth) {
      gl.texSubImage2D(target, 0, change.x, change.y, format, type, change.picture as HTMLCanvasElement);
      return;
    }
    gl.texImage2D(target, 0, internalFormat, format, type, resource as HTMLCanvasElement);
    texture.width = pixelWidth;
    texture.height = pixelHeight;
  },
};
extensions.add(uploader);

interface Place {
  sheet: TextSheet;
  room: Rectangle;
}

const sheets: TextSheet[] = [];
/** Made when it is first needed: some runtimes have canvases only once the game has begun. */
let pen: ICanvas | undefined;

/**
 * The size must fit on an empty sheet, or the recursion would not end; draw() limits it to WIDTH
 * and HEIGHT.
 */
function takePlace(width: number, height: number, resolution: number): Place {
  for (const sheet of sheets) {
    const room = sheet.resolution === resolution && sheet.plan.take(width, height);
    if (room) return { sheet, room };
  }
  sheets.push(new TextSheet(resolution));
  return takePlace(width, height, resolution);
}

function leavePlace({ sheet, room }: Place): void {
  sheet.plan.giveBack(room);
  if (!sheet.plan.isEmpty || sheets.length === 1) return;
  sheets.splice(sheets.indexOf(sheet), 1);
  sheet.destroy();
}

/** A text that shares its canvas with others: a crowd of names is drawn at once. What is longer than a sheet is cut off. */
export class SheetPicture extends TextPicture {
  /**
   * The rectangles are its own, because draw() and place() write into them.
   */
  readonly texture = new Texture({
    source: Texture.EMPTY.source,
    frame: new Rectangle(),
    orig: new Rectangle(),
    trim: new Rectangle(),
  });
  private at: Place | null = null;

  get resolution(): number {
    // 0 until the first draw, and place() divides by it: a text must be drawn before it is placed.
    return this.at?.sheet.resolution ?? 0;
  }

  draw(flow: TextFlow, style: TextStyle, align: TextAlign, resolution: number): void {
    this.padding = paddingOf(flow, style);
    const [width, height] = sizeOf(flow, this.padding, resolution);
    pen ??= DOMAdapter.get().createCanvas(1, 1);
    // Setting the size also clears the canvas and resets its transform, even if the size is the
    // same, so the scale has to be set again below.
    pen.width = this.width = Math.min(width, WIDTH);
    pen.height = this.height = Math.min(height, HEIGHT);
    const context = pen.getContext("2d", PEN) as CanvasRenderingContext2D;
    context.setTransform(resolution, 0, 0, resolution, 0, 0);
    drawText(context, flow, style, align, this.padding);

    // The old room is left last: leaving it may destroy its sheet, which the texture shows until
    // it has its new source.
    const before = this.at;
    const { sheet, room } = takePlace(pen.width, pen.height, resolution);
    this.at = { sheet, room };
    sheet.put(pen, room);
    const { texture } = this;
    texture.source = sheet;
    // A frame is in layout units: x 512 on a sheet of resolution 2 becomes 256.
    const [x, y, w, h] = [room.x, room.y, room.width, room.height].map((pixels) => pixels / resolution);
    texture.frame.copyFrom(new Rectangle(x, y, w, h));
    texture.updateUvs();
    if (before) leavePlace(before);
    askForPicture();
  }

  free(): void {
    if (this.at) leavePlace(this.at);
    this.at = null;
    // Without `true` the source survives; it belongs to the sheet and other texts still show it.
    this.texture.destroy();
  }
}
