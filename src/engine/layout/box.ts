import type { Container } from "pixi.js";
import { UIEvent } from "../events";

/** Measure the content again. */
const SIZE = 1;
/** Arrange the children again. */
const PLACE = 2;
/** Something below is marked. Holds for every ancestor of a marked box. */
const DEEP = 4;

/** What a box needs of its display object. */
export interface Boxed extends Container {
  readonly box: Box;
  measure(box: Box): void;
  sizeChanged(): void;
}

/** Arranges the children of a group. */
export interface Layout {
  /** Writes the size that the children need into `group.naturalWidth` and `group.naturalHeight`. */
  measure(group: Box): void;
  /** Gives each child its size and place within `group.width` and `group.height`. */
  arrange(group: Box): void;
}

/** Sizes and constraints that nobody set are NaN. */
export function isSet(value: number): boolean {
  return !Number.isNaN(value);
}

function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value));
}

let passing = false;
let resized: Box[] = [];

/** True while a layout pass runs: moves made by the pass itself mark nothing. */
export function layoutRuns(): boolean {
  return passing;
}

/**
 * Size and constraints of one display object. NaN means "not set". Kept apart from the display object so that
 * the pass runs over objects of one shape, whatever the classes of the tree are.
 */
export class Box {
  width = 0;
  height = 0;
  explicitWidth = Number.NaN;
  explicitHeight = Number.NaN;
  naturalWidth = 0;
  naturalHeight = 0;
  left = Number.NaN;
  right = Number.NaN;
  top = Number.NaN;
  bottom = Number.NaN;
  centerX = Number.NaN;
  centerY = Number.NaN;
  percentWidth = Number.NaN;
  percentHeight = Number.NaN;
  minWidth = 0;
  maxWidth = Number.POSITIVE_INFINITY;
  minHeight = 0;
  maxHeight = Number.POSITIVE_INFINITY;
  /** Between `top` and `bottom` it is only as tall as its content. */
  fitsContent = false;
  included = true;
  layout: Layout | null = null;
  /** The width was given by the parent or by code: texts wrap at it. */
  widthIsGiven = false;
  flags = SIZE | PLACE;
  private placedX = Number.NaN;
  private placedY = Number.NaN;
  private sized = false;
  private told = false;

  constructor(readonly node: Boxed) {}

  get parent(): Box | undefined {
    return (this.node.parent as Boxed | null)?.box;
  }

  /** The size it asks for: its own, else that of its content. */
  get wantedWidth(): number {
    const own = this.explicitWidth;
    return clamp(isSet(own) ? own : this.naturalWidth, this.minWidth, this.maxWidth);
  }

  get wantedHeight(): number {
    const own = this.explicitHeight;
    return clamp(isSet(own) ? own : this.naturalHeight, this.minHeight, this.maxHeight);
  }

  /** Content changed: measure it and arrange it again. */
  invalidate(): void {
    this.flags |= SIZE | PLACE;
    this.markAbove();
  }

  /** A wish towards the parent changed: a constraint, the own size, the place in the list of children. */
  invalidatePlace(): void {
    const parent = this.parent;
    if (parent) parent.invalidate();
    else this.invalidate();
  }

  /** A child was moved by hand: that can only change how much room the content takes. */
  childMoved(): void {
    if (this.layout || this.flags & SIZE) return;
    if (isSet(this.explicitWidth) && isSet(this.explicitHeight)) return;
    this.flags |= SIZE;
    this.markAbove();
  }

  /** Takes in the box of an object that becomes a child next. */
  adopt(child: Box): void {
    child.placedX = child.placedY = Number.NaN;
    child.flags |= SIZE | PLACE;
    this.flags |= DEEP;
    this.invalidate();
  }

  /** Constraints are applied anew, even if the result is the one of last time. */
  forgetPlace(): void {
    this.placedX = this.placedY = Number.NaN;
    this.invalidatePlace();
  }

