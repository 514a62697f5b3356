import { Component, Image, Label, type Node, type Scroller } from "#engine";
import * as Load from "../loading/load";

/** Folders whose pictures many panels share: no panel gives them up. */
const SHARED_FOLDERS = ["/common/", "/ui/", "/world/", "/battle_ui/", "ctrl_assets/", "bigpic/"];

export function setscrollerVer(scroller: Scroller): void {
  scroller.vertical = "auto";
  scroller.horizontal = "off";
  scroller.stop();
  scroller.scrollV = 0;
}

export function createTextField(text = "", color = 0xffffff, size = 16): Label {
  const label = new Label();
  label.font = "SimHei";
  label.size = size;
  label.color = color;
  label.text = text;
  return label;
}

/** Gives up what a panel shows: its content, its skin and the files of its resource groups. */
export function destroyUI(target: Node, groups?: readonly string[]): void {
  clear(target);
  if (target instanceof Component) target.skinName = null;
  const loader = Load.Ins();
  for (const file of groups ? loader.getLoadList(groups) : []) loader.remove(file);
}

/** Widgets end what they own; pages and players leave the tree at their release, and can be used again. */
function clear(node: Node): void {
  for (const child of [...node.children] as (Node & { Release?(): void })[]) {
    child.Release?.();
    if (child.parent !== node) continue;
    if (child instanceof Image) destroyImage(child);
    else clear(child);
  }
}

/** Takes the picture off and releases it, unless it is shared or still shown elsewhere. */
export function destroyImage(image: Image | null | undefined): boolean {
  const source = image?.source;
  if (!image || !source) return false;
  image.source = null;
  if (typeof source !== "string" || SHARED_FOLDERS.some((folder) => source.includes(folder))) return false;
  return Load.Ins().remove(source);
}

/** The usual outline of texts. */
export const defaultStrokeColor = () => 0;
export const defaultStorke = () => 1;
