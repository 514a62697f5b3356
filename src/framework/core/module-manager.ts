import { type ClassMap, classByName, classNameOf, registered } from "#engine";
import * as Audio from "../audio/audio";
import { Dictionary } from "../data/dictionary";
import { busySpinner } from "./above";
import type { BaseControl } from "./base-control";
import { ObjectState } from "./object-state";
import { PanelEvent } from "./panel-event";
import { UIValueType } from "./ui-value-type";

/** What can be registered: panels, and views of the world map that are fetched by class. */
export interface Module {
  Release(): void;
  State?: ObjectState;
  isSubPanel?: boolean;
}

interface RememberedPanel {
  panel: BaseControl;
  openIndex: number;
  panelType: readonly any[] | null;
  data: unknown;
}

const MUSIC_CHANNEL = 1;
/** A panel that never reaches the stage holds up the panels after it no longer than this. */
const REOPEN_PATIENCE = 10000;

/** Owns the panels by class name: from a panel's first `Load` to its `Destroy` everyone gets the same object. */
@registered("fw.core.ModuleManager")
export class ModuleManager {
  private static instance?: ModuleManager;

  private readonly _dicData = new Dictionary<Module>();
  private _lastOpenPanels: RememberedPanel[] = [];

  static get Ins(): ModuleManager {
    ModuleManager.instance ??= new ModuleManager();
    return ModuleManager.instance;
  }

  /** The first object registered under a name stays. */
  RegisterModule(module: Module, name = classNameOf(module)): void {
    if (!this._dicData.containsKey(name)) this._dicData.push(name, module);
  }

  UnRegisterModule(module: Module): void {
    this.UnRegisterModuleByName(classNameOf(module));
  }

  /** Releases the object; it stays registered. */
  UnRegisterModuleByName(name: string): void {
    this._dicData.getValue(name)?.Release();
  }

  RemoveRegisterModule(module: Module): void {
    this.UnRegisterModule(module);
    this._dicData.remove(classNameOf(module));
  }

  /** The registered object of that class, else a new one, which registers with its `Load`. */
  GetModule<N extends keyof ClassMap>(name: N): ClassMap[N];
  GetModule(name: string): any;
  GetModule(name: string): unknown {
    const registered = this._dicData.getValue(name);
    if (registered) return registered;
    const type = classByName(name);
    if (!type) throw new Error(`no panel is registered as "${name}"`);
    return new type();
  }

  Get<T extends Module>(type: new () => T): T {
    return (this._dicData.getValue(classNameOf(type)) as T | undefined) ?? new type();
  }

  GetModuleOfClass<T extends Module>(type: new () => T): T {
    return this.Get(type);
  }

  addModule2LastOpenPanels(panel: BaseControl): void {
    this._lastOpenPanels.push({
      panel,
      openIndex: panel.openIndex,
      panelType: panel.GetValue(UIValueType.panelType),
      data: panel.GetValue(UIValueType.data),
    });
  }

  clearLastOpenPanel(): void {
    for (const { panel } of this._lastOpenPanels) panel.SetValue(UIValueType.unDestroy, false);
    this._lastOpenPanels = [];
  }

  private panels(...states: ObjectState[]): BaseControl[] {
    const modules = this._dicData.toArray() as BaseControl[];
    return modules.filter((module) => states.includes(module.State) && !module.isSubPanel);
  }

  /** Closes every open panel: to be reopened by `restorationModule`, or for good. */
  closeModule(keep = true): void {
    const open = this.panels(ObjectState.Ready);
    const loading = this.panels(ObjectState.Loading);
    for (const panel of keep ? open : open.reverse()) {
      // one panel's closing may have closed another
      if (panel.State !== ObjectState.Ready) continue;
      panel.SetValue(UIValueType.unDestroy, keep);
      panel.Release();
      if (keep) this.addModule2LastOpenPanels(panel);
    }
    // what a closing panel opened
    for (const panel of this.panels(ObjectState.Ready, ObjectState.Loading)) {
      if (!loading.includes(panel)) panel.Release();
    }
    this._lastOpenPanels.sort((a, b) => a.openIndex - b.openIndex);
    if (keep) Audio.stop(MUSIC_CHANNEL);
  }

  /** Reopens the remembered panels one after the other, each once the one before is on the stage. */
  restorationModule(): void {
    for (let next = this._lastOpenPanels.shift(); next; next = this._lastOpenPanels.shift()) {
      busySpinner()?.playLoading();
      if (this.reopen(next)) return;
    }
    busySpinner()?.stopLoading();
  }

  /** False when there is nothing to wait for: the panel is open already, or refuses to open. */
  private reopen({ panel, panelType, data }: RememberedPanel): boolean {
    panel.SetValue(UIValueType.unDestroy, false);
    if (panel.isSubPanel || panel.State !== ObjectState.Initial) return false;
    panel.SetValues({ panelType, data });
    let isWaiting = true;
    let isInLoad = true;
    const goOn = () => {
      isWaiting = false;
      clearTimeout(patience);
      panel.off(PanelEvent.Open, goOn);
      if (!isInLoad) this.restorationModule();
    };
    const patience = setTimeout(goOn, REOPEN_PATIENCE);
    panel.on(PanelEvent.Open, goOn);
    panel.Load();
    if (panel.State === ObjectState.Initial) goOn();
    isInLoad = false;
    return isWaiting;
  }
}
