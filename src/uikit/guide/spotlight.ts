import type { Node } from "#engine";

export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Where a part lies on the screen as it is now. */
export function areaOf(part: Node): Area {
  const [a, b] = [part.localToGlobal(0, 0), part.localToGlobal(part.width, part.height)];
  return { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y), width: Math.abs(b.x - a.x), height: Math.abs(b.y - a.y) };
}

/** Lays four covers around an area, left, above, right and below, so that only the area can be touched. */
export function surround(
  [left, above, right, below]: Node[],
  { x, y, width, height }: Area,
  screen: { width: number; height: number },
): void {
  const lay = (cover: Node, ...[x, y, width, height]: number[]) =>
    Object.assign(cover, { x, y, width: Math.max(0, width), height: Math.max(0, height), visible: true });
  lay(left, 0, 0, x, screen.height);
  lay(above, x, 0, width, y);
  lay(right, x + width, 0, screen.width - x - width, screen.height);
  lay(below, x, y + height, width, screen.height - y - height);
}
