/*
 * Lets a player cast for fish with one of three baits, once or ten times, while the event runs. A
 * cast is paid with a free turn or cash, adds points, pays the point goals it passes and then
 * draws the catch. The points also place the player in a race against rivals.
 */
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import { Fishing } from "#protocol/requests/games";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { isRunning, keptDuring, paramOf } from "../../own/events";
import { payGoals } from "../../own/gifts-by-letter";
import { draw, pay, type Thing, thing } from "../../own/things";
import { effort, Race } from "../../people/race";

const TEN = 10;
/**
 * Indexed by bait. The 0 in front makes bait 0 fail the same test as an unknown one.
 */
const POINTS = [0, 3, 5, 8];
const MOST_POINTS = 500;

/**
 * The event's parameters go by position: 0 holds the free casts, 1 to 3 what each bait draws from,
 * 4 the price of one cast and 5 that of ten.
 */
const settings = () => paramOf(EventGroup.Fishing);
const fisherOf = keptDuring(EventGroup.Fishing, "fishing", () => ({ free: Number(settings()[0]), points: 0 }));

const race = new Race({
  group: EventGroup.Fishing,
  places: () => rows("hokkaido_fishing_rank").map(({ rank, rank_1 = rank, gift }) => ({ rank, rank_1, gift })),
  value: (player) => fisherOf(player).points,
  rival: (person, gone) => effort(person, gone, MOST_POINTS),
});

function cast(player: Player, optype: number, bait: number): Thing[] {
  if (!isRunning(player, EventGroup.Fishing)) refuse(Refusal.ActivityOver);
  if (!POINTS[bait]) refuse(Refusal.Invalid);
  const fisher = fisherOf(player);
  const count = optype === Fishing.CastTen ? TEN : 1;
  // Free casts serve single casts only; ten are paid in full even if some are left.
  if (count === 1 && fisher.free > 0) fisher.free--;
  else pay(player, [thing(DropType.Cash, 0, Number(settings()[count === 1 ? 4 : 5]))]);
  const before = fisher.points;
  // Ten casts with bait 3 add 8 * 10 = 80 points at once, so payGoals gets the score before and
  // after and can pay several goals.
  fisher.points += POINTS[bait] * count;
  const goals = rows("hokkaido_fishing_score_reward").map(({ score, gift }) => ({ goal: score, giftId: gift }));
  payGoals(player, "垂钓积分", [before, fisher.points], goals);
  return Array.from({ length: count }, () => draw(Number(settings()[bait]), 1)).flat();
}

export default {
  pass: (player) => race.pass(player),
  fills: {
    DseHokkaidoFishingOpt: { freetime: "always", droplist: [2, 3], ranklist: "always", score: "always" },
  },
  on: {
    DceHokkaidoFishingOpt(player, { optype, fishtype }) {
      answer(
        player,
        "DseHokkaidoFishingOpt",
        { optype, fishtype },
        () => (optype === Fishing.State ? [] : cast(player, optype, fishtype)),
        (droplist) => {
          const { free, points } = fisherOf(player);
          return { freetime: free, droplist, ranklist: race.ranking(player), score: points };
        },
      );
    },
  },
} satisfies Feature;
