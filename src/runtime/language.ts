import { Console, Strings } from "#framework";

/** Display texts by section and key. */
export type Language = Record<string, Record<string, string>>;

export const texts = { language: {} as Language };

/** The display text "section.key", its placeholders filled. One that is missing shows its name. */
export function text(name: string, ...values: unknown[]): string {
  const dot = name.indexOf(".");
  const found = texts.language[name.slice(0, dot)]?.[name.slice(dot + 1)];
  if (found === undefined) Console.error("no display text:", name);
  return Strings.Format(found ?? name, ...values);
}
