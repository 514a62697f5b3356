/*
 * Checks when a feature opens for the player and which floating text explains a refusal. Each test
 * starts from a fresh game with four gate rows; level and guild arrive as server messages, while
 * the last stage is set directly on `StoryStage`. The questions answer with booleans, and the
 * texts they float are read back through `told`.
 */
import { beforeEach, describe, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { StoryStage } from "#rules";
import type { PanelPath } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { GetEnterDetail, GetEnterDetailByID, GetEnterInfo, GetEnterInfoByID } from "./feature-gate";
import { told } from "./testing";

/**
 * The level is written into the first tip, so an expected "level 10" also shows that the row with
 * 99 was not the one that refused.
 */
const row = (id: number, Level: number, more: object) => ({
  id,
  Level,
  Tips1_l: `level ${Level}`,
  Tips2_l: "guild",
  ...more,
});

let game: TestGame;

// Rows 5 and 6 name the same panel and the lookup takes the first match, so level 10 is enough.
// Row 7 stands for tab 2 of that panel and wants a guild as well. Row 8 has no panel and is
// reached by its id.
beforeEach(() => {
  game = createTestGame({
    level_function: {
      5: row(5, 10, { Panel: ["game.ui.town.TownPanelUI"] }),
      6: row(6, 99, { Panel: ["game.ui.town.TownPanelUI"] }),
      7: row(7, 10, { Panel: ["game.ui.town.TownPanelUI", "2"], Extra: 1 }),
      8: row(8, 1, { Extra: 2 }),
    },
    global_options_array: { 6: { Num: [10203, 2] } },
    err_code: { 1000002: { ErrorWords_l: "pass scene {0}" } },
  });
});

const player = (level: number, guild = "0") => {
  game.receive(MsgHead.DseUserInfo, { info: { level } });
  game.receive(MsgHead.DseGuildData, { id: guild });
};

// Tab 2 at level 9 fails both the panel's row and its own, yet one text floats, because the check
// stops at the first refusal.
describe("a panel is found by its name and tab", () => {
  test.each([
    { path: ["game.ui.town.TownPanelUI"], level: 9, isOpen: false, says: ["level 10"] },
    { path: ["game.ui.town.TownPanelUI", undefined], level: 10, isOpen: true, says: [] },
    { path: ["game.ui.town.TownPanelUI", 2], level: 9, isOpen: false, says: ["level 10"] },
    { path: ["game.ui.town.TownPanelUI", 2], level: 10, isOpen: false, says: ["guild"] },
    { path: ["game.ui.town.TownPanelUI", 3], level: 9, isOpen: false, says: ["level 10"] },
    { path: ["game.ui.town.TownPanelUI", 3], level: 10, isOpen: true, says: [] },
    { path: ["game.ui.mail.MailPanel"], level: 1, isOpen: true, says: [] },
  ])("$path at level $level: $isOpen $says", ({ path, level, isOpen, says }) => {
    player(level);
    const panel = path as unknown as PanelPath;
    expect(GetEnterDetail(panel)).toBe(isOpen);
    expect(told()).toEqual(says);
    // the silent question only looks at the level
    expect(GetEnterInfo(panel)).toBe(isOpen || says[0] === "guild");
  });
});

// Id 404 has no row and is therefore open. Row 8 passes the level-only question at level 20,
// although its stage is still missing.
test("a guild or a passed stage may be needed too, and the lists ask without a word", () => {
  player(20, "7");
  expect([GetEnterDetailByID(7), GetEnterDetailByID(404), GetEnterInfoByID(8)]).toEqual([true, true, true]);
  StoryStage.Instance.LastStage = undefined;
  expect(GetEnterDetailByID(8, false)).toBe(false);
  expect(told()).toEqual([]);
  // One stage short of the required 10203, so the refusal stands and names the scene.
  StoryStage.Instance.LastStage = 10202;
  expect(GetEnterDetailByID(8)).toBe(false);
  expect(told()).toEqual(["pass scene 2"]);
  StoryStage.Instance.LastStage = 10203;
  expect(GetEnterDetailByID(8)).toBe(true);
});
