import { type Image, Tween } from "#engine";

/** The lamp of a guild is replaced by a larger one at these levels, and grows a little with each. */
const LAMPS = [
  { level: 1, height: 250 },
  { level: 4, height: 350 },
  { level: 10, height: 420 },
];

export function showLamp(lamp: Image, level: number): void {
  const kind = Math.max(
    0,
    LAMPS.findLastIndex((one) => one.level <= level),
  );
  lamp.source = `assets/ui/guild/lamp_${kind + 1}.png`;
  lamp.scaleX = lamp.scaleY = (240 + 9 * level) / LAMPS[kind].height;
}

/** Somebody has fed the lamp. */
export function flare(lamp: Image): void {
  const size = lamp.scaleX;
  Tween.of(lamp, { override: true })
    .to({ scaleY: size * 1.06 }, 120)
    .to({ scaleY: size }, 260);
}
