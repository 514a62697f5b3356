/*
 * Plays the shared journey on the publisher's site, where the game is an ordinary web page. Before
 * that it tries the functions which the page offers to the site around it, and at the end it
 * compares the recorded calls to the publisher.
 */
import { expect, inject, test } from "vitest";
import { openFor, travel } from "./editions/journey";

test("the publisher's site: from a cold start into a game that is paid for, loses its connection, and rests", async () => {
  const site = inject("address").replace("localhost", "web.localhost");
  const account = `oldtraveller${Date.now()}`;
  const { game, loseConnection } = await openFor(account);
  await game.goto(`${site}/?uid=${account}`);
  // what the page offers the site around it
  const heard = game.waitForRequest(/\/log\/hello/);
  await game.evaluate(() => {
    const page = globalThis as unknown as { sendHttp(address: string): void; requestFullScreen(): void };
    // Replaced first, so that the awaited request proves that requestFullScreen gets as far as the
    // document's own method.
    document.documentElement.requestFullscreen = async () => page.sendHttp("/log/hello");
    page.requestFullScreen();
  });
  await heard;
  type Read = (address: string, name: string) => string | null;
  const read = await game.evaluate(() => {
    const { GetQueryString2 } = globalThis as unknown as { GetQueryString2: Read };
    // The a must not be found in ba, its value comes decoded, and c keeps its second question
    // mark.
    return ["a", "b", "c", "d"].map((name) => GetQueryString2("http://site/?ba=1&a=%E7%81%AF&b=&c=x?y", name));
  });
  expect(read).toEqual(["灯", null, "x?y", null]);
  const look = (hidden: boolean) => () =>
    game.evaluate((hidden) => {
      // Covers the browser's own value; configurable lets show define it again.
      Object.defineProperty(document, "hidden", { value: hidden, configurable: true });
      document.dispatchEvent(new Event("visibilitychange"));
    }, hidden);
  await travel({ game, loseConnection, hide: look(true), show: look(false) });
  const asked = await game.evaluate(() => (globalThis as unknown as { sdkCalls: string[] }).sdkCalls);
  expect(asked).toEqual(["server", "entergame", "pay", "pay"]);
});
