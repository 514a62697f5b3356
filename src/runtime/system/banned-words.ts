import { CfgHead } from "#protocol";
import { configData } from "../config/game-config-data";

const bannedWords = () =>
  configData
    .getTableArray(CfgHead.checkname_data)
    .map(({ Word }) => String(Word ?? ""))
    .filter(Boolean);

/** The text with a "*" for each character of a banned word. */
export function contentCheck(text: string): string {
  return bannedWords().reduce((masked, word) => masked.replaceAll(word, "*".repeat(word.length)), text);
}

/** False when the text contains a banned word. */
export function check(text: string): boolean {
  return !bannedWords().some((word) => text.includes(word));
}
