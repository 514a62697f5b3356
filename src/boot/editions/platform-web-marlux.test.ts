/*
 * Runs the site edition against a page SDK that only records and a web server that answers from
 * fixed replies. Before each test the globals are stubbed and both records emptied; `open` then
 * puts the address in place, builds the edition and has it read that address. Tests compare the
 * platform switches, the SDK calls in `asked` and the request paths in `sent` with what the
 * address should lead to.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Config, setPlatform } from "#framework";
import { MsgHead } from "#protocol";
import { User } from "#rules";
import { createTestGame } from "#runtime/testing/index";
import "#uikit/testing";
import { PlatformWebMarlux } from "./platform-web-marlux";

/** What the publisher's page is asked for. */
let asked: unknown[][];
let sent: string[];

beforeEach(() => {
  vi.spyOn(console, "log").mockReturnValue();
  asked = [];
  sent = [];
  const record =
    (name: string) =>
    (...values: unknown[]) =>
      void asked.push([name, ...values]);
  // Whatever method is read from this object is a recorder under that name, so an entry of `asked`
  // is the method's name followed by its arguments.
  const sdk = new Proxy({}, { get: (_, name: string) => record(name) });
  vi.stubGlobal("PublisherPageSdk", function PublisherPageSdk() {
    return sdk;
  });
  vi.stubGlobal("document", { title: "灵灯夜话", addEventListener() {} });
  vi.stubGlobal("fetch", async (address: string) => {
    const { pathname, search } = new URL(address, "http://site");
    // The question for the version is answered but not recorded, which leaves `sent` to the
    // requests that a test causes itself.
    if (pathname !== "/version") sent.push(pathname + search);
    const content =
      pathname === "/version" ? { url: "http://web", pay: "http://pay" } : { billno: "B1", time: 9, sign: "S1" };
    return new Response(JSON.stringify({ code: 0, msg: "", content }));
  });
});

async function open(address: string): Promise<PlatformWebMarlux> {
  vi.stubGlobal("location", { href: `http://site/?${address}` });
  const edition = new PlatformWebMarlux();
  setPlatform(edition);
  await edition.initUserInfo("");
  return edition;
}

test.each([
  ["shared_switch=qq&wx_is_subscribe=1", ["isOpenShare", "isOpenSubscribe"]],
  ["shared_switch=wx", ["isOpenShare"]],
  ["shared_switch=web&wx_is_subscribe=1", []],
  ["id_verify_switch=2&id_verify=2", ["isIdVerify"]],
  ["id_verify_switch=2&id_verify=0", []],
  ["desktop_switch=2&wd_download_switch=1", ["isSaveDesktop", "isWdDownload"]],
  ["change_account_switch=0", []],
])("the site's address offers what it says: %s", async (address, offered) => {
  await open(address);
  // Taken apart because it is on in each row, even with change_account_switch=0: `offer` doesn't
  // read that key.
  const { isChangeAccountSwitch, ...others } = Config.PlatformCfg;
  expect(Object.entries(others).flatMap(([name, isOn]) => (isOn ? name : []))).toEqual(offered);
  expect(isChangeAccountSwitch).toBe(true);
});

test("the site finds the icon of an invitation beside the page", async () => {
  (await open("")).shareMessage(() => {});
  // Entry 0 is the method's name, then come text and title, so the icon stands at 3.
  expect(asked[0][3]).toBe("web/100.png");
});

test("an order is signed for the account in the address, and paid on the site", async () => {
  const game = createTestGame({ recharge_data: { 1: { id: 1, name_l: "玉", amount: 6, number: 60, channelid: 1 } } });
  const edition = await open("uid=anna%261&appid=a1&game_id=9&referer=r");
  // Role and account differ on purpose: "u7" must come out as actor_id, "anna&1" as uid.
  Object.assign(edition, { region: 3, uid: "u7" });
  User.setServer(3, "灯镇");
  game.receive(MsgHead.DseUserInfo, { info: { uid: "u7", name: "阿灯", level: 20 } });
  await edition.pay("1");
  // There is no offer 2 in the table, so this adds neither a request nor a payment.
  await edition.pay("2");
  expect(sent).toEqual([
    "/marlux/sign?uid=u7&appid=a1&openid=anna%261&channel=500014&itemid=1&region=3&productName=%E7%8E%89&money=6",
  ]);
  const order = {
    ...{ appid: "a1", game_id: 9, uid: "anna&1", sid: 3, actor_id: "u7", order_no: "B1", money: 6, game_coin: 60 },
    ...{ product_id: "1", subject: "玉", time: 9, ext: "", sign: "S1", order_ip: "", referer: "r" },
  };
  expect(asked).toEqual([["pay", order]]);

  edition.statistics("levelup");
  const role = {
    serverid: 3,
    servername: "灯镇",
    rolename: "阿灯",
    roleid: "u7",
    rolelevel: 20,
    country: "",
    countryid: 0,
  };
  // Entry 0 is the payment above. The record also holds the current time, hence the partial match.
  expect(asked[1]).toEqual(["log", expect.objectContaining(role), "levelup"]);
});
