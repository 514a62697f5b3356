import { Emitter, type Group, registered, Tween, UIEvent } from "#engine";
import type { GScrollRender } from "#framework";
import { validIndex } from "./valid-index";

export type ScrollRenderClass<T> = new () => GScrollRender<T>;

/**
 * A wheel of items that place themselves by their distance from the selected one. A `TouchMoveCtrl` moves it by
 * `ScrollV` or `ScrollH`; let go, it comes to rest on an item and emits `Change` with that item's data.
 */
@registered("game.component.GScroller")
export class GScroller<T = unknown> extends Emitter {
  /** Milliseconds for a pixel on the way to an item. */
  scrollSpeed = 1;
  private _scrollV = 0;
  private _scrollH = 0;
  private _selectedIndex = -1;
  private renders: GScrollRender<T>[] = [];
  private items: readonly T[] = [];
  private itemSize: { width: number; height: number } | null = null;

  constructor(
    private readonly container: Group | null,
    private renderClass: ScrollRenderClass<T> | null = null,
    readonly layout: "vertical" | "horizontal" = "vertical",
    /** Goes on for 0.3 of an item past either end. */
    public bounces = false,
  ) {
    super();
  }

  SetRenderClazz(renderClass: ScrollRenderClass<T>): void {
    this.renderClass = renderClass;
  }

  GetData(): readonly T[] {
    return this.items;
  }

  SetData(items: readonly T[]): void {
    this.releaseRenders();
    this.items = items;
    const Render = this.renderClass;
    if (!Render) return;
    this.renders = items.map((item, index) => {
      const render = new Render();
      render.owner = this;
      render.SetIndex(index);
      render.SetData(item);
      render.SetOffset(0);
      this.container?.addChild(render);
      return render;
    });
    if (!this.renders.length) return;
    // the place is kept, as far as the new list reaches
    const end = -this.size * (this.renders.length - 1);
    if (this.position < end) this.position = end;
    else this.arrange();
    this.announce();
  }

  /** 0 at the first item, an item's size less at each further one. A value out of range changes nothing. */
  get ScrollV(): number {
    return this._scrollV;
  }

  set ScrollV(value: number) {
    if (value === this._scrollV || !this.reaches(value, this.measured.height)) return;
    this._scrollV = value;
    this.arrange();
  }

  get ScrollH(): number {
    return this._scrollH;
  }

  set ScrollH(value: number) {
    if (value === this._scrollH || !this.reaches(value, this.measured.width)) return;
    this._scrollH = value;
    this.arrange();
  }

  private reaches(value: number, size: number): boolean {
    const margin = this.bounces ? 0.3 * size : 0;
    return this.renders.length > 0 && value <= margin && value >= -size * (this.renders.length - 1) - margin;
  }

  /** A finger takes hold. */
  ScrollBegin(): void {
    Tween.stopAll(this);
  }

  /** A finger has let go. */
  ScrollEnd(): void {
    if (this.renders.length) this.moveTo(validIndex(this.renders, -Math.round(this.position / this.size)));
  }

  SetSelectedIndex(index: number, animate = false): void {
    if (animate) this.moveTo(index);
    else {
      this.position = -index * this.size;
      this.announce();
    }
  }

  get SelectedIndex(): number {
    return this._selectedIndex;
  }

  get SelectedItem(): GScrollRender<T> | undefined {
    return this.renders[this._selectedIndex];
  }

  GetItem(index: number): GScrollRender<T> | undefined {
    return this.renders[index];
  }

  Release(): void {
    this.releaseRenders();
    this.items = [];
  }

  private releaseRenders(): void {
    Tween.stopAll(this);
    for (const render of this.renders) render.Release();
    this.renders = [];
  }

  private get isVertical(): boolean {
    return this.layout === "vertical";
  }

  private get position(): number {
    return this.isVertical ? this._scrollV : this._scrollH;
  }

  private set position(value: number) {
    if (this.isVertical) this.ScrollV = value;
    else this.ScrollH = value;
  }

  private get size(): number {
    return this.isVertical ? this.measured.height : this.measured.width;
  }

  /** All items have the size of the first one. */
  private get measured(): { width: number; height: number } {
    const first = this.renders[0];
    if (!this.itemSize && first) this.itemSize = { width: first.width, height: first.height };
    return this.itemSize ?? { width: 0, height: 0 };
  }

  private moveTo(index: number): void {
    const target = -index * this.size;
    const ms = Math.abs(target - this.position) * this.scrollSpeed;
    const way = this.isVertical ? { ScrollV: target } : { ScrollH: target };
    Tween.of<GScroller<T>>(this, { override: true }).to(way, ms).call(this.announce, this);
  }

  private arrange(): void {
    const place = this.position / this.size;
    this._selectedIndex = Math.abs(Math.round(place));
    this.renders.forEach((render, index) => {
      render.SetOffset(place + index);
    });
    this.stack();
  }

  /** The nearest to the centre on top. The order hardly changes from one move to the next, so few are swapped. */
  private stack(): void {
    const { container } = this;
    if (!container) return;
    const levelAt = (place: number) => (container.getChildAt(place) as GScrollRender).GetZLevel();
    for (let i = 1; i < this.renders.length; i++) {
      for (let j = i; j > 0 && levelAt(j - 1) > levelAt(j); j--) {
        container.swapChildren(container.getChildAt(j - 1), container.getChildAt(j));
      }
    }
  }

  private announce(): void {
    const { SelectedItem } = this;
    if (SelectedItem) this.emit(UIEvent.Change, SelectedItem.GetData());
  }
}
