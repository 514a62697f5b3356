/*
 * Runs two panels against a small game: the one that lists where a spirit's pieces come from, and
 * the one for the equipment of a position. A new game is built before each test from a few table
 * rows and three messages, with one spirit in the line-up. The tests then feed in further
 * messages, open a panel and look at what is visible, what was sent and what the player was told.
 */
import { beforeEach, expect, test } from "vitest";
import { registerClass } from "#engine";
import { BaseControl, Config } from "#framework";
import { type EquipmentInfo, MsgHead } from "#protocol";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import type { DebrisWayItem } from "./debris-way";
import { GetSpiritDebrisMain } from "./get-spirit-debris-main";
import { SpiritsEquipPart } from "./spirits-equip-part";

// Makes the name resolve to a bare class, whose UpdateRedpoint can be called without effect.
registerClass(
  "game.ui.spiritsSystem.SpiritsMain",
  class extends BaseControl {
    UpdateRedpoint() {}
  },
);

let game: TestGame;
const Fox = 7;
/**
 * Easy has its row in stage_data and Hard in stage_special_data; their chapters come in messages
 * of type 1 and type 2.
 */
const [Easy, Hard] = [10101, 1010201];
const [Sword, Blade, Crown] = [1, 2, 3];

beforeEach(() => {
  // Columns with -1 or [-1] are expected to give no row in the list of sources.
  const closed = { GetWays_2: -1, GetWays_3: [-1], GetWays_5: -1, GetWays_6: -1, GetWays_7: -1, GetWays_8: [-1] };
  // Both stages share these values, but Easy replaces dayAtkCount with -1, which the panel is
  // expected to show as unlimited (不限次数).
  const stage = { vitality: 6, dayAtkCount: 3, name_l: "lane", background: [1, 1] };
  const gear = (id: number, Type: number, Quality: number) => ({ [id]: { id, Type, Quality, icon: "x", Name_l: "" } });
  game = createTestGame({
    spirits_data: { [Fox]: { id: Fox, Name_l: "fox", SpiritsModelId: 70, Talent: "1", Quality: "4", FateID: [] } },
    spirits_model: { 70: { id: 70 } },
    talent: { 1: {} },
    spirits_piece_data: {
      [Fox]: {
        ...closed,
        id: Fox,
        iconId: Fox,
        name_l: "fox",
        Quality: 4,
        GetWays_1: [Easy, Hard],
        GetWays_4: 3,
        GetWays_13: 1,
      },
    },
    stage_data: { [Easy]: { ...stage, id: Easy, dayAtkCount: -1 } },
    stage_special_data: { [Hard]: { ...stage, id: Hard } },
    equipment: { ...gear(Sword, 1, 2), ...gear(Blade, 1, 4), ...gear(Crown, 2, 3) },
    equip_strengthen: { 1: { upCost: 100 }, 30: { upCost: 100 } },
    equip_type_coefficient: { 1: { coefficient: 2 }, 2: { coefficient: 1 } },
    equip_quality_coefficient: { 2: { coefficient: 1 }, 3: { coefficient: 1 }, 4: { coefficient: 1 } },
    err_code: { 1000009: { ErrorWords_l: "worn" }, 1000014: { ErrorWords_l: "at its cap" } },
  });
  // The tables, the user, the spirits and the line-up have to be in place before a test opens a
  // panel.
  game.receive(MsgHead.DseUserInfo, { info: { level: 10, vipLevel: 1 }, currency: { gold: "200", vitality: 50 } });
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [{ tid: Fox, level: 1, skin: 70 }] });
  game.receive(MsgHead.DseFormationInfo, { forms: [{ tid: Fox, pos: 1 }] });
});

