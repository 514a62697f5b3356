/*
 * Plays through the guardian panels in a test game with small invented tables. Messages from the
 * server are fed in by hand, buttons are tapped, and what was sent, told and shown is compared.
 * Much depends on the order of messages: the news about guardians may come before or after the
 * answer to a request, and the panels have to cope with both. A fresh game is made before each
 * test, and the panels are closed after it.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { registerClass } from "#engine";
import { BaseControl } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { GetGuardianDebrisMain, type WayItem } from "./get-guardian-debris-main";
import { GuardianGet } from "./guardian-get";
import type { GuardianHeadItem } from "./guardian-head-item";
import { GuardianMain } from "./guardian-main";
import { GuardianPieceMain } from "./guardian-piece-main";
import { GuardianUpstarMain } from "./guardian-upstar-main";

let game: TestGame;
/**
 * The tests count on the row having this order: row 0 is the tiger, row 2 the toad.
 */
const [Tiger, Crane, Toad] = [10100, 10600, 10700];
const Claw = 1242;

/**
 * With 4 stars the panels show the fourth entry, +40, so having no star stands before this list.
 */
const growth = [10, 20, 30, 40, 50, 60, 70, 80, 90, 100];
/**
 * A way set to -1 isn't offered. The fourth is closed for all three guardians, the second for all
 * but the tiger.
 */
const guardian = (id: number, Name_l: string, GetWays_2 = -1) => ({
  id,
  Name_l,
  pieceName_l: `${Name_l}'s piece`,
  PieceNum: 30,
  BasicValue_1: 1,
  BasicValue_2: 2,
  BasicValue_3: 3,
  Attribute_Growth_1: growth,
  Attribute_Growth_2: growth,
  Attribute_Growth_3: growth,
  targetType: 0,
  BuffType_1: 1,
  BuffValue_1: 5,
  targetTenType: -1,
  BuffType_2: 1,
  BuffValue_2: 10,
  HaloType: [1],
  HaloValue: [7],
  GetWays_1: 1,
  GetWays_2,
  GetWays_3: 1,
  GetWays_4: -1,
  showNext: "nobody",
});
/**
 * Type 13 is for pieces and 1 for items, the same numbers that own takes. A guardian with 1 star
 * already needs 2 claws for the next.
 */
const cost = { type_1: 13, type_2: 1, item_2: Claw, number_2: [0, 2, 2, 2, 2, 2, 2, 2, 2, 2] };

beforeEach(() => {
  game = createTestGame({
    guardian_data: {
      [Tiger]: guardian(Tiger, "tiger", 1),
      [Crane]: guardian(Crane, "crane"),
      [Toad]: guardian(Toad, "toad"),
    },
    guardian_consumption: {
      [Tiger]: { ...cost, item_1: Tiger, number_1: Array(10).fill(5) },
      [Crane]: { ...cost, item_1: Crane, number_1: Array(10).fill(5) },
    },
    buff_depict: { 1: { Type: 0, depict_l: "attack" } },
    item: { [Claw]: { id: Claw, Name_l: "claw" } },
    level_function: { 3: { Level: 1 }, 4: { Level: 1 } },
    err_code: {
      4: { ErrorWords_l: "not now" },
      21: { ErrorWords_l: "not open" },
      501: { ErrorWords_l: "{0}不足" },
      1000032: { ErrorWords_l: "no guild" },
    },
  });
  // Level 45 is beyond the Level 1 of both level_function rows, so the gates let the panels load.
  game.receive(MsgHead.DseUserInfo, { info: { level: 45 } });
  // The bag starts empty, so a test that gives no claws lacks them.
  own(1, {});
});
afterEach(() => Game.Module.closeModule(false));

/**
 * Maps a guardian's id to its stars; whoever is left out isn't active. soldierid names the one
 * beside the player, 0 nobody. Object keys are strings, hence Number.
 */
const know = (stars: Record<number, number>, soldierid = 0) =>
  game.receive(MsgHead.DseAllGuardianInfo, {
    guardianlist: Object.entries(stars).map(([tid, star]) => ({ tid: Number(tid), star })),
    soldierid,
  });
