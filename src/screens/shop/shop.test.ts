/*
 * Plays the shop panel and its two buying dialogs against small config tables. Every test starts
 * from the same fresh game: `game.receive` plays the server's answers, taps play the player, and
 * `game.sent` and `told` give the requests and messages since they were last called. Because
 * reading them also empties them, some calls are there only to drop what came before.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { Shop } from "#rules";
import { Game } from "#runtime";
import { createTestGame, type TestGame, useTables } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { openPanel, told } from "../testing";
import type { PieceTile } from "./decree-shelf";
import type { GoodsTile } from "./goods-shelf";
import { ShopBuyUI } from "./shop-buy-ui";
import { ShopPanelUI } from "./shop-panel-ui";
import { ShopYuZhaBuyUI2 } from "./shop-yu-zha-buy-ui2";

let game: TestGame;

const [Cash, Gold] = [2, 4];
const [Tea, Lamp, Rope, Sword] = [1, 2, 3, 4];
const [Fox, Crane] = [7, 8];
/**
 * Unless changed, a good costs 10 gold, has no limit and asks for no level.
 */
const good = (id: number, rest: object) => ({
  id,
  shopType: 1,
  enable: 1,
  order: id,
  reqLevel: -1,
  towerNumber: 0,
  countLimit: -1,
  typeLimit: 1,
  itemType: 1,
  itemId: id,
  itemCount: 1,
  costType: Gold,
  costID: 0,
  costValue: 10,
  ...rest,
});

// Tabs 3 and 6 are left out, so the tab rows 0 to 3 are ids 1, 2, 4 and 5. The ids of the first
// four goods equal those of their items.
beforeEach(() => {
  const items = { [Tea]: "tea", [Lamp]: "lamp", [Rope]: "rope", [Sword]: "sword" };
  game = createTestGame({
    shop_type: Object.fromEntries([1, 2, 4, 5].map((id) => [id, { id, shopPosition: id, name_l: `${id}` }])),
    shop_data: {
      1: good(Tea, { reqLevel: 20, order: 1 }),
      2: good(Lamp, { countLimit: 5, typeLimit: 2, itemCount: 5 }),
      3: good(Rope, { costType: Cash }),
      4: good(Sword, { shopType: 7, towerNumber: 30 }),
      5: good(Tea, { enable: 0 }),
    },
    item: Object.fromEntries(
      Object.entries(items).map(([id, Name_l]) => [id, { id: Number(id), Name_l, Remark_l: `about ${Name_l}` }]),
    ),
    decree_shop_new: Object.fromEntries(
      [Fox, Crane].map((id) => [
        id,
        { id, type: 6, count: 1, name_l: `piece ${id}`, discountCost: 10, vipnumDay: [4] },
      ]),
    ),
    spirit_collect_data: {
      [10 * Fox]: { id: 10 * Fox, grade: 2, order: 1 },
      [10 * Crane]: { id: 10 * Crane, grade: 5, order: 2 },
    },
    err_code: {
      703: { ErrorWords_l: "sold out" },
      1000051: { ErrorWords_l: "too dear" },
      1000052: { ErrorWords_l: "no more" },
      1000032: { ErrorWords_l: "join a guild" },
    },
  });
  // 55 gold pays for five goods at 10, the bound that the table of cases below counts on. Level 10
  // is under the 20 that the tea asks for.
  game.receive(MsgHead.DseUserInfo, { info: { level: 10 }, currency: { gold: "55", cash: 1000, decree: 1000 } });
  // Purchases are kept in `Shop` and not in `game`, so they are emptied apart from it.
  Shop.setyigouArr([]);
  told();
});

const goodsOf = ({ goods }: ShopPanelUI) => goods.list.rows as GoodsTile[];
const piecesOf = ({ decree }: ShopPanelUI) => decree.list.rows as PieceTile[];
const shown = (tiles: (GoodsTile | PieceTile)[]) => tiles.map(({ goodsName, state }) => [goodsName.text, state]);

