/*
 * Buys one item with the local till open and taps one of its four buttons, then compares the
 * requests that reached the web server, whether the till has left the stage, and the floating
 * text. A replaced fetch answers every request, so the payment runs without a server.
 */
import { expect, test, vi } from "vitest";
import { setPlatform } from "#framework";
import { MsgHead } from "#protocol";
import { Game, GlobalSystem } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { FloatUI } from "#uikit";
import "#uikit/testing";
import { PlatformDebug } from "./platform-debug";
import { Till } from "./till";

test.each([
  ["btnPay", ["/till 0"], ["付款处理中，到账后会送上门"]],
  ["btnLate", ["/till 8"], ["付款处理中，到账后会送上门"]],
  ["btnRefuse", [], ["银行没有同意，也没有扣款"]],
  ["btnCancel", [], ["付款已取消"]],
] as const)("%s at the till: only what was paid for reaches the server", async (choice, paid, words) => {
  const game = createTestGame({ recharge_data: { 5001: { id: 5001, name_l: "help", amount: 30, channelid: 1 } } });
  game.receive(MsgHead.DseRechargeResult, {});
  const web: string[] = [];
  vi.stubGlobal("fetch", async (address: string) => {
    const { pathname, searchParams } = new URL(address, "http://web/");
    // The order's registration carries itemid and the till's report carries seconds, so btnLate
    // leaves "/marlux/sign 5001" followed by "/till 8", while a refusal leaves the first alone.
    web.push(`${pathname} ${searchParams.get("itemid") ?? searchParams.get("seconds")}`);
    return new Response(JSON.stringify({ code: 0, msg: "", content: { billno: "u7-1" } }));
  });
  setPlatform(Object.assign(new PlatformDebug(), { uid: "u7" }));
  FloatUI.Ins.showArr.splice(0);
  GlobalSystem.recharge(5001);
  await game.stage.wait(400);
  const till = Game.Module.Get(Till);
  game.stage.tap(till[choice]);
  await game.stage.wait();
  expect([web, till.onStage]).toEqual([["/marlux/sign 5001", ...paid], false]);
  expect(FloatUI.Ins.showArr.map((line) => line.content.text)).toEqual(words);
});
