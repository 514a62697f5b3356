import { Component, Group, Image, Label, loadResource, type Node, Scroller, type Stage } from "#engine";
import { Controller } from "#framework";
import {
  CfgHead,
  type MessageFields,
  type MessageHead,
  type MessageName,
  type MessageTypes,
  MsgHead,
  messageType,
  type TableHead,
} from "#protocol";
import { Drop, type DropDescriptor, DropType, Equip, Skill } from "#rules";
import { Game, GameMessage, Socket } from "#runtime";
import {
  BagManager,
  CommonSpiritsCard,
  CommonTop,
  DropItemIcon,
  DropItemList,
  DropItemTip,
  EquipIcon,
  ItemGrid,
  Page,
  PlayerHead,
  type SpiritCardData,
  SpiritSkillTip,
  TopCommonId,
} from "#uikit";

/** The kit's widgets with the game's own tables, in the states that a player meets. */
export const widgetPages: Record<string, (stage: Stage) => void> = {
  cells: showCells,
  cards: showCards,
  bars: showBars,
  lists: showLists,
  tips: (stage) => openOver(stage, showTips),
  rewards: (stage) => openOver(stage, () => BagManager.OpenMultipleRewards(rewards().slice(0, 4))),
  manyRewards: (stage) => openOver(stage, () => BagManager.OpenMultipleRewards(rewards())),
};

export async function showWidgets(stage: Stage, page: string): Promise<void> {
  Game.Load(stage);
  Game.language = await loadResource("language.json");
  await loadResource("cfg/config.zip");
  await Game.ConfigData.init();
  GameMessage.Init();
  receive(MsgHead.DseUserInfo, {
    info: { name: "小夜灯", level: 36, exp: 5200, vipLevel: 4, power: 258000 },
    currency: { cash: 1280, rechargecash: 60, gold: "3456789", vitality: 86, arena_point: 420, decree: 75 },
  });
  receive(MsgHead.DseStorageList, { type: 1, items: [{ tid: 1002, amount: 24 }] });
  (widgetPages[page] ?? showCells)(stage);
}

function receive<N extends MessageName>(head: MessageHead<N>, fields: MessageFields<MessageTypes[N]>): void {
  const message = messageType(head.name).fromObject(fields);
  Controller.SendName(Socket.SocketMessageEvent, [String(head.id), head.name, message]);
}

// ---- the things to show

const idAt = (table: TableHead, place: number) => Game.ConfigData.getTableArray(table)[place]?.id as number;

/** One of each drop type. */
function rewards(): DropDescriptor[] {
  const { Item, Cash, RechargeCash, Gold, Spirit, SpiritPiece, Equipment, EquipmentPiece, Currency } = DropType;
  const { Role, GuildGift, Guardian, GuardianPiece, HeadFrame, Incanter, DemonSetPiece } = DropType;
  const things: [type: number, id: number, count: number][] = [
    [Spirit, 30200, 1],
    [SpiritPiece, 30100, 30],
    [Item, 1001, 1],
    [Gold, 0, 258000],
    [Item, 1003, 12],
    [Cash, 0, 300],
    [RechargeCash, 0, 6],
    [Equipment, idAt(CfgHead.equipment, 30), 1],
    [EquipmentPiece, idAt(CfgHead.equipment, 20), 15],
    [Currency, 1, 60],
    [Role, 2, 1],
    [GuildGift, 3, 1],
    [Guardian, 10100, 1],
    [GuardianPiece, 10200, 20],
    [HeadFrame, 6, 1],
    [Incanter, idAt(CfgHead.incanter_data, 80), 1],
    [DemonSetPiece, 1, 1],
  ];
  return things.map(([type, id, count]) => Drop.getDropItem(type, id, count));
}

// ---- pages

function page(stage: Stage): Group {
  const back = new Image("assets/common/panel_sheet.png");
  const scroller = new Scroller();
  scroller.viewport = new Group();
  Object.assign(back, { left: 0, right: 0, top: 0, bottom: 0 });
  Object.assign(scroller, { left: 24, right: 24, top: 24, bottom: 24 });
  Game.Layer.Scenelayout.addChild(back);
  Game.Layer.Scenelayout.addChild(scroller);
  stage.validateNow();
  return scroller.viewport;
}

function place(parent: Group, node: Node, x: number, y: number, caption = "", width = 130): void {
  Object.assign(node, { x, y });
  parent.addChild(node);
  if (!caption) return;
  const label = new Label(caption);
  Object.assign(label, { x: x + node.width / 2 - width / 2, y: y + node.height + 6, width, size: 18, align: "center" });
  label.color = "#3b2c52";
  parent.addChild(label);
}

