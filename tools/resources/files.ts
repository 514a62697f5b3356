/*
 * Finds files below a folder by their ending, and reads them as text if wanted.
 */
import { existsSync } from "node:fs";
import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";

export async function filesBelow(folder: string, ending: RegExp): Promise<string[]> {
  // A folder that does not exist counts as empty.
  if (!existsSync(folder)) return [];
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  // Sorted, because step hashes and the merging of texts depend on the order.
  return entries
    .filter((entry) => entry.isFile() && ending.test(entry.name))
    .map((entry) => join(entry.parentPath, entry.name))
    .sort();
}

export interface TextFile {
  file: string;
  text: string;
}

export const textsBelow = async (folder: string, ending: RegExp): Promise<TextFile[]> =>
  Promise.all((await filesBelow(folder, ending)).map(async (file) => ({ file, text: await readFile(file, "utf8") })));