  private markAbove(): void {
    let above = this.parent;
    while (above && !(above.flags & DEEP)) {
      above.flags |= DEEP;
      above = above.parent;
    }
  }

  /** The width as it is now, laid out first if something changed that may bear on it. */
  readWidth(): number {
    const own = this.explicitWidth;
    const { percentWidth, left, right } = this;
    if (isSet(own) && !isSet(percentWidth) && (!isSet(left) || !isSet(right))) return this.wantedWidth;
    if (this.stale) this.validate();
    return this.width;
  }

  readHeight(): number {
    const own = this.explicitHeight;
    const { percentHeight, top, bottom } = this;
    if (isSet(own) && !isSet(percentHeight) && (!isSet(top) || !isSet(bottom))) return this.wantedHeight;
    if (this.stale) this.validate();
    return this.height;
  }

  private get stale(): boolean {
    if (passing) return false;
    for (let box: Box | undefined = this; box; box = box.parent) {
      if (box.flags & (SIZE | PLACE)) return true;
    }
    return false;
  }

  /** Lays out the whole tree that this box belongs to, as far as it is marked. */
  validate(): void {
    if (passing) return;
    let root: Box = this;
    for (let above = root.parent; above; above = above.parent) root = above;
    if (!root.flags) return;
    passing = true;
    try {
      // wrapped texts know their height only once they got a width, which takes a second round
      for (let round = 0; root.flags && round < 5; round++) {
        root.measure();
        root.resize(root.wantedWidth, root.wantedHeight, isSet(root.explicitWidth));
        root.arrange();
      }
    } finally {
      passing = false;
    }
  }

  /** True if it asks for another size than before. */
  private measure(): boolean {
    if (this.flags & DEEP) {
      const children = this.node.children as Boxed[];
      for (let i = 0; i < children.length; i++) {
        const child = children[i].box;
        if (child?.flags && child.measure() && child.included) this.flags |= SIZE | PLACE;
      }
    }
    if (!(this.flags & SIZE)) return false;
    this.flags &= ~SIZE;
    const width = this.wantedWidth;
    const height = this.wantedHeight;
    if (this.layout) this.layout.measure(this);
    else this.node.measure(this);
    return width !== this.wantedWidth || height !== this.wantedHeight;
  }

  private arrange(): void {
    const place = this.flags & PLACE;
    this.flags = 0;
    const children = this.node.children as Boxed[];
    if (place && this.layout) this.layout.arrange(this);
    else if (place) {
      const { width, height } = this;
      for (let i = 0; i < children.length; i++) {
        const child = children[i].box;
        if (!child) continue;
        child.constrain(width, height);
        if (child.flags) child.arrange();
      }
      return;
    }
    for (let i = 0; i < children.length; i++) {
      const child = children[i].box;
      if (child?.flags) child.arrange();
    }
  }

  /** Room that the children take where they stand, for a group without a layout. */
  measureChildren(): void {
    let width = 0;
    let height = 0;
    const children = this.node.children as Boxed[];
    for (let i = 0; i < children.length; i++) {
      const child = children[i].box;
      if (!child?.included) continue;
      const x = child.extentX();
      const y = child.extentY();
      if (x > width) width = x;
      if (y > height) height = y;
    }
    this.naturalWidth = width;
    this.naturalHeight = height;
  }

  private extentX(): number {
    const { left, right, centerX } = this;
    const width = isSet(this.percentWidth) ? this.minWidth : this.wantedWidth * this.scaleX;
    if (isSet(centerX)) return width + 2 * Math.abs(centerX);
    if (isSet(left) || isSet(right)) return width + (isSet(left) ? left : 0) + (isSet(right) ? right : 0);
    return this.node.x - this.offsetX(this.wantedWidth) + width;
  }