function showCells(stage: Stage): void {
  const sheet = page(stage);
  const cells = [
    ...rewards(),
    Drop.getDropItem(DropType.SpiritModel, 30100, 36),
    Drop.getDropItem(DropType.HuntMasterBuff, 1),
  ];
  cells.forEach((drop, index) => {
    const cell = new ItemGrid();
    cell.SetData(drop);
    place(sheet, cell, 18 + (index % 5) * 134, 10 + Math.floor(index / 5) * 150, drop.name);
  });
  const glowing = Drop.getDropItem(DropType.Equipment, idAt(CfgHead.equipment, 40), 1);
  const cell = new DropItemIcon();
  cell.data = glowing;
  place(sheet, cell, 18 + 4 * 134, 10 + 3 * 150, glowing.name);
  [0, 3, 12].forEach((refineLevle, index) => {
    const icon = new EquipIcon();
    const tid = idAt(CfgHead.equipment, 16 + 8 * index);
    const piece = messageType("EquipmentInfo").create({ tid, refineLevle, enhanceLevel: 10 * index + 1 });
    EquipIcon.refreshData(icon, Equip.getEquipData(piece), true);
    place(sheet, icon, 18 + index * 134, 620, "装备");
  });
  [1, 3, 6].forEach((frameId, index) => {
    const head = new PlayerHead();
    head.SetHeadData(101 + index, 36 + index, frameId);
    place(sheet, head, 18 + index * 150, 780);
  });
}

function showCards(stage: Stage): void {
  const sheet = page(stage);
  const summoned: SpiritCardData[] = [
    { type: DropType.Spirit, id: 30100 },
    { type: DropType.SpiritPiece, id: 31600, amount: 30, trans: false },
    { type: DropType.Spirit, id: 30200 },
  ];
  summoned.forEach((data, index) => {
    const card = new CommonSpiritsCard();
    card.SetCardData(data);
    place(sheet, card, index * 226, 0);
  });
  const entries = Game.ConfigData.getTableArray(CfgHead.spirit_collect_data);
  const states = [
    [false, false],
    [true, true],
    [true, false],
  ];
  for (let index = 0; index < 9; index++) {
    const card = new CommonSpiritsCard();
    const [grey, canActivate] = states[index < 3 ? index : 0];
    card.illustrateData(entries, 3 + index * 5);
    card.changeGrey(grey);
    card.setJihuoVis(canActivate);
    place(sheet, card, (index % 3) * 226, 336 + Math.floor(index / 3) * 336);
  }
}

function showBars(stage: Stage): void {
  page(stage);
  const bars = [
    TopCommonId.MAIN_UI,
    TopCommonId.DEFAULT,
    TopCommonId.MISSION_SCENE,
    TopCommonId.SHOP_ARENA,
    TopCommonId.TOWER,
    TopCommonId.RANK,
    TopCommonId.LUCKY_CAT,
    TopCommonId.LVJIANGLI,
  ];
  bars.forEach((id, index) => {
    const isHome = id === TopCommonId.MAIN_UI;
    const back = new Image("assets/common/header_bar.png");
    Object.assign(back, { width: 720, height: isHome ? 140 : 112 });
    place(Game.Layer.Scenelayout, back, 0, index * 150);
    const bar = new Component();
    bar.skinName = isHome ? "common_top_main" : "common_top";
    place(Game.Layer.Scenelayout, bar, 0, index * 150);
    CommonTop.Add(bar, id);
  });
}

function showLists(stage: Stage): void {
  const sheet = page(stage);
  const list = new DropItemList();
  list.refreshData(rewards(), 0);
  list.width = 660;
  place(sheet, list, 6, 0);
  const grid = new DropItemList();
  grid.refreshData(rewards(), 1);
  place(sheet, grid, 100, 130);
  const pager = new Page();
  place(sheet, pager, 0, 480);
  pager.RowCount = 23;
  const short = new Page();
  place(sheet, short, 0, 580);
  short.RowCount = 7;
}

/** Something that opens over a panel. */
function openOver(stage: Stage, open: () => void): void {
  showCards(stage);
  stage.validateNow();
  open();
}

function showTips(): void {
  [Drop.getDropItem(DropType.Item, 1003, 5), Drop.getDropItem(DropType.GuardianPiece, 10100, 5)].forEach(
    (drop, index) => {
      const tip = new DropItemTip();
      tip.SetData(drop);
      tip.init();
      tip.showTip({ x: 60 + index * 160, y: 240 + index * 340 });
    },
  );
  const tip = new SpiritSkillTip();
  tip.SetData(Skill.getSkillConfigData(301003));
  tip.init();
  tip.showTip({ x: 120, y: 940 });
}
