import type { BattleAction, MessageFields } from "#protocol";
import { Effect } from "./effects";
import { Fighter, type Strength } from "./fighter";
import { randomFrom } from "./random";
import { PLAIN, Turn } from "./turn";

export interface Limits {
  rounds: number;
  /** Who still stands after the last round has won against all odds. */
  isWonByLasting: boolean;
}
const USUAL: Limits = { rounds: 20, isWonByLasting: false };
/** Fury that the fall of a friend gives to the others. */
const FURY_FOR_LOSS = 20;
/** The slots of a side from the front to the back. */
const FRONT_TO_BACK = [2, 1, 3, 0, 4];

export type Effects = NonNullable<MessageFields<BattleAction>["effectlist"]>;

export interface Team {
  /** As players compare it; the fight itself goes by the strength of each one. */
  power: number;
  /** By slot. */
  front: (Strength | null)[];
  /** They take the places of those who fall, in this order. */
  reserves: Strength[];
}

export class Side {
  readonly power: number;
  /** Who came first into each slot, and who stands there now. */
  readonly line: readonly (Fighter | null)[];
  readonly slots: (Fighter | null)[];
  readonly reserves: readonly Fighter[];
  private next = 0;

  constructor(team: Team, firstId: number) {
    this.power = team.power;
    this.line = team.front.map((strength, i) => strength && new Fighter(String(firstId + i), strength));
    this.slots = [...this.line];
    this.reserves = team.reserves.map((strength, i) => new Fighter(String(firstId + 5 + i), strength));
  }

  get everybody(): Fighter[] {
    return [...this.line, ...this.reserves].filter((fighter) => !!fighter);
  }

  get living(): Fighter[] {
    return FRONT_TO_BACK.map((slot) => this.slots[slot]).filter((fighter) => !!fighter?.isAlive) as Fighter[];
  }

  /** A reserve comes for each one who fell just now. */
  replace(fallen: readonly Fighter[]): MessageFields<BattleAction>["deadspiritslist"] {
    return fallen.map((fighter) => {
      const reserverpos = this.next < this.reserves.length ? this.next++ : -1;
      if (reserverpos >= 0) this.slots[this.slots.indexOf(fighter)] = this.reserves[reserverpos];
      return { id: fighter.id, reserverpos };
    });
  }
}

/** A fight between two teams, action by action; the same seed brings the same fight. */
export class Fight {
  readonly attackers: Side;
  readonly defenders: Side;
  /** What has happened. */
  readonly actions: MessageFields<BattleAction>[] = [];
  private readonly random: () => number;
  /** The one that is fought, from 1. */
  round = 0;
  /** Who still has a turn in this round, and whose it is now. */
  private order: Fighter[] = [];
  private actor?: Fighter;
  /** It is told before the first turn. */
  private readonly opening: Effects;

  constructor(
    attackers: Team,
    defenders: Team,
    seed: number,
    readonly limits = USUAL,
  ) {
    this.attackers = new Side(attackers, 1);
    this.defenders = new Side(defenders, 11);
    this.random = randomFrom(seed);
    this.opening = [...this.attackers.living, ...this.defenders.living].flatMap(({ id, strength: { passive } }) =>
      passive ? [{ id, effectinfo: { type: Effect.Passive + passive.stat, param: passive.value } }] : [],
    );
    this.pass();
  }

  get isOver(): boolean {
    return !this.actor;
  }

  /** The attacker whose fury skill comes next. */
  get caster(): Fighter | undefined {
    const { actor } = this;
    return actor?.isFurious && this.attackers.slots.includes(actor) ? actor : undefined;
  }

  /** The next fighter acts; `grade` tells how well a fury skill was timed. */
  act(grade = PLAIN): void {
    const { actor } = this;
    if (!actor) return;
    if (this.opening.length > 0) {
      this.tell({ starteffectlist: this.opening.splice(0) });
      return;
    }
    const [own, other] = this.attackers.slots.includes(actor)
      ? [this.attackers, this.defenders]
      : [this.defenders, this.attackers];
    const enemies = other.living;
    const action = new Turn(actor, own.living, enemies, this.random, this.round, grade).play();
    const fallen = enemies.filter((enemy) => !enemy.isAlive);
    const deadspiritslist = other.replace(fallen);
    const deadeffectlist = fallen.length > 0 ? other.living.map(mourn) : [];
    this.tell({ ...action, deadspiritslist, deadeffectlist });
    this.pass();
  }

  private tell(action: MessageFields<BattleAction>): void {
    this.actions.push({ ...action, nowround: this.round, allspiritslist: this.state() });
  }

  finish(): void {
    while (!this.isOver) this.act();
  }

  /** The turn goes to the next one who can take it; in each round the quickest begins. */
  private pass(): void {
    this.actor = undefined;
    while (!this.actor && this.attackers.living.length > 0 && this.defenders.living.length > 0) {
      const fighter = this.order.shift();
      if (fighter?.isAlive && fighter.beginTurn()) this.actor = fighter;
      if (fighter) continue;
      if (this.round === this.limits.rounds) return;
      this.round++;
      // of those who are equally quick, each side begins in turn
      const sides = [this.attackers.living, this.defenders.living];
      this.order = (this.round % 2 ? sides : sides.reverse()).flat();
      this.order.sort((a, b) => b.strength.speed - a.strength.speed);
    }
  }

  private state(): MessageFields<BattleAction>["allspiritslist"] {
    return [...this.attackers.slots, ...this.defenders.slots].map((fighter) => {
      if (!fighter) return { id: "0" };
      const { id, hp, fury, effects, strength } = fighter;
      return { id, hp, maxhp: strength.maxhp, furypoint: fury, effectlist: effects };
    });
  }

  /** 0 for a defeat; the fewer of the attackers fell, the better the victory, up to 3. */
  get score(): number {
    const isBeaten = this.defenders.living.length === 0;
    const hasLasted = this.limits.isWonByLasting && this.attackers.living.length > 0;
    if (!isBeaten && !hasLasted) return 0;
    const fallen = this.attackers.everybody.filter(({ isAlive }) => !isAlive).length;
    return Math.max(1, 3 - fallen);
  }

  /** The attackers' damage. */
  get damage(): number {
    return this.attackers.everybody.reduce((sum, { statistics }) => sum + statistics.damage, 0);
  }

  /** The share of the attackers' life that is left. */
  get lifeLeft(): number {
    const { everybody } = this.attackers;
    const sum = (of: (fighter: Fighter) => number) => everybody.reduce((total, fighter) => total + of(fighter), 0);
    return sum(({ hp }) => Math.max(0, hp)) / sum(({ strength }) => strength.maxhp);
  }
}

function mourn(friend: Fighter): Effects[number] {
  friend.gainFury(FURY_FOR_LOSS);
  return { id: friend.id, effectinfo: { type: Effect.FuryUp, param: FURY_FOR_LOSS } };
}