test("the sources of a spirit's pieces offer what the stars allow", () => {
  const chapter = (stageid: number, star: number) => ({
    chapterid: 1,
    nextstageid: 10301,
    lastjuniorstageid: 10206,
    scenelist: [{ sceneid: 1, stagelist: [{ stageid, star, todaytimes: 1 }] }],
  });
  const stars = (easy: number, hard: number) => {
    game.receive(MsgHead.DseStageInfo, { type: 1, allchapter: [chapter(Easy, easy)] });
    game.receive(MsgHead.DseStageInfo, { type: 2, allchapter: [chapter(Hard, hard)] });
  };
  // Turns each row into a short text: a stage gives its visible button or lock with the tries
  // left, such as "fight 2/3", and another source gives the name of its column.
  const offered = (panel: GetSpiritDebrisMain) =>
    (panel.itemsGroup.rows as DebrisWayItem[]).map(({ data, challengeBtn, sweepBtn, nopassTxt, remaintimesTxt }) =>
      data.stage
        ? [[challengeBtn, "fight"] as const, [sweepBtn, "sweep"] as const, [nopassTxt, "locked"] as const]
            .filter(([part]) => part.visible)
            .map(([, what]) => `${what} ${remaintimesTxt.text}`)
            .join()
        : data.column,
    );
  // With no star Easy is locked. One star on Hard allows a fight, and one try used of three leaves
  // 2/3.
  stars(0, 1);
  expect(offered(openPanel(game, GetSpiritDebrisMain, { data: Fox }))).toEqual([
    "locked 不限次数",
    "fight 2/3",
    "GetWays_13",
  ]);
  // Two stars open Easy for fighting, and three on Hard bring the sweep in place of the fight.
  stars(2, 3);
  const panel = openPanel(game, GetSpiritDebrisMain, { data: Fox });
  expect(offered(panel).slice(0, 2)).toEqual(["fight 不限次数", "sweep 2/3"]);
  // Takes out what has been sent so far, so that the last check sees the sweep alone. Its `times`
  // of 2 are the tries left.
  game.sent();
  const hard = panel.itemsGroup.rows[1] as DebrisWayItem;
  game.stage.tap(hard.sweepBtn);
  game.stage.tap(hard.sweepgoBtn);
  expect(game.sent()).toEqual([["DceBattleSweep", { targetID: String(Hard), type: 2, times: 2 }]]);
});

test("equipment of a position: dots where something can be done, and all of it at one tap", () => {
  const piece = (oid: number, tid: number, pos: number, enhanceLevel = 1): Partial<EquipmentInfo> => ({
    ...{ oid: String(oid), tid, pos, enhanceLevel },
  });
  const wear = (...equipments: Partial<EquipmentInfo>[]) =>
    game.receive(MsgHead.DseAllEquipmentInfo, { infos: equipments as EquipmentInfo[] });
  const place = { place: game.stage } as object;
  const open = () => openPanel(game, SpiritsEquipPart, { data: { tid: Fox }, ...place });
  // The dots of the single slots come first and that of the whole position last.
  const dots = (part: SpiritsEquipPart) => [
    ...part.equipArray.map(({ thisComponent }) => thisComponent.dotEquip.visible),
    part.ngbeiDot.visible,
  ];
  // The last dot hangs on the Blade at pos 0: it is lit here and goes out below, where only the
  // Blade is left out. The Crown at level 30 has no dot in either case.
  wear(piece(1, Sword, 1), piece(2, Crown, 1, 30), piece(3, Blade, 0));
  // With the setting off no dot may show, even though the same gear lights two of them once it is
  // on.
  Config.IsShowDot = false;
  expect(dots(open())).not.toContain(true);
  Config.IsShowDot = true;
  expect(dots(open())).toEqual([true, false, false, false, true]);
  wear(piece(1, Sword, 1), piece(2, Crown, 1, 30));
  const part = open();
  expect(dots(part)).toEqual([true, false, false, false, false]);
  expect(part.equippos).toEqual([1, 2]);
  game.stage.addChild(part);
  game.stage.tap(part.one_strengthen);
  // The second tap comes before any answer, and still just one request is expected.
  game.stage.tap(part.one_strengthen);
  expect(game.sent()).toEqual([["DceOnekeyEquipmentOpt", { type: 2, pos: 1 }]]);
  // Three answers, three messages: the cap for 903, success for 0 with type 1, and too few coins
  // (铜钱不足) for 501.
  game.receive(MsgHead.DseOnekeyEquipmentOpt, { res: 903, type: 2, pos: 1 });
  game.receive(MsgHead.DseOnekeyEquipmentOpt, { res: 0, type: 1, pos: 1 });
  game.receive(MsgHead.DseOnekeyEquipmentOpt, { res: 501, type: 2, pos: 1 });
  expect(told()).toEqual(["at its cap", "worn", expect.stringContaining("铜钱不足")]);
});
