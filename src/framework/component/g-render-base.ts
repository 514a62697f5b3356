import { registered } from "#engine";
import { Component } from "../core/component";

/** One item of a list that is driven by code: made, then `owner`, `SetIndex` and `SetData`, then shown. */
@registered("game.component.GRenderBase")
export class GRenderBase<T = any> extends Component {
  owner: unknown = null;
  protected _data: T | null = null;
  protected _index = 0;
  /** 0 for selected, -1 for not; item views of a wheel also know 1. */
  protected _selected = -1;

  SetData(data: T | null): void {
    this._data = data;
  }

  GetData(): T | null {
    return this._data;
  }

  SetIndex(index: number): void {
    this._index = index;
  }

  GetIndex(): number {
    return this._index;
  }

  /** An item that answers false can't be chosen. */
  SelectEnabled(): boolean {
    return true;
  }

  GetSelected(): boolean {
    return this._selected >= 0;
  }

  SetSelected(selected: boolean): void {
    this._selected = selected ? 0 : -1;
  }

  override Release(): void {
    super.Release();
    this._data = null;
    this.destroy();
  }
}
