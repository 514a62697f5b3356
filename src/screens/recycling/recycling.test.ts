import { expect, test } from "vitest";
import type { Group } from "#engine";
import { MsgHead } from "#protocol";
import { ReforgeSpirit } from "#protocol/requests/recycling";
import { createTestGame } from "#runtime/testing/index";
import { answer, openPanel } from "../testing";
import { ReforgeMain } from "./reforge-main";
import type { ReforgeSpiritsResolve } from "./reforge-spirits-resolve";

const [Fox, Wolf] = [7, 8];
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
  const part = (panel.partGroup.children[0] as unknown as { partGroup: Group }).partGroup
    .children[0] as unknown as ReforgeSpiritsResolve;
  game.sent();
  game.stage.tap(part.autoPlusBtn);
  const [[name, preview]] = game.sent() as [string, { action: number; tid: number[] }][];
  expect([name, preview.action, [...preview.tid].sort()]).toEqual([
    "DceReforgeSpirit",
    ReforgeSpirit.ResolvePreview,
    [Fox, Wolf],
  ]);
  expect(part.confirmBtn.visible).toBe(false);
  const list = { drops: [{ type: 9, index: 3, amount: 160 }] };
  game.receive(MsgHead.DseReforgeSpirit, { action: ReforgeSpirit.ResolvePreview, list });

  game.stage.tap(part.confirmBtn);
  const question = await answer(game, false);
  expect([question.includes("fox"), question.includes("wolf"), question.includes("×160")]).toEqual([true, false, true]);
  expect(game.sent()).toEqual([]);

  game.stage.tap(part.confirmBtn);
  await answer(game, true);
  expect(game.sent()).toEqual([["DceReforgeSpirit", { action: ReforgeSpirit.Resolve, tid: preview.tid }]]);
});