const own = (type: number, things: Record<number, number>) =>
  game.receive(MsgHead.DseStorageList, {
    type,
    items: Object.entries(things).map(([tid, amount]) => ({ tid: Number(tid), amount })),
  });
const dots = (panel: GuardianMain) => (panel.itemGroup.rows as GuardianHeadItem[]).map((head) => head.redpoint.visible);

test("pieces become a guardian, which then walks beside the player", () => {
  know({ [Crane]: 1 });
  own(1, { [Claw]: 2 });
  // The tiger has just its 30 pieces and the toad is one short, so a single dot is lit. Nobody is
  // in use, which makes the first guardian the chosen one.
  own(13, { [Tiger]: 30, [Toad]: 29 });
  const panel = openPanel(game, GuardianMain);
  expect([panel.nameTxt.text, panel.canGetGroup.visible, dots(panel)]).toEqual(["tiger", true, [true, false, false]]);
  game.stage.tap(panel.getEffect);
  // The second tap comes before the answer and must not send a second request.
  game.stage.tap(panel.getEffect);
  expect(game.sent()).toEqual([["DceCombineDebris", { type: 13, id: [Tiger] }]]);

  // Another head is chosen while the answer is still due; the greeting must be for the tiger all
  // the same.
  game.stage.tap(panel.itemGroup.rows[2]);
  expect([panel.progressTxt.text, panel.waitGetGroup.visible]).toEqual(["29/30", true]);
  know({ [Crane]: 1, [Tiger]: 0 });
  // An answer about another type doesn't belong to the waiting request, so nobody is greeted.
  game.receive(MsgHead.DseCombineDebris, { type: 6, id: [7], code: 0 });
  expect(Game.Module.Get(GuardianGet).onStage).toBe(false);
  // Names neither a guardian nor a code: the panel has to take the tiger from its own request.
  game.receive(MsgHead.DseCombineDebris, { type: 13 });
  expect(Game.Module.Get(GuardianGet).nameTxt.text).toBe("tiger");
  Game.Module.Get(GuardianGet).Release();

  game.stage.tap(panel.itemGroup.rows[0]);
  game.stage.tap(panel.fightBtn);
  // Holds just what was sent since the last look, so the combine request from before isn't in it.
  expect(game.sent()).toEqual([["DceGuardianDevelop", { guardianid: Tiger, action: 1 }]]);
  // a refusal may say nothing about the request
  game.receive(MsgHead.DseGuardianDevelop, { res: 4 });
  expect(told()).toEqual(["not now"]);
  game.stage.tap(panel.fightBtn);
  // The news put the tiger beside the player; the answer after it only brings the words.
  know({ [Crane]: 1, [Tiger]: 0 }, Tiger);
  game.receive(MsgHead.DseGuardianDevelop, { guardianid: Tiger, action: 1, res: 0 });
  expect([told(), panel.haveFightBtn.visible]).toEqual([["tiger与你同行"], true]);
});

test("a star costs two materials and is lit once for each answer", () => {
  know({ [Tiger]: 4 });
  // One claw of the two needed keeps the red point dark, although the 5 pieces are enough.
  own(1, { [Claw]: 1 });
  own(13, { [Tiger]: 5 });
  const panel = openPanel(game, GuardianUpstarMain, { data: [Tiger] });
  expect([panel.attTxt.text, panel.attNextTxt.text, panel.redpoint.visible]).toEqual(["+40", "+50", false]);
  expect(panel.buffTxt.text).toContain("attack");
  expect(panel.itemGroup.items.length).toBe(2);
  game.stage.tap(panel.confirmBtn);
  // a refusal may say nothing about the request
  game.receive(MsgHead.DseGuardianDevelop, { res: 4 });
  // A refusal doesn't lock the button, so this is the second request.
  game.stage.tap(panel.confirmBtn);
  // The fifth star is known before the answer. The panel must still light star_4 and not go on to
  // star_5.
  know({ [Tiger]: 5 });
  game.receive(MsgHead.DseGuardianDevelop, { guardianid: Tiger, action: 2, res: 0 });
  // Falls into the running effect and is ignored, which is why the count of requests stays at 2.
  game.stage.tap(panel.confirmBtn);
  expect([told(), game.sent().length]).toEqual([["not now", "升星成功"], 2]);
  // Long enough for the effect to end; until then the panel keeps the old values.
  game.stage.step(3000);
  expect([panel.attTxt.text, panel.star_4.visible, panel.star_5.visible, panel.star_4.scaleX]).toEqual([
    "+50",
    true,
    false,
    1,
  ]);

  // Ten stars are the highest, so the costs give way to overGroup and no red point is left.
  know({ [Tiger]: 10 });
  const highest = openPanel(game, GuardianUpstarMain, { data: [Tiger] });
  expect([highest.overGroup.visible, highest.upstarGroup.visible, highest.headItem.redpoint.visible]).toEqual([
    true,
    false,
    false,
  ]);
});

