import { readdirSync } from "node:fs";
import { readJson } from "./cast";

type Lines = Record<string, string>;

/** Pictures that a line describes, by their names; `words` and `icons` by their folders too. */
interface Described {
  words: Record<string, Lines>;
  icons: Record<string, Lines>;
  grounds: Lines;
  things: Lines;
  people: Lines;
  peeks: Lines;
}

interface Tree {
  [name: string]: string | Tree;
}

function add(all: Tree, more: Tree): void {
  for (const [name, value] of Object.entries(more)) {
    all[name] ??= typeof value === "string" ? value : {};
    if (typeof value !== "string") add(all[name] as Tree, value);
    else if (all[name] !== value) throw new Error(`"${name}" is "${all[name]}" in another file`);
  }
}

/** What stands in resource/art/pictures: a file for each feature that has any. */
export function described(): Described {
  const all: Tree = {};
  for (const file of readdirSync(new URL("../../../resource/art/pictures", import.meta.url)).sort()) {
    try {
      add(all, readJson<Tree>(`pictures/${file}`));
    } catch (error) {
      throw new Error(`resource/art/pictures/${file}: ${(error as Error).message}`);
    }
  }
  return all as unknown as Described;
}
