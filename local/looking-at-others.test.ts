/*
 * Records a local server's answers to a visitor, replays them into a test game, and checks which
 * messages tapping around in a neighbour's panels would send. Each test gets a new `game`, which
 * the helpers share. `sentFrom` lists the tappable parts of a panel, reopens it for each of them
 * and gathers the names that `tap` reports, including those from panels that the tap opened.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { type Node, UIEvent } from "#engine";
import { BaseControl } from "#framework";
import { type DseQueryUserInfo, type MessageHead, MsgHead } from "#protocol";
import { FriendOpt } from "#protocol/requests/friends";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { SpiritsMain } from "#screens/line-up/spirits-main";
import { OtherPlayerUI } from "#screens/player/other-player-ui";
import { openPanel } from "#screens/testing";
import { buildTables } from "../tools/tables/build";
import { TestServers } from "./testing/servers";

// everything that a neighbour's card and line-up lead to
import.meta.glob(
  [
    "../src/screens/{chat,equipment,friends,incanters,line-up,mail,player,spirits,spirits-growth}/**/*.ts",
    "!**/*.test.ts",
    "!**/testing.ts",
  ],
  { eager: true },
);

const NEIGHBOUR = "2900000001";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

let game: TestGame;
let neighbour: DseQueryUserInfo;

/** A visitor who has just asked who the neighbour is. */
beforeEach(async () => {
  const client = await servers.connect();
  const news = [
    ...(await client.logIn("oldvisitor")),
    ...(await client.ask("DceStageInfo", { chapterid: -1, type: 1 })),
    ...(await client.ask("DceStageInfo", { chapterid: -1, type: 2 })),
    ...(await client.ask("DceQueryUserInfo", { uid: NEIGHBOUR }, "DseQueryUserInfo")),
  ];
  client.close();
  game = createTestGame(buildTables() as Parameters<typeof createTestGame>[0]);
  // The neighbour is asked for last, so the last answer of this name is theirs, even if the login
  // brought one too.
  neighbour = news.findLast(({ name }) => name === "DseQueryUserInfo")?.message as DseQueryUserInfo;
  for (const { name, message } of news) game.receive(MsgHead[name] as MessageHead<typeof name>, message);
});

/** Everything there that hears taps. */
function tappable(node: Node): Node[] {
  // A hidden node ends the search for its whole branch, so children under it don't count either.
  if (!node.visible) return [];
  return [...(node.has(UIEvent.Tap) ? [node] : []), ...(node.children as Node[]).flatMap(tappable)];
}

const panels = () => Game.Layer.children.flatMap((layer) => layer.children.filter((one) => one instanceof BaseControl));

/** Taps the part if nothing lies over it, and returns the names of what was sent. */
function tap(part: Node | undefined): unknown[] {
  if (!part) return [];
  const { x, y } = part.localToGlobal(part.width / 2, part.height / 2);
  // The tap happens only if the topmost node at the part's centre is the part itself or lies
  // inside it; a covered part sends nothing.
  if (part.stage && part.contains(game.stage.touchedAt(x, y))) game.stage.tap(x, y);
  game.stage.step(400);
  return game
    .sent()
    .map(([name]) => name)
    .filter((name) => name !== "DceHeartbeat");
}

/** What goes to the server when each part of a panel is tapped, and then all that it opens. */
function sentFrom(open: () => BaseControl): unknown[] {
  const openAlone = () => {
    for (const panel of panels()) panel.Release();
    const panel = open();
    // Called only to discard what opening the panel sent, which must not count as the result of a
    // tap.
    game.sent();
    return panel;
  };
  const parts = tappable(openAlone());
  // Only the place in the list is carried over, because the nodes belong to a panel that is
  // released by the next opening. This needs `open` to build the same parts in the same order each
  // time.
  return parts.flatMap((_, place) => {
    const panel = openAlone();
    const first = tap(tappable(panel)[place]);
    const opened = panels().filter((one) => one !== panel);
    // Goes one level deep: panels opened by these second taps are not searched.
    return [...first, ...opened.flatMap(tappable).flatMap((part) => tap(part))];
  });
}

test.each([21, 22, 23, 24])("tab %i of a neighbour's line-up can only be looked at", (panelType) => {
  // who wears most
  const open = () => openPanel(game, SpiritsMain, { panelType: [panelType], index: 0 });
  // Without this, a panel that came up empty would pass the next check, as it has nothing to tap.
  expect(tappable(open()).length).toBeGreaterThan(8);
  expect(sentFrom(open)).toEqual([]);
});

test("a neighbour's card only asks for friendship and for a duel", () => {
  const open = () => {
    const card = openPanel(game, OtherPlayerUI, { userId: NEIGHBOUR });
    game.receive(MsgHead.DseQueryUserInfo, neighbour);
    game.receive(MsgHead.DseFriendOpt, { type: FriendOpt.List });
    game.stage.step(2000);
    return card;
  };
  // The comparison is exact, so a further message, a repeated one or another order fails as well.
  expect(sentFrom(open)).toEqual(["DceFriendOpt", "DceBattleStart"]);
});
