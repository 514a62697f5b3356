/*
 * Takes a displayed group from Initial through Loading to Ready and back. `Load` registers it with
 * the module manager and calls `OnLoad`, which aligns it and then either opens it at once or
 * leaves `OnOpen` to the end of the fade-in. `Release` undoes this, and `OnRelease` returns the
 * state to Initial, without which a later `Load` would do nothing. The alignment and the fade-in
 * are read from the value store, so they must be set before `Load`.
 */
import { classNameOf, Group, registered, Tween, typeListOf } from "#engine";
import { finishFade } from "../display/effect";
import * as ResizeManager from "../display/resize-manager";
import { ModuleManager } from "./module-manager";
import { ObjectState } from "./object-state";
import { owning } from "./owning";
import { UIValueType } from "./ui-value-type";
import { type ValueKey, ValueStore } from "./value-store";

/** Base of displayed objects without a skin that load and release as panels do: fighters, the loading screen. */
@registered("fw.core.BaseObject", "fw.core.IBaseObject", "fw.core.ILoad", "fw.core.IInteract")
export class BaseObject extends owning(Group) {
  AutoRegisterToModuleManager = true;
  private _hasRegistered = false;
  private _state = ObjectState.Initial;
  private readonly values = new ValueStore();

  GetValue<T>(key: ValueKey<T>): T | null {
    return this.values.get(key);
  }

  SetValue<T, V extends T | null>(key: ValueKey<T>, value: V): V {
    const old = this.values.get(key);
    // The hook runs while the store still holds the old value. Comparison is by identity, so a new
    // array with the same contents counts as a change.
    if (value !== old) this.ChangeValue(key.id, old, value);
    return this.values.set(key, value);
  }

  ClaerValue(): void {
    this.values.clear();
  }

  /** Called before a value changes. */
  ChangeValue(_id: number, _old: unknown, _value: unknown): void {}

  get State(): ObjectState {
    return this._state;
  }

  set State(state: ObjectState) {
    const old = this._state;
    if (state === old) return;
    // Written before the hook, so `OnStateChange` already reads the new state.
    this._state = state;
    this.OnStateChange(state, old);
  }

  OnStateChange(_state: ObjectState, _old: ObjectState): void {}

  get HasRegistered(): boolean {
    return this._hasRegistered;
  }

  GetType(): string {
    return classNameOf(this);
  }

  GetTypes(): string[] {
    return typeListOf(this);
  }

  Load(): void {
    if (this._state !== ObjectState.Initial) return;
    this.State = ObjectState.Loading;
    if (this.AutoRegisterToModuleManager) {
      this._hasRegistered = true;
      ModuleManager.Ins.RegisterModule(this);
    }
    this.OnLoad();
  }

  OnLoad(): void {
    const align = this.GetValue(UIValueType.alignType);
    if (align) ResizeManager.Add(this, align, this.OnResize);
    const fadeIn = this.GetValue(UIValueType.fadeInEffect);
    if (!fadeIn) this.OnOpen();
    else {
      // Tweens left on this object would work against the fade-in.
      Tween.stopAll(this);
      fadeIn(this, this.OnOpen);
    }
  }

  OnOpen(): void {
    this.State = ObjectState.Ready;
  }

  OnResize(): void {}

  Release(): void {
    this.endBelongings();
    this.OnRelease();
    this._hasRegistered = false;
    finishFade(this);
    // Reads the same key as `OnLoad`: an alignment cleared in between would leave the resize entry
    // in place.
    if (this.GetValue(UIValueType.alignType)) ResizeManager.Remove(this);
    this.removeFromParent();
  }

  OnRelease(): void {
    this.State = ObjectState.Initial;
  }
}
