/*
 * Picks the layout class by type and hands it the whole data as options; what is neither tile nor
 * horizontal becomes vertical.
 */
import type { Layout } from "../layout/box";
import { HorizontalLayout, VerticalLayout } from "../layout/linear";
import { TileLayout } from "../layout/tile";
import type { LayoutData } from "./format";

export function createLayout(data: LayoutData): Layout {
  if (data.type === "tile") return new TileLayout(data);
  return data.type === "horizontal" ? new HorizontalLayout(data) : new VerticalLayout(data);
}
