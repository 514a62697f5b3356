/*
 * Keeps the icons of one column and puts them in their places. Entries register under their type
 * and get a slot, either from the skin or built from their table row; from then on the column asks
 * them for their status. A registration, a departure or a changed status leads to layOut, which
 * takes all slots out and sets the visible ones again.
 */
import { type Group, type Node, registered, UIEvent } from "#engine";
import { Console, State } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";
import { Button, Dot } from "#uikit";
import { EntryStatus, type MenuEntry } from "./entry";
import type { MenuType } from "./menu-type";

interface Registration {
  entry: MenuEntry;
  slot: Node;
  row: TableRow<"main_activity"> | undefined;
  /**
   * The status at the last comparison, by which OnUpdate notices a change.
   */
  lastStatus: EntryStatus;
}

const SLOT_WIDTH = 100;
const SLOT_HEIGHT = 110;

/**
 * A column of icons. They look as their rows of `main_activity` say; those that hold more than an icon and a name have a
 * slot in the skin. The column shows those whose entries want to be seen, by their rank from top to bottom, and goes on in
 * a further column to the left.
 */
@registered("game.ui.mainFace.MenuCtrl")
export class MenuCtrl {
  /**
   * By the number of their type. Built slots are added too, and they stay after an entry has left,
   * so its return finds the same one.
   */
  private readonly slots: Map<number, Node>;
  /** In the order in which they came. */
  private readonly registrations = new Map<MenuType, Registration>();

  constructor(
    private readonly container: Group,
    private readonly columnCount = 4,
  ) {
    // Empties the container, so a slot is on show only once its entry has registered and wants to
    // be seen.
    const slots: Node[] = container.removeChildren();
    this.slots = new Map(slots.map((slot) => [Number(slot.name), slot]));
  }

  RegistActivity(type: MenuType, entry: MenuEntry): void {
    const row = Game.ConfigData.getValue(CfgHead.main_activity, type);
    const slot = this.slots.get(type) ?? (row?.icon && buildSlot(row));
    if (!slot) {
      Console.error(`Cannot find group component by MenuType = ${type}`);
      return;
    }
    this.slots.set(type, slot);
    // Has to come before the new registration overwrites the old one, which alone knows the
    // listener to take off. Without it, an entry that registers twice would answer each tap twice.
    this.forgetTouch(type);
    this.registrations.set(type, { entry, slot, row, lastStatus: entry.GetStatus() });
    entry.skinRoot = slot;
    slot.on(UIEvent.Tap, entry.OnTouch, entry);
    this.layOut();
  }

  UnregistActivity(type: MenuType): void {
    const registration = this.registrations.get(type);
    if (!registration) return;
    const { entry, slot } = registration;
    // Looks the registration up itself, so it has to run before the delete.
    this.forgetTouch(type);
    this.registrations.delete(type);
    entry.skinRoot = null;
    entry.light?.Release();
    entry.light = null;
    slot.removeFromParent();
    this.layOut();
  }

  private forgetTouch(type: MenuType): void {
    const before = this.registrations.get(type);
    before?.slot.off(UIEvent.Tap, before.entry.OnTouch, before.entry);
  }

  OnUpdate(): void {
    let isChanged = false;
    for (const registration of this.registrations.values()) {
      const status = registration.entry.GetStatus();
      // The status is read outside the shortcut of ||=, so each lastStatus is brought up to date
      // even after a first change was found.
      isChanged ||= status !== registration.lastStatus;
      registration.lastStatus = status;
    }
    if (isChanged) this.layOut();
  }

  layOut(): void {
    const all = [...this.registrations.values()];
    const shown = all.filter(({ entry }) => entry.GetStatus() > EntryStatus.Hidden);
    for (const { slot } of all) slot.removeFromParent();
    // The order of adding is the order of drawing: rows with a high levelId2 come first and lie
    // beneath those with a low one or none. The places are set separately below.
    for (const { slot } of sorted(shown, ({ levelId2 = 0 }) => -levelId2)) this.container.addChild(slot);
    sorted(shown, ({ rank }) => rank).forEach(({ entry, slot }, place) => {
      // In a column of 5, place 7 gets x = 0 - 100 * 1 = -100 and y = 110 * 2 = 220.
      slot.x = 0 - SLOT_WIDTH * Math.floor(place / this.columnCount);
      slot.y = SLOT_HEIGHT * (place % this.columnCount);
      // Child 0 lies behind the icon and its name. During the tutorial a glowing entry is shown
      // without its light.
      if (entry.GetStatus() === EntryStatus.Glowing && !State.Guide.IsNewPlayer2) slot.addChildAt(entry.glow(), 0);
      else entry.light?.removeFromParent();
    });
  }
}

/**
 * The name is the row's id, as with the slots of the skin, which are found by their number.
 */
function buildSlot({ id, icon, name_l = "", panel, dots }: TableRow<"main_activity">): Node {
  const slot = new Button();
  slot.name = String(id);
  slot.skinName = "main_entry";
  slot.icon = `assets/icon/${icon}.png`;
  slot.label = name_l;
  if (panel) [slot.panelClass, slot.panelParam] = panel;
  if (dots) {
    const dot = new Dot();
    dot.data = String(dots);
    dot.right = 2;
    dot.top = 0;
    slot.addChild(dot);
  }
  return slot;
}

/** Those without a row stay where they are among their neighbours. */
function sorted(shown: Registration[], by: (row: TableRow<"main_activity">) => number): Registration[] {
  return [...shown].sort((a, b) => (a.row && b.row ? by(a.row) - by(b.row) : 0));
}
