import { readJson } from "./cast";
import { icon } from "./icons";
import { centred, written } from "./lettering";
import type { Picture } from "./raster";
import { ellipse, INK } from "./sketch";

interface Page {
  title: string;
  /** What it says, and the icon beside it. */
  lines: Record<string, string>;
}

const WIDTH = 640;
const ROW = 150;

/** Latin letters and digits take half the room. */
const lengthOf = (text: string) => [...text].reduce((sum, letter) => sum + (letter < "\u0100" ? 0.55 : 1), 0);

/** What is long goes on below, from the comma that stands nearest to its middle. */
function saying(text: string, middle: number): string {
  const commas = [...text.matchAll(/，/g)].map(({ index }) => index + 1);
  const off = (at: number) => Math.abs(at - text.length / 2);
  const [comma] = commas.sort((a, b) => off(a) - off(b));
  const lines = lengthOf(text) > 9 && comma ? [text.slice(0, comma), text.slice(comma)] : [text];
  const size = Math.min(38, 380 / Math.max(...lines.map(lengthOf)));
  const first = middle + size * 0.35 - (lines.length - 1) * 24;
  return lines.map((line, i) => written(line, size, "#4a2f3c", 188, first + i * 48)).join("");
}

function page({ title, lines }: Page, height: number): string {
  const rows = Object.entries(lines).map(([text, picture], i) => {
    const [name, palette] = picture.split(" ");
    const y = 220 + i * ROW;
    return (
      `<rect x="44" y="${y}" width="552" height="${ROW - 18}" rx="22" fill="${i % 2 ? "#f3e2bd" : "#fbf1d9"}" stroke="#d9b77a" stroke-width="3"/>` +
      `<path d="${ellipse(116, y + 66, 50)}" fill="#3a2f6e" stroke="#f0b84a" stroke-width="5"/>${icon(name, palette, 74, 79, y + 28)}` +
      saying(text, y + 66)
    );
  });
  return (
    `<rect width="${WIDTH}" height="${height}" fill="#c98a3a"/><rect x="8" y="8" width="${WIDTH - 16}" height="${height - 16}" rx="20" fill="#f7ecd6"/>` +
    `<rect x="26" y="26" width="${WIDTH - 52}" height="${height - 52}" rx="18" fill="none" stroke="#e6c98e" stroke-width="3"/>` +
    `<path d="M96,60H544L584,108L544,156H96L56,108Z" fill="#e8604c" stroke="${INK}" stroke-width="5" stroke-linejoin="round"/><path d="M106,70H534L566,108L534,146H106L74,108Z" fill="none" stroke="#ffd98a" stroke-width="3"/>` +
    `<g transform="translate(320 112)">${centred(title, 66, "title")}</g>${rows.join("")}`
  );
}

/** A sheet of paper for each feature that explains itself. */
export function helpPictures(): Picture[] {
  return Object.entries(readJson<Record<string, Page>>("explain.json")).map(([name, sheet]) => {
    const height = 250 + Object.keys(sheet.lines).length * ROW;
    return { path: `assets/icon/explain/${name}.jpg`, width: WIDTH, height, svg: page(sheet, height) };
  });
}
