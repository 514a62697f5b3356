/*
 * Runs the whole resource build in a fixed order: drawings, art, tables and texts go into one
 * Output, the skins are compiled against it, and placeholders, theme, index and types follow. That
 * Output is the shared state. Later steps ask it which paths exist, so whatever writes pictures
 * has to come before the skins. Problems gather in one set and are shown at the end, or thrown
 * when strict. The manifest carries hashes over to the next build, which then leaves unchanged
 * files alone.
 */
import { readFile } from "node:fs/promises";
import { basename, join, relative } from "node:path";
import { pathToFileURL } from "node:url";
import { panelNames } from "../classes";
import { buildArt } from "./art/index";
import { writeTables, writeTexts } from "./data";
import { type TextFile, textsBelow } from "./files";
import { resourceIndex } from "./index-file";
import { type Cache, createCache, Output, replaceFile, type WrittenFile, writeIfChanged } from "./output";
import { partTypes } from "./part-types";
import { type PictureGrids, writeArtFiles, writeDrawings, writePlaceholder } from "./pictures";
import { compileSkins, type SkinSource } from "./skins";
import { startSkins } from "./start-files";
import { readTheme } from "./theme";
import { themeDrawings } from "./ui/index";
import { reportUnused } from "./unused";

const root = join(import.meta.dirname, "../..");
const sources = join(root, "resource");
const built = join(root, "build/resource");
const cacheFolder = join(root, "node_modules/.cache/resources");
const manifest = join(cacheFolder, "files.json");
/**
 * Takes panel.ts but neither panel.test.ts nor skins.d.ts: the lookbehind checks what stands right
 * before the last ".ts".
 */
const CODE = /(?<!\.test|\.d)\.ts$/;

/** Unknown names get a warning and a stand-in, or are errors when `strict`. */
export async function buildResources(strict = false): Promise<void> {
  const start = performance.now();
  const problems = new Set<string>();
  // A set, so a message that comes up several times is shown once.
  const report = (message: string) => void problems.add(message.replace(`${root}/`, ""));
  // Without a manifest the list is empty: every file is written, and removeOld finds nothing to
  // delete.
  const before = await readFile(manifest, "utf8").then(JSON.parse, () => []);
  if (!before.length) console.log("Drawing the game's pictures: the first time takes a minute or two …");
  const out = new Output(built, new Map((before as WrittenFile[]).map((file) => [file.path, file])));
  const cache = createCache(cacheFolder);
  const theme = readTheme(join(sources, "theme"));

  const layouts = await skinSources();
  const early = startSkins(layouts, Object.values(theme.defaults));
  // A path counts as early when the text of a start skin contains it; writeDrawings then packs
  // that picture into a sheet of the "preload" group, unless it is drawn apart.
  const isEarly = (path: string) => early.some(({ text }) => text.includes(path));

  await writeDrawings(themeDrawings(theme), isEarly, out, cache);
  const grids: PictureGrids = new Map();
  await writeArtFiles(join(sources, "art/ui"), theme, out, cache, grids);
  // Files made before a fault stay in the output but get no step mark, so the next build runs this
  // step again.
  await writeArt(out, cache).catch((error) => report(String(error)));
  const tables = await writeTables(out, report);
  const texts = await writeTexts(join(sources, "texts"), out, report);

  const code = [...(await textsBelow(join(root, "src"), CODE)), ...(await textsBelow(join(root, "local"), CODE))];
  await checkWords(code, report);

  const named = namesIn(code);
  const panels = await panelNames();
  const missing = new Map<string, [number, number]>();
  const skins = compileSkins(layouts, {
    theme,
    report,
    hasWidget: (name) => named.classes.has(name),
    hasPanel: (name) => panels.has(name),
    // Three answers: the nine-slice borders, null for a picture that has none listed here,
    // undefined for one that is missing. The size asked for is kept for the placeholder.
    picture(source, width = 0, height = 0) {
      if (out.has(source)) return grids.get(source) ?? null;
      missing.set(source, [width, height]);
      return undefined;
    },
  });
  // Runs after the skins and passes over what they already miss: 0 by 0 would replace the size
  // they asked for. With 0, writePlaceholder falls back to 120 by 120.
  for (const [path, file] of named.pictures) {
    if (out.has(path) || missing.has(path)) continue;
    report(`${file}: there is no picture "${path}"`);
    missing.set(path, [0, 0]);
  }
  for (const [name, file] of named.skeletons)
    if (!out.has(`assets/db/${name}_ske.json`)) report(`${file}: there is no skeleton "${name}"`);
  // Has to come before the index, which leaves out of a skin's group the pictures that are not
  // among the output's files.
  for (const [path, [width, height]] of missing) await writePlaceholder(path, width, height, out, cache);

  const data = (isWanted: (name: string) => boolean) =>
    Object.fromEntries([...skins].filter(([name]) => isWanted(name)).map(([name, skin]) => [name, skin.data]));
  // Each skin lands in one of two files: those of the start in the theme file, the rest in
  // skins.json, which loads with "common".
  const first = new Set(early.map(({ name }) => name));
  const { defaults, inks } = theme;
  await out.write("default.thm.json", JSON.stringify({ defaults, inks, skins: data((name) => first.has(name)) }));
  const others = JSON.stringify({ defaults: {}, skins: data((name) => !first.has(name)) });
  await out.write("skins.json", others, { groups: ["common"] });
  // Comes after the other resources, since it lists the output's files and reads the JSON ones
  // back from disk.
  await out.write("default.res.json", JSON.stringify(resourceIndex(out, skins)));
  await writeIfChanged(join(root, "src/generated/skins.d.ts"), partTypes(skins));
  await out.removeOld();
  reportUnused(out, [JSON.stringify(tables), ...[...code, ...layouts].map(({ text }) => text)], texts, report);
  // Written ahead of the strict check, so a build that fails there still leaves its hashes for the
  // next.
  await replaceFile(manifest, JSON.stringify([...out.files.values()]));

  if (strict && problems.size) throw new Error(`resources:\n${[...problems].join("\n")}`);
  for (const problem of problems) console.warn(`resources: ${problem}`);
  console.log(`resources: ${out.files.size} files, ${skins.size} skins, ${Math.round(performance.now() - start)} ms`);
}

