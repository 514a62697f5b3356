import { beforeEach, expect, test } from "vitest";
import { registerClass } from "#engine";
import { BaseControl, UIValueType } from "#framework";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { type CodexEntry, CommonSpiritsCard } from "./common-spirits-card";

const opened: unknown[] = [];
// Registered under the name that the card opens, so that a tap ends here and leaves its data in
// opened.
registerClass(
  "game.ui.illustrate.IllustrateSpiritsInfoUI",
  class extends BaseControl {
    override Load() {
      opened.push(this.GetValue(UIValueType.data));
    }
  },
);

const spirit = {
  ...{ Grade: 4, Type: 2, SpiritsModelId: 1, AwakSpiritsModelId: 2, Talent: "1", Quality: "5", Name_l: "fox" },
  IsLimited: 1,
};
const tables = {
  spirits_data: { 25: spirit },
  spirits_model: { 1: { HalfLengthPhoto: "fox" }, 2: { HalfLengthPhoto: "awake" } },
  talent: { 1: {} },
  buff_depict: { 1: { Type: 0, depict_l: "attack" }, 2: { Type: 1, depict_l: "defence" } },
};

let game: TestGame;
let card: CommonSpiritsCard;

beforeEach(() => {
  game = createTestGame(tables);
  card = game.stage.addChild(new CommonSpiritsCard());
  opened.length = 0;
});

/**
 * Names the marks that are visible, in the order in which they are listed here; the expected lists
 * must keep that order.
 */
const marks = () => {
  const { imgNew, pieceGroup, ssrlimit, awakened, addBuff } = card.comp;
  return Object.entries({ new: imgNew, piece: pieceGroup, limited: ssrlimit, awakened, bonus: addBuff })
    .filter(([, part]) => part.visible)
    .map(([name]) => name);
};

// Pieces carry the limited mark only while trans is false, and a whole spirit shows no count.
test.each([
  [{ type: 5, id: 25 }, ["new"], ""],
  [{ type: 6, id: 25, amount: 30, trans: false }, ["piece", "limited"], "×30"],
  [{ type: 6, id: 25, amount: 2, trans: true }, ["piece"], "×2"],
])("a summoned %o", (data, expected, count) => {
  card.SetCardData(data);
  const { imgModel, imgFrame, imgJob, imgEvaluate, spiritsname, countTxt } = card.comp;
  expect([marks(), countTxt.text, spiritsname.text]).toEqual([expected, count, "fox"]);
  expect([imgModel.source, imgFrame.source, imgJob.source, imgEvaluate.source]).toEqual([
    "assets/spirits/half/fox.png",
    "assets/icon/spirit/card_5.png",
    "assets/icon/spirit/spirit_zhiye_2.png",
    "assets/icon/spirit/summon_evaluate_4.png",
  ]);
});

/**
 * The last digit of an id tells the form and the rest the spirit: 250 is spirit 25, and 251 is the
 * same one awakened.
 */
const entries = [
  { id: 250, collectbuff: 1, collectbuffvalue: 250 },
  { id: 251, collectbuff: 2, collectbuffvalue: 250 },
] as CodexEntry[];

// The same value 250 reads +250 for a buff of Type 0 and +2.5% for one of Type 1.
test.each([
  [0, "fox", "attack+250", ["limited", "bonus"]],
  [1, "awake", "defence+2.5%", ["limited", "awakened", "bonus"]],
])("codex entry %i", (index, portrait, bonus, shown) => {
  card.illustrateData(entries, index);
  expect([card.comp.imgModel.source, card.comp.addBuff.text]).toEqual([`assets/spirits/half/${portrait}.png`, bonus]);
  expect(marks()).toEqual(shown);
});

test("a codex card is activated first and read then", () => {
  card.illustrateData(entries, 1);
  // Filling a card again must not add a second tap listener; the single opening further down
  // proves it.
  card.illustrateData(entries, 1);
  card.changeGrey(true);
  card.setJihuoVis(true);
  // While the activation mark is visible, a tap elsewhere on the card neither sends nor opens
  // anything.
  game.stage.tap(card.comp.spiritsname);
  expect([game.sent(), opened]).toEqual([[], []]);
  game.stage.tap(card.comp.jihuo);
  // A second tap in a row must not lead to a second request.
  game.stage.tap(card.comp.jihuo);
  expect([game.sent(), opened]).toEqual([[["DceCollectOpt", { type: 3, param: 251 }]], []]);
  card.setJihuoVis(false);
  game.stage.tap(card);
  expect(opened).toEqual([[entries, 1]]);
  card.OnRelease();
  game.stage.tap(card);
  expect(opened).toHaveLength(1);
});
