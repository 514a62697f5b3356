/*
 * Keeps one render for each item and marks one of them as selected, while an optional background
 * can turn with the position. Data must be set first, since selecting does nothing without
 * renders. Both setters turn the background and then select; the whole index is stored unwrapped
 * and brought into the ring only when a render is looked up.
 */
import type { Group, Node } from "#engine";
import { registered } from "#engine";
import type { GRenderBase } from "#framework";
import { playSound } from "../sounds";

/** A ring of items. The selected index may grow without end: it goes round. */
@registered("game.component.GCircleList")
export class GCircleList<T = unknown> {
  private _selectedIndex = -1;
  private _selectedPosition = 0;
  private items: readonly T[] = [];
  private renders: GRenderBase<T>[] = [];
  private background: Node | null = null;

  constructor(
    private readonly container: Group | null,
    private renderClass: (new () => GRenderBase<T>) | null = null,
    /** Turns the background so that the selected item stays at the top. */
    readonly KeepSelectedOnTop = false,
  ) {}

  SetRenderClazz(renderClass: new () => GRenderBase<T>): void {
    this.renderClass = renderClass;
  }

  GetData(): readonly T[] {
    return this.items;
  }

  SetData(items: readonly T[] | null): void {
    const Render = this.renderClass;
    if (!Render || !items) return;
    this.items = items;
    // Renders are reused and keep the index they were made with, so missing ones are added at the
    // end and, going from 5 items to 3, the last two are released.
    while (this.renders.length < items.length) {
      const render = new Render();
      render.owner = this;
      render.SetIndex(this.renders.length);
      this.container?.addChild(render);
      this.renders.push(render);
    }
    for (const render of this.renders.splice(items.length)) render.Release();
    this.renders.forEach((render, index) => {
      render.SetData(items[index]);
      render.SetSelected(false);
    });
    this._selectedIndex = -1;
    this._selectedPosition = 0;
  }

  /** Each step to another item ticks. */
  get SelectedIndex(): number {
    return this._selectedIndex;
  }

  set SelectedIndex(value: number) {
    const index = Math.floor(value) || 0;
    if (index !== this._selectedIndex) playSound("songguo.mp3");
    // The background gets the unfloored value: 2.7 turns it past item 2, which is the one
    // selected.
    this.turnTo(value);
    this.select(index);
  }

  /** May lie between two items; the nearer one is selected. */
  get SelectedPosition(): number {
    return this._selectedPosition;
  }

  set SelectedPosition(value: number) {
    this.turnTo(value);
    this.select(Math.round(value) || 0);
  }

  get Background(): Node | null {
    return this.background;
  }

  SetBackground(background: Node | null, width = 0, height = 0): void {
    this.background = background;
    if (!background) return;
    background.touchEnabled = false;
    background.pivotX = width / 2;
    background.pivotY = height / 2;
  }

  Release(): void {
    this.items = [];
    for (const render of this.renders) render.Release();
    this.renders = [];
    this.background = null;
  }

  private turnTo(position: number): void {
    this._selectedPosition = position;
    const { background } = this;
    const { length } = this.items;
    // With 8 items position 3 gives -135 degrees, and position 10 gives -450, cut to -90 as for
    // position 2.
    if (background) background.angle = this.KeepSelectedOnTop && length ? ((-360 / length) * position) % 360 : 0;
  }

  private select(index: number): void {
    if (!this.renders.length || index === this._selectedIndex) return;
    // Deselecting comes first: with 5 items, going from 2 to 7 meets the same render twice, and
    // the other order would leave it unselected.
    this.renderAt(this._selectedIndex).SetSelected(false);
    this._selectedIndex = index;
    this.renderAt(index).SetSelected(true);
  }

  /**
   * Needs at least one render, as a remainder by 0 is NaN. Index 7 among 5 renders gives 2.
   */
  private renderAt(index: number): GRenderBase<T> {
    return this.renders[Math.abs(index % this.renders.length)];
  }
}
