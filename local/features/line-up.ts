/*
 * Keeps which spirit stands at which of seven places. A switch request moves a spirit through
 * place, hasRoom lights a red dot while someone could still be added, and the whole formation is
 * shown with 0 for an empty place. An empty place has no key in places, and the count in hasRoom
 * relies on that.
 */
import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showWhole } from "../game/show";
import { option } from "../game/tables";
import { recordOf } from "../own/record";
import { lineUpOf, placeOf, spiritOf, spiritsOf } from "../own/spirits";

const PLACES = [1, 2, 3, 4, 5, 6, 7];

/**
 * The level options follow one another, so place 3 reads FirstPlaceLevel + 2. Checking PLACES
 * first keeps other numbers from reading an unrelated option.
 */
const isOpen = (player: Player, place: number) =>
  PLACES.includes(place) && recordOf(player).level >= option(Option.FirstPlaceLevel + place - 1);

/** A spirit that comes to a taken place changes places with the one that stands there. */
function place(player: Player, tid: number, target: number): void {
  const { places } = lineUpOf(player);
  spiritOf(player, tid);
  if (!isOpen(player, target)) refuse(Refusal.LevelTooLow);
  const from = placeOf(player, tid);
  const other = places[target];
  // With 5 at place 1 and 8 at place 2, moving 5 to 2 puts 8 at 1. A spirit from outside has no
  // place to give, so the one it meets leaves the formation.
  if (from && other) places[from] = other;
  else if (from) delete places[from];
  places[target] = tid;
}

/** Somebody could stand there, and nobody does. */
function hasRoom(player: Player): boolean {
  const { places } = lineUpOf(player);
  const isFree = PLACES.some((place) => !places[place] && isOpen(player, place));
  return isFree && spiritsOf(player).list.length > Object.keys(places).length;
}

export default {
  dots: { [ACTIVE_TIP_TYPE.ACTIVE_TIP_SOLDIER]: hasRoom },
  shows: [
    showWhole("DseFormationInfo", (player) => ({
      forms: PLACES.map((pos) => ({ pos, tid: lineUpOf(player).places[pos] ?? 0 })),
    })),
  ],
  on: {
    DceSwitchFormation(player, { pos1, pos2, tid }) {
      // A pos2 of 0 falls back to pos1 as the target.
      player.send("DseSwitchFormation", { code: attempt(() => place(player, tid, pos2 || pos1)) });
    },
  },
} satisfies Feature;
