/*
 * Tests the way from a cold page to the main screen, and what the player sees when something on
 * that way fails. The ordinary logins come first, by a typed name and by an account in the
 * address. The others put a route between page and server that aborts, delays or falsifies one
 * resource or connection, then check which screen or dialog follows. Such a route is set on a
 * blank page, before the game's address is opened, so that the very first request already meets
 * it.
 */
import type { Page } from "playwright-core";
import { expect, inject, test } from "vitest";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

/**
 * The time in the name gives each run a new account, so nothing is left over from an earlier one.
 */
const account = () => `oldguest${Date.now()}`;

/** The web edition has a host of its own; the account comes in the address, as from the publisher's site. */
function openSite(uid: string): Promise<Page> {
  // For example, localhost:8080 becomes web.localhost:8080, with the port kept.
  const address = inject("address").replace("localhost", "web.localhost");
  return openPage(`${address}/?uid=${uid}`);
}

test("a typed name leads from a cold page into the game", async () => {
  const name = account();
  const page = await openPage();
  expect(await page.locator("#opening").innerText()).toContain("点灯中");
  await logIn(page, name);
  await untilScreen(page, "main");
  await untilText(page, name);
  expect(await page.locator("#opening").count()).toBe(0);
});

test("the publisher's account leads over notices and servers into the game, and stays out of the log", async () => {
  const uid = account();
  const said: string[] = [];
  const page = await openSite(uid);
  page.on("console", (message) => said.push(message.text()));
  await untilScreen(page, "login");
  await tap(page, "btnOK");
  await tap(page, "serverChangeBtn");
  await tap(page, "nameBtn");
  await tap(page, "startBtn");
  await untilScreen(page, "main");
  await untilText(page, uid);
  // Without this line an empty log would pass the next check too.
  expect(said.length).toBeGreaterThan(0);
  expect(said.join("\n")).not.toContain(uid);
});

test("a resource index that can't be had is told, and asked for until it comes", async () => {
  const page = await openPage("about:blank");
  await page.route("**/default.res.json*", (route) => route.abort());
  await page.goto(inject("address"));
  await page.locator("#opening button").waitFor();
  expect(await page.locator("#opening").innerText()).toContain("正在重试");
  await page.unroute("**/default.res.json*");
  await untilScreen(page, "login");
});

test("the login waits for its files, though the loading screen's own picture is there", async () => {
  const page = await openPage("about:blank");
  // The promise's executor runs at once, so deliver is the real resolve before the route can be
  // hit. Until it is called, the request for the tables hangs.
  let deliver = () => {};
  const isDue = new Promise<void>((resolve) => {
    deliver = resolve;
  });
  await page.route("**/cfg/config.zip*", (route) => isDue.then(() => route.continue()));
  // The wait is set up before the page is opened, or the response could pass unheard.
  const tip = page.waitForResponse(/viptip/);
  await page.goto(inject("address"));
  await tip;
  // A login screen that did not wait for the tables would have this second to show itself.
  await page.waitForTimeout(1000);
  expect(await page.evaluate(() => document.documentElement.dataset.screen)).toBe("loading");
  deliver();
  await untilScreen(page, "login");
});

test("the opening picture takes no taps while it fades", async () => {
  const page = await openPage("about:blank");
  await page.route("**/default.res.json*", (route) => route.abort());
  await page.goto(inject("address"));
  // Gives "opening" if the topmost element at that point belongs to the opening picture, and
  // undefined otherwise.
  const touched = () => page.evaluate(() => document.elementFromPoint(180, 360)?.closest("#opening")?.id);
  expect(await touched()).toBe("opening");
  await page.evaluate("closeLoadingView()");
  // Asked once and without waiting, so the taps must pass through from the moment the closing
  // begins.
  expect(await touched()).toBeUndefined();
});

test("damaged tables end in a dialog that starts anew", async () => {
  const page = await openPage("about:blank");
  // The request succeeds, but its body can't be unpacked, which is a different case from a file
  // that doesn't arrive.
  await page.route("**/cfg/config.zip*", (route) => route.fulfill({ body: "no archive" }));
  await page.goto(inject("address"));
  await untilText(page, "重新进入");
  await page.unroute("**/cfg/config.zip*");
  await tap(page, "btnConfirm");
  await untilScreen(page, "login");
});

test("a server that goes away between its verdict and the main screen ends in a dialog that starts anew", async () => {
  const page = await openPage("about:blank");
  // Only sockets whose address has no query are caught; others connect as usual.
  await page.routeWebSocket(
    ({ search }) => !search,
    (client) => {
      const server = client.connectToServer();
      // With this handler the server's messages are no longer passed on by themselves, so the
      // verdict is sent by hand, and the connection is closed right behind it.
      server.onMessage((verdict) => {
        client.send(verdict);
        client.close();
      });
    },
  );
  await page.goto(inject("address"));
  await logIn(page, account());
  await untilText(page, "联系断开了");
  await tap(page, "btnConfirm");
  // Seeing the loading screen first proves that the game really starts over.
  await untilScreen(page, "loading");
  await untilScreen(page, "login");
});
