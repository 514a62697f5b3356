/*
 * Tests the ownership helpers through a small shop: a skinned component with two tabs, a scrolling
 * list and a drawing that follows a bus message. Handlers write to `heard`, so its contents show
 * which ones ran, in what order and how often. Releasing the shop must silence all of them, and
 * opening it again must attach each just once.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { type Button, Group, type Image, ItemRenderer, type Label, type List, type Scroller, skinned } from "#engine";
import { addSkin } from "#engine/skin/theme";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { Component } from "./component";
import { Controller } from "./controller";

declare module "#engine/skin/format" {
  interface SkinParts {
    test_shop: { tab_1: Button; tab_2: Button; scroller: Scroller; list: List };
    test_goods: { nameTxt: Label; picture: Image; btnBuy: Button };
  }
}

const DseShop = { id: 600, name: "DseShop" };
/**
 * Takes y before x: `size(100, 80, 0, 120)` puts the second tab at x 120, beside the first.
 */
const size = (width: number, height: number, y = 0, x = 0) => ({ x, y, width, height });

addSkin("test_shop", {
  attrs: { width: 400, height: 500 },
  children: [
    { tag: "Button", id: "tab_1", attrs: size(100, 80) },
    { tag: "Button", id: "tab_2", attrs: size(100, 80, 0, 120) },
    { tag: "Scroller", id: "scroller", attrs: size(400, 300, 100), children: [{ tag: "List", id: "list" }] },
  ],
});
addSkin("test_goods", {
  attrs: { width: 400, height: 100 },
  children: [
    { tag: "Label", id: "nameTxt" },
    { tag: "Image", id: "picture", attrs: size(80, 80, 10, 100) },
    { tag: "Button", id: "btnBuy", attrs: size(100, 80, 10, 290) },
  ],
});

class Goods extends skinned(ItemRenderer<string>, "test_goods") {
  override dataChanged(): void {
    this.nameTxt.text = this.data;
  }
}

let heard: unknown[];
const goods = [["tea", "rice"], Array.from({ length: 40 }, (_, place) => `book ${place}`)];

class Shop extends skinned(Component, "test_shop") {
  tab = 0;

  open(tab: number): void {
    // The order matters: the list has its renderer before `tabButtons` fills it through `show`,
    // and `tab` is set before `drawOn` draws at once.
    this.listRows(this.list, Goods, { btnBuy: this.buy, picture: (item) => heard.push(`look at ${item}`) }, (item) =>
      heard.push(`choose ${item}`),
    );
    this.tabButtons([this.tab_1, this.tab_2], this.show, tab);
    this.drawOn(this.draw, DseShop);
  }

  private show(tab: number): void {
    this.tab = tab;
    this.list.items = goods[tab];
  }

  private draw(): void {
    heard.push(`draw ${this.tab}`);
  }

  private buy(item: string, { btnBuy }: Goods): void {
    heard.push(`buy ${item}`);
    btnBuy.enabled = false;
  }
}

let stage: TestStage;
let shop: Shop;

beforeEach(() => {
  heard = [];
  stage = createTestStage();
  shop = stage.addChild(new Group()).addChild(new Shop());
});

// The bus outlives a test, so a shop left unreleased would go on hearing messages in the next one.
afterEach(() => shop.Release());

test("parts of a row answer taps with the row's item, also after scrolling and reopening", () => {
  shop.open(0);
  // Had this release left the list's tap listeners behind, each tap below would be heard twice.
  shop.Release();
  shop.open(1);
  heard = [];
  const rowOf = (place: number) => shop.list.rowAt(place) as Goods;
  stage.step();
  stage.tap(rowOf(1).btnBuy);
  stage.tap(rowOf(1).picture);
  // Rows are 100 high, so this lies about twenty rows down and brings row 21 into view.
  shop.scroller.scrollV = 2000;
  stage.step();
  stage.tap(rowOf(21).btnBuy);
  // At x 10 the point is left of the picture (from 100) and the button (from 290), so the tap
  // falls to the handler for the whole row.
  const { x, y } = rowOf(21).localToGlobal(10, 90);
  stage.tap(x, y);
  expect(heard).toEqual(["buy book 1", "look at book 1", "buy book 21", "choose book 21"]);
});

test("a tab shows itself as chosen, and opens where its opener wants", () => {
  shop.open(1);
  // The chosen tab is the disabled one: opening at 1 leaves the first button enabled and the
  // second not.
  expect([shop.tab, shop.tab_1.enabled, shop.tab_2.enabled]).toEqual([1, true, false]);
  stage.tap(shop.tab_1);
  expect([shop.tab, shop.tab_1.enabled, shop.tab_2.enabled]).toEqual([0, false, true]);
});

test("draws at once and after each message, until the release", () => {
  shop.open(0);
  Controller.SendName(DseShop.id);
  shop.Release();
  Controller.SendName(DseShop.id);
  // One draw from opening and one from the first message; the message after the release adds no
  // third.
  expect(heard).toEqual(["draw 0", "draw 0"]);
});
