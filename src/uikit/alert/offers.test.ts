/*
 * Plays two dialogs through on a simulated stage: one that buys an item and acts with it, and one
 * that previews rewards. Before every test a new game is made from the item, shop and error
 * tables, and two of the shared layers are emptied, so that no dialog of an earlier test lies over
 * the next. Each dialog is filled first, then loaded, and the stage is stepped on before it is
 * tapped. The outcome is read from the requests sent, the callbacks called and what is still open.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Group } from "#engine";
import { Controller, ObjectState, UIValueType } from "#framework";
import { MsgHead, messageType } from "#protocol";
import { Game, MainWindow } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BuyAndUseUI } from "./buy-and-use-ui";
import { CommonPreviewUI, type PreviewData } from "./common-preview-ui";
import { ConfirmUI } from "./confirm-ui";
import "../testing";

const items = {
  1: { id: 1, Name_l: "tea", Quality: 3, shop_id: 11 },
  2: { id: 2, Name_l: "bun", Quality: 3, shop_id: 12 },
};
/**
 * Both offers cost 50 and differ in costType. Item 1 leads to offer 11 through its shop_id and can
 * be paid in cash; item 2 leads to offer 12, for which the cash does not count.
 */
const shop = {
  11: { id: 11, costType: 2, costID: 0, costValue: 50 },
  12: { id: 12, costType: 4, costID: 0, costValue: 50 },
};

let game: TestGame;

beforeEach(() => {
  game = createTestGame({ item: items, shop_data: shop, err_code: { 1000046: { ErrorWords_l: "recharge?" } } });
  for (const layer of [Game.Layer.AlertUilayout, Game.Layer.topLayout]) layer.removeChildren();
});

// Cash of 50 just meets the price and 49 falls one short. That shortage closes the dialog without
// either callback, while the other currency leaves it open.
test.each<[what: string, item: number, cash: number, combine: boolean, sent: string[], yes: number, isOpen: boolean]>([
  ["purchase and action", 1, 50, true, ["DceCombineProto"], 1, false],
  ["the action alone", 1, 50, false, ["DceSupplyData"], 1, false],
  ["nothing without the money", 1, 49, true, [], 0, false],
  ["nothing for other currencies", 2, 50, true, [], 0, true],
])("sends %s", async (_what, item, cash, combine, sent, yes, isOpen) => {
  game.receive(MsgHead.DseUserInfo, { currency: { cash } });
  const action = Game.getNewMsg(MsgHead.DceSupplyData);
  action.type = 2;
  const calls = { yes: vi.fn(), no: vi.fn() };
  const dialog = Game.Module.Get(BuyAndUseUI);
  dialog.SetContent(null, item, MsgHead.DceSupplyData.id, action, combine, calls.yes, calls.no);
  dialog.Load();
  game.stage.step(400);
  // The result is dropped on purpose: the next call then lists only what the tap on the button
  // sends.
  game.sent();
  game.stage.tap(dialog.btnConfirm);
  await game.stage.wait();
  const requests = game.sent() as [string, { proto_id?: number[]; proto_list: Uint8Array[] }][];
  expect(requests.map(([name]) => name)).toEqual(sent);
  if (combine && sent.length) {
    // The purchase has to come before the action, which uses up what was bought.
    const order = [MsgHead.DceShopOpt, MsgHead.DceSupplyData].map(({ id }) => Number(id));
    expect(requests[0][1].proto_id?.map(Number)).toEqual(order);
    const purchase = messageType("DceShopOpt").decode(requests[0][1].proto_list[0]);
    expect(purchase).toMatchObject({ type: 2, shopid: 11, count: 1 });
  }
  expect([calls.yes.mock.calls.length, dialog.State === ObjectState.Ready]).toEqual([yes, isOpen]);
  // Only a dialog that is still open can be cancelled, and that must call no exactly once.
  if (isOpen) game.stage.tap(dialog.btnCancel);
  expect(calls.no).toHaveBeenCalledTimes(isOpen ? 1 : 0);
  ConfirmUI.Ins.Release();
});

test("the preview shows the rewards and closes at a tap beside it", () => {
  const preview = Game.Module.Get(CommonPreviewUI);
  const open = (...data: PreviewData) => {
    preview.SetValue(UIValueType.data, data);
    preview.Load();
    game.stage.step(400);
    return [preview.gotImg.visible, preview.confirmBtn.visible];
  };
  const rewards = [3, 1].map((count) => ({ type: 1, id: 1, count }));
  expect(open(rewards, 1)).toEqual([true, false]);
  const icons = preview.itemGroup.children as unknown as Group[];
  expect(icons.map(({ name, data }) => [name, data.count])).toEqual([
    ["0", 3],
    ["1", 1],
  ]);
  game.stage.tap(360, 1300);
  expect(preview.onStage).toBe(false);
  expect(open(rewards, 0)).toEqual([false, true]);
  game.stage.tap(preview.confirmBtn);
  expect(preview.onStage).toBe(false);
  // Opened once more, because the tap above has closed it and the event needs an open preview to
  // act on.
  open(rewards, 0);
  Controller.SendName(MainWindow.WindowCloseEvent);
  expect(preview.onStage).toBe(false);
});
