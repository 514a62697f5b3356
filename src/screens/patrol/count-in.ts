import { Ease, type Group, type Image } from "#engine";
import type { BaseControl } from "#framework";

const FROM = 30;

/** "3, 2, 1": the numbers fall onto the field, a second each. */
export function countIn<P extends BaseControl & { countGroup: Group; countDown: Image }>(
  panel: P,
  pictures: string,
  begin: (this: P) => void,
): void {
  const { countGroup, countDown } = panel;
  countGroup.visible = true;
  const fall = panel.tween<Group>(countGroup, { override: true });
  for (const number of [3, 2, 1]) {
    fall.call(() => {
      countDown.source = `${pictures}${number}.png`;
    });
    fall.set({ scaleX: FROM, scaleY: FROM, alpha: 0 }).to({ scaleX: 1, scaleY: 1, alpha: 1 }, 1000, Ease.quartOut);
  }
  fall.set({ visible: false }).call(begin, panel);
}
