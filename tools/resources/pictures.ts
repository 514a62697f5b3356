import { readFile } from "node:fs/promises";
import { basename, extname, relative } from "node:path";
import sharp from "sharp";
import { filesBelow } from "./files";
import type { Cache, Output } from "./output";
import { type SheetPicture, writeSheet } from "./sheet";
import type { Theme } from "./theme";
import { type Drawing, PIXELS_PER_UNIT, svgOf } from "./ui/draw";

/** Nine-slice borders of single pictures; a sheet's frames bring theirs along. */
export type PictureGrids = Map<string, readonly number[]>;

/** A PNG tells by its density how many pixels it has for one layout unit: 72 dpi are one. */
async function render(svg: string, path: string, scale: number): Promise<Uint8Array> {
  const picture = sharp(Buffer.from(svg));
  if (path.endsWith(".jpg"))
    return picture.flatten({ background: "#1b1636" }).jpeg({ quality: 84, mozjpeg: true }).toBuffer();
  return picture
    .withDensity(72 * scale)
    .png({ compressionLevel: 9 })
    .toBuffer();
}

/** A sheet has one palette, in which large pictures would leave few colours to low ones such as bars and tags. */
const LOW = 50;

function sheetOf({ path, height, grid }: Drawing, isEarly: boolean): string {
  const kind = grid ? "stretched" : "plain";
  if (isEarly) return `start ${kind}`;
  if (path.startsWith("assets/frames/")) return "frames";
  return grid && height < LOW ? "low stretched" : kind;
}

/** The theme's own pictures: the small ones in sheets, the others as files. */
export async function writeDrawings(
  drawings: Drawing[],
  isEarly: (path: string) => boolean,
  out: Output,
  cache: Cache,
): Promise<void> {
  const sheets: Record<string, SheetPicture[]> = {};
  await Promise.all(
    drawings.map(async (drawing) => {
      const { path, width, height, grid, apart, groups } = drawing;
      const scale = apart ? 1 : PIXELS_PER_UNIT;
      const svg = svgOf(drawing, scale);
      const data = await cache(["svg", svg], () => render(svg, path, scale));
      if (apart) await out.write(path, data, { groups });
      else {
        const sheet = sheetOf(drawing, isEarly(path));
        sheets[sheet] ??= [];
        sheets[sheet].push({ path, width, height, grid, data });
      }
    }),
  );
  const write = (sheet: string, path: string, group: string) => {
    const stretched = sheet.endsWith("stretched");
    return writeSheet(path, sheets[sheet], PIXELS_PER_UNIT, out, cache, { groups: [group], stretched });
  };
  await write("start stretched", "assets/common/start_sheet.json", "preload");
  await write("start plain", "assets/common/start_plain_sheet.json", "preload");
  await write("stretched", "assets/common/common_sheet.json", "common");
  await write("plain", "assets/common/common_plain_sheet.json", "common");
  await write("low stretched", "assets/common/common_low_sheet.json", "common");
  await write("frames", "assets/frames/itemFrame_sheet.json", "common");
}

/** The small pieces of the kit are loaded with the features, because buttons and bars of all screens show them. */
const HIGHEST_OF_KIT = 60;

/**
 * Pictures drawn by hand: resource/art/ui/friend/heart.svg becomes "assets/ui/friend/heart.png".
 * In an SVG, "@gold" is the theme's colour and `data-grid="l,t,r,b"` on the root gives the nine-slice borders.
 */
export async function writeArtFiles(
  folder: string,
  theme: Theme,
  out: Output,
  cache: Cache,
  grids: PictureGrids,
): Promise<void> {
  const files = await filesBelow(folder, /\.(svg|png|jpg)$/);
  const kit: SheetPicture[] = [];
  await Promise.all(
    files.map(async (file) => {
      const target = `assets/ui/${relative(folder, file).replaceAll("\\", "/")}`;
      if (extname(file) !== ".svg") {
        await out.write(target, await readFile(file));
        return;
      }
      const path = target.replace(/\.svg$/, ".png");
      const text = await readFile(file, "utf8");
      const svg = text.replace(/@(\w+)/g, (all, name) => theme.colors[name] ?? all);
      const size = /<svg[^>]*\swidth="([\d.]+)" height="([\d.]+)"/.exec(svg);
      if (!size) throw new Error(`${file}: the root element needs a width and a height`);
      const density = 72 * PIXELS_PER_UNIT;
      // a third of the size; soft gradients would band
      const palette = /<svg[^>]*\sdata-palette/.test(svg);
      const draw = () =>
        sharp(Buffer.from(svg), { density }).withDensity(density).png({ compressionLevel: 9, palette }).toBuffer();
      const data = await cache(["art", density, svg], draw);
      const grid = /data-grid="([^"]+)"/.exec(svg)?.[1].split(",").map(Number);
      const [width, height] = size.slice(1).map(Number);
      if (path.startsWith("assets/ui/kit/") && height <= HIGHEST_OF_KIT) kit.push({ path, width, height, grid, data });
      else {
        await out.write(path, data);
        if (grid) grids.set(path, grid);
      }
    }),
  );
  await writeSheet("assets/ui/kit/kit_sheet.json", kit, PIXELS_PER_UNIT, out, cache, {
    groups: ["common"],
    stretched: true,
  });
}

/** Stands where a skin names a picture that nobody has made yet. */
export async function writePlaceholder(path: string, width: number, height: number, out: Output, cache: Cache) {
  const [w, h] = [width || 120, height || 120];
  const name = basename(path, extname(path));
  const size = Math.max(8, Math.min(18, (w * 1.6) / name.length));
  const body = `<rect x="1" y="1" width="${w - 2}" height="${h - 2}" rx="6" fill="#6c61ad" fill-opacity="0.55" stroke="#ff66cc" stroke-width="2" stroke-dasharray="8 5"/><text x="${w / 2}" y="${h / 2 + size / 3}" font-size="${size}" font-family="sans-serif" text-anchor="middle" fill="#ffffff">${name}</text>`;
  const svg = svgOf({ width: w, height: h, body }, 1);
  await out.write(path, await cache(["placeholder", path, svg], () => render(svg, path, 1)));
}
