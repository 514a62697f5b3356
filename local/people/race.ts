import type { TableName } from "#protocol";
import { MailBox } from "#protocol/requests/mail";
import { kept, type Player } from "../game/player";
import { rows } from "../game/tables";
import { groupOf, runOf } from "../own/events";
import { gift } from "../own/things";
import { post } from "./mailbox";
import { everybody } from "./people";
import { townsfolk } from "./townsfolk";

export type PlaceTable = Extract<TableName, `start_rank_${string}_rank`> | "fighting_power_rush_rank_award";

interface Rules {
  /** The event's group. */
  group: number;
  /** The table of the gifts for the places. */
  places: PlaceTable;
  /** How far a player has come, who had come so far before. */
  value(player: Player, before: number): number;
  /** How far somebody has come who only lives here, when so much of the race is over, from 0 to 1. */
  rival(person: Player, gone: number): number;
  /** So many seconds before its end nobody gets any further. */
  still?: number;
  /** Where places are won in another way: everybody, the best first. */
  order?(player: Player): Standing[];
}

export type Standing = [person: Player, value: number];

interface Result {
  end: number;
  value: number;
  isPaid: boolean;
}

const resultsOf = kept("races", () => ({ groups: {} as Record<number, Result> }));

/** Who comes how far while an event runs. The places are paid by letter when it is over. */
export class Race {
  constructor(private readonly rules: Rules) {}

  /** Notes how far the player has come. Called before each request and each second. */
  pass(player: Player): void {
    const { group, value, still = 0 } = this.rules;
    const { groups } = resultsOf(player);
    const run = runOf(player, group);
    const last = groups[group];
    if (last && !last.isPaid && last.end !== run?.end) this.pay(player, last);
    if (run && player.world.now() <= run.end - still) {
      const before = last?.end === run.end ? last.value : 0;
      groups[group] = { end: run.end, value: value(player, before), isPaid: false };
    }
  }

  valueOf = (player: Player) => resultsOf(player).groups[this.rules.group]?.value ?? 0;

  /** Everybody who takes part, the best first. */
  standings(player: Player): Standing[] {
    const { group, still = 0 } = this.rules;
    const run = runOf(player, group);
    const { start, end } = run ?? { start: 0, end: resultsOf(player).groups[group]?.end ?? 0 };
    const gone = run ? Math.min(1, (player.world.now() - start) / (end - still - start)) : 1;
    return this.rules.order?.(player) ?? this.sorted(player, end, gone);
  }

  private sorted(player: Player, end: number, gone: number): Standing[] {
    const { world } = player;
    const value = (person: Player) => {
      if (!world.known.includes(person)) return this.rules.rival(person, gone);
      return resultsOf(person).groups[this.rules.group]?.end === end ? this.valueOf(person) : 0;
    };
    return [...everybody(world), ...townsfolk(world)]
      .map((person): Standing => [person, value(person)])
      .filter(([, points]) => points > 0)
      .sort((a, b) => b[1] - a[1]);
  }

  private pay(player: Player, result: Result): void {
    result.isPaid = true;
    const place = this.standings(player).findIndex(([person]) => person === player) + 1;
    const band = rows(this.rules.places).find(({ rank, rank_1 }) => rank <= place && place <= rank_1);
    if (!band) return;
    const title = rows("funcswitch_client").find(({ id }) => groupOf(id) === this.rules.group)?.title_l;
    const paramlist = [{ type: 1, param: String(place) }];
    const content = "榜单揭晓，你是第|名。彩头随信附上。";
    post(player, { box: MailBox.Rewards, title: title ?? "", content, paramlist, reward: gift(band.gift) });
  }
}

/** The work of somebody who lives here: some are keen and some aren't, some begin early and some late. */
export function effort(person: Player, gone: number, most: number): number {
  const number = Number(person.uid) % 997;
  const zeal = 0.05 + ((number * 37) % 100) / 80;
  const rhythm = 0.6 + ((number * 53) % 100) / 80;
  return Math.floor(most * zeal * gone ** rhythm);
}
