/*
 * Sends events over the bus and checks how the game reacts: it opens a panel or says that there is
 * none, ends over a lost file, and asks the server for a battle. The setup puts the texts back
 * before each test, because a test may replace the whole language.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { BaseControl, Controller, HttpRequest, Scenes, UIValueType } from "#framework";
import { Game, OpenPanelEvent } from "./game";
import type { PanelPath } from "./open-panel";
import { createTestGame, type TestGame } from "./testing";
import { shown, useTestDialogs } from "./testing/dialogs";

const opened: unknown[] = [];
class Panel extends BaseControl {
  override Load(): void {
    // Notes the tab as the panel sees it while loading, in the array that the bus handler made of
    // it.
    opened.push(this.GetValue(UIValueType.panelType));
  }
}
registerClass("game.ui.mail.MailPanel", Panel);

let game: TestGame;

beforeEach(() => {
  useTestDialogs();
  game = createTestGame();
  Game.language = { common: { confirm_resClose: "lost: ", confirm_yes: "", confirm_no: "" } };
});

test("a way into a feature that isn't there yet says so", () => {
  Game.language = { common: { comingSoon: "soon" } };
  Controller.SendName(OpenPanelEvent, ["game.ui.Missing"]);
  expect(shown.floating).toEqual(["soon"]);
});

test("panels open by name, on their tab, if the player may", () => {
  const open = (...path: PanelPath) => Controller.SendName(OpenPanelEvent, path);
  open("game.ui.mail.MailPanel", "2");
  // Without a tab, parseInt reads the text "undefined" and gives NaN, while the "2" before became
  // the number 2.
  open("game.ui.mail.MailPanel");
  const gate = vi.spyOn(Game, "mayOpenPanel");
  // The bus handler looks the gate up on Game at each call, so the spy works at once. It lets tab
  // 1 through and stops tab 2, which therefore never reaches opened.
  gate.mockImplementation(([name, tab]) => name === "game.ui.mail.MailPanel" && tab === 1);
  open("game.ui.mail.MailPanel", 1);
  open("game.ui.mail.MailPanel", 2);
  expect(opened).toEqual([[2], [Number.NaN], [1]]);
  // The setup restores no mocks, so without this the gate would stay in place for the tests that
  // follow.
  gate.mockRestore();
});

test("a file that can't be had ends the game", () => {
  Controller.SendName(HttpRequest.FileLostEvent, "cfg/config.zip");
  expect(shown.question).toMatchObject({ text: "lost: cfg/config.zip", isNotice: true });
});

test("asks the server for a battle", () => {
  game.stage.step(3100);
  // The rank that is undefined isn't copied into the request; the 7 goes out as targetRank.
  Scenes.openBattle(3, "10101", undefined, 7);
  expect(game.sent()).toEqual([["DceBattleStart", { targetID: "10101", type: 3, targetRank: 7 }]]);
});