test("goods for everybody come first, and what is sold out or out of reach can't be bought", () => {
  const panel = openPanel(game, ShopPanelUI);
  expect(game.sent()).toEqual([
    ["DceDevilTowerOpt", { type: 1 }],
    ["DceShopOpt", { type: 1 }],
  ]);
  game.receive(MsgHead.DseShopOpt, { type: 1, buylist: [{ shopid: 2, count: 5 }] });
  // Five of five lamps are bought. Tea comes last in spite of its order of 1, since its level
  // counts first, and the disabled second tea is missing.
  expect(shown(goodsOf(panel))).toEqual([
    ["lamp", "soldout"],
    ["rope", "up"],
    ["tea", "up"],
  ]);
  const labels = goodsOf(panel).map(({ goodsText, goodsTag, goods_tagText }) => [
    goodsText.text,
    goodsTag.visible && goods_tagText.text,
  ]);
  expect(labels).toEqual([
    ["about lamp", false],
    ["about rope", false],
    ["about tea", "20级可购"],
  ]);
  // Row 2 is the guild's tab. It is refused, and row 3 then opens the tower's shop.
  game.stage.tap(panel.tabs.rows[2]);
  expect(told()).toEqual(["join a guild"]);
  game.stage.tap(panel.tabs.rows[3]);
  expect(shown(goodsOf(panel))).toEqual([["sword", "locked"]]);
  // Storey 30 is just enough, as only a demand above the highest storey locks.
  game.receive(MsgHead.DseDevilTowerOpt, { deviltower: { maxlayer: 30 } });
  expect(shown(goodsOf(panel))).toEqual([["sword", "up"]]);
});

test("a purchase is sent once and shows what it brought", async () => {
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  const panel = openPanel(game, ShopPanelUI);
  game.receive(MsgHead.DseShopOpt, { type: 1 });
  // Drops the requests made while opening, so that only the purchase is seen below.
  game.sent();
  game.stage.tap(goodsOf(panel)[0].btnBuy);
  await game.stage.wait(400);
  const dialog = Game.Module.Get(ShopBuyUI);
  game.stage.tap(dialog.plusBtn);
  expect([dialog.priceTxt.text, dialog.totalTxt.text]).toEqual(["每份10，", "20"]);
  game.stage.tap(dialog.confirmBtn);
  expect(game.sent()).toEqual([["DceShopOpt", { type: 2, shopid: 2, count: 2 }]]);
  game.receive(MsgHead.DseShopOpt, { type: 2, shopid: 2, count: 2, buylist: [{ shopid: 2, count: 2 }] });
  // Two orders with five lamps each make ten.
  expect(rewards.mock.lastCall?.[0]).toMatchObject([{ id: Lamp, count: 10 }]);
  // Rope costs cash, whose key "2_0" has a shortage text of its own, while 703 is looked up in the
  // error table. The third answer names no good, yet its error must still be told.
  game.receive(MsgHead.DseShopOpt, { type: 2, shopid: 3, count: 1, res: 704 });
  game.receive(MsgHead.DseShopOpt, { type: 2, shopid: 2, count: 1, res: 703 });
  game.receive(MsgHead.DseShopOpt, { res: 703 });
  expect(told()).toEqual(["灵玉不足", "sold out", "sold out"]);
  expect(rewards).toHaveBeenCalledTimes(1);
});

