/*
 * Times three groups of rule calls inside a page that has its data ready. Each group first runs
 * untimed, then 100 times under the clock, and the result is the time of a single call.
 */
import { cpuTimeOf } from "../cpu-time";
import type { Bench } from "../run";
import type { RulesPage } from "./page";

declare const rulesPage: RulesPage;

const CALLS = 100;

/** What the screens ask for at every redraw. A frame has 16 ms. */
const bench: Bench = async ({ openPage }) => {
  const tab = await openPage("/bench/rules/index.html");
  // The page sets this name after its data, so nothing is called too early.
  await tab.waitForFunction(() => "rulesPage" in window);
  const cpuTime = await cpuTimeOf(tab);
  const callOften = (name: keyof RulesPage) =>
    tab.evaluate(
      ([call, times]) => {
        // The loop runs in the page, so one trip there is shared by 100 calls.
        for (let i = 0; i < times; i++) rulesPage[call]();
      },
      [name, CALLS] as const,
    );
  const timeOf = async (name: keyof RulesPage) => {
    // A round that isn't counted, so that first-time work such as compiling stays out of the
    // result.
    await callOften(name);
    return (await cpuTime(() => callOften(name))) / CALLS;
  };
  // The awaits run one after the other, so no measurement overlaps another.
  const rows = [
    { name: "all 300 spirits with their tables, sorted", value: await timeOf("list"), limit: 5 },
    { name: "all 300 kinds of pieces, as they are shown", value: await timeOf("pieces"), limit: 5 },
    { name: "300 look-ups of a spirit, and of what there is of its pieces", value: await timeOf("lookUps"), limit: 1 },
  ];
  await tab.close();
  return rows;
};

export default bench;
