import type { WrittenFile } from "./output";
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

const own = new Set(["default.res.json", "default.thm.json"]);

/**
 * The resource index: every file by its logical path, and the groups that load together. Beside the groups of the
 * start there is one for each skin, named like it, with the pictures that the skin shows.
 */
export function resourceIndex(files: ReadonlyMap<string, WrittenFile>, skins: Skins) {
  const groups = new Map<string, string[]>(["loading", "preload", "init"].map((name) => [name, []]));
  const resources = [];
  const sorted = [...files.values()].sort((a, b) => (a.path < b.path ? -1 : 1));
  for (const { path, hash, type, subkeys, groups: named = [] } of sorted) {
    if (own.has(path)) continue;
    const ending = path.slice(path.lastIndexOf(".") + 1);
    resources.push({ name: path, url: `${path}?v=${hash.slice(0, 8)}`, type: type ?? types[ending] ?? "bin", subkeys });
    for (const group of named) {
      groups.set(group, [...(groups.get(group) ?? []), path]);
    }
  }
  const preloaded = new Set(groups.get("preload"));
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
