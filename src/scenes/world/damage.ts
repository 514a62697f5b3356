import { BitmapLabel, type Group, Tween } from "#engine";
import type { WorldMap } from "#rules";

const FONT = "font/font_world.fnt";

/** What an attack has cost a boss, in hundredths of a percent, flies up from it. */
export function showDamage(air: Group, { x, y }: WorldMap.Place, rate: number): void {
  if (rate < 0) return;
  const label = Object.assign(new BitmapLabel(), {
    font: FONT,
    text: `-${rate / 100}%`,
    x,
    y,
    scaleX: 0.1,
    scaleY: 0.1,
  });
  air.addChild(label);
  Tween.of(label)
    .wait(500)
    .to({ x: x + 100, y: y + 30, scaleX: 1, scaleY: 1 }, 600)
    .to({ y, alpha: 0 }, 2000)
    .call(() => label.destroy());
}
