/*
 * Plays the recycling panel against a test game, for spirits and for equipment. The usual path is
 * to let the plus button choose, confirm, answer a question if precious things are among them, and
 * then feed in the server's reply. Besides the requests, the tests check that a refusal or a
 * change of tab leaves the player able to go on and doesn't lose the rewards.
 */
import { expect, test } from "vitest";
import type { Group } from "#engine";
import { MsgHead } from "#protocol";
import { ReforgeSpirit } from "#protocol/requests/recycling";
import { Game } from "#runtime";
import { createTestGame } from "#runtime/testing/index";
import { MultipleRewards } from "#uikit";
import { answer, openPanel } from "../testing";
import type { ReforgeEquipResolve } from "./reforge-equip-resolve";
import { type ReforgeEquipPart, ReforgeMain, type ReforgeSpiritPart } from "./reforge-main";
import type { ReforgeSpiritsResolve } from "./reforge-spirits-resolve";

const [Fox, Wolf] = [7, 8];
/**
 * Only name and quality differ between the two, so quality alone decides who is named in the
 * question.
 */
const spirit = (Name_l: string, Quality: string) => ({
  ...{ Name_l, Quality, SpiritsModelId: 70, Talent: "1", FateID: [] },
});

test("precious spirits only go after the player has read who goes and what comes back", async () => {
  const game = createTestGame({
    spirits_data: { [Fox]: spirit("fox", "5"), [Wolf]: spirit("wolf", "2") },
    spirits_model: { 70: {} },
    talent: { 1: {} },
    spirit_collect_data: { 1: {} },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  game.receive(MsgHead.DseAllSpiritInfo, {
    soldiers: [Fox, Wolf].map((tid) => ({ tid, skin: 70, level: 1 })),
  });
  const panel = openPanel(game, ReforgeMain);
  // The way's own part sits two levels down: the panel holds a host with the tabs, and the host
  // holds the part.
  const part = (panel.partGroup.children[0] as unknown as { partGroup: Group }).partGroup
    .children[0] as unknown as ReforgeSpiritsResolve;
  game.sent();
  game.stage.tap(part.autoPlusBtn);
  const [[name, preview]] = game.sent() as [string, { action: number; tid: number[] }][];
  // The ids are sorted in a copy, as the order of choosing doesn't matter here.
  expect([name, preview.action, [...preview.tid].sort()]).toEqual([
    "DceReforgeSpirit",
    ReforgeSpirit.ResolvePreview,
    [Fox, Wolf],
  ]);
  expect(part.confirmBtn.visible).toBe(false);
  // A refused preview has to bring the button back too, or the player would be stuck.
  game.receive(MsgHead.DseReforgeSpirit, { code: 2 });
  expect(part.confirmBtn.visible).toBe(true);
  const list = { drops: [{ type: 9, index: 3, amount: 160 }] };
  game.receive(MsgHead.DseReforgeSpirit, { action: ReforgeSpirit.ResolvePreview, list });

  game.stage.tap(part.confirmBtn);
  const question = await answer(game, false);
  // Fox, of quality 5, is named and wolf, of quality 2, is not; the 160 comes from the preview.
  expect([question.includes("fox"), question.includes("wolf"), question.includes("×160")]).toEqual([true, false, true]);
  expect(game.sent()).toEqual([]);

  game.stage.tap(part.confirmBtn);
  await answer(game, true);
  // Exactly the ids of the preview go out, so the player gets what was read.
  expect(game.sent()).toEqual([["DceReforgeSpirit", { action: ReforgeSpirit.Resolve, tid: preview.tid }]]);

  // the player may have gone on to the other way by then
  game.stage.tap((panel.partGroup.children[0] as unknown as ReforgeSpiritPart).tab_1);
  game.receive(MsgHead.DseReforgeSpirit, { action: ReforgeSpirit.Resolve, code: 0, list });
  // Lets the time of the animation pass before the rewards are looked for.
  game.stage.step(5000);
  expect(Game.Module.Get(MultipleRewards).data?.[0].count).toBe(160);
});

test.each([
  [0, ReforgeSpirit.ResolvePreview],
  [2, ReforgeSpirit.RebirthPreview],
])("way %i asks what comes back, also while nobody is chosen", (way, action) => {
  const game = createTestGame();
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  openPanel(game, ReforgeMain, { panelType: [way] });
  // With nobody chosen the request holds no `tid`. Other requests may go out on opening, so this
  // one just has to be among them.
  expect(game.sent()).toContainEqual(["DceReforgeSpirit", { action }]);
});

test("the least pieces of equipment go first, precious ones after a question, and 80% comes back", async () => {
  const row = (id: number, Quality: number) => ({
    id,
    Quality,
    Type: 1,
    Name_l: `q${Quality}`,
    icon: "",
    ResolveReturn: 0,
  });
  const game = createTestGame({ equipment: { 1: row(1, 1), 4: row(4, 4) } });
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  // Piece "0" has quality 4, the other five have quality 1, and each has cost 100 gold.
  const free = [4, 1, 1, 1, 1, 1].map((tid, i) => ({ oid: String(i), tid, enhanceLevel: 1, costgold: 100 }));
  game.receive(MsgHead.DseAllEquipmentInfo, { infos: free });
  const panel = openPanel(game, ReforgeMain, { panelType: [1] });
  const part = (panel.partGroup.children[0] as unknown as { partGroup: Group }).partGroup
    .children[0] as unknown as ReforgeEquipResolve;
  game.sent();
  game.stage.tap(part.autoPlusBtn);
  game.stage.tap(part.confirmBtn);
  // The five plain pieces go without a question, last one first, and "0" is left out. The field is
  // called `tid` but carries each piece's `oid`.
  expect(game.sent()).toEqual([["DceReforgeEquip", { action: 1, tid: ["5", "4", "3", "2", "1"] }]]);

  // Now the precious piece is the only one left to choose, so confirming has to ask.
  game.receive(MsgHead.DseAllEquipmentInfo, { infos: free.slice(0, 1) });
  game.receive(MsgHead.DseReforgeEquip, { action: 1, code: 2 });
  game.stage.tap(part.autoPlusBtn);
  game.stage.tap(part.confirmBtn);
  // 80% of the 100 gold spent on it.
  expect(await answer(game, false)).toContain("×80");
});

test("whoever leaves while the fire burns still gets what came back, and can go on", () => {
  const row = { id: 1, Quality: 1, Type: 1, Name_l: "cap", icon: "", ResolveReturn: 0 };
  const game = createTestGame({ equipment: { 1: row } });
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  game.receive(MsgHead.DseAllEquipmentInfo, { infos: [{ oid: "0", tid: 1, enhanceLevel: 1 }] });
  const host = openPanel(game, ReforgeMain, { panelType: [1] }).partGroup.children[0] as unknown as ReforgeEquipPart;
  const part = host.partGroup.children[0] as unknown as ReforgeEquipResolve;
  game.stage.tap(part.autoPlusBtn);
  game.stage.tap(part.confirmBtn);
  const list = { drops: [{ type: 9, index: 5, amount: 20 }] };
  game.receive(MsgHead.DseReforgeEquip, { action: 1, code: 0, list });
  // Leaves the way right after the reply, with no time step between, so the rewards can't wait for
  // the animation to end.
  game.stage.tap(host.tab_1);
  const rewards = Game.Module.Get(MultipleRewards);
  expect([rewards.onStage, rewards.data?.[0].count]).toEqual([true, 20]);

  rewards.Release();
  game.sent();
  game.stage.tap(host.tab_0);
  game.stage.tap(part.autoPlusBtn);
  game.stage.tap(part.confirmBtn);
  // The list of equipment was never updated, so piece "0" is still there to choose; that the
  // request goes out shows that the part isn't blocked by the run that was cut short.
  expect(game.sent()).toEqual([["DceReforgeEquip", { action: 1, tid: ["0"] }]]);
});
