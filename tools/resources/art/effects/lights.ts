/*
 * Builds the rigs that are nothing but light: looping gleams, bursts that play once, and glowing
 * frames with sparks running round them. Each helper turns a name, clip names, a colour and a size
 * or outline into one Effect and returns the result of its clip or evenLoop call as the rig.
 * lightEffects is the table of names and sizes that feeds them.
 */
import type { Clip, Pair, Rig } from "../skeleton";
import { burst, Effect, flash, type Layer, pop, standing, steady, twinkle } from "./effect";
import { around, BLUE, GOLD, glow, PINK, rays, ring, spark, VIOLET, word } from "./pieces";

/** A light behind or around something that wants to be noticed. */
function gleam(name: string, clips: string | string[], color: string, size: number): Rig {
  // Each scale is a share of size: 300 gives a glow of about 4.84, rays of 2.5 and sparks spread
  // over 150 by 126. Resizing a light means changing that one number.
  return new Effect(name, { glow: glow(color), rays: rays(color), spark: spark(color) }).evenLoop(clips, 48, [
    steady("glow", 48, size / 62, { breath: 0.14 }),
    steady("rays", 48, size / 120, { spin: 60, alpha: 75 }),
    ...twinkle("spark", 6, size * 0.5, size * 0.42, 48, size / 130),
  ]);
}

/** A burst of light that ends, with or without a word. */
function success(
  name: string,
  clips: string | string[],
  color: string,
  size: number,
  text = "",
  events?: Clip["events"],
): Rig {
  const pieces = { glow: glow(color), ring: ring(color), rays: rays(color), spark: spark(color) };
  // A size of 100 means scale 1. With 200 the sparks fly 220 far at scale 1.8.
  const k = size / 100;
  const layers = [
    flash("rays", 28, k * 1.5, { turn: 40 }),
    flash("glow", 26, k * 2.2),
    flash("ring", 22, k * 1.5, { start: 3 }),
    ...burst("spark", 14, size * 1.1, 28, { size: k * 0.9, start: 2, light: true }),
  ];
  // Without a text there is neither a word piece nor a layer for it. The two come and go together,
  // because the layer finds its piece by name.
  if (!text) return new Effect(name, pieces).clip(clips, 30, layers, { events });
  return new Effect(name, { ...pieces, word: word(text, 54) }).clip(
    clips,
    30,
    [...layers, pop("word", 30, { start: 4, leaves: true })],
    { events },
  );
}

/** Two sparks run along the glowing edge of something; its way ends where it begins. */
function framed(name: string, edge: string, way: Pair[]): Rig {
  const outline = `<g fill="none"><g stroke="${GOLD}" stroke-width="9" opacity="0.35">${edge}</g><g stroke="#ffd76e" stroke-width="4">${edge}</g></g>`;
  const effect = new Effect(name, { edge: around(132, 132, outline), spark: spark(GOLD) });
  const length = 36;
  // Pairs each frame with a point and repeats the first point at the end. Twelve points give a key
  // every 3 frames, from 0 to 36.
  const runner = (from: number): Layer => ({
    piece: "spark",
    light: true,
    move: [...way, way[0]].map((_, i) => [(i * length) / way.length, way[(i + from) % way.length]]),
    size: { 0: 1.1 },
    turn: { 0: 0, [length]: 90 },
  });
  // Starting half the way ahead keeps the sparks opposite each other, which needs an even number
  // of points; a fractional index would find no point.
  return effect.evenLoop("normal", length, [
    standing("edge", length, { breath: 0.02 }),
    runner(0),
    runner(way.length / 2),
  ]);
}

function frameGlows(): Rig[] {
  const round = Array.from({ length: 12 }, (_, i): Pair => {
    const angle = (i * Math.PI) / 6;
    return [Math.cos(angle) * 57, Math.sin(angle) * 57];
  });
  // Outline and corner points share the 49, so the sparks stay on the edge only if both change
  // together. Two rigs use this pair.
  const cell = `<rect x="-49" y="-49" width="98" height="98" rx="16"/>`;
  const corners: Pair[] = [
    [-49, -49],
    [49, -49],
    [49, 49],
    [-49, 49],
  ];
  return [
    framed("ui_effect_itemframe", cell, corners),
    framed("ui_everyday_gift", cell, corners),
    framed("ui_effect_headframe", `<circle r="57"/>`, round),
  ];
}

/**
 * An empty text stands before the events where a burst needs an event but no word.
 */
export const lightEffects = (): Rig[] => [
  gleam("ui_zhujianmian_ty_glow", "normal", GOLD, 120),
  gleam("ui_shishen_lingqu", "normal", GOLD, 130),
  gleam("ui_effect_foodlight", "normal", GOLD, 200),
  gleam("ui_effect_task_box", "normal", GOLD, 110),
  gleam("ui_effect_spiritsfall_box", "normal", VIOLET, 130),
  gleam("ui_effect_spiritsfall", ["01", "normal"], PINK, 240),
  gleam("ui_effect_monthsign", ["01", "normal"], GOLD, 110),
  gleam("ui_spirit_contract", "normal", VIOLET, 200),
  gleam("ui_demon_disrupt_buff", "normal", VIOLET, 160),
  gleam("ui_effect_stage_fight", "normal", "#ff8a4a", 170),
  gleam("ui_effect_stage_explore", "normal", BLUE, 260),
  gleam("ui_effect_gogokpic_shine", "normal", GOLD, 180),
  gleam("ui_welfare_card", "normal", GOLD, 170),
  gleam("ui_activity_entry", ["small", "big", "normal"], GOLD, 160),
  gleam("ui_effect_challenge_entrance", "normal", "#ff8a4a", 220),
  gleam("ui_effect_taigu", ["taigu", "normal"], VIOLET, 300),
  gleam("ui_champtionships_halo", "mormal", GOLD, 190),
  gleam("ui_effect_book", ["get", "normal"], GOLD, 120),
  success("ui_effect_spiritslevelup", ["newAnimation", "normal"], GOLD, 190, "升级"),
  success("ui_effect_spirit_star", "normal", GOLD, 170),
  success("ui_fuyin_levelup", "sucess", BLUE, 120),
  success("ui_lianhua_fuyin", "normal", "#ff8a4a", 150),
  success("ui_effect_guardian_addstar", "strat", GOLD, 120),
  success("ui_effect_spiritsresolve", "normal", VIOLET, 200),
  success("ui_effect_spiritslight", "normal", BLUE, 190, "", [[10, "completeEvent"]]),
  success("ui_guild_gift_baodian", "normal", GOLD, 90),
  success("ui_effect_stage_choose", "normal", BLUE, 180),
  ...frameGlows(),
];
