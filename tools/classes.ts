import { readFile } from "node:fs/promises";
import { dirname, join, relative } from "node:path";
import { filesBelow } from "./resources/files";
import { writeIfChanged } from "./resources/output";

const root = join(import.meta.dirname, "..");
const target = join(root, "src/generated/classes.d.ts");
const pattern = /^@registered\(\s*"([\w.]+)"[^)]*\)(?:\s*\/\/.*)*\s*export (?:abstract )?class (\w+)/gm;

/** Panels and scenes that others already lead to. A name may stay here when its class is written. */
async function comingPanels(): Promise<string[]> {
  return (await readFile(join(root, "resource/coming/panels.txt"), "utf8")).trim().split("\n");
}

/** Where each registered class is: name → type of its objects. */
export async function registeredClasses(): Promise<Map<string, string>> {
  const classes = new Map<string, string>();
  for (const file of await filesBelow(join(root, "src"), /(?<!\.test|\.d)\.ts$/)) {
    const path = relative(dirname(target), file).replaceAll("\\", "/").slice(0, -3);
    for (const [, name, type] of (await readFile(file, "utf8")).matchAll(pattern))
      classes.set(name, `import("${path}").${type}`);
  }
  return classes;
}

/** What skins and tables may lead to. */
export async function panelNames(): Promise<Set<string>> {
  return new Set([...(await registeredClasses()).keys(), ...(await comingPanels())]);
}

/** Types the look-ups by name: writes down which class stands behind each `@registered("…")`. */
export async function generateClassMap(): Promise<void> {
  const classes = [...(await registeredClasses())].sort(([a], [b]) => (a < b ? -1 : 1));
  const objects = classes.map(([name, type]) => `    "${name}": ${type};\n`);
  const types = classes.map(([name, type]) => `    "${name}": typeof ${type};\n`);
  const coming = (await comingPanels()).map((name) => `  | "${name}"\n`);
  const text = `// Written by tools/classes.ts.
import type { ClassMap } from "#engine/registry";

declare module "#engine/registry" {
  interface ClassMap {
${objects.join("")}  }

  interface ClassTypes {
${types.join("")}  }
}

/** What can be opened by name: registered panels and scenes, and those of resource/coming/panels.txt. */
export type PanelName =
  | Extract<keyof ClassMap, \`game.\${string}\`>
${coming.join("").trimEnd()};

/** The goal is what a spirit is to reach on that page; whoever hasn't yet is shown. */
export type PanelPath = readonly [name: PanelName, tab?: string | number, goal?: string | number];
`;
  await writeIfChanged(target, text);
}
