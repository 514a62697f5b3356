import type { Page } from "playwright-core";
import type { Game as GameHub } from "../../src/runtime";
import { hurry, placeOf, untilScreen } from "../../tests/play";
import { countAlive, heapSize } from "../alive";
import { onPhone } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

const DUEL = 7;
/** Two of the neighbours whom the local server brings along. */
const RIVALS = ["2900000001", "2900000002"];
/** More of them when somebody asks: FIGHTS=50 npm run bench battle/memory */
const FIGHTS = Number(process.env.FIGHTS ?? 4);
/** Nodes, drawings and textures: whatever tells events. */
const OBJECTS =
  "(function last(type) { const above = Object.getPrototypeOf(type); return above === Object.prototype ? type : last(above); })(Game.Layer)";
const KINDS = [OBJECTS, "WebGLTexture.prototype", "Object.prototype"];

async function fight(tab: Page, rival: string): Promise<void> {
  // a second fight within three seconds isn't asked for
  await tab.waitForTimeout(3000);
  await tab.evaluate(([type, id]) => Game.Scene().openBattle(Number(type), id), [String(DUEL), rival]);
  await untilScreen(tab, "battle");
  await hurry(tab, 20);
  const { x, y } = await placeOf(tab, "btnCity", "", 120_000);
  await tab.touchscreen.tap(x, y);
  await untilScreen(tab, "main");
}

async function measure(tab: Page): Promise<number[]> {
  // a panel that closes, and the home screen that opens, take a moment
  await tab.waitForTimeout(3000);
  return [...(await countAlive(tab, KINDS)), await heapSize(tab)];
}

/** What fights leave behind once the player is home again. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    // few pixels: the software GPU would only add waiting
    await tab.setViewportSize({ width: 120, height: 240 });
    for (const rival of RIVALS) await fight(tab, rival);
    const before = await measure(tab);
    for (let n = 0; n < FIGHTS; n++) await fight(tab, RIVALS[n % RIVALS.length]);
    const [objects, textures, all, heap] = (await measure(tab)).map((after, i) => (after - before[i]) / FIGHTS);
    return [
      { name: "Left by a fight: objects of the engine", value: objects, unit: "", limit: 40 },
      { name: "Left by a fight: textures of the graphics card", value: textures, unit: "", limit: 2 },
      { name: "Left by a fight: objects of any kind", value: all, unit: "", limit: 1000 },
      { name: "Left by a fight: memory", value: heap / 1000, unit: "kB", limit: 300 },
    ];
  });

export default bench;
