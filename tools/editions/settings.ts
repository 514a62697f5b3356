import { readFileSync } from "node:fs";

/** What publishers set for an edition: publish/README.md. */
export interface Publication {
  /** Values that its page, or the mini-game's first script, gives the game. */
  page: { gameSecKey?: string; gameWebServer?: { isUiNew?: boolean }; [name: string]: unknown };
  /** Groups of resources that an app brings along. */
  packaged?: string[];
}

export const published = (edition: string): Publication => JSON.parse(readFileSync(`publish/${edition}.json`, "utf8"));

/** These values as the script that gives them to the game. */
export const settingsScript = (page: object, target = "globalThis") =>
  `Object.assign(${target}, ${JSON.stringify(page, null, 2)});\n`;
