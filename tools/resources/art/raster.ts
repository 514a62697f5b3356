import sharp, { type Sharp } from "sharp";
import type { Cache } from "../output";

export interface Frame {
  x: number;
  y: number;
  width: number;
  height: number;
  svg: string;
}

export function svgDocument({ x, y, width, height, svg }: Frame, scale = 1): string {
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}" ` +
    `width="${Math.round(width * scale)}" height="${Math.round(height * scale)}">${svg}</svg>`
  );
}

export interface Picture extends Partial<Frame> {
  path: string;
  width: number;
  height: number;
  svg: string;
  /** Pixels per layout unit. */
  scale?: number;
  /** For soft gradients, which a palette would band. */
  trueColor?: boolean;
  /** How far it reaches over its left and right edge, so that outlines of neighbours overlap; only in sheets. */
  overhang?: number;
  groups?: string[];
  /** Further names of the same picture. */
  also?: string[];
}

/** With a palette, which is a third of the size. */
export const pngOf = (image: Sharp) =>
  image.png({ palette: true, quality: 92, effort: 1, compressionLevel: 9 }).toBuffer();

/** Soft light that moves: the best palette doesn't band it, and its grain isn't seen. */
export const SOFT_LIGHT = { palette: true, quality: 100, effort: 7, compressionLevel: 9 };

export function renderPicture(picture: Picture, cache: Cache): Promise<Uint8Array> {
  const { path, trueColor = false } = picture;
  const jpg = path.endsWith(".jpg");
  const scale = picture.scale ?? (jpg ? 1 : 2);
  const document = svgDocument({ x: 0, y: 0, ...picture }, scale);
  return cache(["picture", document, jpg, trueColor], () => {
    const image = sharp(Buffer.from(document));
    if (jpg) return image.flatten({ background: "#2a2350" }).jpeg({ quality: 80, mozjpeg: true }).toBuffer();
    const sized = image.withDensity(72 * scale);
    return trueColor ? sized.png({ compressionLevel: 9 }).toBuffer() : pngOf(sized);
  });
}

export interface Packed {
  name: string;
  /** In the picture. */
  left: number;
  top: number;
  width: number;
  height: number;
  /** Middle of the trimmed piece, in the coordinates it was drawn in. */
  x: number;
  y: number;
}

export interface Atlas {
  width: number;
  height: number;
  pieces: Packed[];
  png: Buffer;
}

interface Cut {
  pixels: Buffer;
  stride: number;
  left: number;
  top: number;
  piece: Packed;
}

/** Draws one piece and finds the rectangle that it fills. */
async function cut(name: string, frame: Frame, scale: number): Promise<Cut> {
  const { data: pixels, info } = await sharp(Buffer.from(svgDocument(frame, scale)))
    .ensureAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  let [left, top, right, bottom] = [info.width, info.height, 0, 0];
  for (let y = 0; y < info.height; y++) {
    for (let x = 0, at = y * info.width * 4 + 3; x < info.width; x++, at += 4) {
      if (pixels[at] < 2) continue;
      if (x < left) left = x;
      if (x > right) right = x;
      if (y < top) top = y;
      if (y > bottom) bottom = y;
    }
  }
  if (right < left) throw new Error(`Piece "${name}" is empty`);
  const width = right - left + 1;
  const height = bottom - top + 1;
  const middle = { x: frame.x + (left + width / 2) / scale, y: frame.y + (top + height / 2) / scale };
  return { pixels, stride: info.width * 4, left, top, piece: { name, left: 0, top: 0, width, height, ...middle } };
}

/** Draws pieces, trims them and lays them on shelves, the tallest first. */
export async function packAtlas(
  pieces: { name: string; frame: Frame }[],
  scale: number,
  isSoft: boolean,
): Promise<Atlas> {
  const cuts = await Promise.all(pieces.map(({ name, frame }) => cut(name, frame, scale)));
  cuts.sort((a, b) => b.piece.height - a.piece.height);
  const area = cuts.reduce((sum, { piece }) => sum + (piece.width + 2) * (piece.height + 2), 0);
  const width = Math.max(Math.ceil(Math.sqrt(area) * 1.1), ...cuts.map(({ piece }) => piece.width)) + 4;
  let [x, y, shelf] = [2, 2, 0];
  for (const { piece } of cuts) {
    if (x + piece.width + 2 > width) [x, y, shelf] = [2, y + shelf + 2, 0];
    piece.left = x;
    piece.top = y;
    x += piece.width + 2;
    shelf = Math.max(shelf, piece.height);
  }
  const height = y + shelf + 2;
  const sheet = Buffer.alloc(width * height * 4);
  for (const { pixels, stride, left, top, piece } of cuts) {
    for (let row = 0; row < piece.height; row++) {
      const from = (top + row) * stride + left * 4;
      pixels.copy(sheet, ((piece.top + row) * width + piece.left) * 4, from, from + piece.width * 4);
    }
  }
  const image = sharp(sheet, { raw: { width, height, channels: 4 } });
  const png = await (isSoft ? image.png(SOFT_LIGHT).toBuffer() : pngOf(image));
  return { width, height, pieces: cuts.map(({ piece }) => piece), png };
}
