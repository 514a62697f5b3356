/*
 * Builds the handlers of two events that differ only in message, group, table and counted deed:
 * stamina bought and stages swept. `repay` sets up the gifts once and returns the handler, which
 * claims if asked and then reports states, score and drops.
 */
import type { DceBuyVitalityRepayOpt } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { answer } from "../../own/answers";
import { during, EventGifts } from "../../own/events";
import type { Deed } from "../../own/tally";

type Answer = "DseBuyVitalityRepayOpt" | "DseSweepRepayOpt";
type Tiers = "buy_vitality_repay" | "sweep_repay";

/** Both events give something back for a deed. */
function repay(name: Answer, group: EventGroup, table: Tiers, deed: Deed) {
  // Serves both as progress towards the tiers and as the score in the answer, so the two can't
  // disagree.
  const count = (player: Player) => during(player, group, deed);
  // Created when the feature is loaded, not with each request.
  const gifts = new EventGifts(group, table, { count, goal: ({ Target }) => Target, gift: ({ GiftId }) => GiftId });
  return (player: Player, { optype, taskid }: DceBuyVitalityRepayOpt) => {
    const act = () => (optype === EventOpt.Claim ? gifts.claim(player, taskid) : []);
    answer(player, name, { optype, taskid }, act, (droplist) => ({
      state: gifts.tasks(player).map(({ state }) => state + 1),
      score: count(player),
      droplist,
    }));
  };
}

/**
 * `as const` keeps "always" a literal type instead of widening it to string.
 */
const filled = { state: "always", score: "always", droplist: [EventOpt.Claim] } as const;

export default {
  fills: { DseBuyVitalityRepayOpt: filled, DseSweepRepayOpt: filled },
  on: {
    DceBuyVitalityRepayOpt: repay(
      "DseBuyVitalityRepayOpt",
      EventGroup.BoughtStamina,
      "buy_vitality_repay",
      "staminaBought",
    ),
    DceSweepRepayOpt: repay("DseSweepRepayOpt", EventGroup.SweptStages, "sweep_repay", "swept"),
  },
} satisfies Feature;
