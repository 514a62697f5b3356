import type { Page } from "playwright-core";
import type { Bench } from "../run";
import type { EnginePage } from "./page";

declare const page: EnginePage;

const KINDS = ["objects", "listeners", "textures"] as const;

/** Counts what is alive in the page, after garbage was collected. */
async function countAlive(tab: Page): Promise<number[]> {
  const session = await tab.context().newCDPSession(tab);
  await session.send("HeapProfiler.collectGarbage");
  const counts: number[] = [];
  for (const kind of KINDS) {
    const { result } = await session.send("Runtime.evaluate", { expression: `page.kinds.${kind}` });
    const { objects } = await session.send("Runtime.queryObjects", { prototypeObjectId: result.objectId ?? "" });
    const counted = await session.send("Runtime.callFunctionOn", {
      objectId: objects.objectId,
      functionDeclaration: "function () { return this.length; }",
    });
    counts.push(counted.result.value);
    await session.send("Runtime.releaseObject", { objectId: objects.objectId ?? "" });
  }
  await session.detach();
  return counts;
}

/** What a panel leaves behind. */
const bench: Bench = async ({ openPage }) => {
  const tab = await openPage("/bench/engine/index.html");
  await tab.waitForFunction(() => "page" in window);
  await tab.evaluate(() => page.openAndClose(20));
  const before = await countAlive(tab);
  await tab.evaluate(() => page.openAndClose(200));
  const after = await countAlive(tab);
  await tab.close();
  return KINDS.map((kind, i) => ({
    name: `Left by 200 panels opened and closed: ${kind}`,
    value: after[i] - before[i],
    unit: "",
    limit: 20,
  }));
};

export default bench;