test("the new star is lit, also when the guardian's news follow the answer", () => {
  know({ [Tiger]: 4 });
  const panel = openPanel(game, GuardianUpstarMain, { data: [Tiger] });
  game.stage.tap(panel.confirmBtn);
  game.receive(MsgHead.DseGuardianDevelop, { guardianid: Tiger, action: 2, res: 0 });
  // The fall takes 260, so after 60 the new star is still larger than its neighbour.
  game.stage.step(60);
  expect([panel.star_4.visible, panel.star_4.scaleX > 1, panel.star_3.scaleX]).toEqual([true, true, 1]);
  // they may come after its light
  game.stage.step(3000);
  // When the effect ended, the panel was drawn with the 4 stars it knew; the late news must bring
  // the fifth back.
  know({ [Tiger]: 5 });
  expect(panel.star_4.visible).toBe(true);
});

// With 5 pieces the claws are what is missing, as the bag is empty. With 4 both are short, and the
// pieces are named first.
test.each([
  [5, "claw不足"],
  [4, "tiger's piece不足"],
])("who greets a guardian with %i pieces left hears what its first star lacks", (pieces, words) => {
  know({ [Tiger]: 1 });
  own(13, { [Tiger]: pieces });
  const panel = openPanel(game, GuardianGet, { data: [Tiger] });
  game.stage.tap(panel.confirmBtn);
  game.receive(MsgHead.DseGuardianDevelop, { res: 501 });
  expect([told(), panel.onStage]).toEqual([[words], true]);
  // beside it there is only the way home
  game.stage.tap(60, 600);
  expect(panel.onStage).toBe(false);
});

test("ways that can't be gone say why", () => {
  const opened: string[] = [];
  registerClass(
    "game.ui.missionStage.MissionStageFace",
    class extends BaseControl {
      override OnLoad() {
        super.OnLoad();
        opened.push("stages");
      }
    },
  );
  // The tiger's fourth way is -1, so three rows are left.
  const panel = openPanel(game, GetGuardianDebrisMain, { data: [Tiger] });
  const [stages, master, world] = panel.itemsGroup.rows as WayItem[];
  // Neither the activity nor a guild is there. Both taps tell their reason and leave the dialog
  // open.
  game.stage.tap(master.goinpartBtn);
  game.stage.tap(world.gosummonBtn);
  expect([told(), panel.onStage]).toEqual([["not open", "no guild"], true]);
  // The free way opens its panel, and the dialog has to go.
  game.stage.tap(stages.gogetBtn);
  expect([opened, panel.onStage]).toEqual([["stages"], false]);
});

test("only pieces that the player has are listed", () => {
  // Opens the panel anew for each look, since it takes its list on opening and doesn't follow
  // later news.
  const shown = () => {
    const { itemGroup, emptyTxt } = openPanel(game, GuardianPieceMain);
    return [itemGroup.items.length, emptyTxt.visible];
  };
  expect(shown()).toEqual([0, true]);
  own(13, { [Toad]: 3 });
  expect(shown()).toEqual([1, false]);
});
