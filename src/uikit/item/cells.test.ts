/*
 * Runs item cells, icons and lists on a test stage, with the tables and the resource index read
 * from the build folder. Small panel classes registered under the names that taps open note how
 * they were opened in one shared list, while plain tips are read from the tip layer. Both are
 * emptied before each test, so an assertion sees what its own taps have caused.
 */
import { readFileSync } from "node:fs";
import { strFromU8, unzipSync } from "fflate";
import { beforeEach, expect, test } from "vitest";
import { classByName, Group, HorizontalLayout, ResourceIndex, registerClass, type Scroller } from "#engine";
import { BaseControl, type DragonBones, UIValueType } from "#framework";
import { Drop, type DropDescriptor, DropType, Equip } from "#rules";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { clearCommonItem } from "./clear-common-item";
import { DropItemIcon } from "./drop-item-icon";
import { DropItemList, DropLayout } from "./drop-item-list";
import { EquipIcon } from "./equip-icon";
import { fillCells, ItemGrid } from "./item-grid";

/**
 * Read once while the module loads, from paths relative to the working directory: without a build,
 * no test here runs.
 */
const archive = unzipSync(readFileSync("build/resource/cfg/config.zip"));
const tables = JSON.parse(strFromU8(archive["allcfg.json"]));
const pictures = new ResourceIndex();
pictures.read(JSON.parse(readFileSync("build/resource/default.res.json", "utf8")));

/** The panels that explain things, by the last part of their names, as [name, data]. */
const opened: unknown[] = [];
for (const name of [
  "game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation",
  "game.ui.equip.EquipTips",
  "game.ui.incanter.IncanterTip",
  "game.ui.oneInMore.OneInMoreTip",
  "game.ui.oneInMore.OneInMoreEquip",
]) {
  // A class of its own for each name, since the entry it writes takes the name from the loop.
  class Panel extends BaseControl {
    kind: unknown[] = [];
    /**
     * Starts as false, so "tip" at the end of an entry proves that the opener has set it.
     */
    isTips = false;
    SetEquipType(kind: number) {
      this.kind = [kind];
    }
    override Load() {
      // The equipment kind and the "tip" mark are left out when unset, so a plain opening gives
      // just [name, data].
      opened.push([
        name.split(".").at(-1),
        this.GetValue(UIValueType.data),
        ...this.kind,
        ...(this.isTips ? ["tip"] : []),
      ]);
    }
  }
  registerClass(name, Panel);
}

let game: TestGame;

beforeEach(() => {
  game = createTestGame(tables);
  // Emptied in place, because the panel classes hold on to this very array.
  opened.length = 0;
  Game.Layer.TipLayout.removeChildren();
});

/**
 * The name on the first tip in the layer, or undefined when none is shown.
 */
function shownTip(): string | undefined {
  const [tip] = Game.Layer.TipLayout.children as unknown as { nameTxt: { text: string } }[];
  return tip?.nameTxt.text;
}

/**
 * The first piece that belongs to a set, or the first that doesn't. If the table has no such row
 * the result is NaN.
 */
const equipment = (isOfSet: boolean) =>
  Number(
    Object.values<{ id: number; equipsets: number }>(tables.equipment).find((row) => !!row.equipsets === isOfSet)?.id,
  );
const anyId = (table: string) => Number(Object.keys(tables[table])[0]);
/**
 * The type is checked first: `one_in_more` is looked up for boxes alone, as a missing row would
 * throw at `gift_panel`.
 */
const boxOf = (panel: number) =>
  Object.values<{ id: number; Type: number; RandomID: number }>(tables.item).find(
    ({ Type, RandomID }) => Type === 4 && tables.one_in_more[RandomID].gift_panel === panel,
  )?.id as number;

const piece = "assets/common/iconPiece.png";

