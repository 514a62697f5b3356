import type { Component } from "#engine";
import type { SkinParts } from "#engine/skin/format";

/** The word "new" hops every two seconds while something is. */
export function showNewMark(mark: Component & SkinParts["main_new_mark"], isNew: boolean): void {
  mark.visible = isNew;
  if (isNew) mark.a1.play();
  else mark.a1.stop();
}
