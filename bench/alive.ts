import type { CDPSession, Page } from "playwright-core";

async function collectGarbage(session: CDPSession): Promise<void> {
  // the console keeps what was logged
  await session.send("Runtime.discardConsoleEntries");
  await session.send("HeapProfiler.collectGarbage");
}

/** Counts how many objects of each kind are alive in the page, after garbage was collected: `prototypes` are expressions. */
export async function countAlive(tab: Page, prototypes: readonly string[]): Promise<number[]> {
  const session = await tab.context().newCDPSession(tab);
  await collectGarbage(session);
  const counts: number[] = [];
  for (const expression of prototypes) {
    const { result } = await session.send("Runtime.evaluate", { expression });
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

/** Bytes of the page's heap that are in use. */
export async function heapSize(tab: Page): Promise<number> {
  const session = await tab.context().newCDPSession(tab);
  await collectGarbage(session);
  const { usedSize } = await session.send("Runtime.getHeapUsage");
  await session.detach();
  return usedSize;
}
