import { Refusal } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { equipmentOf } from "../../own/equipment";
import { isRunning, keptDuring, lightWhen, tryToGain } from "../../own/events";
import { recordOf } from "../../own/record";
import { powerOf, spiritsOf } from "../../own/spirits";
import { gift, type Thing } from "../../own/things";
import { guildOf } from "../../people/guilds";
import { card, everybody } from "../../people/people";

const LEVEL = 4;
const ARENA = 5;
const MOST_SHOWN = 50;

const sum = <T>(list: T[], value: (one: T) => number) => list.reduce((total, one) => total + value(one), 0);

/** What a race ranks by; the arena ranks by strength here and tells places. */
const measures: Record<number, (person: Player) => number> = {
  1: (person) => 10 * spiritsOf(person).list.length,
  2: (person) => Math.floor(powerOf(person) / 400),
  3: (person) => Math.floor(powerOf(person) / 90),
  [LEVEL]: (person) => recordOf(person).level,
  [ARENA]: powerOf,
  6: (person) => sum(equipmentOf(person).pieces, ({ refineLevle }) => refineLevle),
  7: (person) => sum(spiritsOf(person).list, ({ upgraded }) => upgraded),
  8: (person) => 10 * equipmentOf(person).pieces.length,
};

/** The events' groups, by race. */
const GROUPS = [0, 26, 27, 28, 29, 30, 31, 41, 49];
const takenOf = GROUPS.map((group, kind) => keptDuring(group, `race-${kind}`, () => ({ points: [] as number[] })));

function ranking(player: Player, kind: number) {
  return everybody(player.world)
    .map((person) => ({ ...card(person), guildname: guildOf(person)?.name, param: measures[kind](person) }))
    .filter(({ param }) => param > 0)
    .sort((a, b) => b.param - a.param)
    .map((person, place) => ({ ...person, rank: place + 1 }));
}

function standingOf(player: Player, kind: number): number {
  if (kind !== ARENA) return measures[kind](player);
  return ranking(player, kind).find(({ uid }) => uid === player.uid)?.rank ?? 0;
}

const isReached = (kind: number, value: number, points: number) =>
  kind === ARENA ? value > 0 && value <= points : value >= points;

const prizes = (kind: number) =>
  rows("limit_activity_points").filter(({ activitygroup }) => activitygroup === GROUPS[kind]);

function claim(player: Player, kind: number, points: number): Thing[] {
  const prize = prizes(kind).find((one) => one.points === points) ?? refuse(Refusal.Invalid);
  const taken = takenOf[kind](player);
  if (taken.points.includes(points)) refuse(Refusal.AlreadyTaken);
  if (!isReached(kind, standingOf(player, kind), points)) refuse(Refusal.ConditionMissing);
  taken.points.push(points);
  return gift(prize.giftId);
}

for (const [kind, group] of GROUPS.entries()) {
  if (!kind) continue;
  lightWhen(group, (player) => {
    const value = standingOf(player, kind);
    const { points: taken } = takenOf[kind](player);
    return prizes(kind).some(({ points }) => isReached(kind, value, points) && !taken.includes(points));
  });
}

/** Eight races for the top of a list. */
export default {
  on: {
    DceOpenrank(player, { type, opttype, optparam }) {
      const group = GROUPS[type];
      const { res, drops } = tryToGain(player, () => {
        if (!group || !isRunning(player, group)) refuse(Refusal.ActivityOver);
        return opttype === EventOpt.Claim ? claim(player, type, optparam) : [];
      });
      if (res) {
        player.send("DseOpenrank", { res, type, opttype, optparam });
        return;
      }
      const all = ranking(player, type);
      // the arena's list shows strength, the player's own line the place
      const selfrank = all.find(({ uid }) => uid === player.uid)?.rank ?? 0;
      player.send("DseOpenrank", {
        type,
        opttype,
        optparam,
        ranklist: { ranklist: all.slice(0, MOST_SHOWN), selfrank },
        param: standingOf(player, type),
        pointreward: { rewardpoint: takenOf[type](player).points },
        reward: { drops },
      });
    },
  },
} satisfies Feature;
