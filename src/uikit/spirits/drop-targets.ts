import type { Node } from "#engine";

type Point = { x: number; y: number };

/** An object and the rectangle of the stage that it takes up. */
export interface HitItem {
  target: Node;
  /** None while the object lies nowhere. */
  rect?: Point & { width: number; height: number };
}

export function getHitItem(target: Node): HitItem {
  const parent = target.parent as Node | null;
  if (!parent) return { target };
  const { x, y } = parent.localToGlobal(target.x, target.y);
  return { target, rect: { x, y, width: target.width, height: target.height } };
}

export const getHitItemList = (targets: readonly Node[]): HitItem[] => targets.map(getHitItem);

/** The uppermost that covers the point, edges included. */
export function hitTestItem({ x, y }: Point, items: readonly HitItem[]): HitItem | undefined {
  return items.findLast(
    ({ rect }) => rect && x >= rect.x && y >= rect.y && x <= rect.x + rect.width && y <= rect.y + rect.height,
  );
}
