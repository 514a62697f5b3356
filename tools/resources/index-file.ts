import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Output } from "./output";
import type { CompiledSkin } from "./skins";

type Skins = ReadonlyMap<string, CompiledSkin>;

const types: Record<string, string> = {
  png: "image",
  jpg: "image",
  fnt: "font",
  json: "json",
  plist: "text",
  mp3: "sound",
};

/** Shorter texts stand in the index: most animations and sheets need no request for their description then. */
const SHORT = 4000;

const own = new Set(["default.res.json", "default.thm.json"]);

/**
 * The resource index: every file by its logical path, and the groups that load together. Beside the groups of the
 * start there is one for each skin, named like it, with the pictures that the skin shows.
 */
export function resourceIndex({ files, folder }: Pick<Output, "files" | "folder">, skins: Skins) {
  const groups = new Map<string, string[]>(["loading", "preload", "init"].map((name) => [name, []]));
  const resources = [];
  const sorted = [...files.values()].sort((a, b) => (a.path < b.path ? -1 : 1));
  for (const { path, hash, type, subkeys, groups: named = [] } of sorted) {
    if (own.has(path)) continue;
    const ending = path.slice(path.lastIndexOf(".") + 1);
    const kind = type ?? types[ending] ?? "bin";
    const text = ending === "json" ? readFileSync(join(folder, path), "utf8") : "";
    const content = text && text.length < SHORT ? text : undefined;
    resources.push({ name: path, url: `${path}?v=${hash.slice(0, 8)}`, type: kind, subkeys, content });
    for (const group of named) {
      groups.set(group, [...(groups.get(group) ?? []), path]);
    }
  }
  const preloaded = new Set([...(groups.get("preload") ?? []), ...(groups.get("common") ?? [])]);
  for (const name of skins.keys()) {
    const pictures = [...picturesOf(name, skins)].filter((path) => files.has(path) && !preloaded.has(path));
    if (pictures.length) groups.set(name, [...new Set([...(groups.get(name) ?? []), ...pictures])]);
  }
  return { groups: [...groups].map(([name, keys]) => ({ name, keys })), resources };
}

function picturesOf(name: string, skins: Skins, seen = new Set<string>()): Set<string> {
  const skin = skins.get(name);
  if (!skin || seen.has(name)) return new Set();
  seen.add(name);
  return new Set([...skin.pictures, ...[...skin.skins].flatMap((inner) => [...picturesOf(inner, skins, seen)])]);
}