/** Icons, portraits, figures and sounds. A fault there is a problem like others: the rest can still be seen. */
async function writeArt(out: Output, cache: Cache): Promise<void> {
  // The texts of the drawing code and of the art and audio descriptions are the key of the step: a
  // change in one of them makes buildArt run again.
  const code = textsBelow(join(import.meta.dirname, "art"), /\.ts$/);
  const data = ["art", "audio"].map((name) => textsBelow(join(sources, name), /\.(json|txt)$/));
  await out.step([await code, await Promise.all(data)], () => buildArt(out, cache));
}

/** A thing has one name for players: the glossary tells it from others that come to mind. */
async function checkWords(code: TextFile[], report: (message: string) => void): Promise<void> {
  const names = Object.entries(JSON.parse(await readFile(join(sources, "glossary.json"), "utf8")));
  const files = await textsBelow(sources, /(?<!glossary)\.(json|md|txt|xml)$/);
  // A plain, case-sensitive search: the other word is also found inside a longer one.
  for (const { file, text } of [...files, ...code])
    for (const [other, name] of names) if (text.includes(other)) report(`${file}: "${other}" is called ${name}`);
}

async function skinSources(): Promise<SkinSource[]> {
  const files = await textsBelow(join(sources, "skins"), /\.xml$/);
  // The skin is named by its bare file name, whatever folder below "skins" it lies in.
  return files.map(({ file, text }) => ({ name: basename(file, ".xml"), file: relative(root, file), text }));
}

/** The names that the code brings or asks for: its registered classes, and the pictures and skeletons it names in full. */
function namesIn(code: TextFile[]) {
  const classes = new Set<string>();
  const pictures = new Map<string, string>();
  const skeletons = new Map<string, string>();
  // Works on the source text without running it, so only names in double quotes are found. When
  // several files name the same picture or skeleton, the last one is reported.
  for (const { file, text } of code) {
    for (const [, name] of text.matchAll(/\b(?:registered|registerClass)\(\s*"([\w.]+)"/g)) classes.add(name);
    for (const [, path] of text.matchAll(/"(assets\/[\w/.-]+\.(?:png|jpg))"/g))
      pictures.set(path, relative(root, file));
    for (const [, name] of text.matchAll(/\.(?:Load|getLoadResGroup)\(\s*"(\w+)"/g))
      skeletons.set(name, relative(root, file));
    // Two passes: first the body of the EnumRes object up to its closing brace, then each value in
    // it, so that `A: "hero"` gives "hero".
    for (const [, list] of text.matchAll(/\bEnumRes = \{([^}]+)\}/g))
      for (const [, name] of list.matchAll(/: "(\w+)"/g)) skeletons.set(name, relative(root, file));
  }
  return { classes, pictures, skeletons };
}

// True only when started as a script; an import merely gets the function.
if (process.argv[1] && import.meta.url === pathToFileURL(process.argv[1]).href) {
  await buildResources(process.argv.includes("--strict"));
}
