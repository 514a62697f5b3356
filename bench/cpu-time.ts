import type { Page } from "playwright-core";

/** Tells how many ms of the processor the page's main thread needs for some work. */
export type CpuTime = (work: () => Promise<unknown>) => Promise<number>;

/** Unlike a clock, it stands still while the thread waits for its turn: a busy machine doesn't count. */
export async function cpuTimeOf(tab: Page): Promise<CpuTime> {
  const session = await tab.context().newCDPSession(tab);
  await session.send("Performance.enable");
  const used = async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    const seconds = metrics.find(({ name }) => name === "ThreadTime")?.value;
    if (seconds === undefined) throw new Error("This browser doesn't tell its processor time.");
    return seconds * 1000;
  };
  return async (work) => {
    const before = await used();
    await work();
    return (await used()) - before;
  };
}
