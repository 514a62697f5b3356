/*
 * Builds the rigs of a hand that taps, a hand that drags and a glowing reward. A loop starts over
 * at once, so its layers either end on the values they began with or are fully faded when their
 * size or place jumps back.
 */
import type { Rig } from "../skeleton";
import { burst, Effect, flash, steady } from "./effect";
import { GOLD, glow, hand, rays, ring, spark } from "./pieces";

function pointing(): Rig {
  // The ring stays hidden until the hand presses at 12, then spreads and is gone by 28. In
  // "normal" the hand rests where the loop starts it.
  return new Effect("ui_effect_newguide_strongtips", { hand: hand(), ring: ring("#fff0b8"), glow: glow(GOLD) })
    .loop("loop", 30, [
      {
        piece: "ring",
        light: true,
        size: { 0: 0.3, 12: 0.3, 28: 1.15, 30: 1.15 },
        alpha: { 0: 0, 12: 0, 14: 100, 28: 0, 30: 0 },
      },
      {
        piece: "hand",
        move: { 0: [16, 20], 12: [0, 0], 15: [0, 0], 30: [16, 20] },
        turn: { 0: 0, 12: -5, 15: -5, 30: 0 },
        size: { 0: 1, 12: 0.94, 15: 0.94, 30: 1 },
      },
    ])
    .clip("normal", 14, [
      flash("glow", 14, 1.6),
      flash("ring", 14, 1.3),
      { piece: "hand", move: { 0: [16, 20], 14: [16, 20] } },
    ]);
}

function pointer(): Rig {
  return new Effect("ui_effect_moduleguide_point", { hand: hand(), ring: ring("#fff0b8") }).loop("normal", 30, [
    { piece: "ring", light: true, size: { 0: 0.3, 12: 0.3, 30: 1 }, alpha: { 0: 0, 12: 0, 14: 100, 30: 0 } },
    { piece: "hand", move: { 0: [14, 18], 12: [0, 0], 15: [0, 0], 30: [14, 18] }, turn: { 0: 0, 12: -5, 30: 0 } },
  ]);
}

function dragging(): Rig {
  const effect = new Effect("ui_newplayer_drag", { hand: hand(), dot: glow(GOLD) });
  // Five dots mark the quarters of the way and light up one by one, the last at 32 as the hand
  // arrives. For "02" the middle dot lies at (105, -30) and is fully lit at 22.
  const drag = (name: string, dx: number, dy: number) =>
    effect.loop(name, 48, [
      ...Array.from({ length: 5 }, (_, i) => ({
        piece: "dot",
        x: (dx * i) / 4,
        y: (dy * i) / 4,
        light: true,
        size: { 0: 0.35 },
        alpha: { 0: 0, [8 + i * 5]: 0, [12 + i * 5]: 100, 42: 100, 48: 0 },
      })),
      {
        piece: "hand",
        move: { 0: [10, 12], 8: [0, 0], 32: [dx, dy], 40: [dx + 10, dy + 12], 48: [dx + 10, dy + 12] },
        size: { 0: 1.05, 8: 0.92, 32: 0.92, 38: 1.05 },
        alpha: { 0: 0, 5: 100, 42: 100, 48: 0 },
      },
    ]);
  drag("01", 0, -260);
  drag("02", 210, -60);
  return effect;
}

function reward(): Rig {
  // The idle glow swells from 1.2 to 1.5 at frame 20 while its alpha drops from 65 to about 49.
  return new Effect("ui_effect_moduleguide", {
    glow: glow(GOLD),
    rays: rays(GOLD),
    spark: spark(GOLD),
  })
    .loop("normal", 40, [steady("glow", 40, 1.2, { breath: 0.25, alpha: 65 })])
    .clip("get", 20, [
      flash("rays", 20, 1.8, { turn: 30 }),
      flash("glow", 18, 2.6),
      ...burst("spark", 12, 110, 20, { light: true }),
    ]);
}

export const guideEffects = (): Rig[] => [pointing(), pointer(), dragging(), reward()];
