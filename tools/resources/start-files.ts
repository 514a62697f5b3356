/*
 * Works out what the start needs: the addresses to load, from the built index, and the skins to
 * show, from their sources. The two functions share no state. The first needs a finished build and
 * rejects when the index can't be read.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { FIRST_BATTLE } from "../../src/uikit/loading/first-battle";
import type { resourceIndex } from "./index-file";
import type { SkinSource } from "./skins";

/** Addresses of everything that stands between the page and its login, in the order in which the start asks for them. */
export async function startFiles(): Promise<string[]> {
  const built = join(import.meta.dirname, "../../build/resource");
  const index = JSON.parse(await readFile(join(built, "default.res.json"), "utf8")) as ReturnType<typeof resourceIndex>;
  const groups = (...names: string[]) =>
    names.flatMap((group) => index.groups.find(({ name }) => name === group)?.keys ?? []);
  const { pictures, figures } = FIRST_BATTLE;
  const parts = figures.flatMap((name) =>
    ["ske.json", "tex.png", "tex.json"].map((part) => `assets/db/${name}_${part}`),
  );
  const battle = [...pictures, ...parts].reverse();
  const bar = ["assets/ui/loadingres/loadingress.json", "assets/ui/loadingres/loadingress.png"];
  const files = index.resources.filter(({ content }) => !content);
  // Entries with `content` are left out above, so their names find no address and drop out of the
  // result.
  const addresses = new Map(files.map(({ name, url }) => [name, `resource/${url}`]));
  const names = [...bar, ...groups("ui_loading_res"), ...battle, ...groups("ui_login", "preload", "loading")];
  // The set keeps the first place of a name that occurs in several groups.
  return [...new Set(names)].flatMap((name) => addresses.get(name) ?? []);
}

/**
 * Tested against the path: any skin under a `login` or `loading` folder, and a few single files by
 * name.
 */
const START_SKINS = /\/(login|loading)\/|\/(common_(message|notice|panel_confirm|rich_label)|float_line)\.xml$/;

/** The skins that players see before the features are there, with those that these name. */
export function startSkins(sources: readonly SkinSource[], defaults: readonly string[]): SkinSource[] {
  const skins = new Map(sources.map((source) => [source.name, source]));
  const found = new Set<SkinSource>();
  const add = (name: string) => {
    const skin = skins.get(name);
    // Noting a skin before following its names ends circles between skins.
    if (!skin || found.has(skin)) return;
    found.add(skin);
    for (const [, other] of skin.text.matchAll(/[sS]kin(?:Name)?="(\w+)"/g)) add(other);
  };
  for (const name of defaults) add(name);
  for (const { name, file } of sources) if (START_SKINS.test(file)) add(name);
  return [...found];
}
