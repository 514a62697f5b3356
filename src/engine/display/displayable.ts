import { Container, Matrix, ObservablePoint, Point, type Rectangle, type Texture } from "pixi.js";
import { Clock } from "../clock";
import { type Listener, Listeners, UIEvent } from "../events";
import { Box, type Boxed, layoutRuns } from "../layout/box";
import type { Stage } from "../stage";
import { afterTouch } from "../touch/after-touch";
import { ClipRect } from "./clip-rect";
import { inheritGrey } from "./grey";
import { takeSnapshot } from "./renderer";

type ContainerClass = new (...args: any[]) => Container;

const inverse = new Matrix();
/** Takes the writes of late callers to an object that has ended. */
const nowhere = new ObservablePoint({ _onUpdate() {} }, 0, 0);

const CONSTRAINTS = [
  "left",
  "right",
  "top",
  "bottom",
  "centerX",
  "centerY",
  "percentWidth",
  "percentHeight",
  "minWidth",
  "maxWidth",
  "minHeight",
  "maxHeight",
  "fitsContent",
] as const;

/** Adds to a PixiJS object what every display object of the engine can do: layout, touch, events, grey, clips. */
export function displayable<B extends ContainerClass>(Base: B) {
  class Displayable extends Base {
    // constraints towards the parent, NaN while not set
    declare left: number;
    declare right: number;
    declare top: number;
    declare bottom: number;
    declare centerX: number;
    declare centerY: number;
    declare percentWidth: number;
    declare percentHeight: number;
    declare minWidth: number;
    declare maxWidth: number;
    declare minHeight: number;
    declare maxHeight: number;
    declare fitsContent: boolean;

    readonly box: Box;
    stage: Stage | null = null;
    data: any = undefined;
    override name = "";
    /** The object itself takes touches. */
    touchEnabled = false;
    /** Its children do. If not, a touch on them is a touch on this object. */
    touchChildren = true;
    /** Where no child is under the finger, touches go to what lies below. */
    touchThrough = false;
    /** Own wish; `greyed` is what shows. */
    ownGrey = false;
    greyed = false;
    private listenerTable: Listeners | undefined = undefined;
    private clipEffect: ClipRect | undefined = undefined;

    constructor(...args: any[]) {
      super(...args);
      this.box = new Box(this as Boxed);
    }

    // ---- events

    override on(type: any, fn: any, owner?: unknown): this {
      this.listenerTable ??= new Listeners();
      this.listenerTable.add(type, fn, owner, false);
      if (type === UIEvent.EnterFrame) Clock.onFrame(this.enterFrame, this);
      return this;
    }

    override once(type: any, fn: any, owner?: unknown): this {
      this.listenerTable ??= new Listeners();
      this.listenerTable.add(type, fn, owner, true);
      if (type === UIEvent.EnterFrame) Clock.onFrame(this.enterFrame, this);
      return this;
    }

    override off(type: any, fn?: any, owner?: unknown): this {
      if (fn) this.listenerTable?.remove(type, fn, owner);
      else this.listenerTable?.clear(type);
      return this;
    }

    has(type: string): boolean {
      return !!this.listenerTable?.of(type).length;
    }

    override emit(type: any, ...args: any[]): boolean {
      return this.listenerTable ? this.listenerTable.dispatch(type, this, args) : false;
    }

    /** Hears touches before the objects below it do. */
    capture(type: string, fn: Listener, owner?: unknown): this {
      return this.on(`capture:${type}`, fn, owner);
    }

    uncapture(type: string, fn: Listener, owner?: unknown): this {
      return this.off(`capture:${type}`, fn, owner);
    }

    /** The listeners as they are now, for a dispatch that comes later. */
    get ownListeners(): Listeners | undefined {
      return this.listenerTable;
    }

    override removeAllListeners(type?: string): this {
      this.listenerTable?.clear(type);
      return this;
    }

    private enterFrame(ms: number): void {
      if (this.has(UIEvent.EnterFrame)) this.emit(UIEvent.EnterFrame, ms);
      else Clock.offFrame(this.enterFrame, this);
    }

    // ---- layout

    override get width(): number {
      return this.box.readWidth();
    }

    override set width(value: number) {
      // the last word counts: a skin may have given a share of the parent's width
      if (!Number.isNaN(value)) this.percentWidth = Number.NaN;
      if (Object.is(this.box.explicitWidth, value)) return;
      this.box.explicitWidth = value;
      this.invalidate();
      this.box.invalidatePlace();
    }

    override get height(): number {
      return this.box.readHeight();
    }

    override set height(value: number) {
      if (!Number.isNaN(value)) this.percentHeight = Number.NaN;
      if (Object.is(this.box.explicitHeight, value)) return;
      this.box.explicitHeight = value;
      this.invalidate();
      this.box.invalidatePlace();
    }

    override getSize(out: { width: number; height: number } = { width: 0, height: 0 }) {
      out.width = this.width;
      out.height = this.height;
      return out;
    }

    override setSize(width: number | { width: number; height?: number }, height?: number): void {
      const size = typeof width === "number" ? { width, height } : width;
      this.width = size.width;
      this.height = size.height ?? size.width;
    }

    get includeInLayout(): boolean {
      return this.box.included;
    }

    set includeInLayout(value: boolean) {
      if (this.box.included === value) return;
      this.box.included = value;
      this.box.forgetPlace();
    }

    /** Content changed: it is measured and laid out again before the next picture. */
    invalidate(): void {
      this.box.invalidate();
    }

    /** Lays out now, so that sizes and places can be read. */
    validateNow(): void {
      this.box.validate();
      Box.tellResized();
    }

    /** Writes the size of the content into `box.naturalWidth` and `box.naturalHeight`. */
    measure(box: Box): void {
      box.measureChildren();
    }

    /** The layout gave the object a new size. */
    sizeChanged(): void {}

    override _onUpdate(point?: ObservablePoint): void {
      super._onUpdate(point);
      if (point === this._position && point && !layoutRuns()) (this.parent as Boxed | null)?.box?.childMoved();
    }

    // ---- place in the tree

    /** Sends what the object shows to the GPU: when it comes to the stage, and now and then while it is there. */
    bringPictures(): void {}

    get onStage(): boolean {
      return this.stage !== null;
    }

    override addChild(...children: any[]): any {
      for (const child of children) {
        const isNew = this.expect(child);
        super.addChild(child);
        if (isNew) adopted(this as Node, child);
      }
      return children[0];
    }

    /** An index past the end appends. */
    override addChildAt(child: any, index: number): any {
      const isNew = this.expect(child);
      const last = isNew ? this.children.length : this.children.length - 1;
      super.addChildAt(child, Math.max(0, Math.min(index, last)));
      if (isNew) adopted(this as Node, child);
      return child;
    }

    /** Marks the layout first: listeners of the addition may ask for sizes. False for a child that only moves. */
    private expect(child: Node): boolean {
      const isNew = child.parent !== (this as Node);
      if (isNew) child.removeFromParent();
      if (isNew && child.box) this.box.adopt(child.box);
      else this.box.invalidate();
      return isNew;
    }

    override removeChild(...children: any[]): any {
      for (const child of children) {
        if (child.parent !== this) continue;
        super.removeChild(child);
        this.released(child);
      }
      return children[0];
    }

    override removeChildren(begin = 0, end = this.children.length): any[] {
      if (begin >= end) return [];
      const removed = super.removeChildren(begin, end);
      for (const child of removed) this.released(child as Node);
      return removed;
    }

    private released(child: Node): void {
      if (child.stage) leaveStage(child);
      if (!this.destroyed) this.box.invalidate();
    }

    override getChildAt(index: number): any {
      return this.children[index];
    }

    /** -1 if it is no child. */
    override getChildIndex(child: Container): number {
      return this.children.indexOf(child);
    }

    override setChildIndex(child: Container, index: number): void {
      if (child.parent === this) this.addChildAt(child, index);
    }

    override getChildByName(name: string): any {
      return (this.children as Node[]).find((child) => child.name === name) ?? null;
    }

    override swapChildren(a: Container, b: Container): void {
      super.swapChildren(a, b);
      this.box.invalidate();
    }

    /** True for the object itself and everything below it. */
    contains(other: Container | null): boolean {
      for (let node = other; node; node = node.parent) if (node === this) return true;
      return false;
    }

    /**
     * Ends the object and everything below it, drawings included. A tap that is on its way still reaches it: the rest of
     * the touch is dispatched first.
     */
    override destroy(options: Parameters<Container["destroy"]>[0] = { children: true, context: true }): void {
      if (this.destroyed) return;
      this.removeFromParent();
      afterTouch(() => {
        if (this.destroyed) return;
        this.removeFromParent();
        Clock.offFrame(this.enterFrame, this);
        super.destroy(options);
        this._position = this._scale = this._pivot = this._origin = this._skew = nowhere;
        this.effects = [];
      });
    }

    // ---- coordinates

    localToGlobal(x = 0, y = 0): Point {
      const point = new Point(x, y);
      for (let node = this as Container | null; node; node = node.parent) {
        node.updateLocalTransform();
        node.localTransform.apply(point, point);
      }
      return point;
    }

    globalToLocal(x = 0, y = 0): Point {
      const point = this.parent ? (this.parent as Node).globalToLocal(x, y) : new Point(x, y);
      this.updateLocalTransform();
      return inverse.copyFrom(this.localTransform).applyInverse(point, point);
    }

    /** Whether a point in own coordinates lies on what the object itself shows. */
    covers(x: number, y: number): boolean {
      return x >= 0 && y >= 0 && x <= this.box.width && y <= this.box.height;
    }

    /** Whether the rectangle of the object covers a point of the stage. */
    hitTest(stageX: number, stageY: number): boolean {
      const point = this.globalToLocal(stageX, stageY);
      return point.x >= 0 && point.y >= 0 && point.x <= this.width && point.y <= this.height;
    }

    // ---- look

    get scaleX(): number {
      return this._scale._x;
    }

    set scaleX(value: number) {
      this.scale.x = value;
    }

    get scaleY(): number {
      return this._scale._y;
    }

    set scaleY(value: number) {
      this.scale.y = value;
    }

    get pivotX(): number {
      return this._pivot._x;
    }

    set pivotX(value: number) {
      this.pivot.x = value;
    }

    get pivotY(): number {
      return this._pivot._y;
    }

    set pivotY(value: number) {
      this.pivot.y = value;
    }

    /** The object and everything in it, also what is added later, in grey. Touches are not changed. */
    get grey(): boolean {
      return this.ownGrey;
    }

    set grey(value: boolean) {
      this.ownGrey = value;
      inheritGrey(this as Node, !!(this.parent as Node | null)?.greyed);
    }

    /** Shows and takes touches only within this rectangle, in own coordinates. Its fields may be changed in place. */
    get clip(): Rectangle | null {
      return this.clipEffect?.rect ?? null;
    }

    set clip(rect: Rectangle | { x: number; y: number; width: number; height: number } | null) {
      if (rect && this.clipEffect) this.clipEffect.set(rect);
      else {
        this.clipEffect?.remove();
        this.clipEffect = rect ? new ClipRect(this as Container, rect) : undefined;
      }
    }

    /** A texture with the picture of the object, by default all of it. The caller destroys it. */
    snapshot(area?: Rectangle, scale = 1): Texture {
      this.validateNow();
      return takeSnapshot(this as Container, area, scale);
    }
  }

  // pictures as masks: what is transparent in them hides, whatever their colour
  Object.assign(Displayable.prototype, { _maskOptions: { inverse: false, channel: "alpha" } });

  for (const key of CONSTRAINTS) {
    Object.defineProperty(Displayable.prototype, key, {
      configurable: true,
      get(this: Displayable) {
        return this.box[key];
      },
      set(this: Displayable, value: never) {
        if (Object.is(this.box[key], value)) return;
        this.box[key] = value;
        this.box.forgetPlace();
      },
    });
  }

  return Displayable;
}

const Plain = displayable(Container);
/** Any display object of the engine. */
export interface Node extends InstanceType<typeof Plain> {}

function adopted(parent: Node, child: Node): void {
  if (!child.box) return;
  if (child.greyed !== (parent.greyed || child.ownGrey)) inheritGrey(child, parent.greyed);
  if (parent.stage && child.parent === parent) enterStage(child, parent.stage);
}

/** Once per addition: a listener may add, move or remove objects meanwhile. */
function enterStage(node: Node, stage: Stage): void {
  if (node.stage === stage) return;
  node.stage = stage;
  node.bringPictures();
  node.emit(UIEvent.AddedToStage);
  for (const child of node.children.slice() as Node[]) {
    if (node.stage !== stage) return;
    if (child.parent === node && child.box) enterStage(child, stage);
  }
}

/** The pictures of an object and of all below it, hidden ones too. */
export function bringAllPictures(node: Node): void {
  node.bringPictures();
  for (const child of node.children as Node[]) if (child.box) bringAllPictures(child);
}

function leaveStage(node: Node): void {
  node.stage = null;
  node.emit(UIEvent.RemovedFromStage);
  for (const child of node.children.slice() as Node[]) if (child.stage) leaveStage(child);
}
