/*
 * Turns the compiled skins into the text of a declaration file, with one block of typed members
 * for each skin.
 */
import type { CompiledSkin } from "./skins";

/** Declares the named parts of every skin, so that a panel's members have their types. */
export function partTypes(skins: ReadonlyMap<string, CompiledSkin>): string {
  const blocks = [...skins].map(([name, { parts }]) => {
    const members = [...parts].map(([id, tag]) => `      ${id}: ${typeOf(tag)};\n`);
    return `    ${JSON.stringify(name)}: {\n${members.join("")}    };\n`;
  });
  return `// Written by the resource build.
import type * as Engine from "#engine";
import type { ClassMap } from "#engine/registry";

type Widget<Name extends string> = Name extends keyof ClassMap ? ClassMap[Name] : Engine.Component;

declare module "#engine/skin/format" {
  interface SkinParts {
${blocks.join("")}  }
}
`;
}

/**
 * "Group#Card" becomes `Engine.Group & SkinParts["Card"]`, "Label" becomes `Engine.Label`, and a
 * dotted "game.Bar" goes through Widget, which falls back to Engine.Component for a name that
 * ClassMap lacks.
 */
function typeOf(part: string): string {
  const [tag, skin] = part.split("#");
  if (skin) return `Engine.${tag} & SkinParts[${JSON.stringify(skin)}]`;
  return tag.includes(".") ? `Widget<${JSON.stringify(tag)}>` : `Engine.${tag}`;
}