// An empty badge means that the corner mark is hidden. In the last column "tip" expects the plain
// tip with the thing's name; otherwise it is the exact entry that the opened panel writes. Long
// amounts are cut, not rounded: 258000 is 25.8 times ten thousand and reads "25万", while 99999
// stays in full.
test.each<[what: string, type: DropType, id: number, count: number, text: string, badge: unknown, explains: unknown]>([
  ["an item", DropType.Item, 1003, 12, "12", "", "tip"],
  ["a box to choose from", DropType.Item, boxOf(1), 1, "1", "", ["OneInMoreTip", [boxOf(1)]]],
  ["a box of equipment", DropType.Item, boxOf(2), 1, "1", "", ["OneInMoreEquip", [boxOf(2)], "tip"]],
  ["cash", DropType.Cash, 0, 99999, "99999", "", "tip"],
  ["recharge cash", DropType.RechargeCash, 0, 6, "6", "", "tip"],
  ["gold", DropType.Gold, 0, 258000, "25万", "", "tip"],
  ["a spirit", DropType.Spirit, 30100, 1, "1", "", ["SpiritsInformation", [30100]]],
  ["spirit pieces", DropType.SpiritPiece, 30100, 30, "30", piece, ["SpiritsInformation", [30100]]],
  ["equipment", DropType.Equipment, anyId("equipment"), 1, "1", "", ["EquipTips", [anyId("equipment")], 7]],
  [
    "equipment pieces",
    DropType.EquipmentPiece,
    anyId("equipment"),
    2,
    "2",
    piece,
    ["EquipTips", [anyId("equipment")], 8],
  ],
  ["a numbered currency", DropType.Currency, 1, 60, "60", "", "tip"],
  ["a role", DropType.Role, 2, 1, "1", "", "tip"],
  ["a guild gift", DropType.GuildGift, 3, 1, "1", "", "tip"],
  ["a guardian", DropType.Guardian, 10100, 1, "1", "", "tip"],
  ["guardian pieces", DropType.GuardianPiece, 10100, 20, "20", piece, "tip"],
  ["a head frame", DropType.HeadFrame, 2, 1, "1", "", "tip"],
  ["an incanter", DropType.Incanter, 102, 1, "1", "assets/icon/incanter/incanter_type2.png", ["IncanterTip", [102]]],
  ["a page of the demon set", DropType.DemonSetPiece, 1, 1, "1", "", "tip"],
  ["a spirit at a level", DropType.SpiritModel, 30100, 36, "Lv.36", "", "tip"],
])("a reward list shows %s and explains it at a tap", (_what, type, id, count, text, badge, explains) => {
  const drop = Drop.getDropItem(type, id, count);
  const list = game.stage.addChild(new DropItemList());
  list.refreshData([drop], DropLayout.StillRow);
  const [cell] = list.cells as unknown as (DropItemIcon & ItemGrid)[];
  const { itemImg, itemFrameImg, itemPiece, itemCountTxt, level } = cell;
  // The amount stands either in the count or in the level text. The filter drops the empty one, so
  // a cell that filled both would fail.
  expect([itemCountTxt.text, level.text].filter(Boolean)).toEqual([text]);
  expect(itemFrameImg.source).toBe(`assets/frames/item_frame_${drop.quality}.png`);
  // Collects the pictures that the resource index doesn't know, so that a failure names them.
  expect([itemImg.source, itemFrameImg.source].filter((picture) => !pictures.has(String(picture)))).toEqual([]);
  expect(itemPiece.visible ? itemPiece.source : "").toBe(badge);
  game.stage.tap(cell);
  // The two ways exclude each other: a tip with no panel opened, or one panel with no tip.
  if (explains === "tip") expect([shownTip(), opened]).toEqual([drop.name, []]);
  else expect([shownTip(), opened]).toEqual([undefined, [explains]]);
});