// Each case gives the changes to the good, how many were bought before, the count reached and the
// last complaint. When money and limit both stop at 5, money is blamed. A used-up limit no longer
// bounds the dialog, so five can be chosen again. A price of 0 leaves only the 99 of one order.
test.each([
  ["the money is the bound", { costValue: 10 }, 0, "5", "too dear"],
  ["nothing can be paid", { costValue: 100 }, 0, "1", "too dear"],
  ["the limit is the bound", { countLimit: 5, typeLimit: 2 }, 3, "2", "no more"],
  ["both are", { countLimit: 5, typeLimit: 2 }, 0, "5", "too dear"],
  ["the limit is used up", { countLimit: 5, typeLimit: 2 }, 5, "5", "too dear"],
  ["an order has 99 at most", { costValue: 0 }, 0, "99", "no more"],
])("ten more and ten more: %s", (_, offer, bought, count, complaint) => {
  const config = good(Lamp, offer);
  const data = { config, dropData: { type: 1, id: Lamp, count: 1 }, AlreadyBuy: [{ shopid: Lamp, count: bought }] };
  const dialog = openPanel(game, ShopBuyUI, { data });
  for (let i = 0; i < 10; i++) game.stage.tap(dialog.plus10Btn);
  expect([dialog.curNumberTxt.text, told().at(-1)]).toEqual([count, complaint]);
});

test("an order of pieces is full at 99, and says so", () => {
  // These decrees pay for 10000 pieces and -1 lifts the daily limit, so only the size of one order
  // can stop the count.
  game.receive(MsgHead.DseUserInfo, { info: { level: 10 }, currency: { decree: 100000 } });
  useTables({ err_code: { 2904: { ErrorWords_l: "99 at once" } } });
  const config = { id: Fox, type: 6, count: 1, name_l: "piece", discountCost: 10, vipnumDay: [-1] };
  const dialog = openPanel(game, ShopYuZhaBuyUI2, { data: { config, dropData: { type: 6, id: Fox, count: 1 } } });
  for (let i = 0; i < 10; i++) game.stage.tap(dialog.plus10Btn);
  expect([dialog.curNumberTxt.text, told()]).toEqual(["99", ["99 at once"]]);
});

test("the guild's shop is for members, whoever opens it", () => {
  // The panel opens straight on the guild's tab, is refused and falls back to the goods instead of
  // staying empty.
  const panel = openPanel(game, ShopPanelUI, { panelType: [4] });
  expect([told(), shown(goodsOf(panel))[0]]).toEqual([["join a guild"], ["lamp", "up"]]);
});

test("pieces of the spirits in the codex, as many as the day allows", async () => {
  const panel = openPanel(game, ShopPanelUI, { panelType: [2] });
  // The first request is the panel's own for the tower, so it is skipped. The codex is asked for
  // because none is known yet.
  expect(game.sent().slice(1)).toEqual([
    ["DceNewDecreeShopOpt", { type: 2 }],
    ["DceCollectOpt", { type: 1 }],
  ]);
  // The last id, 81, is an awakened form and must not appear among the tiles.
  game.receive(MsgHead.DseCollectOpt, { type: 1, collect_id_list: [10 * Fox, 10 * Crane, 10 * Crane + 1] });
  game.receive(MsgHead.DseNewDecreeShopOpt, { type: 2, decreeshop: [{ id: Fox, times: 4 }] });
  // A refused answer without a list must not wipe the known purchases, or the fox would be for
  // sale again.
  game.receive(MsgHead.DseNewDecreeShopOpt, { res: 703 });
  expect(shown(piecesOf(panel))).toEqual([
    [`piece ${Crane}`, "up"],
    [`piece ${Fox}`, "soldout"],
  ]);
  game.stage.tap(piecesOf(panel)[0]);
  await game.stage.wait(400);
  const dialog = Game.Module.Get(ShopYuZhaBuyUI2);
  // Ten more is cut to the four pieces that the day allows.
  game.stage.tap(dialog.plus10Btn);
  game.stage.tap(dialog.confirmBtn);
  expect(game.sent()).toEqual([["DceNewDecreeShopOpt", { type: 1, index: Crane, count: 4 }]]);
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  game.receive(MsgHead.DseNewDecreeShopOpt, { type: 1, index: Crane, count: 4 });
  expect(rewards.mock.calls).toMatchObject([[[{ type: 6, id: Crane, count: 4 }]]]);
});
