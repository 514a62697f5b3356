import { CanvasSource, DOMAdapter, Rectangle, Texture } from "pixi.js";
import { askForPicture } from "../display/changes";
import { drawText, paddingOf, type TextAlign } from "./draw-text";
import type { TextFlow } from "./text-flow";
import type { TextStyle } from "./text-run";

/**
 * Rounding to whole pixels must take both edges of a text that stands on a half pixel the same way, or the text is
 * stretched by a pixel and looks blurred.
 */
const BESIDE_HALF = 1 / 64;

const STEP = 16;

/** The processor draws texts: they are small, and the graphics card would have to make room for each of them first. */
export const PEN = { willReadFrequently: true };

/** What a label shows. */
export abstract class TextPicture {
  abstract readonly texture: Texture;
  protected padding = 0;
  /** In pixels. */
  protected width = 0;
  protected height = 0;

  /** Pixels for each unit of the layout. */
  abstract get resolution(): number;

  abstract draw(flow: TextFlow, style: TextStyle, align: TextAlign, resolution: number): void;

  /** The label needs it no more. */
  abstract free(): void;

  /** Puts the text at its place in an object of some size: the picture holds no more than the text. */
  place(x: number, y: number, width: number, height: number): void {
    const { orig, trim } = this.texture;
    orig.width = width;
    orig.height = height;
    trim.x = x - this.padding + BESIDE_HALF;
    trim.y = y - this.padding + BESIDE_HALF;
    trim.width = this.width / this.resolution;
    trim.height = this.height / this.resolution;
  }
}

/** Pixels of all canvases that are kept for other labels: about what a full panel shows on a sharp screen. */
const SPARE_PIXELS = 2_000_000;
/** Those of labels that left the stage, the latest last. */
const spare: OwnPicture[] = [];
let sparePixels = 0;

/**
 * A text drawn into a canvas, which serves again for each change of the text and then for other labels: making one, on
 * both sides of the graphics card, costs more than drawing.
 */
export class OwnPicture extends TextPicture {
  private readonly canvas = DOMAdapter.get().createCanvas(1, 1);
  private readonly context = this.canvas.getContext("2d", PEN) as CanvasRenderingContext2D;
  private readonly source = new CanvasSource({ resource: this.canvas, alphaMode: "premultiply-alpha-on-upload" });
  readonly texture = new Texture({ source: this.source, orig: new Rectangle(), trim: new Rectangle() });

  get resolution(): number {
    return this.source.resolution;
  }

  /** One for a text that is to be drawn, of its size if there is such a one. */
  static take(flow: TextFlow, style: TextStyle, resolution: number): OwnPicture {
    const [width, height] = sizeOf(flow, paddingOf(flow, style), resolution);
    const index = spare.findLastIndex(({ canvas }) => canvas.width === width && canvas.height === height);
    if (index < 0) return new OwnPicture();
    const [picture] = spare.splice(index, 1);
    sparePixels -= picture.pixels;
    return picture;
  }

  private get pixels(): number {
    return this.canvas.width * this.canvas.height;
  }

  draw(flow: TextFlow, style: TextStyle, align: TextAlign, resolution: number): void {
    const { canvas, context, source } = this;
    this.padding = paddingOf(flow, style);
    const [width, height] = sizeOf(flow, this.padding, resolution);
    Object.assign(this, { width, height });
    if (width === canvas.width && height === canvas.height) {
      context.setTransform(1, 0, 0, 1, 0, 0);
      context.clearRect(0, 0, width, height);
    } else {
      canvas.width = width;
      canvas.height = height;
    }
    context.setTransform(resolution, 0, 0, resolution, 0, 0);
    drawText(context, flow, style, align, this.padding);
    source.resolution = resolution;
    source.update();
    askForPicture();
  }

  /** Keeps it for another label; the oldest make room. */
  free(): void {
    spare.push(this);
    sparePixels += this.pixels;
    while (sparePixels > SPARE_PIXELS) {
      const oldest = spare.shift() as OwnPicture;
      sparePixels -= oldest.pixels;
      oldest.destroy();
    }
  }

  private destroy(): void {
    this.texture.destroy(true);
    this.canvas.width = this.canvas.height = 0; // some phones keep the memory of dropped canvases
  }
}

/** In pixels, in steps: texts of about one length can then take each other's place. */
export function sizeOf({ width, height }: TextFlow, padding: number, resolution: number): [number, number] {
  const steps = (length: number) => Math.ceil(((length + 2 * padding) * resolution) / STEP) * STEP;
  return [steps(width), steps(height)];
}
