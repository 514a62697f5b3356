import { Component, classByName, type Node, type TouchEvent, UIEvent } from "#engine";
import { type BaseControl, Config, Console, Strings } from "#framework";
import { CfgHead } from "#protocol";
import { type DropDescriptor, DropType } from "#rules/drop";
import { Game, openPanel } from "#runtime";
import type { BaseTip } from "./base-tip";
import { DropItemTip } from "./drop-item-tip";
import { SpiritSkillTip } from "./spirit-skill-tip";

/** What a tap on a target explains, and with what data. */
export enum Type {
  /** A drop descriptor. */
  DROP_DATA = 1,
  /** A skill record. */
  SKILL_DATA = 2,
  /** A display record of an owned piece of equipment. */
  EQUIP_DATA = 3,
  BUFF_DATA = 4,
  DROP_TYPE_SPIRIT = 5,
  MULTI_SELECTION_ONE = 6,
  SPIRIT_DEBRIS = 7,
  /** [template id, id of the owned incanter, if it is one] */
  INCANTER_DATA = 8,
}

/** Where a tip stands: above the finger, below it, or in the upper middle of the screen. */
export enum Position {
  TOP_RIGHT = 1,
  BOTTOM_RIGHT = 2,
  CONSTANT = 3,
}

interface Registration {
  // biome-ignore lint/suspicious/noExplicitAny: see `Type`
  data: any;
  type: Type;
  position: Position;
}

/** One view for each kind, made when it is first needed. */
const makers: Partial<Record<Type, () => BaseTip | undefined>> = {
  [Type.DROP_DATA]: () => new DropItemTip(),
  [Type.SKILL_DATA]: () => new SpiritSkillTip(),
  [Type.BUFF_DATA]: () => {
    const View = classByName("game.ui.activity.HunMasterTipsUI");
    return View && (new View() as BaseTip);
  },
};
const views = new Map<Type, BaseTip>();
const registrations = new WeakMap<Node, Registration>();

/** A tap on the target explains it, until the target gets another tip or `UnRegisterTips`. */
export function RegisterTips(target: Node, data: unknown, type = Type.DROP_DATA, position = Position.TOP_RIGHT): void {
  if (!target || data === null || data === undefined) {
    Console.log(Strings.Format("Invalid target or data. (target: {0} data: {1})", target, data));
    return;
  }
  registrations.set(target, { data, type, position });
  if (!(target instanceof Component)) target.touchEnabled = true;
  target.on(UIEvent.Tap, answerTap, registrations);
  target.on(UIEvent.RemovedFromStage, hideTip, target);
}

export function UnRegisterTips(target: Node): void {
  const registration = registrations.get(target);
  if (!registration) return;
  hideTip.call(target);
  registrations.delete(target);
  target.off(UIEvent.Tap, answerTap, registrations);
  target.off(UIEvent.RemovedFromStage, hideTip, target);
}

function hideTip(this: Node): void {
  const registration = registrations.get(this);
  if (registration) views.get(registration.type)?.hideTip();
}

function answerTap({ currentTarget, stageX, stageY }: TouchEvent): void {
  const registration = registrations.get(currentTarget);
  if (!registration) return;
  const { data, type, position } = registration;
  const open = panels[type];
  if (type === Type.DROP_DATA && isEquipment(data)) openEquip(data.id, data.type);
  else if (open) open(data);
  else showView(type, data, placement(position, stageX, stageY));
}

const isEquipment = ({ type }: DropDescriptor) => type === DropType.Equipment || type === DropType.EquipmentPiece;

/** Things with a panel of their own. */
// biome-ignore lint/suspicious/noExplicitAny: see `Type`
const panels: Partial<Record<Type, (data: any) => void>> = {
  [Type.EQUIP_DATA]: ({ data }) => openEquip(data.tid, DropType.Equipment),
  [Type.DROP_TYPE_SPIRIT]: openSpirit,
  [Type.SPIRIT_DEBRIS]: openSpirit,
  [Type.MULTI_SELECTION_ONE]: openChoice,
  [Type.INCANTER_DATA]: (data) => openPanel("game.ui.incanter.IncanterTip", { data }),
};

function openEquip(id: number, kind: number): void {
  openPanel("game.ui.equip.EquipTips", { data: [id] }, (panel) => panel.SetEquipType(kind));
}

function openSpirit({ id }: DropDescriptor): void {
  openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { data: [id] });
}

/** Shows what a box lets choose from. */
function openChoice({ id }: DropDescriptor): void {
  const box = Game.ConfigData.getValue(CfgHead.item, id);
  const choice = box && Game.ConfigData.getValue(CfgHead.one_in_more, box.RandomID);
  const asTip = (panel: BaseControl & { isTips: boolean }) => {
    panel.isTips = true;
  };
  const data: [box: number] = [id];
  if (choice?.gift_panel === 1) openPanel("game.ui.oneInMore.OneInMoreTip", { data });
  else if (choice?.gift_panel === 2) openPanel("game.ui.oneInMore.OneInMoreEquip", { data }, asTip);
  else if (choice?.gift_panel === 3) openPanel("game.ui.oneInMore.OneInMoreIncanter", { data }, asTip);
}

function showView(type: Type, data: unknown, place: (view: BaseTip) => { x: number; y: number }): void {
  const view = views.get(type) ?? makers[type]?.();
  if (!view) return;
  views.set(type, view);
  view.SetData(data);
  view.init();
  view.showTip(place(view));
  // the tap comes after the end of its own touch, so the tip stays until the next one
  Config.getRootContainer().capture(UIEvent.TouchEnd, hideAll);
}

function hideAll(): void {
  Config.getRootContainer().uncapture(UIEvent.TouchEnd, hideAll);
  for (const view of views.values()) view.hideTip();
}

function placement(position: Position, x: number, y: number): (view: BaseTip) => { x: number; y: number } {
  const { width, height } = Config.getRootContainer();
  return (view) => {
    const right = Math.min(x, width - view.width);
    switch (position) {
      case Position.TOP_RIGHT:
        return { x: right, y: Math.max(y - view.height, view.height) };
      case Position.BOTTOM_RIGHT:
        return { x: right, y: Math.min(y, height - view.height) };
      default:
        return { x: 0.5 * width - Math.floor(view.width / 2), y: 0.38 * height - Math.floor(view.height / 2) };
    }
  };
}
