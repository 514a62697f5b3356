import { Refusal } from "#protocol/requests/common";
import { GuardianDevelop } from "#protocol/requests/guardians";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showWhole } from "../game/show";
import { row } from "../game/tables";
import { guardiansOf } from "../own/guardians";
import { pay, thing } from "../own/things";

const HIGHEST_STAR = 10;

function raiseStar(player: Player, id: number): void {
  const { owned } = guardiansOf(player);
  const costs = row("guardian_consumption", id) ?? refuse(Refusal.Invalid);
  const star = owned[id];
  if (star >= HIGHEST_STAR) refuse(Refusal.ConditionMissing);
  pay(player, [
    thing(costs.type_1, costs.item_1, costs.number_1[star]),
    thing(costs.type_2, costs.item_2, costs.number_2[star]),
  ]);
  owned[id]++;
}

export default {
  shows: [
    showWhole("DseAllGuardianInfo", (player) => {
      const { owned, fighting } = guardiansOf(player);
      const guardianlist = Object.entries(owned).map(([tid, star]) => ({ tid: Number(tid), star }));
      return { guardianlist, soldierid: fighting };
    }),
  ],
  start: (player) => sendOffer(player),
  on: {
    DceGuardianDevelop(player, { guardianid, action }) {
      const guardians = guardiansOf(player);
      const res = attempt(() => {
        if (!(guardianid in guardians.owned)) refuse(Refusal.ConditionMissing);
        if (action === GuardianDevelop.Fight) guardians.fighting = guardianid;
        else if (action === GuardianDevelop.Star) raiseStar(player, guardianid);
        else refuse(Refusal.Invalid);
      });
      player.send("DseGuardianDevelop", { guardianid, action, res });
    },
    DceGuardianMaster: (player) => sendOffer(player),
  },
} satisfies Feature;

/** The hunt master's offer begins anew each day and waits to be bought. */
function sendOffer(player: Player): void {
  player.send("DseGuardianMaster", { starttime: String(player.world.midnight()), buffstarttime: "0" });
}
