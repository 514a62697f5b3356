import sharp, { type OverlayOptions } from "sharp";
import type { Cache, Output } from "./output";

export interface SheetPicture {
  path: string;
  /** In layout units, as everything in the description. */
  width: number;
  height: number;
  grid?: readonly number[];
  /** How far the picture reaches over the left and right edge of what it counts as. */
  overhang?: number;
  data: Uint8Array;
}

const WIDTH = 1020;
const GAP = 2;
const PALETTE = { palette: true, quality: 100, effort: 7, compressionLevel: 9 };

interface SheetOptions {
  /** Resource groups that load the sheet. The client finds a frame only while its sheet is loaded. */
  groups: string[];
  /** Stretched pictures would show the grain that makes soft gradients of few colours. */
  stretched?: boolean;
}

/** Packs small pictures into one, in rows from the tallest to the lowest. `path` is that of the description. */
export async function writeSheet(
  path: string,
  pictures: SheetPicture[],
  scale: number,
  out: Output,
  cache: Cache,
  { groups, stretched = false }: SheetOptions,
): Promise<void> {
  const sorted = [...pictures].sort((a, b) => b.height - a.height || a.path.localeCompare(b.path));
  const frames: Record<string, object> = {};
  const layers: OverlayOptions[] = [];
  let [x, y, row] = [GAP, GAP, 0];
  for (const { path: name, width, height, grid, overhang, data } of sorted) {
    if (x + width + GAP > WIDTH) [x, y, row] = [GAP, y + row + GAP, 0];
    const scale9grid = grid && [grid[0], grid[1], width - grid[0] - grid[2], height - grid[1] - grid[3]].join();
    frames[name] = {
      x,
      y,
      w: width,
      h: height,
      ...(scale9grid && { scale9grid }),
      ...(overhang && { offX: -overhang, sourceW: width - 2 * overhang }),
    };
    layers.push({ input: Buffer.from(data), left: x * scale, top: y * scale });
    x += width + GAP;
    row = Math.max(row, height);
  }
  const size = { width: WIDTH * scale, height: (y + row + GAP) * scale };
  const png = { ...PALETTE, dither: stretched ? 0 : 1 };
  const inputs = [png, size, frames, ...layers.map(({ input }) => (input as Buffer).toString("latin1"))];
  const pack = () =>
    sharp({ create: { ...size, channels: 4, background: "#00000000" } })
      .composite(layers)
      .withDensity(72 * scale)
      .png(png)
      .toBuffer();
  await out.write(path.replace(".json", ".png"), await cache(inputs, pack), { groups });
  await out.write(path, JSON.stringify({ frames }), {
    type: "sheet",
    subkeys: Object.keys(frames),
    groups,
  });
}
