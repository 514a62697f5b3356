import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { MsgHead } from "../src/protocol/message-head";
import type { Game as GameHub } from "../src/runtime";
import { enter } from "./browser";
import { logIn, placeOf, refuseOffers, takeRewards, tap, untilCardsRest, untilScreen, untilText } from "./play";

declare const Game: typeof GameHub;
declare const line: { delay: number; sent: number[] };

const LATE = 8000;

/** Whatever the server says is heard later, or never when the connection is gone by then. */
function makeLineBad(): void {
  const Real = WebSocket;
  Object.assign(globalThis, { line: { delay: 0, sent: [] } });
  globalThis.WebSocket = class extends Real {
    override set onmessage(hear: (event: MessageEvent) => void) {
      super.onmessage = (event) => setTimeout(() => this.readyState === Real.OPEN && hear(event), line.delay);
    }
    override send(frame: Uint8Array<ArrayBuffer> | string): void {
      super.send(frame);
      line.sent.push(256 * Number(frame[2]) + Number(frame[3]));
    }
  };
}

/** As somebody taps who sees nothing happen. */
async function tapAgainAndAgain(page: Page, part: string, words?: string): Promise<void> {
  const { x, y } = await placeOf(page, part, words);
  for (let time = 0; time < 4; time++) {
    await page.touchscreen.tap(x, y);
    await page.waitForTimeout(1000);
  }
}

/** How often such a request has left. */
const times = (page: Page, { id }: { id: number }) =>
  page.evaluate((wanted) => line.sent.filter((one) => one === wanted).length, id);

const dropLine = (page: Page) => page.evaluate(() => Game.SocketC.Close());

/** How many books of the shop the player has, by its dialog, which stays open. */
async function ownedInShop(page: Page): Promise<number> {
  // a hasty tap may have opened that of another one
  await page.evaluate(() => Game.Module.GetModule("game.ui.shop.ShopBuyUI").Release());
  await tap(page, "btnBuy", "夜读札记");
  await placeOf(page, "confirmBtn");
  return page.evaluate(() =>
    Number(/\d+/.exec(Game.Module.GetModule("game.ui.shop.ShopBuyUI").ownedTxt.text)?.[0] ?? 0),
  );
}

test("with answers eight seconds late and two drops, an impatient player pays once and sees what he gets", async () => {
  const page = await enter("oldimpatient");
  await page.context().addInitScript(makeLineBad);
  await page.reload();
  await logIn(page, "");
  await untilScreen(page, "main");
  await refuseOffers(page);
  await page.evaluate((delay) => Object.assign(line, { delay }), LATE);

  // bought, and the answer is lost
  await tap(page, "商店");
  const owned = await ownedInShop(page);
  await tapAgainAndAgain(page, "confirmBtn");
  await dropLine(page);
  await takeRewards(page);
  expect(await ownedInShop(page)).toBe(owned + 1);
  await tap(page, "btnClose0");
  await tap(page, "btnClose");

  // whoever is called comes home after the player
  await tap(page, "summonBtn");
  await tap(page, "btnUp");
  // the first card has come to rest
  await page.waitForFunction(() => !Game.Module.GetModule("game.ui.summon.SummonEntrance").btnUp.enabled);
  await tapAgainAndAgain(page, "btnSummon1");
  await tap(page, "btnClose");
  await untilText(page, "再招一次");
  expect(await times(page, MsgHead.DceSummon)).toBe(1);
  await tap(page, "btnClose");

  // a star, and the answer is lost
  // the home screen doesn't mean a tap that follows the way back at once
  await page.waitForTimeout(1000);
  await tap(page, "spiritsBtn");
  await tap(page, "developBtn");
  await tap(page, "升星");
  await untilText(page, "+3");
  await tapAgainAndAgain(page, "btnUpstar");
  await dropLine(page);
  await untilText(page, "+4");
  expect(await times(page, MsgHead.DceSpiritDevelop)).toBe(1);
  await tap(page, "btnHome");

  await tap(page, "storyBtn");
  await tap(page, "ground");
  await untilCardsRest(page);
  await tapAgainAndAgain(page, "btnFight");
  await untilScreen(page, "battle");
  expect(await times(page, MsgHead.DceBattleStart)).toBe(1);
  await tap(page, "btnSkip");
  await tap(page, "btnCity");
  await untilScreen(page, "main");
});
