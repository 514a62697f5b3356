/*
 * Checks the sign that turns while a request waits for its answer: where it appears, what hides it
 * and when the player is told to wait. Each test taps parts placed on the layers, sends a request,
 * lets time pass and reads the sign's position with `places`. The server's answer takes the sign
 * away.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Component, type Group, Image, type Node } from "#engine";
import { MsgHead } from "#protocol";
import { Game, send } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { FloatUI } from "../alert/float-ui";
import "../testing";

const { Uilayout, AlertUilayout, FullScreenEffectLayout } = Game.Layer;
let game: TestGame;

beforeEach(() => {
  game = createTestGame();
  // The layers are shared by all tests, so parts left by the last one could still cover or catch a
  // tap.
  for (const layer of [Uilayout, AlertUilayout]) layer.removeChildren();
  game.receive(MsgHead.DseMainScreenReady);
});

/** Something of 200 × 100 that takes taps. */
function add(layer: Group, x: number, y: number): Component {
  // With this size the middle lies 100 to the right of x and 50 below y, which gives the positions
  // expected below: a part at 0, 200 has its sign at 100, 250.
  return Object.assign(layer.addChild(new Component()), { x, y, width: 200, height: 100 });
}

/** Where the sign turns. */
function places(): [x: number, y: number][] {
  // A hidden sign may stay on the layer, so only visible pictures count.
  const seen = (FullScreenEffectLayout.children as Node[]).filter((one) => one instanceof Image && one.visible);
  return seen.map(({ x, y }) => [x, y]);
}

const buy = () => send(MsgHead.DceShopOpt, { type: 2, shopid: 1, count: 1 });

test("the sign turns where the player has touched, after a dialog has closed on what had opened it, and never over others", async () => {
  const goods = add(Uilayout, 0, 200);
  const question = add(AlertUilayout, 300, 900);
  game.stage.tap(goods);
  game.stage.tap(question);
  buy();
  await game.stage.wait(400);
  // After 400 ms the sign is still held back; at 700 it turns on the part touched last.
  expect(places()).toEqual([]);
  await game.stage.wait(300);
  expect(places()).toEqual([[400, 950]]);
  // With the dialog gone, the sign falls back to the part that was touched before it.
  question.removeFromParent();
  await game.stage.wait(50);
  expect(places()).toEqual([[100, 250]]);
  // This part covers the goods from a higher layer, so the sign hides, and returns once the part
  // is gone.
  const above = add(AlertUilayout, 0, 200);
  await game.stage.wait(50);
  expect(places()).toEqual([]);
  above.removeFromParent();
  await game.stage.wait(50);
  expect(places()).toEqual([[100, 250]]);
  game.receive(MsgHead.DseShopOpt, { type: 2 });
  expect(places()).toEqual([]);
});

test("whoever wants something else meanwhile hears that it has to wait, and the sign stays", async () => {
  const [first, second] = [add(Uilayout, 0, 200), add(Uilayout, 0, 600)];
  const told = vi.spyOn(FloatUI.Ins, "addText");
  const take = (part: Component, shopid: number) => {
    game.stage.tap(part);
    send(MsgHead.DceShopOpt, { type: 2, shopid, count: 1 });
  };
  take(first, 1);
  take(second, 2);
  // No sign was visible yet when the second wish came, so nothing is said. After 700 ms the same
  // wish is answered with a text, and the sign stays with the first part.
  expect(told).not.toBeCalled();
  await game.stage.wait(700);
  take(second, 2);
  await game.stage.wait(50);
  expect([places(), told.mock.calls.length]).toEqual([[[100, 250]], 1]);
  // Touching the part that is already being waited for adds no further text.
  take(first, 1);
  expect(told).toBeCalledTimes(1);
  game.receive(MsgHead.DseShopOpt, { type: 2 });
});

test("a panel that the player opens has the sign in its middle until it is told what it shows", async () => {
  const ask = () => send(MsgHead.DceGuildList);
  const panel = add(Uilayout, 100, 200);
  game.stage.tap(panel);
  // Long enough for the tap to no longer count as the cause of the request that follows, so that
  // one gets no sign; the request sent right after a tap does.
  await game.stage.wait(1500);
  // by itself
  ask();
  await game.stage.wait(700);
  expect(places()).toEqual([]);
  game.receive(MsgHead.DseGuildList);
  game.stage.tap(panel);
  ask();
  await game.stage.wait(700);
  expect(places()).toEqual([[200, 250]]);
  game.receive(MsgHead.DseGuildList);
  expect(places()).toEqual([]);
});
