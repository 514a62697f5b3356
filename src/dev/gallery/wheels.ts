/*
 * Shows rewards in a draggable wheel, a turning ring and a vertical list, then a few small widgets
 * below them. The lists get their data through SetData and a renderer class for the items. Items
 * of the wheel and the list place themselves by an offset, those of the ring by their index.
 */
import { Component, Group, Scroller, Tween, VerticalLayout } from "#engine";
import { GRenderBase, GScrollRender, HTMLParser, TouchMoveCtrl } from "#framework";
import type { DropDescriptor } from "#rules";
import { Button, Dot, DotKind, ExtraScroller, GCircleList, GRichLabel, GScroller, ItemGrid, Particle } from "#uikit";
import { rewards } from "./rewards";
import { place } from "./sheet";

const CELL = 94;

function cellOf(drop: DropDescriptor | null): ItemGrid {
  const cell = new ItemGrid();
  cell.SetData(drop);
  return cell;
}

/** Leaves the middle sideways, and shrinks. */
class WheelItem extends GScrollRender<DropDescriptor> {
  constructor() {
    super();
    this.width = this.height = CELL;
    this.touchThrough = true;
  }

  override SetData(drop: DropDescriptor | null): void {
    super.SetData(drop);
    if (drop) this.addChild(cellOf(drop));
  }

  override SetOffset(offset: number): void {
    super.SetOffset(offset);
    // Size falls off alike on both sides: 1.4 at offset 0, 1.12 at offset 1 or -1.
    const scale = 1.4 / (1 + 0.25 * Math.abs(offset));
    // The clamp stops just short of a quarter turn (about 1.57), where the sine would start to
    // fall and bring far items back towards the middle. From an offset of 3.75 on, items stay put.
    const place = Math.sin(Math.max(-1.5, Math.min(1.5, offset / 2.5)));
    Object.assign(this, {
      scaleX: scale,
      scaleY: scale,
      x: 330 + 280 * place - (CELL / 2) * scale,
      y: 70 - (CELL / 2) * scale,
    });
  }
}

class ListItem extends WheelItem {
  override SetOffset(offset: number): void {
    // The wheel's placing runs first; scale and x are then replaced.
    super.SetOffset(offset);
    this.scaleX = this.scaleY = 1;
    // Items shift right as they leave the middle: x is 20 at offset 0, 44 at 1 and 68 from 2 on.
    this.x = 20 + 24 * Math.min(2, Math.abs(offset));
  }
}

/** Stands on the ring; the chosen one is larger. */
class RingItem extends GRenderBase<DropDescriptor> {
  override SetIndex(index: number): void {
    super.SetIndex(index);
    // Eight places, 45 degrees apart, clockwise from the top: index 0 is at (0, -150), index 2 at
    // (150, 0).
    const angle = (index / 8) * 2 * Math.PI;
    Object.assign(this, { x: 150 * Math.sin(angle), y: -150 * Math.cos(angle), width: CELL, height: CELL });
    // With the pivot in the middle, x and y mean the cell's centre, and SetSelected can scale it
    // without shifting it.
    Object.assign(this, { pivotX: CELL / 2, pivotY: CELL / 2 });
  }

  override SetData(drop: DropDescriptor | null): void {
    super.SetData(drop);
    this.addChild(cellOf(drop));
  }

  override SetSelected(selected: boolean): void {
    super.SetSelected(selected);
    this.scaleX = this.scaleY = selected ? 1.2 : 0.8;
  }
}

export function showWheels(sheet: Group): void {
  const area = new Component();
  Object.assign(area, { width: 660, height: 160 });
  place(sheet, area, 6, 20);
  const wheel = new GScroller<DropDescriptor>(area, WheelItem, "horizontal", true);
  const finger = new TouchMoveCtrl(area);
  finger.BindXChange(wheel, "ScrollH");
  finger.BindMoveBeginFunc(wheel, wheel.ScrollBegin);
  finger.BindMoveEndFunc(wheel, wheel.ScrollEnd);
  wheel.SetData(rewards().slice(0, 9));
  wheel.SetSelectedIndex(4);

  const ring = new Group();
  place(sheet, ring, 440, 400);
  const circle = new GCircleList<DropDescriptor>(ring, RingItem);
  circle.SetData(rewards().slice(0, 8));
  // On a ring of eight, position 8 is the same place as 0, so a turn that starts at 0 can loop
  // without a jump.
  Tween.of(circle, { loop: true }).to({ SelectedPosition: 8 }, 8000);

  const view = new Scroller();
  const content = new Group();
  content.layout = new VerticalLayout({ gap: 0 });
  Object.assign(view, { width: 200, height: 400 });
  view.viewport = content;
  place(sheet, view, 6, 220);
  const list = new ExtraScroller<DropDescriptor>(view, content, ListItem);
  list.SetData(rewards());

  showSmallOnes(sheet);
}

function showSmallOnes(sheet: Group): void {
  Dot.SetDotState(DotKind.Function, 1, true);
  ["btn_primary", "btn_secondary", "btn_small"].forEach((skin, index) => {
    const button = new Button();
    button.skinName = skin;
    button.label = "领取";
    place(sheet, button, index * 250, 680);
    const dot = new Dot();
    dot.data = "1";
    // Overlaps the button's top right corner, 28 in from the right and 4 above. It reads button.x,
    // so the button must be placed before it.
    place(sheet, dot, button.x + button.width - 28, 676);
  });
  const price = new GRichLabel();
  price.textColor = "#3b2c52";
  // If the parser returns nothing, the label gets an empty list of runs.
  price.text = HTMLParser.parse("再花费<a href='img'>[CS]</a>50，就能请它多留一晚") ?? [];
  place(sheet, price, 20, 820);
  const petals = new Particle();
  petals.resName = "assets/particle/ui_petal";
  petals.openPanelPlay = true;
  place(sheet, petals, 360, 900);
}
