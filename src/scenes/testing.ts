import { existsSync, readFileSync } from "node:fs";
import { Texture } from "#engine";
import { Load } from "#framework";
import { rows } from "#local/game/tables";

/** For tests of scenes: what a phone would have downloaded. */

const files = new Map<string, unknown>();

function readFile(name: string): unknown {
  if (!files.has(name)) files.set(name, contentOf(name, `build/resource/${name}`));
  return files.get(name);
}

function contentOf(name: string, path: string): unknown {
  if (!existsSync(path)) return null;
  if (/\.(png|jpg)$/.test(name)) return Texture.WHITE;
  const text = readFileSync(path, "utf8");
  return name.endsWith(".json") ? JSON.parse(text) : text;
}

/** Real skeletons and maps, no pictures: everything is there at once, unless `isThere` says no. */
export function useRealFiles(isThere: (name: string) => boolean = () => true): void {
  // plain functions: spies would remember all that they were given
  Object.assign(Load.Ins(), {
    getRes: (name: string) => (isThere(name) ? readFile(name) : null),
    load(_names: string[], callback: () => void, owner: unknown) {
      callback.call(owner);
      return 0;
    },
  });
}

/** Tables as the client has them. Call `refreshTables` first. */
export const realTables = (...names: Parameters<typeof rows>[0][]) =>
  Object.fromEntries(
    names.map((name) => [name, Object.fromEntries(rows(name).map((row) => [(row as { id: number }).id, row]))]),
  );
