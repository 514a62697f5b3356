import type { Bench } from "../run";
import type { RulesPage } from "./page";

declare const rulesPage: RulesPage;

/** What the screens ask for at every redraw. A frame has 16 ms. */
const bench: Bench = async ({ openPage }) => {
  const tab = await openPage("/bench/rules/index.html");
  await tab.waitForFunction(() => "rulesPage" in window);
  const { list, pieces, lookUps } = await tab.evaluate(() => rulesPage.measure());
  await tab.close();
  return [
    { name: "all 300 spirits with their tables, sorted", value: list, limit: 5 },
    { name: "all 300 kinds of pieces, as they are shown", value: pieces, limit: 5 },
    { name: "300 look-ups of a spirit, and of what there is of its pieces", value: lookUps, limit: 1 },
  ];
};

export default bench;
