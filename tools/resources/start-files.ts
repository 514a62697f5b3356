import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { FIRST_BATTLE } from "../../src/uikit/loading/first-battle";
import type { resourceIndex } from "./index-file";

/** In the order in which the start asks for them. */
const GROUPS = ["ui_loading_res", "ui_login", "preload", "loading"];

/** Addresses of everything that stands between the page and its login, for the page to fetch while the code is on its way. */
export async function startFiles(): Promise<string[]> {
  const built = join(import.meta.dirname, "../../build/resource");
  const index = JSON.parse(await readFile(join(built, "default.res.json"), "utf8")) as ReturnType<typeof resourceIndex>;
  const { pictures, figures } = FIRST_BATTLE;
  const keys = GROUPS.flatMap((group) => index.groups.find(({ name }) => name === group)?.keys ?? []);
  const parts = figures.flatMap((name) =>
    ["ske.json", "tex.json", "tex.png"].map((part) => `assets/db/${name}_${part}`),
  );
  const addresses = new Map(index.resources.map(({ name, url }) => [name, `resource/${url}`]));
  return [...new Set([...keys, ...pictures, ...parts])].flatMap((name) => addresses.get(name) ?? []);
}
