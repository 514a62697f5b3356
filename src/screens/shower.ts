/*
 * Throws `count` pictures out of `place` and destroys each when its fall ends. Three tweens for
 * each picture run side by side and must keep the same timing: one for height, one for drift and
 * turn, one that fades it over the last 30 percent of the fall.
 */
import { Ease, type Group, Image } from "#engine";
import type { Component } from "#framework";

interface Shower {
  /** How far to the sides, up, and down again. */
  width?: number;
  rise?: number;
  fall?: number;
  size?: number;
}

/** Pictures fly out of a place and fall, each with its own turn. */
export function shower(
  owner: Pick<Component, "tween">,
  place: Group,
  source: string,
  count: number,
  { width = 260, rise = 260, fall = 420, size = 48 }: Shower = {},
): void {
  for (let i = 0; i < count; i++) {
    const one = new Image();
    Object.assign(one, { source, width: size, height: size, pivotX: size / 2, pivotY: size / 2, touchEnabled: false });
    place.addChild(one);
    // Four pictures aim at -0.75, -0.25, 0.25 and 0.75 of the width, each shifted by up to 0.15 at
    // random.
    const side = ((i + 0.5) / count) * 2 - 1 + (Math.random() - 0.5) * 0.3;
    one.x = side * width * 0.2;
    const up = rise * (0.6 + 0.4 * Math.random());
    const wait = (i % 5) * 40;
    const [upMs, downMs] = [260 + up * 0.5, 460];
    one.visible = false;
    owner
      .tween(one)
      .wait(wait)
      .set({ visible: true })
      .to({ y: -up }, upMs, Ease.quadOut)
      .to({ y: fall - up }, downMs, Ease.quadIn)
      .call(() => one.destroy());
    owner
      .tween(one)
      .wait(wait)
      .to({ x: side * width, angle: side * 500 }, upMs + downMs);
    owner
      .tween(one)
      .wait(wait + upMs + downMs * 0.7)
      .to({ alpha: 0 }, downMs * 0.3);
  }
}
