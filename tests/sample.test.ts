/*
 * Drives the engine's sample page with real browser input and reads the outcome from its status
 * label, its scroll positions and the DOM. A new tab and a DevTools session are made before each
 * test, and the tests wait until the page is on the stage. Positions are asked of the engine in
 * stage units and scaled to page pixels, so taps and swipes land where a finger would. The names
 * page and stage exist only inside the browser, within functions given to evaluate or
 * waitForFunction.
 */
import type { CDPSession, Page } from "playwright-core";
import { beforeEach, expect, it } from "vitest";
import type { SamplePage } from "../src/dev/sample/sample-page";
import type { TextInput as EngineTextInput, Label, List, Node, Scroller, Stage } from "../src/engine";
import { openPage } from "./browser";

declare const page: SamplePage;
declare const stage: Stage;

interface Point {
  x: number;
  y: number;
}

let tab: Page;
let touch: CDPSession;

/** Middle of a named part, or of an object inside it, on the page. */
function placeOf(part: string, inner?: number): Promise<Point> {
  return tab.evaluate(
    ([name, index]) => {
      const found = page.getPart(name) as Node;
      // Rows are counted among the nodes the list has now, so inner 2 is its third row node.
      const node = index === undefined ? found : (found as List).rows[index];
      const { x, y } = node.localToGlobal(node.width / 2, node.height / 2);
      // Holds while the stage fills the width of the window. On a phone laid on its side the
      // result has to be converted, as the test for that does.
      const scale = innerWidth / stage.width;
      return { x: x * scale, y: y * scale };
    },
    [part, inner] as const,
  );
}

async function tap(part: string, inner?: number): Promise<void> {
  const { x, y } = await placeOf(part, inner);
  await tab.touchscreen.tap(x, y);
}

/** A finger that goes down, moves in steps and lifts. */
async function swipe(from: Point, by: Partial<Point>, steps = 8): Promise<void> {
  const { x = 0, y = 0 } = by;
  // Playwright's touchscreen can only tap, so a drag is sent through the DevTools protocol. The
  // end of a touch carries no points.
  const send = (type: "touchStart" | "touchMove" | "touchEnd", touchPoints: Point[]) =>
    touch.send("Input.dispatchTouchEvent", { type, touchPoints });
  await send("touchStart", [from]);
  for (let i = 1; i <= steps; i++) {
    // Equal steps from the start: 120 pixels up in 8 steps are moves of 15 each.
    await send("touchMove", [{ x: from.x + (x * i) / steps, y: from.y + (y * i) / steps }]);
  }
  await send("touchEnd", []);
}

const status = () => tab.evaluate(() => (page.getPart("status") as Label).text);
const scrolled = (part: string) =>
  tab.evaluate((name) => {
    const { scrollH, scrollV } = page.getPart(name) as Scroller;
    return [scrollH, scrollV];
  }, part);

beforeEach(async () => {
  tab = await openPage("sample.html");
  touch = await tab.context().newCDPSession(tab);
  await tab.waitForFunction(() => "page" in globalThis && page.onStage);
});

it("buttons, links and rows hear a finger, and scrollers follow it", async () => {
  // The steps build on each other. The second tap on tab_1 shows that a chosen tab stays chosen
  // instead of switching off.
  for (const [part, said, inner] of [
    ["tab_1", "分页 好友"],
    ["tab_1", "分页 好友"],
    ["tab_0", "分页 全部"],
    ["sound", "声音开"],
    ["level_2", "难度 2"],
    ["cards", "卡片 夏", 1],
    ["list", "选中 灵狐 3 号（3）", 2],
  ] as const) {
    await tap(part, inner);
    expect(await status()).toBe(said);
  }
  await tap("shineButton");
  await expect.poll(status).toBe("动画结束");

  // a long list over its buttons, which stay quiet
  const row = await placeOf("list", 3);
  // Starts 140 pixels to the right of the row's middle, to go down on a button. The status must
  // still be the one from the animation, or the drag was also heard as a tap.
  await swipe({ x: row.x + 140, y: row.y }, { y: -120 });
  expect((await scrolled("scroller"))[1]).toBeGreaterThan(180);
  expect(await status()).toBe("动画结束");
  // However long the data is, at most 11 row nodes may exist after the scroll.
  expect(await tab.evaluate(() => (page.getPart("list") as List).rows.length)).toBeLessThan(12);

  // nested scrollers share the finger by its direction
  const strip = await placeOf("strip");
  // Sideways the strip moves and the reader around it stays at 0, 0. The later swipe upwards from
  // the same point must move the reader instead.
  await swipe(strip, { x: -80 });
  expect((await scrolled("strip"))[0]).toBeGreaterThan(100);
  expect(await scrolled("reader")).toEqual([0, 0]);
  // Gives the first swipe time to run out, so that the second starts from rest.
  await tab.waitForTimeout(600);
  await swipe(strip, { y: -40 });
  expect((await scrolled("reader"))[1]).toBeGreaterThan(5);

  // The wheel acts where the mouse is. The row's old place serves only as a point over the
  // scroller, and the starting value is read anew because the swipe has moved it.
  await tab.mouse.move(row.x, row.y);
  const [, before] = await scrolled("scroller");
  await tab.mouse.wheel(0, 100);
  await expect.poll(async () => (await scrolled("scroller"))[1]).toBeGreaterThan(before + 50);
});

