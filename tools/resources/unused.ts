import type { Output } from "./output";

/** Code puts names together: "star", "bg" and 3. */
const MOST_PIECES = 4;

/** A sheet is there for its frames, a small copy for its picture, and all else on top is asked for by the start. */
const isOwnName = (path: string) => path.includes("/") && !/^(small|cfg)\/|_sheet\./.test(path);

/** Tells what has been built though neither code nor skins nor tables speak of it. Names that they may put together count. */
export function reportUnused(out: Output, speakers: string[], texts: object, report: (message: string) => void): void {
  const words = new Set(speakers.flatMap((text) => text.match(/\w+/g) ?? []));
  const isPiece = (text: string) => /^(\d+|_)$/.test(text) || (text.length > 1 && words.has(text));
  const isSpoken = (name: string, pieces = MOST_PIECES): boolean => {
    if (isPiece(name)) return true;
    for (let end = name.length - 1; pieces > 1 && end > 0; end--)
      if (isPiece(name.slice(0, end)) && isSpoken(name.slice(end), pieces - 1)) return true;
    return false;
  };

  const pictures = [...out.files.values()].flatMap(({ path, subkeys = [] }) => [path, ...subkeys]).filter(isOwnName);
  for (const name of new Set(pictures.map((path) => path.replace(/(_ske|_tex(_\d)?)?\.\w+$/, ""))))
    if (!isSpoken(name.slice(name.lastIndexOf("/") + 1))) report(`nothing uses "${name}"`);
  // numbered ones have short names
  const isShown = (key: string) => words.has(key.replace(/-?\d+$/, "")) || isSpoken(key);
  for (const [section, entries] of Object.entries(texts))
    for (const key of Object.keys(entries)) if (!isShown(key)) report(`nothing shows the text "${section}.${key}"`);
}
