/*
 * Checks which row's picture the panel shows with and without the level guide, and that closing
 * ends the guide.
 */
import { beforeEach, expect, test } from "vitest";
import { State } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel } from "../testing";
import { CommonExplainPanel } from "./common-explain-panel";

let game: TestGame;
// The player's level 20 matches row 9 and the requested topic matches row 3, so the two ways of
// looking up give different pictures.
beforeEach(() => {
  const row = { Step: 0, Classify: 0 };
  game = createTestGame({
    newplayer_levelup: {
      3: { ...row, id: 3, Level: 0, pic: "guild" },
      9: { ...row, id: 9, Level: 20, pic: "guardian" },
    },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 20 } });
});

test.each([
  [false, "assets/icon/explain/guild.jpg"],
  [true, "assets/icon/explain/guardian.jpg"],
])("help buttons explain their own topic, the guide of new levels the level's: %s", (isGuide, picture) => {
  State.Guide.IsLevelGuide = isGuide;
  const panel = openPanel(game, CommonExplainPanel, { panelType: [3] });
  expect(panel.explain.source).toBe(picture);
  game.stage.tap(panel.btnKnow);
  // The flag ends up false in both cases, even where it was true.
  expect([panel.onStage, State.Guide.IsLevelGuide]).toEqual([false, false]);
});
