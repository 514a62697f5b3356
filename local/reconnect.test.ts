/*
 * Breaks the connection after a purchase has arrived but before its answer gets out, and follows
 * the client through its return. The counts of requests show what was sent again, the count of the
 * item what was really bought.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { GameClient } from "./testing/game-client";
import { TestServers } from "./testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

test("a server that breaks down over a purchase finds the client again, which sends nothing twice", async () => {
  const client = await GameClient.start();
  await client.logIn(servers.port, "oldbuyer");
  const buy = () => client.ask(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 1 }, MsgHead.DseShopOpt);
  const purchases = () => servers.requests.DceShopOpt;
  const owned = () => client.rules.Prop.getPropItemCount(1010);
  const before = owned();
  await buy();
  expect([purchases(), owned()]).toEqual([1, before + 1]);

  // Has to listen before the breakdown, because it waits for the main screen of the second login.
  const isBack = client.until(MsgHead.DseMainScreenReady);
  let recover = () => {};
  servers.onRequest = (name) => {
    if (name === "DceShopOpt") recover = servers.breakDown();
  };
  client.send(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 1 });
  await vi.waitUntil(() => !client.isConnected, { timeout: 60_000 });
  expect(owned()).toBe(before + 1);
  // there is nobody to hear this one
  client.send(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 1 });
  // long enough for a try in vain
  await new Promise((resolve) => setTimeout(resolve, 2500));
  // Otherwise the purchase below would break the servers down again.
  servers.onRequest = () => {};
  recover();
  await isBack;
  // The unanswered purchase was carried out once; the one sent while disconnected never arrived.
  expect([purchases(), owned()]).toEqual([2, before + 2]);

  await buy();
  expect(owned()).toBe(before + 3);
  // The number of heartbeats depends on how long the test takes.
  const { DceHeartbeat, ...requests } = servers.requests;
  expect(requests).toEqual({
    DceShopOpt: 3,
    DceSystemType: 1,
    // each login asks once
    DceChamptionShipsOpt: 2,
    DceCollectOpt: 2,
    DceInstituteOpt: 2,
    // two roads
    DceStageInfo: 4,
  });
  client.close();
});
