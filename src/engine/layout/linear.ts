import { type Box, type Boxed, isSet, type Layout } from "./box";

/** Across the row: where a child stands, or "justify" to make it as wide as the group. */
export type Align = "start" | "left" | "top" | "center" | "middle" | "end" | "right" | "bottom" | "justify";
/** Along the row: where the children stand if there is room to spare. */
export type Justify = "start" | "center" | "end" | "between";

export interface Padding {
  /** All four sides. */
  padding?: number;
  paddingLeft?: number;
  paddingRight?: number;
  paddingTop?: number;
  paddingBottom?: number;
}

export interface LinearOptions extends Padding {
  gap?: number;
  align?: Align;
  justify?: Justify;
}

export function sidesOf(options: Padding): [left: number, top: number, right: number, bottom: number] {
  const { padding = 0 } = options;
  const { paddingLeft = padding, paddingTop = padding, paddingRight = padding, paddingBottom = padding } = options;
  return [paddingLeft, paddingTop, paddingRight, paddingBottom];
}

/** How far along the spare room: 0 at the start, 1 at the end. */
export function shareOf(align: Align | Justify): number {
  if (align === "center" || align === "middle") return 0.5;
  return align === "end" || align === "right" || align === "bottom" ? 1 : 0;
}

/** The children that a layout arranges; the others keep to their constraints. */
export function arranged(group: Box): Box[] {
  const list: Box[] = [];
  for (const { box } of group.node.children as Boxed[]) {
    if (box?.included) list.push(box);
    else box?.constrain(group.width, group.height);
  }
  return list;
}

/** One child after the other. */
abstract class LinearLayout implements Layout {
  constructor(readonly options: LinearOptions = {}) {}

  abstract measure(group: Box): void;
  abstract arrange(group: Box): void;

  /** Where the first child starts and how much lies between two. */
  protected spread(room: number, count: number): { start: number; gap: number } {
    const { gap = 0, justify = "start" } = this.options;
    if (justify === "between" && count > 1) return { start: 0, gap: gap + Math.max(0, room) / (count - 1) };
    return { start: room * shareOf(justify), gap };
  }
}

export class VerticalLayout extends LinearLayout {
  measure(group: Box): void {
    const [left, top, right, bottom] = sidesOf(this.options);
    let width = 0;
    let height = 0;
    let count = 0;
    for (const { box } of group.node.children as Boxed[]) {
      if (!box?.included) continue;
      if (!isSet(box.percentWidth)) width = Math.max(width, box.wantedWidth * box.scaleX);
      height += isSet(box.percentHeight) ? box.minHeight : box.wantedHeight * box.scaleY;
      count++;
    }
    group.naturalWidth = left + width + right;
    group.naturalHeight = top + height + bottom + Math.max(0, count - 1) * (this.options.gap ?? 0);
  }

  arrange(group: Box): void {
    const { gap: ownGap = 0, align = "start" } = this.options;
    const [left, top, right, bottom] = sidesOf(this.options);
    const children = arranged(group);
    const width = group.width - left - right;
    let room = group.height - top - bottom - Math.max(0, children.length - 1) * ownGap;
    let percent = 0;
    for (const child of children) {
      if (isSet(child.percentHeight)) percent += child.percentHeight;
      else {
        child.setSize(widthIn(child, width, align), Number.NaN);
        room -= child.height * child.scaleY;
      }
    }
    if (percent) {
      const unit = Math.max(0, room) / Math.max(100, percent);
      for (const child of children) {
        if (!isSet(child.percentHeight)) continue;
        child.setSize(widthIn(child, width, align), child.percentHeight * unit);
        room -= child.height;
      }
    }
    const { start, gap } = this.spread(room, children.length);
    let y = top + start;
    for (const child of children) {
      child.setPlace(left + (width - child.width * child.scaleX) * shareOf(align), y);
      y += child.height * child.scaleY + gap;
    }
  }
}

export class HorizontalLayout extends LinearLayout {
  measure(group: Box): void {
    const [left, top, right, bottom] = sidesOf(this.options);
    let width = 0;
    let height = 0;
    let count = 0;
    for (const { box } of group.node.children as Boxed[]) {
      if (!box?.included) continue;
      if (!isSet(box.percentHeight)) height = Math.max(height, box.wantedHeight * box.scaleY);
      width += isSet(box.percentWidth) ? box.minWidth : box.wantedWidth * box.scaleX;
      count++;
    }
    group.naturalWidth = left + width + right + Math.max(0, count - 1) * (this.options.gap ?? 0);
    group.naturalHeight = top + height + bottom;
  }

  arrange(group: Box): void {
    const { gap: ownGap = 0, align = "start" } = this.options;
    const [left, top, right, bottom] = sidesOf(this.options);
    const children = arranged(group);
    const height = group.height - top - bottom;
    let room = group.width - left - right - Math.max(0, children.length - 1) * ownGap;
    let percent = 0;
    for (const child of children) {
      if (isSet(child.percentWidth)) percent += child.percentWidth;
      else {
        child.setSize(Number.NaN, heightIn(child, height, align));
        room -= child.width * child.scaleX;
      }
    }
    if (percent) {
      const unit = Math.max(0, room) / Math.max(100, percent);
      for (const child of children) {
        if (!isSet(child.percentWidth)) continue;
        child.setSize(child.percentWidth * unit, heightIn(child, height, align));
        room -= child.width;
      }
    }
    const { start, gap } = this.spread(room, children.length);
    let x = left + start;
    for (const child of children) {
      child.setPlace(x, top + (height - child.height * child.scaleY) * shareOf(align));
      x += child.width * child.scaleX + gap;
    }
  }
}

function widthIn(child: Box, room: number, align: Align): number {
  if (isSet(child.percentWidth)) return (room * child.percentWidth) / 100;
  return align === "justify" ? room : Number.NaN;
}

function heightIn(child: Box, room: number, align: Align): number {
  if (isSet(child.percentHeight)) return (room * child.percentHeight) / 100;
  return align === "justify" ? room : Number.NaN;
}
