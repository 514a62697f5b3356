/*
 * Opens panels on a fresh game for each test and looks at the display tree: a tabbed panel must
 * swap its pages and a dialog must reset its list. The small skins are registered once, when the
 * module loads. Both pages inherit one listener that writes into a shared list, so that list tells
 * which page was still listening when a message came.
 */
import { beforeEach, expect, test } from "vitest";
import { type Button, type Group, type Label, type Scroller, skinned } from "#engine";
import { addSkin } from "#engine/skin/theme";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { Dialog, FullPanel, TabPage } from "./panels";
import "./testing";

/**
 * Types alone: the ids in the skins added below must match these names, or a part would be typed
 * but absent.
 */
declare module "#engine/skin/format" {
  interface SkinParts {
    test_book: { tab_1: Button; tab_2: Button; content: Group };
    test_page: { title: Label };
    test_list: { scroller: Scroller };
  }
}

const tab = (id: string, x: number) => ({ tag: "Button", id, attrs: { x, width: 100, height: 80 } });
addSkin("test_book", {
  attrs: { width: 720, height: 1440 },
  children: [
    tab("tab_1", 0),
    tab("tab_2", 120),
    { tag: "Group", id: "content", attrs: { left: 20, right: 20, top: 200, bottom: 100 } },
  ],
});
addSkin("test_page", { children: [{ tag: "Label", id: "title" }] });
// The content is 900 high in a window of 300, so it can scroll by 600 and the 500 set later is
// within range.
addSkin("test_list", {
  children: [
    { tag: "Scroller", id: "scroller", attrs: { height: 300 }, children: [{ tag: "Group", attrs: { height: 900 } }] },
  ],
});

let heard: string[];

class Page extends skinned(TabPage, "test_page") {
  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseUserInfo, () => heard.push(this.constructor.name));
  }
}
class First extends Page {}
class Second extends Page {}

class Book extends skinned(FullPanel, "test_book") {
  override OnLoad(): void {
    super.OnLoad();
    this.tabPages([this.tab_1, this.tab_2], this.content, [First, Second], this.wantedTab);
  }
}

let game: TestGame;

beforeEach(() => {
  game = createTestGame();
  heard = [];
});

test("only the page of the chosen tab is there, and it goes with its panel", () => {
  const book = new Book();
  // Tabs count from 0, so this asks for the second page at the start.
  book.SetValues({ panelType: [1] });
  book.Load();
  const shown = () => book.content.children.map((page) => page.constructor.name);
  const news = () => game.receive(MsgHead.DseUserInfo);
  game.stage.step(500);
  const [second] = book.content.children;
  // The insets leave 720 - 20 - 20 = 680 and 1440 - 200 - 100 = 1140, which the page must fill.
  expect([shown(), second.width, second.height]).toEqual([["Second"], 680, 1140]);
  news();
  game.stage.tap(book.tab_1);
  expect(shown()).toEqual(["First"]);
  news();
  game.stage.tap(book.tab_2);
  expect(book.content.children).toEqual([second]);
  book.Release();
  // Sent after the release, this message must add no third entry.
  news();
  expect(heard).toEqual(["Second", "First"]);
  book.Load();
  expect(book.content.children).toEqual([second]);
  book.Release();
});

test("a dialog begins at the top of its list, wherever it was left", () => {
  const dialog = new (class extends skinned(Dialog, "test_list") {})();
  dialog.Load();
  game.stage.step(100);
  dialog.scroller.scrollV = 500;
  expect(dialog.scroller.scrollV).toBe(500);
  dialog.Release();
  dialog.Load();
  expect(dialog.scroller.scrollV).toBe(0);
});
