/*
 * Opens and closes panels in the engine's page and reports how many more objects, listeners and
 * textures are alive after 200 of them than before.
 */
import { countAlive } from "../alive";
import type { Bench } from "../run";
import type { EnginePage } from "./page";

declare const page: EnginePage;

const KINDS = ["objects", "listeners", "textures"] as const;
const prototypes = KINDS.map((kind) => `page.kinds.${kind}`);

/** What a panel leaves behind. */
const bench: Bench = async ({ openPage }) => {
  const tab = await openPage("/bench/engine/index.html");
  await tab.waitForFunction(() => "page" in window);
  // Whatever is made once and then kept should exist before the first count, or it would look like
  // a leak.
  await tab.evaluate(() => page.openAndClose(20));
  const before = await countAlive(tab, prototypes);
  await tab.evaluate(() => page.openAndClose(200));
  const after = await countAlive(tab, prototypes);
  await tab.close();
  return KINDS.map((kind, i) => ({
    name: `Left by 200 panels opened and closed: ${kind}`,
    value: after[i] - before[i],
    unit: "",
    limit: 20,
  }));
};

export default bench;
