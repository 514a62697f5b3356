import type { Page } from "playwright-core";
import type { Game as GameHub } from "../../src/runtime";
import { hurry, placeOf, refuseOffers, untilScreen } from "../../tests/play";
import { leftBy } from "../alive";
import { onPhone } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

const DUEL = 7;
/** Two of the neighbours whom the local server brings along. */
const RIVALS = ["2900000001", "2900000002"];
/** More of them when somebody asks: FIGHTS=50 npm run bench battle/memory */
const FIGHTS = Number(process.env.FIGHTS ?? 4);

async function fight(tab: Page, rival: string): Promise<void> {
  await tab.evaluate(([type, id]) => Game.Scene().openBattle(Number(type), id), [String(DUEL), rival]);
  await untilScreen(tab, "battle");
  await hurry(tab, 20);
  const { x, y } = await placeOf(tab, "btnCity", "", 120_000);
  await tab.touchscreen.tap(x, y);
  await untilScreen(tab, "main");
}

/** What fights leave behind once the player is home again. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    // few pixels: the software GPU would only add waiting
    await tab.setViewportSize({ width: 120, height: 240 });
    // else it would open once, and count as left behind
    await refuseOffers(tab);
    for (const rival of RIVALS) await fight(tab, rival);
    return leftBy("a fight", tab, FIGHTS, (n) => fight(tab, RIVALS[n % RIVALS.length]));
  });

export default bench;
