import type { BattleSpirits, MessageFields } from "#protocol";
import { Effect, opposites } from "./effects";

/** Fury that a fury skill takes, and the most that there can be. */
export const FURY = 100;
const MOST_FURY = 200;
export const FIRST_FURY = 40;

/** Stats that are chances, by their numbers in the tables; in ten-thousandths. */
export const Chance = { Hit: 8, Dodge: 9, Crit: 10, CritResistance: 11 } as const;

/** Who comes to a fight. */
export interface Strength {
  attack: number;
  defence: number;
  maxhp: number;
  speed: number;
  skill: number;
  furySkill: number;
  chances: Partial<Record<number, number>>;
  /** What reforms add to its usual skill, in ten-thousandths. */
  practice?: number;
  /** A passive skill that is awake: its stat, and what it adds in ten-thousandths. */
  passive?: { stat: number; value: number };
  /** What its incanters do, by the number of the event, and how likely. */
  charm?: { event: number; chance: number };
  /** What only the client needs. */
  look: MessageFields<BattleSpirits>;
}

/** In the order in which the result panels count them. */
interface Statistics {
  damage: number;
  taken: number;
  healed: number;
  crits: number;
  evaded: number;
  critsTaken: number;
}

export class Fighter {
  hp: number;
  fury = FIRST_FURY;
  readonly statistics: Statistics = { damage: 0, taken: 0, healed: 0, crits: 0, evaded: 0, critsTaken: 0 };
  private readonly lasting = new Map<number, { value: number; turns: number }>();

  constructor(
    readonly id: string,
    readonly strength: Strength,
  ) {
    this.hp = strength.maxhp;
  }

  get isAlive(): boolean {
    return this.hp > 0;
  }

  get isFurious(): boolean {
    return this.fury >= FURY;
  }

  get attack(): number {
    return this.strength.attack * (1 + (this.held(Effect.AttackUp) - this.held(Effect.AttackDown)) / 100);
  }

  get defence(): number {
    return this.strength.defence * (1 + (this.held(Effect.DefenceUp) - this.held(Effect.DefenceDown)) / 100);
  }

  chance(stat: number): number {
    return (this.strength.chances[stat] ?? 0) / 10000;
  }

  gainFury(points: number): void {
    this.fury = Math.min(MOST_FURY, Math.max(0, this.fury + points));
  }

  /** Returns how much of it was missing. */
  heal(amount: number): number {
    const healed = Math.min(Math.round(amount), this.strength.maxhp - this.hp);
    this.hp += healed;
    return healed;
  }

  /** Takes a strike, of which a shield keeps off what it can. Returns that part. */
  hurt(damage: number): number {
    const shield = this.held(Effect.Shield);
    const absorbed = Math.min(shield, damage);
    if (absorbed > 0 && absorbed === shield) this.lasting.delete(Effect.Shield);
    else if (absorbed > 0) this.hold(Effect.Shield, shield - absorbed, this.lasting.get(Effect.Shield)?.turns ?? 0);
    this.hp -= damage - absorbed;
    return absorbed;
  }

  held(effect: number): number {
    return this.lasting.get(effect)?.value ?? 0;
  }

  hold(effect: number, value: number, turns: number): void {
    const opposite = opposites[effect];
    if (opposite && this.held(opposite) >= value) return;
    if (opposite) this.lasting.delete(opposite);
    this.lasting.set(effect, { value, turns });
  }

  /** Its turn comes: what has lasted long enough ends. False when it has to let the turn pass. */
  beginTurn(): boolean {
    for (const [effect, state] of this.lasting) if (state.turns-- <= 0) this.lasting.delete(effect);
    return this.held(Effect.Stun) === 0;
  }

  get effects(): { type: number; param: number }[] {
    return [...this.lasting].map(([type, { value }]) => ({ type, param: value }));
  }
}
