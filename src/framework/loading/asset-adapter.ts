import { Resources } from "#engine";
import * as Console from "../util/console";
import { Ins } from "./load";

/** A font comes as its description, and is in the store by then. */
function load(source: string, answer: (data: unknown) => void): void {
  Ins().load(source, (data) => answer(Ins().getRes(source) ?? data), null, false);
}

/** Answers the display layer's requests for pictures out of the resource set. */
export class AssetAdapter {
  getAsset(source: string, callback: (data: unknown, source: string) => void, thisObj?: unknown): void {
    const answer = (data: unknown) => callback.call(thisObj, data, source);
    const loaded = Ins().getRes(source);
    if (loaded) answer(loaded);
    else if (Resources.index.entry(source) || !Ins().hasRes(source)) load(source, answer);
    else Console.log("资源配置错误，检查界面是否加载了相关资源:", source);
  }
}
