/*
 * Plays a small game against PieceUI: server messages are received by hand, and taps on rows and
 * tabs are judged by the rows that follow, the messages sent and the words told. Each test starts
 * from the stock set in beforeEach, with one spirit of each state: owned, short of pieces, and
 * ready to be made.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { BagManager } from "#uikit";
import { openPanel, told } from "../testing";
import type { PieceItem } from "./piece-item";
import { PieceUI } from "./piece-ui";

let game: TestGame;

const [Owned, Fox, Crane] = [7, 8, 9];
const [Sword, Bell] = [31, 32];

beforeEach(() => {
  const spirits = { [Owned]: "wolf", [Fox]: "fox", [Crane]: "crane" };
  const table = <R>(row: (id: number, name: string) => R) =>
    Object.fromEntries(Object.entries(spirits).map(([id, name]) => [id, row(Number(id), name)]));
  // 30 pieces make a spirit and 5 a sword; the bell has `synthetic` 0 and gets no row, though 9 of
  // its pieces are owned.
  game = createTestGame({
    spirits_data: table((id) => ({ id, fragmentNumber: 30 })),
    spirits_piece_data: table((id, name_l) => ({ id, iconId: id, name_l, Quality: 3 })),
    equipment: {
      [Sword]: { id: Sword, Name_2_l: "sword", Quality: 3, synthetic: 5 },
      [Bell]: { id: Bell, Name_2_l: "bell", Quality: 3, synthetic: 0 },
    },
    err_code: { 4: { ErrorWords_l: "not now" } },
  });
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: Owned }] });
  own(1, {});
  own(6, { [Owned]: 40, [Fox]: 29, [Crane]: 30 });
  own(8, { [Sword]: 5, [Bell]: 9 });
});

/**
 * Stands below beforeEach, which can still call it: the hook runs after the whole module has been
 * evaluated.
 */
const own = (type: number, pieces: Record<number, number>) =>
  game.receive(MsgHead.DseStorageList, {
    type,
    items: Object.entries(pieces).map(([tid, amount]) => ({ tid: Number(tid), amount })),
  });

const rows = (panel: PieceUI) => panel.list.rows as PieceItem[];
const shown = (panel: PieceUI) => rows(panel).map((row) => [row.nameTxt.text, row.prograssTxt.text, row.state]);

test("pieces are made into a spirit, once for each tap that is answered", () => {
  const panel = openPanel(game, PieceUI);
  expect(shown(panel)).toEqual([
    ["crane", "30/30", "enough"],
    ["fox", "29/30", "short"],
    ["wolf", "40/30", "owned"],
  ]);
  game.stage.tap(rows(panel)[0].TogetherBtn);
  game.stage.tap(rows(panel)[0].TogetherBtn);
  // The second tap sends nothing, as the first still waits for its answer.
  expect(game.sent()).toEqual([["DceCombineDebris", { type: 6, id: [Crane], param: 1 }]]);
  game.receive(MsgHead.DseCombineDebris, { type: 6, id: [Crane], code: 4 });
  game.stage.tap(rows(panel)[2].breakthrough);
  expect(told()).toEqual(["not now", "它已经在你身边了，碎片留着突破用吧"]);

  game.stage.tap(rows(panel)[0].TogetherBtn);
  // The refusal freed the button: one more message has gone out since the last look at `sent`.
  expect(game.sent()).toHaveLength(1);
  // 30 - 29 leaves one crane piece, so its row stays; the new spirit then moves it to the last
  // group.
  game.receive(MsgHead.DseItemChange, { list: { drops: [{ type: 6, index: Crane, amount: -29 }] } });
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid: Crane }] });
  expect(shown(panel).map(([name, , state]) => [name, state])).toEqual([
    ["fox", "short"],
    ["wolf", "owned"],
    ["crane", "owned"],
  ]);
});

test("the opener chooses the tab, which stays for the next opening", () => {
  openPanel(game, PieceUI, { panelType: [2] });
  // No `panelType` this time, and equipment is still shown.
  const panel = openPanel(game, PieceUI);
  expect(shown(panel)).toEqual([["sword", "5/5", "enough"]]);
  game.stage.tap(panel.tab_1);
  expect(rows(panel)).toHaveLength(3);
});

test("each piece of equipment that was made is shown as one", () => {
  const rewards = vi.spyOn(BagManager, "OpenMultipleRewards").mockReturnValue();
  openPanel(game, PieceUI, { panelType: [2] });
  game.receive(MsgHead.DseCombineDebris, { type: 8, id: [Sword] });
  // Pieces of type 8 come back as equipment of type 7.
  expect(rewards.mock.lastCall?.[0]).toMatchObject([{ type: 7, id: Sword, count: 1 }]);
});
