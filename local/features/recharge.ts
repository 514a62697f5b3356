import { Refusal } from "#protocol/requests/common";
import { FirstRecharge } from "#protocol/requests/recharge";
import type { Feature } from "../game/feature";
import { kept, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { option } from "../game/tables";
import { recordOf } from "../own/record";
import { gain, gift, type Thing } from "../own/things";

const NOTHING_BOUGHT = 1;
const WAITING = 2;
const TAKEN = 3;
const GIFT = 73;

const giftOf = kept("first-recharge", ({ isBeginner }) => ({ isTaken: !isBeginner }));

function stateOf(player: Player): number {
  if (giftOf(player).isTaken) return TAKEN;
  return recordOf(player).bought > 0 ? WAITING : NOTHING_BOUGHT;
}

export default {
  on: {
    DceFirstRechargeData(player, { type }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        if (type !== FirstRecharge.Claim) return;
        if (stateOf(player) !== WAITING) refuse(Refusal.ConditionMissing);
        giftOf(player).isTaken = true;
        drops = gain(player, gift(option(GIFT)));
      });
      // the panel takes every answer to a claim for a success
      player.send("DseFirstRechargeData", { res, type: res ? 1 : type, state: stateOf(player), droplist: { drops } });
    },
  },
} satisfies Feature;
