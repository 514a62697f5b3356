/*
 * Maps each step's `do` to the function that plays it. `play` finds the unit named by the step's
 * id, then waits until that function is done, so an act decides by its promise how long its step
 * holds up the caller.
 */
import { Ease } from "#engine";
import { reportException } from "#framework";
import type { Field } from "../field";
import type { Step } from "../steps";
import type { Unit } from "../unit";
import type { Act, Acts } from "./act";
import { effect, incanter } from "./effect";
import { reserve } from "./fall";
import { cartoon, cartoonOn, grade, warn, windUp } from "./fury";
import { fightEffect, flash, hit, launch, miss, swing } from "./strike";
import { talk } from "./talk";

const acts: Acts = {
  async pan(field, { place, isBeside }) {
    const move = field.camera.pan(place, 300);
    field.showEdges();
    // The camera has its new place and scale before it moves; a step beside others returns now,
    // while the picture still travels.
    if (!isBeside) await move;
  },
  async zoom(field, { scale, isBeside }) {
    const move = field.camera.zoom(scale, 350, scale < 1 ? Ease.backOut : Ease.sineInOut);
    field.showEdges();
    if (!isBeside) await move;
  },
  wait: ({ time }, { ms }) => time.wait(ms),
  problem: (_field, { text }) => reportException(text),
  talk,
  swing,
  fightEffect,
  flash,
  launch,
  hit,
  miss,
  windUp,
  warn,
  cartoon,
  cartoonOn,
  grade,
  incanter,
  effect,
  reserve,
};

/** Plays a step; one about somebody who isn't there is left out. */
export async function play(step: Step, field: Field): Promise<void> {
  const unit = "id" in step ? field.unit(step.id) : undefined;
  if ("id" in step && !unit) return;
  await (acts[step.do] as Act<Step["do"]>)(field, step as never, unit as Unit as never);
}
