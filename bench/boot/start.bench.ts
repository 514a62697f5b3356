/*
 * Measures how long the built client takes to reach its login screen, in two passes of three
 * rounds, each round in a new tab with the cache off. The first pass runs at full speed and also
 * counts the main thread's work; the second slows down network and processor and keeps only the
 * time to the login screen. `measure` reads its times inside the page, from the page's own
 * performance entries, so they count from the navigation and not from the call.
 */
import type { Page } from "playwright-core";
import { withBuiltClient } from "../built-client";
import { cpuTimeOf } from "../cpu-time";
import { drawNothing } from "../phone";
import type { Bench } from "../run";

/**
 * The medians below are taken as index 1 of the sorted rounds, which holds for three of them:
 * another number here needs another index there.
 */
const ROUNDS = 3;
/** A phone in an ordinary network: 10 Mbit/s, 60 ms to the server, a processor four times slower. */
const NETWORK = { offline: false, latency: 60, downloadThroughput: 10e6 / 8, uploadThroughput: 10e6 / 8 };
const PHONE = 4;

/** The built client from the navigation to its login screen, with an empty cache and the local servers behind it. */
const bench: Bench = ({ openPage }) =>
  withBuiltClient("production", async (address) => {
    const starts: Awaited<ReturnType<typeof measure>>[] = [];
    const works: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const tab = await openPage("about:blank");
      const session = await tab.context().newCDPSession(tab);
      await session.send("Network.setCacheDisabled", { cacheDisabled: true });
      const cpuTime = await cpuTimeOf(tab);
      // Hands its times over through `starts`, since `cpuTime` returns nothing but the
      // milliseconds of work.
      const start = async () => {
        await tab.goto(address);
        starts.push(await measure(tab));
      };
      works.push(await cpuTime(start));
      await tab.close();
    }
    // The median start as a whole, not a median of each value, so that the four steps add up to
    // `shown`: code at 300, parsed at 500, files at 900 and shown at 1000 give 300, 200, 400 and
    // 100.
    const [, { code, parsed, files, shown, kilobytes }] = starts.sort((a, b) => a.shown - b.shown);
    const onPhones: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const tab = await openPage("about:blank");
      await tab.addInitScript(drawNothing);
      const session = await tab.context().newCDPSession(tab);
      await session.send("Network.enable");
      await session.send("Network.setCacheDisabled", { cacheDisabled: true });
      await session.send("Network.emulateNetworkConditions", NETWORK);
      await session.send("Emulation.setCPUThrottlingRate", { rate: PHONE });
      // Goes on as soon as the navigation is committed; the waiting for the login screen happens
      // in `measure`.
      await tab.goto(address, { waitUntil: "commit" });
      onPhones.push((await measure(tab)).shown);
      await tab.close();
    }
    return [
      { name: "start: the code arrives", value: code },
      { name: "start: it is parsed, and the first picture drawn", value: parsed - code },
      { name: "start: pictures, tables and texts arrive", value: files - parsed },
      { name: "start: the login screen's first frame", value: shown - files },
      { name: "start: from the navigation to the login screen", value: shown },
      {
        name: "start: the same on a phone, whose graphics card draws",
        value: onPhones.sort((a, b) => a - b)[1],
        limit: 2800,
      },
      { name: "start: the main thread's work for it", value: Math.min(...works), limit: 4000 },
      { name: "start: everything that is loaded for it", value: kilobytes, unit: "kB", limit: 4096 },
    ];
  });

export default bench;

/** Milliseconds since the navigation. */
async function measure(tab: Page) {
  const { shown, parsed, login, loaded } = await tab.evaluate(async () => {
    while (document.documentElement.dataset.screen !== "login") await new Promise(requestAnimationFrame);
    // One more frame, so that the one in which the login screen was noticed is over before the
    // clock is read.
    await new Promise(requestAnimationFrame);
    const entries = performance.getEntries() as PerformanceResourceTiming[];
    return {
      shown: performance.now(),
      parsed: performance.getEntriesByName("screen loading")[0].startTime,
      login: performance.getEntriesByName("screen login")[0].startTime,
      loaded: entries
        .filter(({ entryType }) => entryType === "navigation" || entryType === "resource")
        .map(({ responseEnd, encodedBodySize }) => ({ responseEnd, encodedBodySize })),
    };
  });
  const before = (time: number) => loaded.filter(({ responseEnd }) => responseEnd <= time);
  const lastBefore = (time: number) => Math.max(...before(time).map(({ responseEnd }) => responseEnd));
  const bytes = before(login).reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0);
  return { code: lastBefore(parsed), parsed, files: lastBefore(login), shown, kilobytes: bytes / 1024 };
}
