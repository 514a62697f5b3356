import type { Container, RenderGroup } from "pixi.js";

let isAsked = true;

/** For changes of which PixiJS doesn't know. */
export function askForPicture(): void {
  isAsked = true;
}

/** Whether anything has moved, come, gone or changed its look since this was asked last. */
export function hasChanged({ renderGroup }: Container): boolean {
  const changed = isAsked || !renderGroup || isDirty(renderGroup);
  isAsked = false;
  return changed;
}

function isDirty(group: RenderGroup): boolean {
  if (group.structureDidChange || group.childrenRenderablesToUpdate.index) return true;
  for (const depth in group.childrenToUpdate) if (group.childrenToUpdate[depth].index) return true;
  return group.renderGroupChildren.some(isDirty);
}
