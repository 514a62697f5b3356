/*
 * Builds the effects of a summoning: two large scenes, a small one with a trail, a ring and stars,
 * and a burst in white. The two scenes are given the same pieces and the same idle layers, which
 * is why those are made first. The clips are only defined here; which one follows which is up to
 * whoever plays them.
 */
import type { Rig } from "../skeleton";
import { burst, Effect, flash, rising, steady } from "./effect";
import { around, column, GOLD, glow, PINK, petal, rays, ring, spark, VIOLET } from "./pieces";

export function summoningEffects(): Rig[] {
  // The dots stand 30 degrees apart at radius 131, midway between the circles of 122 and 140; i =
  // 3 gives (0, 131). The corners of both triangles touch the circle of 122. The whole drawing
  // repeats every 60 degrees, so a turn by that much ends on the same picture.
  const circle = around(
    300,
    300,
    `<g fill="none" stroke="${VIOLET}" stroke-width="3"><circle r="140" stroke-width="6"/><circle r="122"/><circle r="64"/><path d="M0,-122L106,61L-106,61ZM0,122L-106,-61L106,-61Z"/></g><g fill="#fff">${Array.from({ length: 12 }, (_, i) => `<circle cx="${131 * Math.cos((i * Math.PI) / 6)}" cy="${131 * Math.sin((i * Math.PI) / 6)}" r="5"/>`).join("")}</g>`,
  );
  // Both scenes take this one object, so a new colour here shows in ten and in one.
  const pieces = {
    circle,
    glow: glow(VIOLET),
    column: column(VIOLET),
    spark: spark("#ffe9a0"),
    petal: petal(PINK),
    rays: rays("#ffe1a0"),
  };
  // Shared by ten_01 and one_01. The 60 given to each layer is the length of those loops, so the
  // two must change together.
  const idle = [
    steady("glow", 60, 5, { alpha: 60 }),
    steady("circle", 60, 1.2, { spin: 60 }),
    ...rising("spark", 10, 300, 260, 60),
  ];
  // In ten_02 the circle leads, the column follows at 10, the petals at 14 and the glow at 16, so
  // the light builds up in steps.
  const ten = new Effect("ui_effect_summon_01", pieces)
    .evenLoop("ten_01", 60, idle)
    .clip("ten_02", 44, [
      flash("circle", 44, 2.2, { turn: 60 }),
      flash("column", 44, 2.4, { start: 10, y: -160 }),
      flash("glow", 40, 9, { start: 16 }),
      ...burst("petal", 16, 420, 44, { start: 14, size: 1.4 }),
    ]);
  // In one_02 the slotImg layer names a slot and no piece. It turns evenly through 240 degrees,
  // swells to 1.15 by 10, then shrinks to a twentieth, and fades only from 34 on, when it is
  // already small.
  const one = new Effect("ui_effect_summon_02", pieces)
    .evenLoop("one_01", 60, idle)
    .clip("one_02", 40, [
      steady("circle", 40, 1.25),
      {
        slot: "slotImg",
        turn: { 0: 0, 20: 120, 40: 240 },
        size: { 0: 1, 10: 1.15, 40: 0.05 },
        alpha: { 0: 100, 34: 100, 40: 0 },
      },
      flash("glow", 40, 7, { start: 18 }),
    ])
    .clip("one_03", 40, [
      flash("column", 40, 2.4, { y: -160 }),
      flash("rays", 40, 6, { start: 6, turn: 30 }),
      flash("glow", 36, 10, { start: 12 }),
      ...burst("petal", 16, 420, 40, { start: 8, size: 1.4 }),
    ])
    .clip("one_04", 26, [
      flash("rays", 40, 6, { turn: 20, y: -240 }),
      flash("column", 26, 2.2, { y: -360 }),
      ...burst("spark", 14, 330, 26, { size: 1.5, light: true, y: -240 }),
    ])
    .evenLoop("one_05", 72, [
      steady("rays", 72, 5, { spin: 60, alpha: 45, y: -300 }),
      ...rising("spark", 12, 460, 420, 72),
    ]);
  // The trail begins at a fifth of its height, is whole at 6, and has shrunk and faded out by 14.
  const card = new Effect("ui_effect_summon_touxiang", {
    glow: glow("#ffe9a0"),
    ring: ring(GOLD),
    spark: spark(GOLD),
    trail: around(60, 260, `<path d="M0,-120Q22,60 0,120Q-22,60 0,-120Z" fill="#ffe9b0" opacity="0.8"/>`),
  })
    .clip("path", 14, [
      { piece: "trail", light: true, size: { 0: [1, 0.2], 6: 1, 14: [0.3, 0.4] }, alpha: { 0: 100, 14: 0 } },
      flash("glow", 14, 1.4, { start: 5 }),
    ])
    .clip("glow", 24, [flash("ring", 24, 1.5), flash("glow", 24, 2.4)])
    .clip("star", 28, burst("spark", 12, 120, 28, { light: true, size: 1.2 }));
  // rise and burst use the same 26 sparks, but only rise asks for them inwards, so the first clip
  // gathers what the second scatters.
  const arrival = new Effect("ui_effect_summon_arrival", {
    spark: spark("#ffffff"),
    petal: around(40, 44, `<path d="M0,18Q-15,2 -3,-18Q14,-4 0,18Z" fill="#fff"/>`),
    glow: glow("#ffffff"),
  })
    .clip("rise", 42, burst("spark", 26, 560, 42, { size: 1.3, light: true, inwards: true }))
    .clip("burst", 80, [
      ...burst("spark", 26, 620, 44, { size: 2, light: true }),
      ...burst("petal", 34, 560, 80, { size: 1.5, fall: 260 }),
      ...burst("glow", 10, 520, 60, { size: 0.9, light: true }),
    ]);
  return [ten, one, card, arrival];
}
