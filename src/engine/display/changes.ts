import type { Container, RenderGroup } from "pixi.js";

/** While nothing changes a picture is drawn only this often: for what the display tree doesn't tell, such as a lost context. */
const REST = 30;

/** At most so many frames wait for pictures. */
const PATIENCE = 20;

let isAsked = true;
let awaited = 0;

/** For changes of which PixiJS doesn't know. */
export function askForPicture(): void {
  isAsked = true;
}

/** The last frame stays until a picture that is to be seen has come back, rather than one with a hole. */
export function awaitPicture(arrival: Promise<unknown>): void {
  awaited++;
  arrival.finally(() => {
    awaited--;
    askForPicture();
  });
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

/** To be called with each frame: draws when there is something new to see. */
export function pictures(stage: Container, draw: () => void): () => void {
  let still = 0;
  let waited = 0;
  return () => {
    waited = awaited ? waited + 1 : 0;
    if (waited && waited < PATIENCE) return;
    if (!hasChanged(stage) && ++still < REST) return;
    still = 0;
    draw();
  };
}
