import type { Page } from "playwright-core";
import { cpuTimeOf } from "../cpu-time";
import type { Bench } from "../run";
import type { EnginePage } from "./page";

declare const page: EnginePage;

/** The first ones only warm up. */
const ROUNDS = 54;
const WARM_UP = 6;
/** Frames are measured in blocks of about this many ms: asking for the time takes some itself. */
const BLOCK = 15;

/** Time of a frame with the engine's objects and without, in ms. */
type Round = { value: number; base: number };

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/**
 * Others take the machine's caches, for a while at a time: the two halves of a round are disturbed alike, so their
 * typical ratio holds on a busy machine too.
 */
function typical(rounds: Round[]): Round {
  const base = median(rounds.map((round) => round.base));
  return { value: base * median(rounds.map((round) => round.value / round.base)), base };
}

/** What the main thread has to do for a frame, next to the same scene made of PixiJS objects alone. */
const bench: Bench = async ({ openPage }) => {
  const tab = await openPage("/bench/engine/index.html");
  await tab.waitForFunction(() => "page" in window);
  const scenes = await tab.evaluate(() => page.scenes);
  const rows = [];
  for (const [index, scene] of scenes.entries()) {
    await tab.evaluate((i) => page.show(i), index);
    rows.push({ ...scene, ...(await compare(tab)) });
  }
  await tab.close();
  return rows;
};

export default bench;

async function compare(tab: Page): Promise<Round> {
  const cpuTime = await cpuTimeOf(tab);
  let frames = 20;
  const measure = async (side: "ours" | "bare") =>
    (await cpuTime(() => tab.evaluate(([of, count]) => page.draw(of, count), [side, frames] as const))) / frames;
  const rounds: Round[] = [];
  // in turns, and who comes second finds the caches warm
  for (let round = 0; round < ROUNDS; round++) {
    if (round % 2) rounds.push({ value: await measure("ours"), base: await measure("bare") });
    else {
      const base = await measure("bare");
      rounds.push({ value: await measure("ours"), base });
    }
    if (round === WARM_UP) {
      frames = Math.min(1000, Math.ceil(BLOCK / typical(rounds).base));
      rounds.length = 0;
    }
  }
  return typical(rounds);
}
