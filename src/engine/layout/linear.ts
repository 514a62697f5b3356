/*
 * Places the children of a group in a row or a column. One algorithm serves both directions: it
 * reads and writes box members through a table of names for the axis along the row and another for
 * the axis across it. The layout pass first calls `measure`, which reports the size the children
 * ask for, and later `arrange`, which shares out the size the group really got. The layout object
 * holds only its options and keeps nothing about a group between calls.
 */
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

/**
 * A side given by itself wins over `padding`, even when it is 0. The order is left, top, right,
 * bottom.
 */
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
    // A box with a layout leaves its children entirely to that layout, so those left out must be
    // constrained here or they would get no size or place. The group's own size has to be settled
    // by then.
    if (box?.included) list.push(box);
    else box?.constrain(group.width, group.height);
  }
  return list;
}

/** Names of a box's members on one axis. */
const HORIZONTAL = {
  size: "width",
  wanted: "wantedWidth",
  natural: "naturalWidth",
  percent: "percentWidth",
  min: "minWidth",
  scale: "scaleX",
} as const;
const VERTICAL = {
  size: "height",
  wanted: "wantedHeight",
  natural: "naturalHeight",
  percent: "percentHeight",
  min: "minHeight",
  scale: "scaleY",
} as const;
type Axis = typeof HORIZONTAL | typeof VERTICAL;

/** One child after the other along an axis. */
abstract class LinearLayout implements Layout {
  protected abstract readonly along: Axis;
  protected abstract readonly across: Axis;

  constructor(readonly options: LinearOptions = {}) {}

  measure(group: Box): void {
    const { along, across } = this;
    let length = 0;
    let breadth = 0;
    let count = 0;
    for (const { box } of group.node.children as Boxed[]) {
      if (!box?.included) continue;
      // A child sized in percent across the row depends on the group's breadth, so it has no say
      // in it. Along the row such a child counts with its minimum.
      if (!isSet(box[across.percent])) breadth = Math.max(breadth, box[across.wanted] * box[across.scale]);
      length += isSet(box[along.percent]) ? box[along.min] : box[along.wanted] * box[along.scale];
      count++;
    }
    const { start, end, near, far } = this.sides();
    // Gaps stand only between children; the lower bound keeps an empty group from subtracting one.
    group[along.natural] = start + length + end + Math.max(0, count - 1) * (this.options.gap ?? 0);
    group[across.natural] = near + breadth + far;
  }

  arrange(group: Box): void {
    const { along, across } = this;
    const { gap = 0, align = "start", justify = "start" } = this.options;
    const { start, end, near, far } = this.sides();
    const children = arranged(group);
    const breadth = group[across.size] - near - far;
    let room = group[along.size] - start - end - Math.max(0, children.length - 1) * gap;

    let percent = 0;
    // Children without a percentage are sized first, because the others share what these leave
    // over.
    for (const child of children) {
      if (isSet(child[along.percent])) percent += child[along.percent];
      else {
        this.setSize(child, Number.NaN, breadth);
        room -= child[along.size] * child[along.scale];
      }
    }
    // Up to a sum of 100, percentages are taken of the room left, and the rest stays free. Beyond
    // that they are scaled down to fit: with 300 left, 50 and 100 percent become 100 and 200.
    const unit = Math.max(0, room) / Math.max(100, percent);
    for (const child of children) {
      if (!isSet(child[along.percent])) continue;
      this.setSize(child, child[along.percent] * unit, breadth);
      room -= child[along.size];
    }

    const isSpread = justify === "between" && children.length > 1;
    // Spare room widens the gaps evenly. If there is none, the plain gap remains and the row runs
    // over its end.
    const step = isSpread ? gap + Math.max(0, room) / (children.length - 1) : gap;
    // `room` may be negative here: a centred row that is 40 too long starts 20 before the
    // padding's edge and sticks out equally on both sides.
    let at = start + (isSpread ? 0 : room * shareOf(justify));
    for (const child of children) {
      // "justify" has a share of 0, so a child that its maximum keeps narrower than the group
      // stands at the near side.
      const aside = near + (breadth - child[across.size] * child[across.scale]) * shareOf(align);
      if (along === VERTICAL) child.setPlace(aside, at);
      else child.setPlace(at, aside);
      at += child[along.size] * child[along.scale] + step;
    }
  }

  private sides(): { start: number; end: number; near: number; far: number } {
    const [left, top, right, bottom] = sidesOf(this.options);
    return this.along === VERTICAL
      ? { start: top, end: bottom, near: left, far: right }
      : { start: left, end: right, near: top, far: bottom };
  }

  private setSize(child: Box, length: number, room: number): void {
    const percent = child[this.across.percent];
    // A percentage across the row goes before "justify". NaN lets the child keep the breadth it
    // asks for.
    const breadth = isSet(percent) ? (room * percent) / 100 : this.options.align === "justify" ? room : Number.NaN;
    if (this.along === VERTICAL) child.setSize(breadth, length);
    else child.setSize(length, breadth);
  }
}

export class VerticalLayout extends LinearLayout {
  protected readonly along = VERTICAL;
  protected readonly across = HORIZONTAL;
}

export class HorizontalLayout extends LinearLayout {
  protected readonly along = HORIZONTAL;
  protected readonly across = VERTICAL;
}
