import { readFileSync } from "node:fs";
import { inflateSync } from "node:zlib";

const file = readFileSync(new URL("../../../resource/art/brush/ma-shan-zheng.woff", import.meta.url));

/** A table of the font. The directory follows the head of 44 bytes: 20 bytes for each. */
function table(tag: string): Buffer {
  for (let at = 44; at < 44 + file.readUInt16BE(12) * 20; at += 20) {
    if (file.toString("latin1", at, at + 4) !== tag) continue;
    const [start, packed, length] = [4, 8, 12].map((field) => file.readUInt32BE(at + field));
    const data = file.subarray(start, start + packed);
    return packed < length ? inflateSync(data) : data;
  }
  throw new Error(`the brush has no table "${tag}"`);
}

const [cmap, glyf, loca, hmtx] = ["cmap", "glyf", "loca", "hmtx"].map(table);
const lastWidth = table("hhea").readUInt16BE(34) - 1;
const EM = 250;
const scale = EM / table("head").readUInt16BE(18);

/** The number of a character's glyph, from ranges of characters with a shift each or a list; 0 when there is none. */
function glyphOf(code: number): number {
  const start = cmap.readUInt32BE(8);
  const size = cmap.readUInt16BE(start + 6);
  const [ends, starts] = [start + 14, start + 16 + size];
  for (let i = 0; i < size; i += 2) {
    if (cmap.readUInt16BE(ends + i) < code) continue;
    const first = cmap.readUInt16BE(starts + i);
    if (first > code) return 0;
    const shift = cmap.readUInt16BE(starts + size + i);
    const list = starts + size * 2 + i;
    const offset = cmap.readUInt16BE(list);
    const glyph = offset ? cmap.readUInt16BE(list + offset + (code - first) * 2) : code;
    return glyph && (glyph + shift) & 0xffff;
  }
  return 0;
}

interface Point {
  x: number;
  y: number;
  isOn: boolean;
}

/** The closed curves of a glyph. */
function contours(glyph: number): Point[][] {
  const [from, to] = [0, 4].map((next) => loca.readUInt32BE(glyph * 4 + next));
  if (from === to) return [];
  let at = from + 10;
  const byte = () => glyf[at++];
  const word = () => {
    at += 2;
    return glyf.readInt16BE(at - 2);
  };
  const count = glyf.readInt16BE(from);
  // some punctuation is made of other glyphs, moved
  if (count < 0) {
    const parts: Point[][] = [];
    for (let flag = 32; flag & 32; ) {
      flag = word();
      const part = contours(word());
      const [right, up] = flag & 1 ? [word(), word()] : [glyf.readInt8(at++), glyf.readInt8(at++)];
      parts.push(...part.map((points) => points.map(({ x, y, isOn }) => ({ x: x + right, y: y - up, isOn }))));
    }
    return parts;
  }
  const ends = Array.from({ length: count }, word);
  at += 2 + glyf.readUInt16BE(at);
  const flags: number[] = [];
  while (flags.length <= ends[count - 1]) {
    const flag = byte();
    flags.push(...Array(flag & 8 ? byte() + 1 : 1).fill(flag));
  }
  /** Steps of a byte whose sign is a flag, of a word, or none. */
  const places = (short: number, same: number) => {
    let place = 0;
    return flags.map((flag) => {
      if (flag & short) place += flag & same ? byte() : -byte();
      else if (!(flag & same)) place += word();
      return place;
    });
  };
  const xs = places(2, 16);
  const ys = places(4, 32);
  const points = flags.map((flag, i) => ({ x: xs[i], y: -ys[i], isOn: !!(flag & 1) }));
  return ends.map((end, i) => points.slice(i && ends[i - 1] + 1, end + 1));
}

const middle = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, isOn: true });
const place = ({ x, y }: Point) => `${Math.round(x * scale)} ${Math.round(y * scale)}`;

/** Between two controls lies a point of the curve, in their middle. */
function path(contour: Point[]): string {
  const all = contour.flatMap((point, i) => {
    const before = contour.at(i - 1) as Point;
    return point.isOn || before.isOn ? [point] : [middle(before, point), point];
  });
  const first = all.findIndex(({ isOn }) => isOn);
  const [start, ...others] = [...all.slice(first), ...all.slice(0, first + 1)];
  return `M${place(start)}${others.map((point, i) => (point.isOn ? (others[i - 1]?.isOn === false ? " " : "L") : "Q") + place(point)).join("")}Z`;
}

const written = new Map<string, { width: number; path: string } | undefined>();

/** A character as the brush writes it, on an em of 250. */
export function brushed(char: string) {
  if (!written.has(char)) {
    const glyph = glyphOf(char.codePointAt(0) as number);
    const width = Math.round(hmtx.readUInt16BE(Math.min(glyph, lastWidth) * 4) * scale);
    written.set(char, glyph ? { width, path: contours(glyph).map(path).join("") } : undefined);
  }
  return written.get(char);
}
