import { type Scroller, UIEvent } from "#engine";
import type { BaseControl } from "#framework";

/** Keeps the newest, at the bottom, in sight while the content grows: also when its pictures come later. */
export function stayAtEnd(panel: Pick<BaseControl, "listenTo">, scroller: Scroller): void {
  const toEnd = () => {
    scroller.stop();
    scroller.scrollV = scroller.maxScrollV;
  };
  for (const sized of [scroller, scroller.viewport]) if (sized) panel.listenTo(sized, UIEvent.Resize, toEnd);
}
