import type { Group } from "#engine";
import { EffectPlayer, type EffectPlayerOwner } from "./effect-player";
import { playSound } from "./sounds";

export const CONGRATULATIONS = "ui_effect_congratulations";

/** The word over what was won or reached, with its sound: it comes with one clip and stays with the next. */
export function congratulate(panel: EffectPlayerOwner, place: Group, first = "01", then = "02"): EffectPlayer {
  const word = new EffectPlayer(panel, place, CONGRATULATIONS);
  word.playOnce(first, () => word.playLoop(then));
  playSound("congratulations_get.mp3");
  return word;
}