test("a row shows more things than it has cells in the same room, and fewer at full size", () => {
  const row = Object.assign(new Group(), { layout: new HorizontalLayout({ gap: 10 }) });
  const cells = [1, 2, 3].map(() => row.addChild(new ItemGrid()));
  game.stage.addChild(row);
  // Fills the same row again each time, so that cells added or shrunk for an earlier count must be
  // put right for the next. It returns the counts of the visible cells, joined, and the width of
  // the row.
  const fill = (count: number) => {
    fillCells(
      cells,
      Array.from({ length: count }, (_, i) => Drop.getDropItem(DropType.Gold, 0, i + 1)),
    );
    game.stage.step(50);
    // Read from the row and not from `cells`, which holds three, while five things need two cells
    // more.
    const shown = (row.children as ItemGrid[]).filter(({ visible }) => visible);
    return [shown.map(({ itemCountTxt }) => itemCountTxt.text).join(""), Math.round(row.width)];
  };
  // Three cells of 94 and two gaps of 10 make 302. Five things must fit into that, while two at
  // full size take 198.
  const room = 3 * 94 + 2 * 10;
  expect([fill(3), fill(5), fill(2)]).toEqual([
    ["123", room],
    ["12345", room],
    ["12", 2 * 94 + 10],
  ]);
});

test("a cell is emptied for its next use", () => {
  const cell = game.stage.addChild(new ItemGrid());
  // The effect is set by hand, so the test doesn't depend on what the table gives this frame.
  const frame = { ...Drop.getDropItem(DropType.HeadFrame, 6, 1), effect: "ui_effect_itemframe" };
  cell.SetData(frame);
  expect(cell.effectGroup.children).toHaveLength(1);
  // A count of 0 hides the number, and the animation of the frame before must be gone as well.
  cell.SetData({ ...Drop.getDropItem(DropType.Item, 1003, 0) });
  expect([cell.effectGroup.children.length, cell.itemCountTxt.visible]).toEqual([0, false]);
  cell.SetData(null);
  game.stage.tap(cell);
  expect([shownTip(), cell.itemImg.source, cell.itemFrameImg.source]).toEqual([undefined, null, null]);
});

test("a cell keeps nothing of the last thing", () => {
  const drops = [
    Drop.getDropItem(DropType.SpiritModel, 30100, 36),
    Drop.getDropItem(DropType.SpiritPiece, 30100, 30),
    Drop.getDropItem(DropType.Role, 2),
    Drop.getDropItem(DropType.Incanter, 102, 1),
    { type: 0, id: 0, count: 0 },
  ];
  const cell = game.stage.addChild(new DropItemIcon());
  const look = (icon: DropItemIcon) => {
    // A hidden badge or count becomes false, so what is left in it doesn't matter. The level is
    // compared by its text, which therefore has to be blanked.
    const { itemBackgroundImg, itemImg, itemPiece, itemCountTxt, level, effectGroup } = icon.thisComponent;
    const badge = itemPiece.visible && itemPiece.source;
    const count = itemCountTxt.visible && itemCountTxt.text;
    return [itemBackgroundImg.source, itemImg.source, badge, count, level.text, effectGroup.children.length];
  };
  // There and back, so that each thing follows both of its neighbours, and the last one follows
  // itself. A fresh cell given the same data says how the reused one must look.
  for (const drop of [...drops, ...drops.toReversed()]) {
    const fresh = game.stage.addChild(new DropItemIcon());
    cell.data = fresh.data = drop;
    expect(look(cell)).toEqual(look(fresh));
    fresh.destroy();
  }
  // The way back ended with the first thing, so its tip is the one to expect; the empty drop after
  // it must take the tip away.
  game.stage.tap(cell);
  expect(shownTip()).toBe(drops[0].name);
  cell.data = { type: 0, id: 0, count: 0 };
  game.stage.tap(cell);
  expect(shownTip()).toBeUndefined();
});

test("effects and tip of a cell go with its panel and come back with it", () => {
  const part = new ItemGrid();
  const panel = new Group();
  panel.addChild(part);
  const playing = () => part.effectGroup.children.length;
  // The first round fills the part before its panel is on the stage, so the effect starts when the
  // panel is added. The second fills it while the panel is still there, so it starts at once. Both
  // must count 1: effects are kept by cell, and a new icon on the same part replaces them instead
  // of adding more.
  const seen = [0, 1].flatMap(() => {
    // panels fill their parts at each opening
    new DropItemIcon(part).data = Drop.getDropItem(DropType.Role, 2);
    game.stage.addChild(panel);
    const open = playing();
    panel.removeFromParent();
    const closed = playing();
    game.stage.addChild(panel);
    return [open, closed, playing()];
  });
  expect(seen).toEqual([1, 0, 1, 1, 0, 1]);
  game.stage.tap(part);
  expect(shownTip()).toBe(Drop.getDropItem(DropType.Role, 2).name);
});

