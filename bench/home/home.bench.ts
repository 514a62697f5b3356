import { tap } from "../../tests/play";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";

/** What a frame takes on the home screen, with the spirit awake and all the street in motion. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    const kilobytes = (await tab.evaluate(loadedBytes)) / 1024;
    await tap(tab, "wolf");
    await tab.waitForTimeout(4000);
    return [
      { name: "home screen: everything that is loaded until then", value: kilobytes, unit: "kB", limit: 2560 },
      { name: "home screen: script of a frame", value: await scriptOfFrame(tab), limit: 1.5 },
    ];
  });

export default bench;

/** Runs in the page. */
function loadedBytes(): number {
  const [{ startTime: home }] = performance.getEntriesByName("screen main");
  const loaded = performance.getEntries() as PerformanceResourceTiming[];
  return loaded
    .filter(({ entryType, responseEnd }) => ["navigation", "resource"].includes(entryType) && responseEnd <= home)
    .reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
}
