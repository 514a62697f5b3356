import { readFile } from "node:fs/promises";
import { dirname, join, relative } from "node:path";
import { filesBelow } from "./resources/files";
import { writeIfChanged } from "./resources/output";

const root = join(import.meta.dirname, "..");
const target = join(root, "src/generated/classes.d.ts");
/**
 * It matches at the start of a line, and line comments may stand between decorator and class. A
 * class that isn't exported is left out, as an import could not reach it.
 */
const pattern = /^@registered\(\s*"([\w.]+)"[^)]*\)(?:\s*\/\/.*)*\s*export (?:abstract )?class (\w+)/gm;

/** Where each registered class is: name → type of its objects. */
export async function registeredClasses(): Promise<Map<string, string>> {
  const classes = new Map<string, string>();
  // Tests and declaration files are skipped, among them the generated one.
  for (const file of await filesBelow(join(root, "src"), /(?<!\.test|\.d)\.ts$/)) {
    // An import path relative to src/generated: src/screens/a.ts becomes ../screens/a.
    const path = relative(dirname(target), file).replaceAll("\\", "/").slice(0, -3);
    for (const [, name, type] of (await readFile(file, "utf8")).matchAll(pattern))
      classes.set(name, `import("${path}").${type}`);
  }
  return classes;
}

/** What skins and tables may lead to. */
export async function panelNames(): Promise<Set<string>> {
  return new Set((await registeredClasses()).keys());
}

/** Types the look-ups by name: writes down which class stands behind each `@registered("…")`. */
export async function generateClassMap(): Promise<void> {
  // Sorting by name makes the text independent of the order in which files are found.
  const classes = [...(await registeredClasses())].sort(([a], [b]) => (a < b ? -1 : 1));
  const objects = classes.map(([name, type]) => `    "${name}": ${type};\n`);
  const types = classes.map(([name, type]) => `    "${name}": typeof ${type};\n`);
  const text = `// Written by tools/classes.ts.
import type { ClassMap } from "#engine/registry";
import type { BaseControl } from "#framework";

declare module "#engine/registry" {
  interface ClassMap {
${objects.join("")}  }

  interface ClassTypes {
${types.join("")}  }
}

/** What can be opened by name. */
export type PanelName = {
  [N in keyof ClassMap]: ClassMap[N] extends BaseControl ? N : never;
}[keyof ClassMap];

/** Where a way may lead. */
export type PlaceName = PanelName | "game.scene.MainScene" | "game.scene.World";

/** The goal is what a spirit is to reach on that page; whoever hasn't yet is shown. */
export type PanelPath = readonly [name: PlaceName, tab?: string | number, goal?: string | number];
`;
  await writeIfChanged(target, text);
}
