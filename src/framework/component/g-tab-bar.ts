/*
 * Turns data into item views, or takes ready ones, and moves the selection between them. SetData
 * builds the views and hands them to SetRenders, which ties their taps to SetSelectedItem; taps
 * and direct calls both end in SetSelectedIndex, which sends the change. The bar owns its views:
 * new ones or Release end the old.
 */
import { Emitter, type Group, registered, UIEvent } from "#engine";
import * as Console from "../util/console";
import type { GRenderBase } from "./g-render-base";

/** The body of a tab bar's "change". */
export interface TabChange<R> {
  currentItem?: R;
  lastItem?: R;
}

/**
 * Keeps one of several item views selected. Data or ready-made views select the first at once, so listen for
 * "change" before setting them.
 */
@registered("game.component.GTabBar")
export class GTabBar<T = any, R extends GRenderBase<T> = GRenderBase<T>> extends Emitter {
  private _data: T[] = [];
  private _renderViews: R[] = [];
  private _selectedIndex = -1;

  constructor(
    private readonly _container: Group | null = null,
    private _renderClazz: (new () => R) | null = null,
  ) {
    super();
  }

  SetRenderClazz(type: new () => R): void {
    this._renderClazz = type;
  }

  /**
   * The class is checked before anything is released, so a bar without one throws with its views
   * intact.
   */
  SetData(items: T[]): void {
    const Render = this._renderClazz;
    if (!Render) throw new Error("a tab bar needs a class for its items");
    this.Release();
    this._data = items;
    const renders = items.map((item, index) => {
      const render = new Render();
      render.owner = this;
      render.SetIndex(index);
      render.SetData(item);
      this._container?.addChild(render);
      return render;
    });
    this.SetRenders(renders);
  }

  GetData(): T[] {
    return this._data;
  }

  SetRenders(renders: R[]): void {
    this.Release();
    this._renderViews = renders;
    for (const render of renders) render.addTouchTapListener(this.SetSelectedItem, this, render);
    // Back to none first: a bar that stood at 0 would otherwise return early and leave the new
    // first view unselected.
    this._selectedIndex = -1;
    if (renders.length) this.SetSelectedIndex(0);
  }

  GetRenders(): R[] {
    return this._renderViews;
  }

  GetSelectedIndex(): number {
    return this._selectedIndex;
  }

  /**
   * The index is kept before the change is sent, so a listener that asks GetSelectedIndex gets the
   * new one. An index without a view, such as 5 of 3, still deselects the last item and sends a
   * change.
   */
  SetSelectedIndex(index: number): void {
    if (index === this._selectedIndex) return;
    const lastItem = this._renderViews[this._selectedIndex];
    const currentItem = this._renderViews[index];
    this._selectedIndex = index;
    lastItem?.SetSelected(false);
    currentItem?.SetSelected(true);
    this.emit(UIEvent.Change, { currentItem, lastItem } satisfies TabChange<R>);
  }

  GetSelectedItem(): R | null {
    const render = this._renderViews[this._selectedIndex];
    if (!render) Console.error("Can not find selectedIndex = ", this._selectedIndex);
    return render ?? null;
  }

  /**
   * Taps arrive here. SetSelectedIndex doesn't ask SelectEnabled, so code can select an item that
   * refuses taps.
   */
  SetSelectedItem(render: R): void {
    const index = this._renderViews.indexOf(render);
    if (index >= 0 && render.SelectEnabled()) this.SetSelectedIndex(index);
  }

  Release(): void {
    for (const render of this._renderViews) {
      render.removeTouchTapListener();
      render.Release();
    }
    this._renderViews = [];
  }
}
