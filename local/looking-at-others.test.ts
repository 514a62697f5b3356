import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { type Node, UIEvent } from "#engine";
import { BaseControl } from "#framework";
import { type MessageHead, MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { SpiritsMain } from "#screens/line-up/spirits-main";
import { openPanel } from "#screens/testing";
import { buildTables } from "../tools/tables/build";
import { TestServers } from "./testing/servers";

// everything that a neighbour's line-up leads to
import.meta.glob(
  ["../src/screens/{line-up,spirits,spirits-growth,equipment,incanters}/**/*.ts", "!**/*.test.ts", "!**/testing.ts"],
  { eager: true },
);

const NEIGHBOUR = "2900000001";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

let game: TestGame;

/** A visitor who has just asked who the neighbour is. */
beforeEach(async () => {
  const client = await servers.connect();
  const news = [
    ...(await client.logIn("visitor")),
    ...(await client.ask("DceQueryUserInfo", { uid: NEIGHBOUR }, "DseQueryUserInfo")),
  ];
  client.close();
  game = createTestGame(buildTables() as Parameters<typeof createTestGame>[0]);
  for (const { name, message } of news) game.receive(MsgHead[name] as MessageHead<typeof name>, message);
});

/** Everything there that hears taps. */
function tappable(node: Node): Node[] {
  if (!node.visible) return [];
  return [...(node.has(UIEvent.Tap) ? [node] : []), ...(node.children as Node[]).flatMap(tappable)];
}

const panels = () => Game.Layer.children.flatMap((layer) => layer.children.filter((one) => one instanceof BaseControl));

/** Taps the part if nothing lies over it, and returns the names of what was sent. */
function tap(part: Node | undefined): unknown[] {
  if (!part) return [];
  const { x, y } = part.localToGlobal(part.width / 2, part.height / 2);
  if (part.stage && part.contains(game.stage.touchedAt(x, y))) game.stage.tap(x, y);
  game.stage.step(400);
  return game
    .sent()
    .map(([name]) => name)
    .filter((name) => name !== "DceHeartbeat");
}

test.each([21, 22, 23, 24])(
  "what tab %i of a neighbour's line-up shows and opens can only be looked at",
  (panelType) => {
    const open = () => {
      for (const panel of panels()) panel.Release();
      // who wears most
      return openPanel(game, SpiritsMain, { panelType: [panelType], index: 0 });
    };
    const parts = tappable(open());
    game.sent();
    expect(parts.length).toBeGreaterThan(8);
    const sent = parts.flatMap((_, place) => {
      const panel = open();
      const first = tap(tappable(panel)[place]);
      const opened = panels().filter((one) => one !== panel);
      return [...first, ...opened.flatMap(tappable).flatMap((part) => tap(part))];
    });
    expect(sent).toEqual([]);
  },
);
