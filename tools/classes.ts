import { readFile } from "node:fs/promises";
import { dirname, join, relative } from "node:path";
import { filesBelow } from "./resources/files";
import { writeIfChanged } from "./resources/output";

const root = join(import.meta.dirname, "..");
const target = join(root, "src/generated/classes.d.ts");
const pattern = /^@registered\(\s*"([\w.]+)"[^)]*\)(?:\s*\/\/.*)*\s*export (?:abstract )?class (\w+)/gm;

/** Types the look-ups by name: writes down which class stands behind each `@registered("…")`. */
export async function generateClassMap(): Promise<void> {
  const lines: string[] = [];
  for (const file of await filesBelow(join(root, "src"), /(?<!\.test|\.d)\.ts$/)) {
    const path = relative(dirname(target), file).replaceAll("\\", "/").slice(0, -3);
    for (const [, name, type] of (await readFile(file, "utf8")).matchAll(pattern))
      lines.push(`    "${name}": import("${path}").${type};\n`);
  }
  const text = `// Written by tools/classes.ts.
import type {} from "#engine/registry";

declare module "#engine/registry" {
  interface ClassMap {
${lines.sort().join("")}  }
}
`;
  await writeIfChanged(target, text);
}