  private extentY(): number {
    const { top, bottom, centerY } = this;
    const height = isSet(this.percentHeight) ? this.minHeight : this.wantedHeight * this.scaleY;
    if (isSet(centerY)) return height + 2 * Math.abs(centerY);
    if (isSet(top) || isSet(bottom)) return height + (isSet(top) ? top : 0) + (isSet(bottom) ? bottom : 0);
    return this.node.y - this.offsetY(this.wantedHeight) + height;
  }

  get scaleX(): number {
    return Math.abs(this.node._scale._x);
  }

  get scaleY(): number {
    return Math.abs(this.node._scale._y);
  }

  /** From the left edge, as displayed, to the object's origin. */
  private offsetX(width: number): number {
    const scale = this.node._scale._x;
    const pivot = this.node._pivot._x;
    return scale < 0 ? (pivot - width) * scale : pivot * scale;
  }

  private offsetY(height: number): number {
    const scale = this.node._scale._y;
    const pivot = this.node._pivot._y;
    return scale < 0 ? (pivot - height) * scale : pivot * scale;
  }

  /** Size and place by the constraints, within a parent of the given size. */
  constrain(parentWidth: number, parentHeight: number): void {
    const { left, right, top, bottom, centerX, centerY, percentWidth, percentHeight } = this;
    let width = Number.NaN;
    let height = Number.NaN;
    if (isSet(percentWidth)) width = (parentWidth * percentWidth) / 100;
    else if (isSet(left) && isSet(right)) width = parentWidth - left - right;
    if (isSet(percentHeight)) height = (parentHeight * percentHeight) / 100;
    else if (isSet(top) && isSet(bottom)) height = parentHeight - top - bottom;
    if (this.fitsContent) height = Math.min(height, this.wantedHeight);
    this.setSize(width, height);

    width = this.width * this.scaleX;
    height = this.height * this.scaleY;
    let x = Number.NaN;
    let y = Number.NaN;
    if (isSet(centerX)) x = (parentWidth - width) / 2 + centerX;
    else if (isSet(left)) x = left;
    else if (isSet(right)) x = parentWidth - right - width;
    if (isSet(centerY)) y = (parentHeight - height) / 2 + centerY;
    else if (isSet(top)) y = top;
    else if (isSet(bottom)) y = parentHeight - bottom - height;
    this.setPlace(x, y);
  }

  /** The size given by a parent; NaN leaves the choice to the object. */
  setSize(width: number, height: number): void {
    const given = isSet(width);
    this.resize(
      given ? clamp(width, this.minWidth, this.maxWidth) : this.wantedWidth,
      isSet(height) ? clamp(height, this.minHeight, this.maxHeight) : this.wantedHeight,
      given || isSet(this.explicitWidth),
    );
  }

  /**
   * Where the left upper edge comes to stand; NaN leaves it where it is. Written only when it differs from last
   * time: what code or a tween moved since then stays there until the layout has a new answer.
   */
  setPlace(x: number, y: number): void {
    if (isSet(x)) {
      const place = x + this.offsetX(this.width);
      if (place !== this.placedX) this.node.x = this.placedX = place;
    }
    if (isSet(y)) {
      const place = y + this.offsetY(this.height);
      if (place !== this.placedY) this.node.y = this.placedY = place;
    }
  }

  private resize(width: number, height: number, widthIsGiven: boolean): void {
    this.widthIsGiven = widthIsGiven;
    if (width < 0) width = 0;
    if (height < 0) height = 0;
    if (this.sized && width === this.width && height === this.height) return;
    this.sized = true;
    this.width = width;
    this.height = height;
    this.flags |= PLACE;
    resized.push(this);
    this.node.sizeChanged();
  }

  /** Tells the listeners of all objects that got a new size since the last call. */
  static tellResized(): void {
    while (resized.length) {
      const boxes = resized;
      resized = [];
      for (const box of boxes) {
        if (box.node.destroyed) continue;
        if (!box.told) {
          box.told = true;
          box.node.emit(UIEvent.FirstLayout);
        }
        box.node.emit(UIEvent.Resize);
      }
    }
  }
}
