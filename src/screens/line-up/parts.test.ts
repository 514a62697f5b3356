/*
 * Tests the bond tab and the info tab of SpiritsMain against a small made-up game: messages go in
 * through receive, and the tests look at the parts' own nodes and at what was sent. Each test
 * starts from the same player, who has Fox as the only spirit, standing in slot 2, with one of its
 * three bonds made.
 */
import { beforeEach, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { SpiritsFatePart } from "./spirits-fate-part";
import { SpiritsInfoPart } from "./spirits-info-part";
import { SpiritsMain } from "./spirits-main";

let game: TestGame;
const [Fox, Wolf, Crane, Owl] = [7, 8, 9, 10];

beforeEach(() => {
  const spirit = (Name_l: string, FateID: number[] = []) => ({
    ...{ Name_l, SpiritsModelId: 70, Talent: "1", Quality: "4", NormalSkill: 1, FurySkill: 1, PassiveSkill: 1 },
    ...{ FateID, FateBuff: [1, 1, 1], FateValue: [250, 500, 600] },
  });
  // The partners' ids share their index with FateBuff and FateValue, so Fox's bond with Wolf is
  // worth 250, that with Crane 500 and that with Owl 600.
  game = createTestGame({
    spirits_data: {
      [Fox]: spirit("fox", [Wolf, Crane, Owl]),
      [Wolf]: spirit("wolf"),
      [Crane]: spirit("crane"),
      [Owl]: spirit("owl"),
    },
    spirits_model: { 70: {} },
    talent: { 1: { TalentDesc: "1|A" } },
    skill_data: { 1: { SkillName_l: "bite", SkillMark_l: "" } },
    buff_depict: { 1: { Type: 1, depict_l: "attack" } },
    global_options: Object.fromEntries([0, 1, 2, 3, 4, 5, 6].map((slot) => [11 + slot, { Num: 1, Des_l: "" }])),
    spirits_info_type: {
      1: { id: 1, infoPosition: 1, levelId: 1, infoName_l: "info", redId: "" },
      3: { id: 3, infoPosition: 2, levelId: 1, infoName_l: "fate", redId: "" },
    },
    err_code: { 4: { ErrorWords_l: "not now" } },
  });
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  game.receive(MsgHead.DseAllSpiritInfo, {
    soldiers: [{ tid: Fox, skin: 70, breakthrough: 3, fate: [Wolf] }],
  });
  // The index counts from 0 and pos from 1: index 2 puts Fox at pos 3, and tid 0 leaves the other
  // six places empty.
  game.receive(MsgHead.DseFormationInfo, { forms: [0, 0, Fox, 0, 0, 0, 0].map((tid, i) => ({ pos: i + 1, tid })) });
  // The codex lists tens of the spirit's id, so 70 and 90 make Wolf and Crane known. Owl stays
  // unknown.
  game.receive(MsgHead.DseCollectOpt, { collect_id_list: [10 * Wolf, 10 * Crane] });
});

const cards = ({ fate_0, fate_1, fate_2, fate_3 }: SpiritsFatePart) => [fate_0, fate_1, fate_2, fate_3];

test("a bond waits for its partner, is made by hand, and then counts", () => {
  openPanel(game, SpiritsMain, { panelType: [13] });
  const part = Game.Module.Get(SpiritsFatePart);
  const shown = () => cards(part).map((card) => card.visible && [card.content.grey, card.jihuo.visible]);
  // Each pair is grey and button. Wolf's bond is made: coloured, no button. Crane is known but not
  // bonded: grey with a button. Owl is unknown: grey without one. Fox has no fourth partner, so
  // that card is hidden.
  expect(shown()).toEqual([[false, false], [true, true], [true, false], false]);
  game.stage.tap(part.fate_1.jihuo);
  // The second tap comes before any answer and must not lead to a second request.
  game.stage.tap(part.fate_1.jihuo);
  expect(game.sent()).toEqual([["DceSpiritDevelop", { id: Fox, action: 9, param: Crane }]]);
  game.receive(MsgHead.DseSpiritDevelop, { id: Fox, action: 9, code: 4 });
  expect(told()).toEqual(["not now"]);
  // The new fate list arrives before the answer to the request, because the part redraws on the
  // answer and reads the stored spirit then.
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid: Fox, skin: 70, fate: [Wolf, Crane] }] });
  game.receive(MsgHead.DseSpiritDevelop, { id: Fox, action: 9 });
  expect(shown()[1]).toEqual([false, false]);
});

test("a bond can be made as soon as the codex tells that its partner is known", () => {
  openPanel(game, SpiritsMain, { panelType: [13] });
  const { fate_2 } = Game.Module.Get(SpiritsFatePart);
  // Only Owl's entry comes now, 100 for id 10, and the open part has to redraw by itself for the
  // button to appear.
  game.receive(MsgHead.DseCollectOpt, { collect_id_list: [10 * Owl] });
  expect(fate_2.jihuo.visible).toBe(true);
});

test("whoever comes to a place shows the strength that it finds there, though that is told last", () => {
  openPanel(game, SpiritsMain, { panelType: [11] });
  const { spiritsPowerTxt, nameTxt } = Game.Module.Get(SpiritsInfoPart);
  game.receive(MsgHead.DseAllSpiritInfo, { soldiers: [Fox, Wolf].map((tid) => ({ tid, skin: 70, power: 100 })) });
  game.receive(MsgHead.DseFormationInfo, { forms: [{ pos: 3, tid: Wolf }] });
  game.receive(MsgHead.DseSwitchFormation);
  // Wolf is stored with 100 when the places change, and 250 comes after the switch, so the part
  // has to draw again on this message as well.
  game.receive(MsgHead.DseUpdateSpiritInfo, { soldiers: [{ tid: Wolf, skin: 70, power: 250 }] });
  expect([nameTxt.text, spiritsPowerTxt.text]).toEqual(["wolf", "250"]);
});

test("the card turns to the strengths and back; another player's spirit has no ways to grow", () => {
  openPanel(game, SpiritsMain, { panelType: [11] });
  const part = Game.Module.Get(SpiritsInfoPart);
  const sides = () => [part.skillGroup.visible, part.radarGroup.visible];
  game.stage.tap(part.telentBtnG);
  expect([sides(), part.operateGroup.visible]).toEqual([[false, true], true]);
  game.stage.tap(part.telentBtnG);
  expect([sides(), part.skill_2.skilllock.visible]).toEqual([[true, false], false]);
  // The same part is looked at after the second opening, so its state has to be chosen anew on
  // each load and not kept from the player's own spirit.
  game.receive(MsgHead.DseQueryUserInfo, { level: 9, spiritlist: [{ spiritinfo: { tid: Wolf, skin: 70 } }] });
  openPanel(game, SpiritsMain, { panelType: [21] });
  expect([part.nameTxt.text, part.operateGroup.visible]).toEqual(["wolf", false]);
});
