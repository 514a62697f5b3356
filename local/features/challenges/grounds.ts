/*
 * Sells tries for the ladder and tells players how the grounds or the ladder stand. The checks and
 * the purchase run inside attempt, whose result code decides the reply.
 */
import { DugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { attempt, refuse } from "../../game/refusal";
import { areas, buyLadderTry, ladder } from "../../own/grounds";
import { demand, pay, thing } from "../../own/things";

/** The practice grounds, and the older ladder. */
export default {
  start(player) {
    ladder.tell(player);
    areas.tell(player);
  },
  fills: {
    DseDugeonOpt: { dugeondata: "always" },
  },
  on: {
    DceDugeonOpt(player, { type }) {
      const res = attempt(() => {
        if (type === DugeonOpt.BuyLadderTry) {
          demand(player, [thing(DropType.Cash, 0, 1)]);
          pay(player, [thing(DropType.Cash, 0, buyLadderTry(player))]);
        } else if (type !== DugeonOpt.Grounds && type !== DugeonOpt.Ladder) refuse(Refusal.Invalid);
      });
      // A refusal sends back just the code and the type. On success only Grounds leads to areas; a
      // bought try is answered by the ladder, which is told after the purchase.
      if (res) player.send("DseDugeonOpt", { res, type });
      else (type === DugeonOpt.Grounds ? areas : ladder).tell(player, type);
    },
  },
} satisfies Feature;
