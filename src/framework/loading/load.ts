import { type ClassMap, classByName, Resources, type ResourceType } from "#engine";
import { Controller } from "../core/controller";
import type { Notification } from "../core/notification";
import * as Console from "../util/console";
import * as HttpRequest from "./http-request";

/** The first ending that occurs anywhere in the path decides. */
const TYPES: [ending: string, type: ResourceType][] = [
  [".jpg", "image"],
  [".png", "image"],
  [".fnt", "font"],
  [".json", "json"],
  [".exml", "text"],
  [".plist", "text"],
  [".cfg", "bin"],
  [".zip", "bin"],
  [".mp3", "bin"],
];

export function getExtension(url: string): { type: ResourceType; extension: string } {
  const path = url.split("?")[0];
  const known = TYPES.find(([ending]) => path.includes(ending));
  if (!known) Console.log("未知的资源格式,注意大小写,路径:", url);
  return { type: known?.[1] ?? "bin", extension: path.slice(path.lastIndexOf(".") + 1) };
}

/** Loads resources and groups by name, and shows that it does. */
export class LoadManager {
  /** On the bus after each file: [files done, files in total] of the load that went on. */
  static readonly EventItemLoadComplete = "EventItemLoadComplete";

  private spinner?: ClassMap["game.ui.loading.Loading"];
  private outstanding = 0;

  /**
   * `names` are resources and groups. The callback gets the data of the file that came last, or an empty list when
   * there was nothing to load; it has then already run. The result is the number of files on their way.
   */
  load<T = unknown>(
    names: string | readonly string[] | null,
    callback: (data: T) => void,
    thisObj?: unknown,
    showLoading = true,
  ): number {
    const files = this.getLoadList(names);
    if (!files.length) {
      callback.call(thisObj, files as T);
      return 0;
    }
    if (showLoading) this.showSpinner();
    this.outstanding++;
    let pending = files.length;
    let count = files.length;
    const fileDone = (data: unknown) => {
      pending--;
      if (data === null || data === undefined) count--;
      Controller.SendName(LoadManager.EventItemLoadComplete, [count - pending, count]);
      if (pending > 0) return;
      try {
        callback.call(thisObj, data as T);
      } finally {
        if (--this.outstanding === 0) this.spinner?.stopLoading();
      }
    };
    for (const file of files) HttpRequest.Load(entryOf(file), fileDone);
    return files.length;
  }

  /** What `load` would fetch: the last-named first. A group with one member missing is fetched whole. */
  getLoadList(names: string | readonly string[] | null): string[] {
    const list = typeof names === "string" ? [names] : [...(names ?? [])];
    return list.reverse().flatMap((name) => {
      // skins come with the theme
      if (!name || name.includes(".exml") || this.getRes(name)) return [];
      return this.hasRes(name) ? [name] : Resources.index.group(name).map((entry) => entry.url);
    });
  }

  getRes<T = any>(name: string): T | null {
    return Resources.get<T>(name) ?? null;
  }

  hasRes(name: string): boolean {
    return Resources.index.has(name);
  }

  /** Takes a name or a file of `getLoadList`. A picture that is still shown stays until its last user leaves. */
  remove(file: string, force = false): boolean {
    return Resources.release(nameOf(file), force);
  }

  addItemLoadComplete(listener: (event: Notification<[done: number, total: number]>) => void, thisObj?: unknown): void {
    Controller.Add(LoadManager.EventItemLoadComplete, listener, thisObj);
  }

  removeItemLoadComplete(
    listener: (event: Notification<[done: number, total: number]>) => void,
    thisObj?: unknown,
  ): void {
    Controller.Remove(LoadManager.EventItemLoadComplete, listener, thisObj);
  }

  private showSpinner(): void {
    const Loading = classByName("game.ui.loading.Loading");
    if (Loading) this.spinner ??= new Loading();
    this.spinner?.playLoading();
  }
}

/** Groups list their files by address, with the version behind a "?". */
const nameOf = (file: string) => file.split("?")[0];

function entryOf(file: string) {
  const name = nameOf(file);
  const known = Resources.index.source(name);
  if (known) return known;
  const entry = { name, url: file, type: getExtension(file).type };
  Resources.index.add(entry);
  return entry;
}

let manager: LoadManager | undefined;

/** The one loading manager, also known as `Game.Loader`. */
export function Ins(): LoadManager {
  manager ??= new LoadManager();
  return manager;
}
