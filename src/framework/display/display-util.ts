import type { Node } from "#engine";

export interface Point {
  x: number;
  y: number;
}

interface Rect extends Point {
  width: number;
  height: number;
}

/** Half of a length in whole pixels: cut to a whole number, then halved downwards. */
export function half(length: number): number {
  return Math.trunc(length) >> 1;
}

/** Scales uniformly to fit inside the area, or to cover it, and centres. */
export function fillCenter(obj: Node, width: number, height: number, fit = true): void {
  const [across, down] = [width / obj.width, height / obj.height];
  const scale = fit ? Math.min(across, down) : Math.max(across, down);
  obj.scaleX = obj.scaleY = scale;
  obj.x = half(width - obj.width * scale);
  obj.y = half(height - obj.height * scale);
}

export function fillScale(obj: Node, width: number, height: number): void {
  obj.scaleX = width / obj.width;
  obj.scaleY = height / obj.height;
  obj.x = obj.y = 0;
}

export function RemoveFromParent(obj: Node | null | undefined): void {
  obj?.parent?.removeChild(obj);
}

/** A point on the border is outside. */
export function PointInRect(point: Point, rect: Rect): boolean {
  return point.x > rect.x && point.x < rect.x + rect.width && point.y > rect.y && point.y < rect.y + rect.height;
}

/** Draws `obj` just below `ref`. */
export function AddChildBefore(obj: Node, ref: Node): void {
  insertBeside(obj, ref, 0);
}

/** Draws `obj` just above `ref`. */
export function AddChildAfter(obj: Node, ref: Node): void {
  insertBeside(obj, ref, 1);
}

function insertBeside(obj: Node, ref: Node, offset: number): void {
  const parent = ref.parent as Node | null;
  if (!parent || obj === ref) return;
  // taken out first, or its old place would shift the new one
  RemoveFromParent(obj);
  parent.addChildAt(obj, parent.getChildIndex(ref) + offset);
}
