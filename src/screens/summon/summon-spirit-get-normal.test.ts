/*
 * Plays the reveal panel in a test game: entries or server messages go in, time passes on the test
 * stage, and the labels and visible parts are compared. Each test begins with a new game of four
 * spirits and a released panel.
 */
import { beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { revealSpirits } from "#uikit";
import { openPanel } from "../testing";
import { SummonSpiritGetNormal } from "./summon-spirit-get-normal";

let game: TestGame;

/**
 * These double as keys of the config below; an id such as 404 has no entry there.
 */
const [Owl, Fox, Phoenix, Bear] = [1, 2, 3, 4];
const spirit = (id: number, Name_l: string, Grade: number) => ({
  id,
  Name_l,
  Grade,
  SpiritsModelId: 1,
  Talent: "1",
  Quality: "3",
});

beforeEach(() => {
  game = createTestGame({
    spirits_data: {
      [Owl]: spirit(Owl, "owl", 1),
      [Fox]: spirit(Fox, "fox", 2),
      [Phoenix]: spirit(Phoenix, "phoenix", 5),
      [Bear]: spirit(Bear, "bear", 3),
    },
    spirits_model: { 1: { SpiritsModel: "figure" } },
    talent: { 1: {} },
    // the places of the line-up open at these levels
    global_options: { 11: { Num: 1 }, 12: { Num: 1 }, 13: { Num: 4 } },
  });
  // Releasing clears the entries and values, so no test sees the spirits of the one before.
  Game.Module.Get(SummonSpiritGetNormal).Release();
});

async function reveal(...ids: number[]): Promise<SummonSpiritGetNormal> {
  revealSpirits(ids);
  // Long enough for the panel to open, but too short for the information to appear, which the
  // hasty tap relies on.
  await game.stage.wait(100);
  return Game.Module.Get(SummonSpiritGetNormal);
}

test("spirits come one after the other, and nobody is skipped by a hasty tap", async () => {
  // The model divides 20 by 10 and notes spirit 2 as new, so the fox gets the mark and the owl
  // does not.
  game.receive(MsgHead.DseCollectOpt, { type: 2, active_id: 10 * Fox });
  const panel = await reveal(Owl, 404, Fox);
  const tap = () => game.stage.tap(panel.imageBg);
  tap();
  expect([panel.labelName.text, panel.pieceRate.text, panel.information.visible]).toEqual(["owl", "1/3", false]);
  await game.stage.wait(1000);
  expect([panel.information.visible, panel.spiritNew.visible]).toEqual([true, false]);
  // This tap leaves the owl for the unknown 404, which still counts as 2 of 3.
  tap();
  // nobody knows the second one: the next tap goes on
  tap();
  await game.stage.wait(1000);
  expect([panel.labelName.text, panel.pieceRate.text, panel.spiritNew.visible]).toEqual(["fox", "3/3", true]);
  game.stage.tap(panel.btnClose);
  expect(panel.onStage).toBe(false);
});

test("a rare spirit has an entrance of its own, which a tap skips", async () => {
  const panel = await reveal(Phoenix);
  await game.stage.wait(1000);
  // An ordinary spirit shows its information by now; the phoenix, with grade 5, is still making
  // its entrance.
  expect(panel.information.visible).toBe(false);
  game.stage.tap(360, 400);
  await game.stage.wait(1000);
  expect(panel.information.visible).toBe(true);
});

// Places open at levels 1, 1 and 4, and two are taken. At level 4 the third is free; at level 3
// there is none, so a newcomer has to be rarer. The bear has grade 3 and is set against the fox,
// who is at level 8 while the owl is at 9. Another fox gets no line.
test.each([
  ["for whom the line-up has a place", Fox, 4, "队里还有空位，去镇上的“阵容”请它上阵吧"],
  ["who is much rarer than somebody there", Bear, 3, "养起来比fox更强，去镇上的“阵容”换它上阵吧"],
  ["who is one of many", Fox, 3, ""],
])("a new spirit %s", async (_who, id, level, invitation) => {
  game.receive(MsgHead.DseUserInfo, { info: { level } });
  // the owl has come further
  const soldiers = [Owl, Fox].map((tid, place) => ({ tid, level: 9 - place }));
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers });
  game.receive(MsgHead.DseFormationInfo, { forms: soldiers.map(({ tid }, place) => ({ pos: place + 1, tid })) });
  const { canJoin } = await reveal(id);
  await game.stage.wait(1000);
  expect([canJoin.text, canJoin.visible]).toEqual([invitation, !!invitation]);
});

// The same drop of five pieces is named as pieces or as the spirit itself, depending on trans
// alone.
test.each([
  ["by themselves are no new spirit", false, "fox碎片", "得到"],
  ["in place of a spirit tell that it is at home", true, "fox", "已经在家了"],
])("pieces %s", async (_what, trans, name, words) => {
  const panel = openPanel(game, SummonSpiritGetNormal);
  panel.SetValue(SummonSpiritGetNormal.SpiritsDropData, [{ type: 6, index: Fox, amount: 5, trans }]);
  // The panel is already open, so the new value has to be shown by hand.
  panel.UpdateSpiritsData();
  await game.stage.wait(1000);
  expect([panel.labelName.text, panel.hadSpirit.text.includes(words), panel.information.visible]).toEqual([
    name,
    true,
    true,
  ]);
});
