import type { Node } from "#engine";

interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Lays four covers around an area, left, above, right and below, so that only the area can be touched. */
export function surround([left, above, right, below]: Node[], { x, y, width, height }: Area, screen: Node): void {
  const place = (cover: Node, ...[x, y, width, height]: number[]) => Object.assign(cover, { x, y, width, height });
  place(left, 0, 0, x, screen.height);
  place(above, x, 0, width, y);
  place(right, x + width, 0, screen.width - x - width, screen.height);
  place(below, x, y + height, width, screen.height - y - height);
}
