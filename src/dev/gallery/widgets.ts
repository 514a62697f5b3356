/*
 * Starts as much of the game as its widgets need, then draws one page of them by name. The
 * language and the tables are loaded first, then made-up messages fill in the player's data
 * through the event that the socket uses, and after that the page is built. Most pages put their
 * widgets on a scrolling sheet; the bars lie straight on the scene layer.
 */
import { Component, Image, loadResource, type Stage } from "#engine";
import { Controller } from "#framework";
import {
  CfgHead,
  type MessageFields,
  type MessageHead,
  type MessageName,
  type MessageTypes,
  MsgHead,
  messageType,
} from "#protocol";
import { Drop, DropType, Equip } from "#rules";
import { Game, GameMessage, Socket } from "#runtime";
import {
  CommonSpiritsCard,
  CommonTop,
  DropItemIcon,
  DropItemList,
  DropLayout,
  EquipIcon,
  ItemGrid,
  Page,
  PlayerHead,
  type SpiritCardData,
  TopCommonId,
} from "#uikit";
import { dialogs } from "./dialogs";
import { idAt, rewards } from "./rewards";
import { paper, place } from "./sheet";
import { showWheels } from "./wheels";

/** The kit's widgets with the game's own tables, in the states that a player meets. */
const pages: Record<string, (stage: Stage) => void> = {
  cells: showCells,
  cards: showCards,
  bars: showBars,
  lists: showLists,
  // showWheels takes a sheet, not the stage, so the paper is made here; the other pages make their
  // own.
  wheels: (stage) => showWheels(paper(stage)),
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
  // A name that is missing from pages shows the cards. If dialogs knows the name, its dialog still
  // opens, after the page has been laid out.
  (pages[page] ?? showCards)(stage);
  stage.validateNow();
  dialogs[page]?.();
}

/**
 * Builds a message from plain fields and sends it on as the socket event's id, name and body, with
 * the id as a string. N ties the head to the fields, so fields of another message don't compile.
 */
function receive<N extends MessageName>(head: MessageHead<N>, fields: MessageFields<MessageTypes[N]>): void {
  const message = messageType(head.name).fromObject(fields);
  Controller.SendName(Socket.SocketMessageEvent, [String(head.id), head.name, message]);
}

function showCells(stage: Stage): void {
  const sheet = paper(stage);
  const cells = [
    ...rewards(),
    Drop.getDropItem(DropType.SpiritModel, 30100, 36),
    Drop.getDropItem(DropType.HuntMasterBuff, 1),
  ];
  cells.forEach((drop, index) => {
    const cell = new ItemGrid();
    cell.SetData(drop);
    // Five to a row: index 7 goes to column 2 of row 1, at x 286 and y 160.
    place(sheet, cell, 18 + (index % 5) * 134, 10 + Math.floor(index / 5) * 150, drop.name);
  });
  const glowing = Drop.getDropItem(DropType.Equipment, idAt(CfgHead.equipment, 40), 1);
  const cell = new DropItemIcon();
  cell.data = glowing;
  // This is the place of index 19 in the grid above, so it stays free while there are at most 19
  // cells.
  place(sheet, cell, 18 + 4 * 134, 10 + 3 * 150, glowing.name);
  [0, 3, 12].forEach((refineLevle, index) => {
    const icon = new EquipIcon();
    const tid = idAt(CfgHead.equipment, 16 + 8 * index);
    // The three icons pair refine levels 0, 3 and 12 with enhance levels 1, 11 and 21.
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
  const sheet = paper(stage);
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
    // The first three cards go through the three pairs of states; the other six repeat the first
    // pair, neither grey nor ready to activate.
    const [grey, canActivate] = states[index < 3 ? index : 0];
    card.illustrateData(entries, 3 + index * 5);
    card.changeGrey(grey);
    card.setJihuoVis(canActivate);
    // Three to a row, starting at 336 to leave the top row to the summoned cards: index 4 is at x
    // 226 and y 672.
    place(sheet, card, (index % 3) * 226, 336 + Math.floor(index / 3) * 336);
  }
}

function showBars(stage: Stage): void {
  // The viewport is not used: the bars are 720 wide and go on the layer itself, over the paper,
  // where they don't scroll with it.
  paper(stage);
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
    // The home bar has a skin of its own and a taller back. Both heights, 140 and 112, fit into
    // the step of 150.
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
  const sheet = paper(stage);
  const list = new DropItemList();
  list.refreshData(rewards(), DropLayout.Row);
  list.width = 660;
  place(sheet, list, 6, 0);
  const grid = new DropItemList();
  grid.refreshData(rewards(), DropLayout.Grid);
  place(sheet, grid, 100, 130);
  const pager = new Page();
  place(sheet, pager, 0, 480);
  // 23 rows here against 7 below show the pager with a long and a short list.
  pager.RowCount = 23;
  const short = new Page();
  place(sheet, short, 0, 580);
  short.RowCount = 7;
}
