/*
 * Shows a player's guardians, lets one of them fight and raises their stars for a price. The
 * handler makes sure the guardian is owned before it does either, and raising a star relies on
 * that. Both work on the same record that the list for the client is made from. The dot lights up
 * as soon as some guardian not yet owned has enough pieces.
 */
import { Refusal } from "#protocol/requests/common";
import { GuardianDevelop } from "#protocol/requests/guardians";
import { DropType } from "#rules/drop-type";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showWhole } from "../game/show";
import { row, rows } from "../game/tables";
import { guardiansOf } from "../own/guardians";
import { owned, pay, thing } from "../own/things";

const HIGHEST_STAR = 10;
function raiseStar(player: Player, id: number): void {
  const stars = guardiansOf(player).owned;
  const costs = row("guardian_consumption", id) ?? refuse(Refusal.Invalid);
  // The present star is also the index into both price lists: going from 0 to 1 costs entry 0, and
  // the last step, from 9 to 10, entry 9.
  const star = stars[id];
  if (star >= HIGHEST_STAR) refuse(Refusal.ConditionMissing);
  pay(player, [
    thing(costs.type_1, costs.item_1, costs.number_1[star]),
    thing(costs.type_2, costs.item_2, costs.number_2[star]),
  ]);
  // Raised after the payment, so a payment that is refused leaves the star as it was.
  stars[id]++;
}

/** Whose pieces are all there, but who isn't. */
const canCome =
  (player: Player) =>
  ({ id, PieceNum }: { id: number; PieceNum: number }): boolean =>
    !(id in guardiansOf(player).owned) && owned(player, thing(DropType.GuardianPiece, id)) >= PieceNum;

export default {
  shows: [
    showWhole("DseAllGuardianInfo", (player) => {
      const guardians = guardiansOf(player);
      // The keys of an object are strings, so the ids have to become numbers again.
      const guardianlist = Object.entries(guardians.owned).map(([tid, star]) => ({ tid: Number(tid), star }));
      return { guardianlist, soldierid: guardians.fighting };
    }),
  ],
  dots: { [ACTIVE_TIP_TYPE.ACTIVE_TIP_GUARDIAN_COMBINE]: (player) => rows("guardian_data").some(canCome(player)) },
  on: {
    DceGuardianDevelop(player, { guardianid, action }) {
      const guardians = guardiansOf(player);
      const res = attempt(() => {
        // This stands before both actions, as neither a fighter nor a star makes sense for a
        // guardian without an entry.
        if (!(guardianid in guardians.owned)) refuse(Refusal.ConditionMissing);
        if (action === GuardianDevelop.Fight) guardians.fighting = guardianid;
        else if (action === GuardianDevelop.Star) raiseStar(player, guardianid);
        else refuse(Refusal.Invalid);
      });
      player.send("DseGuardianDevelop", { guardianid, action, res });
    },
  },
} satisfies Feature;
