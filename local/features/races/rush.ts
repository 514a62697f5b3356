/*
 * Ranks players by points, level or arena place while a race's event is on, and gives prizes for
 * set marks on the way. One class serves all the races: its kind decides where a player's value
 * comes from and which way a mark is compared. That value feeds the ranking, the prizes and the
 * light alike. A request finds its race by kind, and a claim is refused unless the event is
 * running.
 */
import type { TableName } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EventOpt } from "#protocol/requests/events";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { isRunning, keptDuring, lightWhen, progress } from "../../own/events";
import { recordOf } from "../../own/record";
import { gift, type Thing } from "../../own/things";
import { ladder, rankOf } from "../../people/ladder";
import { effort, Race } from "../../people/race";
import { strengthOf } from "../../people/resident";

const LEVEL = 4;
const ARENA = 5;

class Rush extends Race {
  readonly takenOf;

  constructor(
    readonly kind: number,
    readonly group: number,
    places: Extract<TableName, `start_rank_${string}_rank`>,
  ) {
    // Some of these functions use the new object itself, which can't be touched until super has
    // returned, so Race must not call them from its constructor.
    super({
      group,
      places: () => rows(places),
      value: (player) => (kind === ARENA ? rankOf(player) : this.score(player)),
      rival: (person, gone) =>
        kind === LEVEL
          ? recordOf(person).level
          : effort(person, gone, Math.max(...this.prizes.map(({ points }) => points))),
      // places are won in the arena itself; its list tells how strong everybody is
      order: kind === ARENA ? (world) => ladder(world).map((person) => [person, strengthOf(person)]) : undefined,
    });
    this.takenOf = keptDuring(group, `race-${kind}`, () => ({ points: [] as number[] }));
    // The light is due while some prize is reached but not yet taken.
    lightWhen(group, (player) =>
      this.prizes.some(({ points }) => this.isReached(player, points) && !this.takenOf(player).points.includes(points)),
    );
  }

  get prizes() {
    return rows("limit_activity_points").filter(({ activitygroup }) => activitygroup === this.group);
  }

  claim(player: Player, points: number): Thing[] {
    // A mark that belongs to no prize of this group is refused here, so the taken list only
    // gathers real ones.
    const prize = this.prizes.find((one) => one.points === points) ?? refuse(Refusal.Invalid);
    const taken = this.takenOf(player).points;
    if (taken.includes(points)) refuse(Refusal.AlreadyTaken);
    if (!this.isReached(player, points)) refuse(Refusal.ConditionMissing);
    taken.push(points);
    return gift(prize.giftId);
  }

  private isReached(player: Player, points: number): boolean {
    const value = this.valueOf(player);
    // Arena places count downwards: place 300 meets a mark of 1000 but not one of 50, and 0 means
    // no place at all. Elsewhere more is better, so 300 points do meet 50.
    return this.kind === ARENA ? value > 0 && value <= points : value >= points;
  }

  private score(player: Player): number {
    const { counts, worth } = rows("start_rank_base").find(({ rankType }) => rankType === this.kind) ?? {};
    // A progress of 40 with a worth of 5 scores 200; a missing worth counts as 1, and a kind
    // without counts scores 0.
    return counts ? progress(player, this.group, counts) * (worth ?? 1) : 0;
  }
}

const rushes = [
  new Rush(1, 26, "start_rank_spirits_rank"),
  new Rush(2, 27, "start_rank_stage_rank"),
  new Rush(3, 28, "start_rank_guildboss_rank"),
  new Rush(LEVEL, 29, "start_rank_level_rank"),
  new Rush(ARENA, 30, "start_rank_arena_rank"),
  new Rush(6, 31, "start_rank_lianhua_rank"),
  new Rush(7, 41, "start_rank_star_rank"),
  new Rush(8, 49, "start_rank_equip_rank"),
];

/** Eight races for the top of a list. */
export default {
  pass(player) {
    for (const rush of rushes) rush.pass(player);
  },
  fills: {
    DseOpenrank: { ranklist: "always", param: "always", pointreward: "always", reward: [EventOpt.Claim] },
  },
  on: {
    DceOpenrank(player, { type, opttype, optparam }) {
      // An unknown type finds no race, so act refuses it, and the fields of the answer are read in
      // a way that copes with none.
      const rush = rushes.find(({ kind }) => kind === type);
      const act = () => {
        if (!rush || !isRunning(player, rush.group)) refuse(Refusal.ActivityOver);
        return opttype === EventOpt.Claim ? rush.claim(player, optparam) : [];
      };
      answer(player, "DseOpenrank", { type, opttype, optparam }, act, (reward) => ({
        ranklist: rush?.ranking(player),
        param: rush?.valueOf(player),
        pointreward: { rewardpoint: rush?.takenOf(player).points },
        reward,
      }));
    },
  },
} satisfies Feature;
