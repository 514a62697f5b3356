/*
 * Gathers the rigs of nine effect modules into one flat list, in the order in which they are
 * spread. Calling it again runs the builders again and returns a new array.
 */
import type { Rig } from "../skeleton";
import { battleEffects } from "./battle";
import { gameEffects } from "./games";
import { guideEffects } from "./guide";
import { lightEffects } from "./lights";
import { openingEffects } from "./openings";
import { placeEffects } from "./places";
import { spiritEffects } from "./spirits";
import { summoningEffects } from "./summoning";
import { titleEffects } from "./titles";

export const effects = (): Rig[] => [
  ...lightEffects(),
  ...titleEffects(),
  ...guideEffects(),
  ...placeEffects(),
  ...spiritEffects(),
  ...summoningEffects(),
  ...battleEffects(),
  ...gameEffects(),
  ...openingEffects(),
];
