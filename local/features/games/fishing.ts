import { Refusal } from "#protocol/requests/common";
import { Fishing } from "#protocol/requests/games";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { eventRanking } from "../../own/event-ranking";
import { groupOf, keptDuring, tryToGain } from "../../own/events";
import { draw, pay, type Thing, thing } from "../../own/things";

const GROUP = 46;
const TEN = 10;
const POINTS = [0, 3, 5, 8];
const MOST_POINTS = 900;

const settings = () => rows("event_calendar").find(({ id }) => groupOf(id) === GROUP)?.param ?? [];
const fisherOf = keptDuring(GROUP, "fishing", () => ({ free: Number(settings()[0]), points: 0 }));

function cast(player: Player, optype: number, bait: number): Thing[] {
  const pool = Number(settings()[bait]);
  if (!POINTS[bait]) refuse(Refusal.Invalid);
  const fisher = fisherOf(player);
  const count = optype === Fishing.CastTen ? TEN : 1;
  if (count === 1 && fisher.free > 0) fisher.free--;
  else pay(player, [thing(DropType.Cash, 0, Number(settings()[count === 1 ? 4 : 5]))]);
  fisher.points += POINTS[bait] * count;
  return Array.from({ length: count }, () => draw(pool, 1)).flat();
}

export default {
  on: {
    DceHokkaidoFishingOpt(player, { optype, fishtype }) {
      const { res, drops } = tryToGain(player, () => (optype === Fishing.State ? [] : cast(player, optype, fishtype)));
      const { free, points } = fisherOf(player);
      player.send("DseHokkaidoFishingOpt", {
        res,
        optype,
        fishtype,
        freetime: free,
        droplist: drops.length ? { drops } : null,
        ranklist: eventRanking(player, MOST_POINTS, (person) => fisherOf(person).points),
        score: points,
      });
    },
  },
} satisfies Feature;
