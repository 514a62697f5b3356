import { classNameOf } from "../registry";
import { inks } from "../text/text-run";
import type { SkinData, ThemeData } from "./format";

const skins = new Map<string, SkinData>();
const defaults = new Map<string, string>();

export function addTheme(theme: ThemeData): void {
  for (const [name, skin] of Object.entries(theme.skins)) addSkin(name, skin);
  for (const [className, skinName] of Object.entries(theme.defaults)) defaults.set(className, plainName(skinName));
  for (const [color, ink] of Object.entries(theme.inks ?? {})) inks.set(color, ink);
}

export function addSkin(name: string, skin: SkinData): void {
  skins.set(plainName(name), skin);
}

/** Skins are also asked for by the file names they once had: "friend_item.exml". */
export function skinByName(name: string): SkinData | undefined {
  return skins.get(plainName(name));
}

/** The theme's skin for a class, or for the nearest base class that has one. */
export function defaultSkinOf(component: object): string | undefined {
  if (defaults.size === 0) return undefined;
  for (let proto = Object.getPrototypeOf(component); proto; proto = Object.getPrototypeOf(proto)) {
    const name = defaults.get(classNameOf(proto.constructor));
    if (name) return name;
  }
  return undefined;
}

function plainName(name: string): string {
  return name.replace(/\.exml$/, "");
}
