import type { Layout } from "../layout/box";
import { HorizontalLayout, type LinearOptions, shareOf, sidesOf, VerticalLayout } from "../layout/linear";
import { TileLayout, type TileOptions } from "../layout/tile";

interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Places of equal cells, worked out instead of laid out: a list of any length costs what is seen of it. */
export interface Cells {
  placeOf(index: number): { x: number; y: number };
  size(count: number): { width: number; height: number };
  /** The items that an area shows, with one line to spare on either side. */
  within(area: Area, count: number): { first: number; end: number };
}

/** The width that a vertical layout gives its rows; undefined: they keep their own. */
export function justifiedWidth(layout: Layout, listWidth: number): number | undefined {
  if (!(layout instanceof VerticalLayout) || layout.options.align !== "justify") return undefined;
  const [left, , right] = sidesOf(layout.options);
  return Math.max(0, listWidth - left - right) || undefined;
}

/** The cells that a layout would make of rows of this size. */
export function cellsOf(layout: Layout, rowWidth: number, rowHeight: number, listWidth: number): Cells {
  const options = ((layout as { options?: object }).options ?? {}) as Omit<LinearOptions, "justify"> & TileOptions;
  const [left, top, right, bottom] = sidesOf(options);
  const { gap = 0, gapX = gap, gapY = gap, columnWidth, rowHeight: lineHeight } = options;
  const sideways = layout instanceof HorizontalLayout;
  const room = listWidth - left - right;
  const isTile = layout instanceof TileLayout;
  const width = (isTile && columnWidth) || rowWidth;
  const height = (isTile && lineHeight) || rowHeight;
  const stepX = Math.max(1, width + gapX);
  const stepY = Math.max(1, height + gapY);
  const fitting = Math.max(1, Math.floor((room + gapX + 0.001) / stepX));
  const columns = sideways ? Number.POSITIVE_INFINITY : isTile ? (options.columns ?? fitting) : 1;
  const spare = sideways ? 0 : Math.max(0, room - columns * stepX + gapX);
  const startX = left + spare * shareOf((isTile ? options.justify : options.align) ?? "start");

  return {
    placeOf: (index) =>
      sideways
        ? { x: left + index * stepX, y: top }
        : { x: startX + (index % columns) * stepX, y: top + Math.floor(index / columns) * stepY },
    size: (count) => {
      const across = Math.min(count, columns);
      const lines = sideways ? Math.min(1, count) : Math.ceil(count / columns);
      return {
        width: left + right + Math.max(0, across * stepX - gapX),
        height: top + bottom + Math.max(0, lines * stepY - gapY),
      };
    },
    within: (area, count) => {
      const [from, length, step] = sideways ? [area.x - left, area.width, stepX] : [area.y - top, area.height, stepY];
      const perLine = sideways ? 1 : columns;
      const before = Math.floor(from / step) - 1;
      // always as many lines, or rows would leave the stage and come back as the list scrolls
      const lines = Math.ceil(length / step) + 3;
      const limit = (line: number) => Math.min(Math.max(0, line * perLine), count);
      return { first: limit(before), end: limit(before + lines) };
    },
  };
}
