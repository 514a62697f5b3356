import type { CDPSession, Page } from "playwright-core";
import type { Row } from "./run";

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
async function heapSize(tab: Page): Promise<number> {
  const session = await tab.context().newCDPSession(tab);
  await collectGarbage(session);
  const { usedSize } = await session.send("Runtime.getHeapUsage");
  await session.detach();
  return usedSize;
}

/** Nodes, drawings and textures: whatever tells events. */
const OBJECTS =
  "(function last(type) { const above = Object.getPrototypeOf(type); return above === Object.prototype ? type : last(above); })(Game.Layer)";
const KINDS = [OBJECTS, "WebGLTexture.prototype", "Object.prototype"];

async function remains(tab: Page): Promise<number[]> {
  // a panel that closes, and the home screen that opens, take a moment
  await tab.waitForTimeout(3000);
  return [...(await countAlive(tab, KINDS)), await heapSize(tab)];
}

/** What each of so many visits leaves behind once the player is home again. */
export async function leftBy(
  name: string,
  tab: Page,
  visits: number,
  visit: (n: number) => Promise<void>,
): Promise<Row[]> {
  const before = await remains(tab);
  for (let n = 0; n < visits; n++) await visit(n);
  const [objects, textures, all, heap] = (await remains(tab)).map((after, i) => (after - before[i]) / visits);
  return [
    { name: `Left by ${name}: objects of the engine`, value: objects, unit: "", limit: 40 },
    { name: `Left by ${name}: textures of the graphics card`, value: textures, unit: "", limit: 2 },
    { name: `Left by ${name}: objects of any kind`, value: all, unit: "", limit: 1000 },
    { name: `Left by ${name}: memory`, value: heap / 1000, unit: "kB", limit: 300 },
  ];
}
