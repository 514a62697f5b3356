/*
 * Writes the client's tables and texts. Faults in their sources are reported, not thrown, so the
 * build goes on to show the others. Both writers return what they wrote, for the build's check of
 * unused resources.
 */
import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { strToU8, zipSync } from "fflate";
import { buildTables } from "../tables/build";
import { eventGroups } from "../tables/event-groups";
import { rowTypes } from "../tables/row-types";
import { filesBelow } from "./files";
import { type Output, writeIfChanged } from "./output";

type Report = (message: string) => void;

async function readJson<T>(file: string, report: Report): Promise<T | undefined> {
  try {
    return JSON.parse(await readFile(file, "utf8"));
  } catch (error) {
    report(`${file}: ${(error as Error).message}`);
    return undefined;
  }
}

/** The archive of all tables. */
export async function writeTables(out: Output, report: Report): Promise<object> {
  // Stays empty when buildTables fails, and the archive is written all the same. A fault in the
  // types alone keeps the tables.
  let tables = {};
  try {
    tables = buildTables();
    const types = rowTypes(tables) + eventGroups(tables);
    await writeIfChanged(join(import.meta.dirname, "../../src/generated/tables.ts"), types);
  } catch (error) {
    report(`tables: ${(error as Error).message}`);
  }
  // The fixed time makes equal tables give equal bytes; otherwise the hash would change and the
  // file be written anew.
  const archive = zipSync(
    { "allcfg.json": strToU8(JSON.stringify(tables)) },
    { level: 6, mtime: new Date(2020, 0, 1) },
  );
  await out.write("cfg/config.zip", archive, { groups: ["preload"] });
  return tables;
}

/** Each file holds sections of texts; several files may add to one section. */
export async function writeTexts(folder: string, out: Output, report: Report): Promise<object> {
  const language: Record<string, Record<string, string>> = {};
  for (const file of await filesBelow(folder, /\.json$/)) {
    const sections = (await readJson<typeof language>(file, report)) ?? {};
    for (const [section, texts] of Object.entries(sections)) {
      language[section] ??= {};
      const all = language[section];
      for (const [key, text] of Object.entries(texts)) {
        // The same text twice is fine; of two different ones the file later in path order wins.
        if (key in all && all[key] !== text) report(`${file}: ${section}.${key} has two texts`);
        all[key] = text;
      }
    }
  }
  await out.write("language.json", JSON.stringify(language), { groups: ["preload"] });
  return language;
}
