import type { Page } from "playwright-core";
import type { Game as GameHub } from "../../src/runtime";
import type { BattleScenes } from "../../src/scenes";
import { tap, untilScreen } from "../../tests/play";
import { countAlive } from "../alive";
import { onPhone } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

const DUEL = 7;
/** Two of the neighbours whom the local server brings along. */
const RIVALS = ["2900000001", "2900000002"];
/** More of them when somebody asks: FIGHTS=50 npm run bench battle/memory */
const FIGHTS = Number(process.env.FIGHTS ?? 6);

const KINDS = {
  "parts of the display":
    "(function last(type) { const above = Object.getPrototypeOf(type); return above === Object.prototype ? type : last(above); })(Game.Layer)",
  "textures of the graphics card": "WebGLTexture.prototype",
  "calls that wait": "Promise.prototype",
};

async function fight(tab: Page, rival: string): Promise<void> {
  // a second fight within three seconds isn't asked for
  await tab.waitForTimeout(3000);
  await tab.evaluate(([type, id]) => Game.Scene().openBattle(Number(type), id), [String(DUEL), rival]);
  await untilScreen(tab, "battle");
  await tab.evaluate(() => {
    (Game.Scene().getCurScene()?.constructor as typeof BattleScenes).PLAYFRAMES = 20;
  });
  await tap(tab, "btnCity");
  await untilScreen(tab, "main");
}

/** What fights leave behind once the player is home again. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    tab.setDefaultTimeout(120_000);
    for (const rival of RIVALS) await fight(tab, rival);
    const before = await countAlive(tab, Object.values(KINDS));
    for (let n = 0; n < FIGHTS; n++) await fight(tab, RIVALS[n % RIVALS.length]);
    const after = await countAlive(tab, Object.values(KINDS));
    return Object.keys(KINDS).map((kind, i) => ({
      name: `Left by ${FIGHTS} fights: ${kind}`,
      value: after[i] - before[i],
      unit: "",
      limit: 20,
    }));
  });

export default bench;
