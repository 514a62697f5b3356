/*
 * Buys goods the way a client and its till would, and checks what arrives. Before each test a new
 * account logs in, so purchases and daily limits don't carry over. An order is signed over http,
 * the till is told that it was paid, and the client waits for the result message. Refusals are
 * compared as plain numbers, such as 4 for a condition not met and 16 for something already taken.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { rows } from "../game/tables";
import { last, type TestClient } from "../testing/client";
import { TestServers } from "../testing/servers";

const servers = new TestServers();
let client: TestClient;
let uid: string;
let account = 0;

beforeAll(() => servers.start());
afterAll(() => servers.stop());
beforeEach(async () => {
  client = await servers.connect();
  ({ uid } = last(await client.logIn(`oldpayer${++account}`), "DseAuthState"));
  // The client is looked up when this runs, so a test that connects anew has its new one closed.
  return () => client.close();
});

const call = async (path: string) =>
  (await fetch(`http://127.0.0.1:${servers.port}${path}`, { method: "post" })).json();
const order = async (goods: number) => (await call(`/marlux/sign?uid=${uid}&itemid=${goods}`)).content.billno as string;
const pay = (number: string) => call(`/till?uid=${uid}&order=${number}&seconds=0`);

test("what was paid for arrives once, however often the till tells of it", async () => {
  const number = await order(1101);
  for (let i = 0; i < 3; i++) await pay(number);
  const { list } = last(await client.until("DseRechargeResult"), "DseRechargeResult");
  // Goods worth 60 are doubled to 120 the first time.
  expect(list?.drops).toMatchObject([{ type: 2, amount: 120 }]);
  await pay(`${uid}-99`);
  // the first purchase of a price brings twice as much, the next one doesn't
  await pay(await order(1101));
  const again = last(await client.until("DseRechargeResult"), "DseRechargeResult");
  expect(again.list?.drops).toMatchObject([{ type: 2, amount: 60 }]);
  const news = await client.ask("DceRechargeOpt", { type: 1 });
  // A result left over from the repeats or from the order that was never signed would turn up
  // among these messages.
  expect(news.filter(({ name }) => name === "DseRechargeResult")).toEqual([]);
  expect(last(news, "DseRechargeOpt").rechargedata?.rechargeid).toEqual([1101]);
});

test("a card brings its reward once a day, and a pack of the day is sold out then", async () => {
  const claim = async (type: number, param: number) =>
    last(await client.ask("DceRechargeOpt", { type, param }), "DseRechargeOpt");
  expect((await claim(2, 30)).res).toBe(4);
  // the second card begins when the first one ends
  for (const goods of [4001, 4001, 4101]) {
    await pay(await order(goods));
    await client.until("DseRechargeResult");
  }
  const claimed = await claim(2, 30);
  expect([claimed.res, claimed.droplist?.drops.length]).toEqual([0, 1]);
  // The first card ends 30 days from today and the second adds 30 to that end, which leaves 60.
  // Type 2 is the pack that 4101 paid for.
  expect(claimed.rechargedata).toMatchObject({
    daycardlist: [{ day: 30, remainday: 60, isget: 1 }],
    everydaychargelist: [{ type: 2 }],
  });
  expect([(await claim(2, 30)).res, (await claim(3, 1)).res, (await claim(3, 1)).res]).toEqual([16, 0, 16]);
});

test("pieces of spirits are sold up to the day's number", async () => {
  const [{ id }] = rows("decree_shop_new");
  const buy = async (count: number) =>
    last(await client.ask("DceNewDecreeShopOpt", { type: 1, index: id, count }), "DseNewDecreeShopOpt");
  expect(await buy(2)).toMatchObject({ res: 0, decreeshop: [{ id, times: 2 }] });
  // A purchase over the limit is refused whole, so the count stays at 2 instead of being filled
  // up.
  expect(await buy(99)).toMatchObject({ res: 703, decreeshop: [{ id, times: 2 }] });
});

test("a payment that is on its way when the servers start anew arrives all the same", async () => {
  const number = await order(1101);
  // Three seconds' delay leaves the payment open while the servers restart.
  await call(`/till?uid=${uid}&order=${number}&seconds=3`);
  servers.restart();
  client = await servers.connect();
  // on a slow machine it has arrived before the login
  client.line(`ul,${uid},local`);
  expect(last(await client.until("DseRechargeResult"), "DseRechargeResult").type).toBe(6);
});

test.each([
  [5001, "DseGuardianMaster"],
  [7001, "DseRebateFund"],
  [9001, "DseDailyActivityOpt"],
  [10001, "DseStoryRewardOpt"],
] as const)("goods %i are told of by %s", async (goods, name) => {
  await pay(await order(goods));
  const news = await client.until("DseRechargeResult");
  expect(news.map((each) => each.name)).toContain(name);
});

test("the shop's limits of a day end with the day", async () => {
  // The offer must have a count to use up and ask for no VIP level; the negated comparison also
  // lets through rows where that level is missing.
  const offer = rows("shop_data").find(({ typeLimit, countLimit, reqVIPLevel }) => {
    return typeLimit === 2 && countLimit > 0 && !(reqVIPLevel > 0);
  });
  const buy = async (count: number) =>
    last(await client.ask("DceShopOpt", { type: 2, shopid: offer?.id, count }), "DseShopOpt").res;
  expect([await buy(offer?.countLimit ?? 0), await buy(1)]).toEqual([0, 703]);
  client.line(`gm,newday,u${uid}`);
  // Waiting for the command's result makes sure that the day has changed before the next purchase.
  await client.until("DseClientGMResult");
  expect(await buy(1)).toBe(0);
});

test("a payment counts for each offer, whose gifts come once and in their order", async () => {
  const say = async (line: string) => {
    client.line(`gm,${line}`);
    await client.until("DseClientGMResult");
  };
  // Both type and optype carry 2, so one helper serves requests that read either field.
  const ask = async (name: "FirstRechargeData" | "GratefulFeedback" | "OneGetMoreOpt" | "RechargeReward", more = {}) =>
    last(await client.ask(`Dce${name}`, { type: 2, optype: 2, ...more } as object), `Dse${name}`).res;
  // The first gift is put back to untaken, whatever the account began with.
  await say(`setfirst,u${uid}`);
  await say(`setevent,u${uid},100001,2`);
  const early = [await ask("FirstRechargeData"), await ask("OneGetMoreOpt"), await ask("RechargeReward", { param: 1 })];
  expect(early).toEqual([4, 4, 4]);
  await pay(await order(1101));
  await client.until("DseRechargeResult");
  // The first round takes both gifts and the second is refused, with 4 rather than 16 for both.
  for (const res of [0, 4]) expect([await ask("FirstRechargeData"), await ask("OneGetMoreOpt")]).toEqual([res, res]);
  // Gift 2 is asked for before gift 1 and refused; gift 1 then goes through once.
  const thanks = [await ask("GratefulFeedback", { id: 2 }), await ask("GratefulFeedback", { id: 1 })];
  expect([...thanks, await ask("GratefulFeedback", { id: 1 })]).toEqual([4, 0, 16]);
  expect([await ask("RechargeReward", { param: 1 }), await ask("RechargeReward", { param: 1 })]).toEqual([0, 16]);
  await say(`setevent,u${uid},100001,0`);
  expect(await ask("RechargeReward", { param: 2 })).toBe(21);
});

test("of two funds that are paid for at once, the first runs and the second pays back in full", async () => {
  const returns: number[] = [];
  // Both orders are signed before the first is paid, because the array is complete before the loop
  // begins.
  for (const number of [await order(7002), await order(7001)]) {
    await pay(number);
    const { list } = last(await client.until("DseRechargeResult"), "DseRechargeResult");
    returns.push((list?.drops ?? []).reduce((sum, { amount }) => sum + amount, 0));
  }
  // 7002 is paid for first and runs, with no drops in its result; 7001 comes back as 520.
  expect(returns).toEqual([0, 520]);
  expect(last(await client.ask("DceRebateFund", { optype: 1 }), "DseRebateFund").rechargeid).toBe(7002);
});

test("each recharge of an amount brings its gift once, and lights its event until then", async () => {
  client.line(`gm,setevent,u${uid},360001,2`);
  await client.until("DseClientGMResult");
  await pay(await order(1101));
  const news = await client.until("DseRechargeResult");
  const claim = async () => {
    const answer = await client.ask("DceSingleRecharge", { type: 2, param: 1 });
    // what a request has changed may follow its answer
    news.push(...answer, ...(await client.ask("DceSingleRecharge", { type: 1 })));
    return last(answer, "DseSingleRecharge").res;
  };
  expect([await claim(), await claim()]).toEqual([0, 4]);
  const lights = news.flatMap(({ name, message }) =>
    name === "DseRedDotInfo" ? message.reddotactivelist.filter(({ index }) => index === 360_000) : [],
  );
  // One light goes on with the payment and one goes off after the claim; the refused second claim
  // adds none.
  expect(lights.map(({ state }) => state)).toEqual([true, false]);
});
