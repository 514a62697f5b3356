import { attempt, Clock, classNameOf, registered, reportFailure, typeListOf } from "#engine";
import { sceneCurtain } from "../core/above";
import { Controller } from "../core/controller";
import { ObjectState } from "../core/object-state";
import { owning } from "../core/owning";
import { startUpdates, stopUpdates } from "../core/updates";
import { type ValueKey, ValueStore, valueKey } from "../core/value-store";
import * as Load from "../loading/load";
import * as Console from "../util/console";

/** Keys of a scene's values. */
export const dataEnum = {
  /** Resource groups or files that the scene loads before it opens. */
  loadList: valueKey<readonly string[]>(1),
  /** [-1] stands for none. */
  data: valueKey<any[]>(2),
};

export const Scene_Change_Event = "Scene_Change_Event";
export const Scene_Change_Complete_Event = "Scene_Change_Complete_Event";
/** The body is a scene that failed to open. */
export const SceneFailedEvent = "SceneFailedEvent";

/** The curtain stays closed at least this long after a scene began to load. */
const CurtainTime = 1500;

/** What the screen shows beneath the panels. A scene is made once and loaded again for each visit. */
@registered("game.scene.Scene", "fw.core.IBaseObject", "fw.core.ILoad", "fw.core.IInteract")
export class Scene extends owning(class {}) {
  State = ObjectState.Initial;
  lastLoadTime = 0;
  private readonly values = new ValueStore();

  GetValue<T>(key: ValueKey<T>): T | null {
    return this.values.get(key);
  }

  SetValue<T, V extends T | null>(key: ValueKey<T>, value: V): V {
    return this.values.set(key, value);
  }

  GetType(): string {
    return classNameOf(this);
  }

  GetTypes(): string[] {
    return typeListOf(this);
  }

  Load(): void {
    if (this.State !== ObjectState.Initial) return;
    this.State = ObjectState.Loading;
    Controller.SendName(Scene_Change_Event);
    const loadTime = Clock.now();
    this.lastLoadTime = loadTime;
    const list = this.GetValue(dataEnum.loadList) ?? [];
    // a scene that was left meanwhile, and perhaps loads again, doesn't open for the earlier load
    const isStillLoading = () => this.State === ObjectState.Loading && this.lastLoadTime === loadTime;
    Load.Ins().load(list, () => isStillLoading() && this.prepare(isStillLoading), this, false);
  }

  private async prepare(isStillLoading: () => boolean): Promise<void> {
    try {
      const preparing = this.OnPrepare();
      if (preparing) await preparing;
      if (isStillLoading()) this.openWhenDue();
    } catch (error) {
      this.fail(error);
    }
  }

  private openWhenDue(): void {
    const rest = CurtainTime - (Clock.now() - this.lastLoadTime);
    if (rest > 0) this.after(rest, this.openWhenDue);
    else this.open();
  }

  private async open(): Promise<void> {
    try {
      await this.OnLoad();
    } catch (error) {
      this.fail(error);
    }
  }

  private fail(error: unknown): void {
    reportFailure(error);
    Controller.SendName(SceneFailedEvent, this);
  }

  /** What takes its time, once the files are there: the curtain has to stay closed for a while anyway. */
  OnPrepare(): void | Promise<void> {}

  OnLoad(): void | Promise<void> {
    this.State = ObjectState.Ready;
    sceneCurtain()?.Release();
    Controller.SendName(Scene_Change_Complete_Event, this);
    startUpdates(this);
    Console.log("open scene:", this.GetType());
  }

  /** Runs on every tick in classes that declare "fw.core.IUpdates". */
  OnUpdate(_time: number): boolean {
    return false;
  }

  Release(): void {
    if (this.State === ObjectState.Disabled) return;
    this.State = ObjectState.Disabled;
    this.endBelongings();
    if (!attempt(() => this.OnRelease())) Scene.prototype.OnRelease.call(this);
  }

  OnRelease(): void {
    this.State = ObjectState.Initial;
    stopUpdates(this);
  }
}
