/*
 * Sells the hunt master offer and tells the client when the offer and the buff began, both as
 * strings. The message goes out at the start, on request and after a sale, once the sale has
 * changed the state.
 */
import { Offer } from "#protocol/requests/recharge";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { rows } from "../../game/tables";
import { becomeMaster, masterSince, offerBegan } from "../../own/hunt-master";
import { gift } from "../../own/things";

const tell = (player: Player) =>
  player.send("DseGuardianMaster", {
    starttime: String(offerBegan(player)),
    buffstarttime: String(masterSince(player)),
  });

export default {
  start: tell,
  sells(player, { id }) {
    if (id !== Offer.HuntMaster) return [];
    becomeMaster(player);
    tell(player);
    return gift(rows("guardian_master_base_data")[0].giftId);
  },
  on: { DceGuardianMaster: tell },
} satisfies Feature;
