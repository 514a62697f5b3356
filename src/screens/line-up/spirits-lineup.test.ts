/*
 * Tests the line-up screen as a player uses it: figures are dragged and tapped, and the requests,
 * messages and returned nodes are compared. Before each test Fox stands in slot 2 and Wolf in slot
 * 6, while Crane, Owl and Toad are free. Slots count from 0 here, but the pos1 and pos2 of a
 * request count from 1.
 */
import { beforeEach, expect, test } from "vitest";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { Loading } from "#uikit";
import { openPanel, told } from "../testing";
import type { SpiritListItem } from "./spirit-list-item";
import { SpiritListPanel } from "./spirit-list-panel";
import { SpiritsLineup } from "./spirits-lineup";

let game: TestGame;
let panel: SpiritsLineup;
const [Fox, Wolf, Crane, Owl, Toad] = [7, 8, 9, 10, 11];

beforeEach(async () => {
  const spirit = { SpiritsModelId: 70, Talent: "1", Quality: "4|5", FateID: [] };
  const option = (Num: number) => ({ Num, Des_l: "" });
  game = createTestGame({
    spirits_data: Object.fromEntries([Fox, Wolf, Crane, Owl, Toad].map((id) => [id, spirit])),
    spirits_model: { 70: { SpiritsModel: "fox" } },
    talent: { 1: {} },
    global_options: Object.fromEntries([1, 1, 1, 1, 30, 1, 1].map((level, i) => [11 + i, option(level)])),
    guardian_data: Object.fromEntries(
      [1, 2].map((id) => [
        id,
        {
          id,
          Name_l: "",
          Attribute_Growth_1: [],
          Attribute_Growth_2: [],
          Attribute_Growth_3: [],
          HaloType: [],
          HaloValue: [],
        },
      ]),
    ),
    err_code: { 207: { ErrorWords_l: "at level {0}" }, 1000024: { ErrorWords_l: "stay" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 25, power: 300 } });
  // The free ones come as Owl, Crane, Toad, and the chooser has to show them the other way round,
  // so a missing sort would be noticed.
  game.receive(MsgHead.DseAllSpiritInfo, {
    soldiers: [
      { tid: Owl, skin: 70, level: 3 },
      { tid: Crane, skin: 70, level: 2 },
      { tid: Toad, skin: 70, upgraded: 1 },
      ...[Fox, Wolf].map((tid) => ({ tid, skin: 70 })),
    ],
  });
  lineUp({ 2: Fox, 6: Wolf });
  panel = openPanel(game, SpiritsLineup);
  await game.stage.wait();
});

/**
 * Places that aren't named get tid 0, so each call replaces the whole formation.
 */
const lineUp = (places: Record<number, number>) =>
  game.receive(MsgHead.DseFormationInfo, {
    forms: Array.from({ length: 7 }, (_, slot) => ({ pos: slot + 1, tid: places[slot] ?? 0 })),
  });

/**
 * The children lie in another order than the slots: slot 2 is child 0, and slot 0 is child 5.
 */
const viewOf = (slot: number) => panel.dragGroup.getChildAt([2, 1, 3, 5, 6, 0, 4].indexOf(slot));
const middle = (slot: number) => viewOf(slot).localToGlobal(55, 90);
/**
 * A second point, lower in the same place, so that a drop needn't hit the middle to count.
 */
const feet = (slot: number) => viewOf(slot).localToGlobal(55, 175);

const drag = (from: number, to: { x: number; y: number }) => game.stage.drag(middle(from), to);

test.each([
  ["to a free place", 2, 0, { pos1: 3, pos2: 1, tid: Fox }],
  ["to a taken reserve place", 2, 6, { pos1: 3, pos2: 7, tid: Fox }],
  ["from reserve to reserve", 6, 5, { pos1: 7, pos2: 6, tid: Wolf }],
])("a figure is dragged %s", (_what, from, to, request) => {
  drag(from, feet(to));
  expect(game.sent()).toEqual([["DceSwitchFormation", request]]);
  // The answer carries no level, so the placeholder ends up empty. What matters is that a refusal
  // is told and still takes the loading cover away.
  game.receive(MsgHead.DseSwitchFormation, { code: 207 });
  expect([told(), Loading.Ins.State]).toEqual([["at level "], ObjectState.Initial]);
});

test.each([
  ["a closed place", 4, "at level 30"],
  ["a free reserve place, which would leave a gap", 5, "stay"],
])("a figure can't be dragged to %s", (_what, to, reason) => {
  drag(2, middle(to));
  expect([game.sent(), told()]).toEqual([[], [reason]]);
});

test("a figure that is let go anywhere else returns", () => {
  const { headGroup } = viewOf(2);
  const { x, y } = middle(2);
  // 60 to the side is too far for a tap, and 200 down lies on no place, so neither the chooser nor
  // a request may follow.
  drag(2, { x: x + 60, y: y + 200 });
  expect([game.sent(), headGroup.parent]).toEqual([[], viewOf(2)]);
});

test("a tap lets choose who is to stand there: the team first, then the others by their worth", async () => {
  game.stage.tap(viewOf(2).headGroup);
  await game.stage.wait(400);
  const chooser = Game.Module.Get(SpiritListPanel);
  const rows = chooser.list.rows as SpiritListItem[];
  expect(rows.map((row) => [row.data.data.tid, row.alreadylineup.visible, row.lineup.label])).toEqual([
    [Fox, true, "留下"],
    [Wolf, true, "换位"],
    ...[Toad, Crane, Owl].map((tid) => [tid, false, "上阵"]),
  ]);
  // Rows 0 and 1 are the team, so row 2, Toad, is the first one without a place.
  expect(chooser.levelGuildGetChild).toBe(rows[2].lineup);
  game.stage.tap(rows[3].lineup);
  // Only one place is named, since nobody was dragged: pos2 is missing from the request.
  expect([chooser.onStage, game.sent()]).toEqual([false, [["DceSwitchFormation", { pos1: 3, tid: Crane }]]]);

  lineUp({ 2: Crane, 6: Wolf });
  game.receive(MsgHead.DseSwitchFormation, { code: 0 });
  drag(2, middle(0));
  // The drag has to send Crane's tid and no longer Fox's, so the handlers must read who stands
  // there at the moment of the drop.
  expect(game.sent()).toEqual([["DceSwitchFormation", { pos1: 3, pos2: 1, tid: Crane }]]);
});

test("another guardian comes along", () => {
  // Guardian 1 is in use, so the panel opens on it, and the second row has to be tapped before
  // there is a button to line up.
  game.receive(MsgHead.DseAllGuardianInfo, { guardianlist: [{ tid: 1 }, { tid: 2 }], soldierid: 1 });
  const opened = openPanel(game, SpiritsLineup);
  game.stage.tap(opened.guardians.rows[1]);
  game.stage.tap(opened.guardianlineup);
  // toMatchObject lets the action of the request go unchecked.
  expect(game.sent()).toMatchObject([["DceGuardianDevelop", { guardianid: 2 }]]);
});
