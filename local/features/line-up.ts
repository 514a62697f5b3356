import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showWhole } from "../game/show";
import { option } from "../game/tables";
import { recordOf } from "../own/record";
import { lineUpOf, placeOf, spiritOf } from "../own/spirits";

const PLACES = [1, 2, 3, 4, 5, 6, 7];

const isOpen = (player: Player, place: number) =>
  PLACES.includes(place) && recordOf(player).level >= option(Option.FirstPlaceLevel + place - 1);

/** A spirit that comes to a taken place changes places with the one that stands there. */
function place(player: Player, tid: number, target: number): void {
  const { places } = lineUpOf(player);
  spiritOf(player, tid);
  if (!isOpen(player, target)) refuse(Refusal.LevelTooLow);
  const from = placeOf(player, tid);
  const other = places[target];
  if (from && other) places[from] = other;
  else if (from) delete places[from];
  places[target] = tid;
}

export default {
  shows: [
    showWhole("DseFormationInfo", (player) => ({
      forms: PLACES.map((pos) => ({ pos, tid: lineUpOf(player).places[pos] ?? 0 })),
    })),
  ],
  on: {
    DceSwitchFormation(player, { pos1, pos2, tid }) {
      player.send("DseSwitchFormation", { code: attempt(() => place(player, tid, pos2 || pos1)) });
    },
  },
} satisfies Feature;
