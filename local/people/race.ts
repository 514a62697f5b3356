import { MailBox } from "#protocol/requests/mail";
import { kept, type Player } from "../game/player";
import { rows } from "../game/tables";
import type { World } from "../game/world";
import { groupOf, runOf } from "../own/events";
import { gift } from "../own/things";
import { post } from "./mailbox";
import { everybody } from "./people";
import { rankCard } from "./rank-card";
import { townsfolk } from "./townsfolk";

const MOST_SHOWN = 50;

/** What the places from `rank` to `rank_1` bring. */
interface Places {
  rank: number;
  rank_1: number;
  gift: number;
  /** Nobody with fewer points gets them. */
  least?: number;
}

interface Rules {
  /** The event's group. */
  group: number;
  places(): readonly Places[];
  /** How far a player has come, who had come so far before. */
  value(player: Player, before: number): number;
  /** How far somebody has come who only lives here, when so much of the race is over, from 0 to 1. */
  rival(person: Player, gone: number): number;
  /** So many seconds before its end nobody gets any further. */
  still?: number;
  /** Where places are won in another way: everybody, the best first. */
  order?(world: World): Standing[];
}

export type Standing = [person: Player, value: number];

interface Result {
  start: number;
  end: number;
  value: number;
  isPaid: boolean;
}

const resultsOf = kept("races", () => ({ groups: {} as Record<number, Result> }));

/** Who comes how far while an event runs. When it is over, letters bring what the places have won. */
export class Race {
  constructor(private readonly rules: Rules) {}

  /** Notes how far the player has come. Called before each request and each second. */
  pass(player: Player): void {
    const { group, value, still = 0 } = this.rules;
    const run = runOf(player, group);
    const last = this.resultOf(player);
    if (last && !last.isPaid && last.end !== run?.end) this.settle(player.world, last);
    if (run && player.world.now() <= run.end - still) {
      const before = last?.end === run.end ? last.value : 0;
      const { start, end } = run;
      resultsOf(player).groups[group] = { start, end, value: value(player, before), isPaid: false };
    }
  }

  private resultOf = (player: Player): Result | undefined => resultsOf(player).groups[this.rules.group];

  valueOf = (player: Player) => this.resultOf(player)?.value ?? 0;

  /** The board, as this player's clients show it. */
  ranking(player: Player) {
    this.pass(player);
    const all = this.standings(player.world, runOf(player, this.rules.group) ?? this.resultOf(player));
    return {
      ranklist: all.slice(0, MOST_SHOWN).map(({ person, place, value }) => rankCard(person, place, value)),
      selfrank: all.find(({ person }) => person === player)?.place ?? 0,
    };
  }

  /** Everybody who takes part in the same run, the best first. */
  private standings(world: World, { start = 0, end = 0 }: Partial<Result> = {}) {
    const still = end - (this.rules.still ?? 0);
    const gone = world.now() < still ? (world.now() - start) / (still - start) : 1;
    const reached = (person: Player) => {
      if (!world.known.includes(person)) return this.rules.rival(person, gone);
      return this.resultOf(person)?.end === end ? this.valueOf(person) : 0;
    };
    const order =
      this.rules.order?.(world) ??
      [...everybody(world), ...townsfolk(world)]
        .map((person): Standing => [person, reached(person)])
        .filter(([, value]) => value > 0)
        .sort((a, b) => b[1] - a[1]);
    const places = this.rules.places();
    let place = 0;
    return order.map(([person, value]) => {
      place = Math.max(place + 1, places.find(({ least = 0 }) => least <= value)?.rank ?? 0);
      return { person, value, place };
    });
  }

  /** Everybody gets the letter, also who is away. */
  private settle(world: World, run: Result): void {
    const { group, places } = this.rules;
    const title = rows("funcswitch_client").find(({ id }) => groupOf(id) === group)?.title_l ?? "";
    const content = "榜单揭晓，你是第|名。彩头随信附上。";
    const all = this.standings(world, run);
    for (const person of world.known) {
      const result = this.resultOf(person);
      if (result?.end !== run.end || result.isPaid || runOf(person, group)?.end === run.end) continue;
      result.isPaid = true;
      const { place = 0, value = 0 } = all.find((one) => one.person === person) ?? {};
      const won = places().find(({ rank, rank_1, least = 0 }) => rank <= place && place <= rank_1 && least <= value);
      const paramlist = [{ type: 1, param: String(place) }];
      if (won) post(person, { box: MailBox.Rewards, title, content, paramlist, reward: gift(won.gift) });
    }
  }
}

/** The work of somebody who lives here: few are keen and many aren't, some begin early and some late. */
export function effort(person: Player, gone: number, most: number): number {
  const number = Number(person.uid) % 997;
  const zeal = 0.05 + 1.2 * (((number * 37) % 100) / 100) ** 2;
  const rhythm = 0.6 + ((number * 53) % 100) / 80;
  return Math.floor(most * zeal * gone ** rhythm);
}
