/*
 * Opens the panel in a test game and checks what touches do to it and whether its red dots match
 * those of the home screen. The dots are read from the skins themselves, so one added to the home
 * button without a counterpart in the panel makes the second test fail.
 */
import { expect, test, vi } from "vitest";
import { Component, type Node } from "#engine";
import { ObjectState, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { Dot } from "#uikit";
import { openPanel, told } from "../testing";
import { MainFaceMore } from "./main-face-more";

test("a lock says from when on its way is open; any other touch closes, and opens what it touched", () => {
  const game = createTestGame({
    main_activity: { 31: { id: 31, levelId: 1 }, 32: { id: 32, levelId: 2 } },
    level_function: { 1: { id: 1, Level: 5 }, 2: { id: 2, Level: 20, Tips1_l: "from level 20 on" } },
  });
  // Level 10 lies between the two required levels, 5 and 20, so one way is open and the other
  // still locked.
  game.receive(MsgHead.DseUserInfo, { info: { level: 10 } });
  const goTo = vi.spyOn(Game, "mayOpenPanel").mockReturnValue(false);
  const panel = openPanel(game, MainFaceMore);

  game.stage.tap(panel.groupGuardian);
  expect([told(), panel.State]).toEqual([["from level 20 on"], ObjectState.Ready]);
  const way = panel.groupRank.getChildAt(0) as Node;
  game.stage.tap(way);
  expect(panel.State).toBe(ObjectState.Initial);
  expect(goTo.mock.lastCall?.[0][0]).toBe("game.ui.rank.RankPanel");
});

test("each red dot that calls the player here goes on to one of the ways", () => {
  const game = createTestGame();
  // One dot may stand for several calls: data of "3,7" counts as two.
  const dotsIn = (node: Node): string[] =>
    node instanceof Dot ? String(node.data).split(",").filter(Boolean) : (node.children as Node[]).flatMap(dotsIn);
  const home = new (skinned(Component, "ui_main"))();
  const calls = dotsIn(home.moreBtn);
  // Two empty lists would be equal as well, so the comparison below needs at least one call to
  // mean anything.
  expect(calls.length).toBeGreaterThan(0);
  expect(dotsIn(openPanel(game, MainFaceMore)).sort()).toEqual(calls.sort());
  // into the guild it goes by way of its map
  const map = new (skinned(Component, "ui_world_main"))();
  expect(dotsIn(map.btnGuild)).toEqual(dotsIn(home.guildBtn));
});
