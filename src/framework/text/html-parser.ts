/*
 * Turns a small tag markup into a flat list of text runs, each carrying its complete style. The
 * text is scanned once from left to right with a stack of styles. An opening tag pushes a copy of
 * the top style with its own settings laid over it, a closing tag pops, and text takes the style
 * that is on top when it is met. A failure on the way ends in `parse`, which logs it and gives
 * null.
 */
import type { TextRun } from "#engine";
import * as Console from "../util/console";

type Style = Omit<TextRun, "text">;

const ENTITIES: Record<string, string> = { lt: "<", gt: ">", amp: "&", quot: '"', apos: "'" };

/** Display texts with `font`, `a`, `b`, `i` and `u` tags, as the runs that a label shows. Null for a broken text. */
export function parse(html: string): TextRun[] | null {
  try {
    // Null and undefined count as an empty text and give an empty list; null as a result is kept
    // for failures.
    return readRuns(String(html ?? ""));
  } catch (failure) {
    Console.error("[HTMLParser]", (failure as Error).message);
    Console.error("[HTMLParser]", html);
    return null;
  }
}

function readRuns(html: string): TextRun[] {
  const runs: TextRun[] = [];
  // The unstyled bottom entry is never popped, so there is a top style to read even after surplus
  // closing tags.
  const open: Style[] = [{}];
  const addText = (text: string) => {
    // Entities are decoded only after the text is cut at its tags, so "&lt;" can show a "<"
    // without starting one.
    if (text) runs.push({ text: unescapeText(text), ...open[open.length - 1] });
  };
  let at = 0;
  for (let start = html.indexOf("<"); start >= 0; start = html.indexOf("<", at)) {
    addText(html.slice(at, start));
    const end = html.indexOf(">", start);
    if (end < 0) throw new Error(`tag at ${start} has no end`);
    const tag = html.slice(start + 1, end).trim();
    at = end + 1;
    // A line break takes the current style but pushes none, as no closing tag follows it.
    if (/^br\b/i.test(tag)) addText("\n");
    else if (!tag.startsWith("/")) open.push({ ...open[open.length - 1], ...tagStyle(tag) });
    else if (open.length > 1) open.pop();
  }
  addText(html.slice(at));
  return runs;
}

function tagStyle(tag: string): Style {
  const name = /^\w*/.exec(tag)?.[0].toLowerCase();
  if (name === "b") return { bold: true };
  if (name === "i") return { italic: true };
  if (name === "u") return { underline: true };
  const style: Style = {};
  if (name !== "font" && name !== "a") return style;
  // Just one of the three value groups is filled. `??` rather than `||` keeps a quoted empty
  // value.
  for (const [, key, double, single, bare] of tag.matchAll(/(\w+)\s*=\s*(?:"([^"]*)"|'([^']*)'|(\S+))/g)) {
    setAttribute(style, key.toLowerCase(), double ?? single ?? bare);
  }
  return style;
}

function setAttribute(style: Style, key: string, value: string): void {
  switch (key) {
    case "color":
    case "textcolor":
      style.color = readColor(value);
      break;
    case "strokecolor":
      style.strokeColor = readColor(value);
      break;
    case "stroke":
      style.stroke = Number.parseInt(value, 10);
      break;
    case "size":
      style.size = Number.parseInt(value, 10);
      break;
    case "fontfamily":
      style.font = value;
      break;
    case "b":
    case "bold":
      style.bold = value === "true";
      break;
    case "i":
    case "italic":
      style.italic = value === "true";
      break;
    case "u":
      style.underline = value === "true";
      break;
    case "href":
      style.href = unescapeText(value);
      break;
    case "target":
      style.target = value;
  }
}

function readColor(value: string): number {
  // "#ff0000" becomes "0xff0000", which `Number` reads as hexadecimal; decimal text passes as it
  // is. Unreadable text gives NaN and so 0.
  return Number(value.replace("#", "0x")) || 0;
}

function unescapeText(text: string): string {
  // One pass only: "&amp;lt;" ends as "&lt;", not as "<".
  return text.replace(/&(lt|gt|amp|quot|apos);/g, (_, name: string) => ENTITIES[name]);
}
