/*
 * Checks the panel with a new player's gifts for seven days: the host's words, the day that the
 * button claims, the tip on the last day and when the server is asked. `tell` plays the server's
 * answer, and requests are read back with `game.sent()`, which also clears them between steps.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Config } from "#framework";
import { MsgHead } from "#protocol";
import { DropType } from "#rules";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager, TipManager } from "#uikit";
import { openPanel, told } from "../testing";
import { NewplayerSevenDayUI } from "./newplayer-seven-day-ui";

const LATER = 1;
const WAITING = 2;
const TAKEN = 3;

let game: TestGame;
beforeEach(() => {
  const days = [1, 2, 3, 4, 5, 6, 7];
  game = createTestGame({
    newplayer_sevenday_data: Object.fromEntries(days.map((id) => [id, { id, giftId: id }])),
    gift_data: { 1: { id: 1, GiftID: 2, Type: DropType.Spirit, Item: 41500, Count: 1 } },
    err_code: { 16: { ErrorWords_l: "taken" } },
  });
});

/**
 * Fills the list up to seven days with `LATER`, so `tell(TAKEN, WAITING)` means one day taken, one
 * waiting and five to come.
 */
const tell = (...states: number[]) =>
  game.receive(MsgHead.DseNewplayerSevendayOpt, {
    optype: 1,
    tasklist: [...states, ...Array(7).fill(LATER)].slice(0, 7).map((state) => ({ state })),
  });

// With two days waiting the host already speaks of the second, but the button takes the first.
// When the only day reached is taken, a tap sends nothing.
test.each([
  [[WAITING], "第一天", 1],
  [[TAKEN], "第一天", undefined],
  [[WAITING, WAITING], "九曲", 1],
  [[TAKEN, WAITING], "九曲", 2],
  [[TAKEN, TAKEN, WAITING], "来一天", 3],
])("with the days %j the host says %s…, and the button takes day %s", (states, words, param) => {
  const panel = openPanel(game, NewplayerSevenDayUI);
  tell(...states);
  expect(panel.banner.text).toContain(words);
  game.sent();
  game.stage.tap(panel.btnClaim);
  expect(game.sent()).toEqual(param ? [["DceNewplayerSevendayOpt", { optype: 2, param }]] : []);
});

test("until the last day comes, a tap on it tells who waits there", () => {
  const tips = vi.spyOn(TipManager, "RegisterTips");
  const { item7 } = openPanel(game, NewplayerSevenDayUI);
  // Hides the imported `told` within this test. `splice(0)` empties the record, so each call
  // returns only the tips registered on the last day's item since the call before.
  const told = () => tips.mock.calls.splice(0).flatMap(([part, drop]) => (part === item7 ? [drop] : []));
  tell(TAKEN, WAITING);
  expect(told()).toMatchObject([{ type: DropType.Spirit, id: 41500 }]);
  tell(TAKEN, TAKEN, TAKEN, TAKEN, TAKEN, TAKEN, WAITING);
  expect(told()).toEqual([]);
});

test("a refusal brings no reward, and neither it nor yesterday's news is shown the next time", () => {
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReset().mockReturnValue();
  openPanel(game, NewplayerSevenDayUI);
  tell(TAKEN, WAITING);
  game.receive(MsgHead.DseNewplayerSevendayOpt, { res: 16, optype: 2 });
  expect([told(), rewards.mock.calls]).toEqual([["taken"], []]);
  // Opens the panel anew and counts the requests which that causes.
  const asks = () => {
    game.sent();
    openPanel(game, NewplayerSevenDayUI);
    return game.sent().length;
  };
  const afterRefusal = asks();
  tell(TAKEN, WAITING);
  const onTheSameDay = asks();
  // Moves the server's clock on by a day in seconds. The panel asks after a refusal, is content
  // with news of the same day, and asks again on the next.
  Config.ServerTimer += 86_400;
  expect([afterRefusal, onTheSameDay, asks()]).toEqual([1, 0, 1]);
});
