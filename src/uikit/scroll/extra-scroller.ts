import { Emitter, type Group, registered, type Scroller, Tween, UIEvent } from "#engine";
import type { GScrollRender } from "#framework";
import type { ScrollRenderClass } from "./g-scroller";
import { validIndex } from "./valid-index";

/**
 * Items in an ordinary scroller that know their distance from its top, with a blank one before and after them. Let go,
 * it comes to rest on an item and emits `Change` with that item's data.
 */
@registered("game.component.ExtraScroller")
export class ExtraScroller<T = unknown> extends Emitter {
  private _paddingTop = 0;
  private _selectedIndex = -1;
  private items: readonly T[] = [];
  private renders: GScrollRender<T>[] = [];
  private blanks: GScrollRender<T>[] = [];
  private measuredHeight = 0;

  constructor(
    private readonly scroller: Scroller,
    /** The scroller's viewport. */
    private readonly container: Group,
    private renderClass: ScrollRenderClass<T> | null = null,
  ) {
    super();
    scroller.throwSpeed = 0;
    scroller.bounces = false;
    // the padding counts as content, whatever the items need
    scroller.overscroll = Number.POSITIVE_INFINITY;
  }

  SetRenderClazz(renderClass: ScrollRenderClass<T>): void {
    this.renderClass = renderClass;
  }

  GetData(): readonly T[] {
    return this.items;
  }

  /** Called once. */
  SetData(items: readonly T[]): void {
    this.items = items;
    this.addBlank(1);
    this.renders = items.map((item, index) => this.add(item, 0, index));
    this.addBlank(-1);
    this.scroller.on(UIEvent.ScrollStart, this.dragStarted, this);
    this.scroller.on(UIEvent.Scroll, this.arrange, this);
    this.scroller.on(UIEvent.ScrollEnd, this.dragEnded, this);
    this.arrange();
  }

  private addBlank(offset: number): void {
    this.blanks.push(this.add(null, offset));
  }

  private add(item: T | null, offset: number, index?: number): GScrollRender<T> {
    if (!this.renderClass) throw new Error("the scroller has no render class");
    const render = new this.renderClass();
    render.owner = this;
    if (index !== undefined) render.SetIndex(index);
    render.SetData(item);
    render.SetOffset(offset);
    this.container.addChild(render);
    return render;
  }

  GetSelectedItem(): GScrollRender<T> | undefined {
    return this.renders[this._selectedIndex];
  }

  GetSelectedIndex(): number {
    return this._selectedIndex;
  }

  SetSelectedIndex(index: number, animate = false): void {
    if (animate) this.scrollToTarget(index);
    else {
      this.viewportScrollV = this.itemHeight * index;
      this.arrange();
    }
  }

  GetPaddingTop(): number {
    return this._paddingTop;
  }

  /** Room above the first item, which then stands at it. */
  SetPaddingTop(padding: number): void {
    this._paddingTop = padding;
    this.viewportScrollV = 0;
  }

  /** The scroll position, 0 at the first item. */
  get viewportScrollV(): number {
    return this.scroller.scrollV - this._paddingTop;
  }

  set viewportScrollV(value: number) {
    this.scroller.scrollV = value + this._paddingTop;
  }

  /** Glides to an item and announces it. */
  scrollToTarget(index: number): void {
    if (this.scroller.scrollV < 0) {
      this.announce();
      return;
    }
    const target = validIndex(this.renders, index) * this.itemHeight;
    const ms = Math.abs(target - this.viewportScrollV);
    Tween.of<ExtraScroller<T>>(this, { override: true }).to({ viewportScrollV: target }, ms).call(this.announce, this);
  }

  Release(): void {
    Tween.stopAll(this);
    this.scroller.off(UIEvent.ScrollStart, this.dragStarted, this);
    this.scroller.off(UIEvent.Scroll, this.arrange, this);
    this.scroller.off(UIEvent.ScrollEnd, this.dragEnded, this);
    for (const render of [...this.renders, ...this.blanks]) render.Release();
    this.renders = [];
    this.blanks = [];
    this.items = [];
  }

  private get itemHeight(): number {
    this.measuredHeight ||= this.renders[0]?.height ?? 0;
    return this.measuredHeight;
  }

  private dragStarted(): void {
    Tween.stopAll(this);
  }

  private dragEnded(): void {
    this.scrollToTarget(Math.min(this.renders.length - 1, Math.round(this.viewportScrollV / this.itemHeight)));
  }

  private arrange(): void {
    this.scroller.verticalBar.visible = false;
    const { length } = this.renders;
    if (!length) return;
    // just short of the half, so that rounding never passes the last item
    const place = Math.max(0, Math.min(this.viewportScrollV / this.itemHeight, length - 0.51));
    this._selectedIndex = Math.round(place);
    this.renders.forEach((render, index) => {
      render.SetOffset(place - index);
    });
  }

  private announce(): void {
    const render = this.renders[Math.min(this._selectedIndex, this.renders.length - 1)];
    if (render) this.emit(UIEvent.Change, render.GetData());
  }
}
