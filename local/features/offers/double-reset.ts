/*
 * Clears the recorded purchases of one recharge kind when its event runs. Each pass checks both
 * events, and a mark kept for the run makes the clearing happen once.
 */
import { RechargeKind } from "#protocol/requests/recharge";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { row } from "../../game/tables";
import { isRunning, keptDuring } from "../../own/events";
import { paymentsOf } from "../../own/payments";

/**
 * The group is part of the key, so the two events keep separate marks.
 */
const resets = [
  { group: 10005, kind: RechargeKind.Cash },
  { group: 10007, kind: RechargeKind.RechargeCash },
].map((reset) => ({ ...reset, run: keptDuring(reset.group, `double-${reset.group}`, () => ({ isDone: false })) }));

function forget(player: Player, kind: RechargeKind): void {
  const payments = paymentsOf(player);
  // Ids without a table row stay, as undefined never equals the kind.
  payments.bought = payments.bought.filter((id) => row("recharge_data", id)?.type !== kind);
}

/** When such an event begins, the first purchase of each tier counts double once more. */
export default {
  pass(player) {
    for (const { group, kind, run } of resets) {
      if (!isRunning(player, group) || run(player).isDone) continue;
      // Without this mark, the next pass would also forget purchases made during the event.
      run(player).isDone = true;
      forget(player, kind);
    }
  },
} satisfies Feature;
