/*
 * Queues a countdown on one tween of a panel and ends it by calling the panel's own start
 * function.
 */
import { Ease, type Group, type Image, UIEvent } from "#engine";
import type { BaseControl } from "#framework";
import { townSound } from "./board";

const FROM = 30;

/** "3, 2, 1": the numbers fall onto the field, a second each. A touch anywhere completes them. */
export function countIn<P extends BaseControl & { countGroup: Group; countDown: Image }>(
  panel: P,
  pictures: string,
  begin: (this: P) => void,
): void {
  const { countGroup, countDown } = panel;
  countGroup.visible = true;
  const fall = panel.tween<Group>(countGroup, { override: true });
  // Queued three times over, so the count lasts three seconds: picture and sound, an unseen jump
  // to thirty times the size, then the fall to full size.
  for (const number of [3, 2, 1]) {
    fall.call(() => {
      countDown.source = `${pictures}${number}.png`;
      townSound("count");
    });
    fall.set({ scaleX: FROM, scaleY: FROM, alpha: 0 }).to({ scaleX: 1, scaleY: 1, alpha: 1 }, 1000, Ease.quartOut);
  }
  fall.set({ visible: false }).call(() => {
    townSound("begin");
    begin.call(panel);
  });
  panel.once(UIEvent.TouchBegin, () => fall.complete());
}