it("the page's own text field takes the typing, and its keyboard leaves the stage alone", async () => {
  const stageHeight = () => tab.evaluate(() => stage.height);
  await tap("nameInput");
  await tab.keyboard.type("小明abc");
  // The browser's own input element, which lies over the drawn part while it is being written in.
  const field = tab.locator("input");
  expect(await field.inputValue()).toBe("小明abc");
  const box = await field.boundingBox();
  const place = await placeOf("nameInput");
  // Both middles must agree in page pixels. A missing box gives null here, which fails the
  // comparison.
  expect([box && box.x + box.width / 2, box && box.y + box.height / 2]).toEqual([place.x, place.y]);

  const height = await stageHeight();
  // A window cut from 720 to 300 stands for the phone's keyboard coming up. The field must move
  // into what is left, while the stage keeps its height.
  await tab.setViewportSize({ width: 360, height: 300 });
  // No box counts as 300, which is not below 280, so the poll goes on.
  await expect.poll(async () => ((await field.boundingBox())?.y ?? 300) < 280).toBe(true);
  expect(await stageHeight()).toBe(height);
  await tab.keyboard.press("Enter");
  expect(await field.count()).toBe(0);
  await tab.setViewportSize({ width: 360, height: 720 });
  expect(await stageHeight()).toBe(height);
  // The field is gone by now, so the name can reach the list only if Enter left the text in the
  // part.
  await tap("addButton");
  expect(await tab.evaluate(() => page.friends.getAt(0)?.name)).toBe("小明abc");
});

// Margins are half of what is left over: (1280 - 360) / 2 is 460. For the low window 560 * 9 / 16
// gives a width of 315, and the margin of 22.5 is rounded to 23.
it.each([
  ["wide", 1280, 720, 460, 360],
  // in whole pixels of the screen
  ["low", 360, 560, 23, 315],
])("a %s window has the game upright in its middle", async (_, width, height, x, wanted) => {
  await tab.setViewportSize({ width, height });
  await expect.poll(() => tab.locator("canvas").boundingBox()).toEqual({ x, y: 0, width: wanted, height });
});

it("a phone that is laid on its side keeps the game as it lies in the hand", async () => {
  await tab.setViewportSize({ width: 720, height: 360 });
  await expect.poll(() => tab.locator("canvas").boundingBox()).toEqual({ x: 0, y: 0, width: 720, height: 360 });
  const { x, y } = await placeOf("tab_1");
  // The stage's x axis runs up the page here, and its y axis to the right. placeOf scaled by the
  // long side of 720, so halving fits the short one: its answer 180, 100 is tapped at 50, 270.
  await tab.touchscreen.tap(y / 2, 360 - x / 2);
  expect(await status()).toBe("分页 好友");
});

it("a window that moves to a finer screen draws more pixels", async () => {
  // Assigning the ratio fires no resize event, so the page has to notice it by itself. The canvas
  // is 360 wide, which makes 720 pixels.
  await tab.evaluate("devicePixelRatio = 2");
  await expect.poll(() => tab.locator("canvas").getAttribute("width")).toBe("720");
});

it("a text field that was touched before its first picture takes the typing too", async () => {
  await tab.evaluate(() => {
    // The class is taken from a part that exists. Adding and focusing happen in one go, before a
    // frame can be drawn.
    const TextInput = page.getPart("nameInput")?.constructor as new () => EngineTextInput;
    stage.addChild(new TextInput()).focus();
  });
  await tab.keyboard.type("小明");
  expect(await tab.locator("input").inputValue()).toBe("小明");
});

it("a closed page leaves no texture and no listener behind", async () => {
  const left = await tab.evaluate(async () => {
    let textures = 0;
    const { createTexture, deleteTexture } = WebGL2RenderingContext.prototype;
    // Counting begins after the first page has made its textures, but their deletion is counted.
    // The number may therefore fall below zero, and only differences between two readings mean
    // something.
    WebGL2RenderingContext.prototype.createTexture = function () {
      textures++;
      return createTexture.call(this);
    };
    WebGL2RenderingContext.prototype.deleteTexture = function (texture) {
      textures--;
      deleteTexture.call(this, texture);
    };
    const frames = () => new Promise((resolve) => setTimeout(resolve, 300));
    await frames();
    const SamplePage = page.constructor as new () => SamplePage;
    const open = async () => {
      const one = stage.addChild(Object.assign(new SamplePage(), { percentWidth: 100, percentHeight: 100 }));
      await frames();
      return one;
    };
    // the first page still holds its pictures, so this one makes its own; later ones may take them over
    const beside = await open();
    const made = textures;
    for (const one of [page, beside]) one.destroy();
    await frames();
    // The baseline is read once both pages are gone. Another page is then opened and destroyed,
    // and must bring both counts back to it.
    const before = { textures, listeners: stage.ownListeners?.count() };
    const again = await open();
    again.destroy();
    await frames();
    return { made, textures: textures - before.textures, same: stage.ownListeners?.count() === before.listeners };
  });
  // Guards against an empty success: if the wrapped functions were never called, the difference
  // would be 0 as well.
  expect(left.made).toBeGreaterThan(20);
  expect(left).toMatchObject({ textures: 0, same: true });
});
