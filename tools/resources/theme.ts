import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { SkinAttributes, SkinValue } from "../../src/engine/skin/format";

export interface Theme {
  colors: Record<string, string>;
  numbers: Record<string, number>;
  /** Label styles; their `@names` are resolved. */
  labels: Record<string, SkinAttributes>;
  /** Registered class → its skin when none is set. */
  defaults: Record<string, string>;
}

export function readTheme(folder: string): Theme {
  const theme: Theme = JSON.parse(readFileSync(join(folder, "theme.json"), "utf8"));
  for (const style of Object.values(theme.labels)) {
    for (const [key, value] of Object.entries(style)) style[key] = resolve(theme, value);
  }
  return theme;
}

function resolve(theme: Theme, value: SkinValue): SkinValue {
  if (typeof value !== "string" || !value.startsWith("@")) return value;
  const found = theme.colors[value.slice(1)] ?? theme.numbers[value.slice(1)];
  if (found === undefined) throw new Error(`theme.json: unknown ${value}`);
  return found;
}
