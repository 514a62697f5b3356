import type { Bench } from "../run";
import type { EnginePage } from "./page";

declare const page: EnginePage;

/** Script time of a frame, next to the same scene made of PixiJS objects alone. */
const bench: Bench = async ({ openPage }) => {
  const tab = await openPage("/bench/engine/index.html");
  await tab.waitForFunction(() => "page" in window);
  const scenes = await tab.evaluate(() => page.scenes);
  const rows = [];
  for (const [index, scene] of scenes.entries()) {
    rows.push({ ...scene, ...(await tab.evaluate((i) => page.compare(i), index)) });
  }
  await tab.close();
  return rows;
};

export default bench;
