import { readJson } from "./cast";
import { icon } from "./icons";
import { centred, written } from "./lettering";
import type { Picture } from "./raster";
import { ellipse } from "./sketch";

interface Page {
  title: string;
  /** What it says, and the icon beside it. */
  lines: Record<string, string>;
}

const WIDTH = 552;
const HEADING = 118;
const ROW = 140;
/** That of the dialog where it lies. */
const PAPER = ["#fef9ee", "#f8eeda"];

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
  return lines.map((line, i) => written(line, size, "#4a2f3c", 146, first + i * 48)).join("");
}

function page({ title, lines }: Page, height: number): string {
  const rows = Object.entries(lines).map(([text, picture], i) => {
    const [name, palette] = picture.split(" ");
    const y = HEADING + i * ROW;
    return (
      `<rect x="2" y="${y}" width="${WIDTH - 4}" height="${ROW - 16}" rx="22" fill="${i % 2 ? "#f3e2bd" : "#fbf1d9"}" stroke="#d9b77a" stroke-width="3"/>` +
      `<path d="${ellipse(74, y + 62, 48)}" fill="#3a2f6e" stroke="#f0b84a" stroke-width="5"/>${icon(name, palette, 74, 37, y + 24)}` +
      saying(text, y + 62)
    );
  });
  return (
    `<defs><linearGradient id="p" x2="0" y2="1"><stop stop-color="${PAPER[0]}"/><stop offset="1" stop-color="${PAPER[1]}"/></linearGradient></defs>` +
    `<rect width="${WIDTH}" height="${height}" fill="url(#p)"/><g transform="translate(${WIDTH / 2} 56)">${centred(title, 66, "title")}</g>${rows.join("")}`
  );
}

/** A sheet of paper for each feature that explains itself. */
export function helpPictures(): Picture[] {
  return Object.entries(readJson<Record<string, Page>>("explain.json")).map(([name, sheet]) => {
    const height = HEADING + Object.keys(sheet.lines).length * ROW;
    return { path: `assets/icon/explain/${name}.jpg`, width: WIDTH, height, svg: page(sheet, height) };
  });
}
