import type { Page } from "playwright-core";
import { tap, untilScreen } from "../../tests/play";
import { leftBy } from "../alive";
import { onPhone } from "../phone";
import type { Bench } from "../run";
import { enterLand, joinLand } from "./land";

/** More of them when somebody asks: VISITS=100 npm run bench world/memory */
const VISITS = Number(process.env.VISITS ?? 4);

async function visit(tab: Page): Promise<void> {
  await enterLand(tab);
  // some are in sight, others are not
  await tab.waitForTimeout(1000);
  await tap(tab, "btnExit");
  await untilScreen(tab, "main");
}

/** What the guilds' map leaves behind. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await joinLand(tab);
    for (let n = 0; n < 2; n++) await visit(tab);
    return leftBy("the guilds' map", tab, VISITS, () => visit(tab));
  });

export default bench;