test("an icon glows for roles and for equipment of a set, and draws into a part of a panel", () => {
  const part = game.stage.addChild(new ItemGrid());
  const icon = new DropItemIcon(part);
  // Looks for the glow by its resource name, as other animations may play in the same group.
  const glows = (drop: DropDescriptor) => {
    icon.data = drop;
    const effects = part.effectGroup.children as unknown as DragonBones[];
    return effects.some(({ resName }) => resName === "ui_effect_itemframe");
  };
  // an animation without files shows nothing, but is there
  const drops = [
    Drop.getDropItem(DropType.Role, 2),
    ...[true, false].map((set) => Drop.getDropItem(7, equipment(set))),
  ];
  // In order: a role, a piece of a set, and a piece outside any set, which must also lose the glow
  // of the one before.
  expect(drops.map(glows)).toEqual([true, true, false]);
  // Switched off before the next thing is set, so the setting has to outlast a change of data.
  // Switched on again, it must bring back the tip of the current thing without new data.
  icon.isTip = false;
  icon.data = Drop.getDropItem(DropType.Gold, 0, 5);
  game.stage.tap(part);
  expect(shownTip()).toBeUndefined();
  icon.isTip = true;
  game.stage.tap(part);
  expect(shownTip()).toBe("铜钱");
  clearCommonItem(part);
  expect([part.itemImg.source, part.itemFrameImg.source, part.itemCountTxt.text]).toEqual([null, null, ""]);
});

// Ten equal things go into each layout. `columns` counts the cells at the top edge, so 4 means
// rows of 4, 4 and 2; `scrolls` names the directions that aren't off.
test.each<[layout: number, width: number, height: number, columns: number, scrolls: string]>([
  [0, 1210, 94, 10, "h"],
  [1, 460, 312, 4, "v"],
  [2, 1120, 94, 10, ""],
  [3, 1210, 94, 10, "h"],
  [4, 460, 204, 4, "v"],
  [5, 1030, 94, 10, ""],
])("list layout %i", (layout, width, height, columns, scrolls) => {
  const list: DropItemList & Scroller = game.stage.addChild(new DropItemList());
  const drops = Array.from({ length: 10 }, () => Drop.getDropItem(DropType.Gold, 0, 1));
  list.refreshData(drops, layout);
  // Names no layout this time: the list must keep the one it was given.
  list.refreshData(drops);
  // Sizes and places are settled here, before they are measured.
  game.stage.validateNow();
  expect([list.width, list.height]).toEqual([width, height]);
  expect(list.cells.filter(({ y }) => y === 0)).toHaveLength(columns);
  expect((list.horizontal === "off" ? "" : "h") + (list.vertical === "off" ? "" : "v")).toBe(scrolls);
});

test("an owned piece of equipment shows its refine and enhance levels", () => {
  const icon = game.stage.addChild(new EquipIcon());
  const { thisComponent: cell } = icon;
  // Varies the refine level alone. At 0 its mark is hidden though the text still says "+0"; at 3
  // both show.
  const texts = (refineLevle: number) => {
    const data = { tid: anyId("equipment"), refineLevle, enhanceLevel: 20 } as Parameters<typeof Equip.getEquipData>[0];
    EquipIcon.refreshData(icon, Equip.getEquipData(data), true);
    return [cell.lianhua1.visible, cell.labelMessage68.text, cell.labelMessage45.text];
  };
  expect([texts(0), texts(3)]).toEqual([
    [false, "+0", "Lv.20"],
    [true, "+3", "Lv.20"],
  ]);
  game.stage.tap(icon);
  // An owned piece opens the same panel as one in a reward list, with its table id and not the
  // levels.
  expect(opened).toEqual([["EquipTips", [anyId("equipment")], 7]]);
  expect(classByName("game.ui.bagSystem.EquipIcon")).toBe(EquipIcon);
});
