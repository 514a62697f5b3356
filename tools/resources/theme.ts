import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { SkinAttributes, SkinValue } from "../../src/engine/skin/format";

export interface Theme {
  colors: Record<string, string>;
  /** Colours that the game gives to names, and what stands for them on paper. */
  inks?: SkinAttributes;
  numbers: Record<string, number>;
  /** Label styles; their `@names` are resolved. */
  labels: Record<string, SkinAttributes>;
  /** Registered class → its skin when none is set. */
  defaults: Record<string, string>;
}

export function readTheme(folder: string): Theme {
  const theme: Theme = JSON.parse(readFileSync(join(folder, "theme.json"), "utf8"));
  for (const style of [theme.inks ?? {}, ...Object.values(theme.labels)]) {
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

export function isLight(color: string): boolean {
  return luminance(color) > 0.35;
}

/** How well one colour reads on the other, from 1 to 21. */
export function contrast(one: string, other: string): number {
  const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

function luminance(color: string): number {
  const [r, g, b] = [1, 3, 5].map((at) => {
    const part = Number.parseInt(color.slice(at, at + 2), 16) / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}
