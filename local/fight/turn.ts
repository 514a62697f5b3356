/*
 * Plays one fighter's turn and returns it as an action for the client. The constructor settles the
 * skill and its lasting effect; `play` then pays the fury, picks the targets, helps friends or
 * strikes enemies, and last lets the fighter's side profit from the damage. Fighters are changed
 * directly, while each result is appended to the two lists that the action carries. These lists
 * are never emptied, so a turn is played once. Chance comes from the `random` passed in, so the
 * order of draws decides how a seeded fight goes.
 */
import type { BattleAction, MessageFields, TableRow } from "#protocol";
import { row } from "../game/tables";
import { Effect, kindEffects } from "./effects";
import { Chance, type Fighter, FURY } from "./fighter";

const HIT = 0.95;
/** However nimble somebody is, so many strikes hit. */
const LEAST_HIT = 0.4;
const CRIT = 0.1;
const CRIT_DAMAGE = 1.5;
/** How hard the fights are fought: equal teams need about eight rounds. */
const FORCE = 1.4;
/** Damage varies by so much to both sides. */
const SPREAD = 0.05;
const FURY_FOR_STRIKING = 30;
const FURY_FOR_PAIN = 10;
/** The share of its damage that a healing strike gives to each friend. */
const SHARED = 0.2;
/** The grade of a fury skill that nobody times, and the power of each grade; players read them in the banner. */
export const PLAIN = 1;
/**
 * Indexed by grade: 1 leaves the power as it is, 5 multiplies it by 1.6. A grade outside 0 to 5
 * would make the damage NaN.
 */
const TIMING = [1, 1, 1.1, 1.25, 1.4, 1.6];
/** After this round blows grow heavier and cures weaker, so that no fight drags on. */
const LATE = 4;
const WRATH = 0.8;

type Lists = { [K in "targetlist" | "effectlist"]: NonNullable<MessageFields<BattleAction>[K]> };

/** What somebody is left with: an effect, in percent (a shield in points), for some rounds; `event`: an incanter did it. */
interface Gain {
  effect: number;
  value: number;
  rounds: number;
  event?: number;
}

/** One fighter's turn, written down as it happens. The living of both sides stand in the order in which they are met. */
export class Turn {
  private readonly lists: Lists = { targetlist: [], effectlist: [] };
  private readonly skill: TableRow<"skill_data">;
  private readonly gift: Gain;
  private readonly wrath: number;

  constructor(
    private readonly fighter: Fighter,
    private readonly friends: readonly Fighter[],
    private readonly enemies: readonly Fighter[],
    private readonly random: () => number,
    round: number,
    private readonly grade: number,
  ) {
    // Up to round 4 this is 1; round 5 gives 1.8 and round 6 gives 2.6. Strikes are multiplied by
    // it, cures divided.
    this.wrath = 1 + WRATH * Math.max(0, round - LATE);
    const { skill, furySkill } = fighter.strength;
    const id = fighter.isFurious ? furySkill : skill;
    const data = row("skill_data", id);
    if (!data) throw new Error(`no skill ${id}`);
    this.skill = data;
    // The table counts in hundredths of a percent: 2500 becomes 25.
    this.gift = { effect: data.Buff, value: data.BuffValue / 100, rounds: data.Rounds };
  }

  play(): MessageFields<BattleAction> {
    const { fighter, skill, grade } = this;
    // Read before the fury changes: paying 100 out of 100 would make a fury skill look like a
    // usual one. It must also agree with the constructor's choice, so fury may not change between
    // the two.
    const isFury = fighter.isFurious;
    fighter.gainFury(isFury ? -FURY : FURY_FOR_STRIKING);
    const practice = 1 + (fighter.strength.practice ?? 0) / 10000;
    const power = ((isFury ? TIMING[grade] : practice) * fighter.attack * skill.Power) / 10000;
    const { friends, enemies } = this.targets();
    for (const friend of friends) this.support(friend, power);
    const damage = enemies.reduce((sum, enemy) => sum + this.strike(enemy, power), 0);
    // A turn whose strikes all missed or were wholly absorbed by shields feeds nobody.
    if (damage > 0) this.feedOn(damage);
    return { attackid: fighter.id, skillid: skill.id, skillparam: isFury ? grade : 0, ...this.lists };
  }

  private targets(): { friends: readonly Fighter[]; enemies: readonly Fighter[] } {
    const { friends, enemies } = this;
    // Ranks by share of health, not points: 300 of 1000 comes before 200 of 400. Sorting a copy
    // keeps the order in which fighters are met.
    const weakest = (fighters: readonly Fighter[], count = 1) =>
      fighters.toSorted((a, b) => a.hp / a.strength.maxhp - b.hp / b.strength.maxhp).slice(0, count);
    switch (this.skill.Aim) {
      case "self":
        return { friends: [this.fighter], enemies: [] };
      case "ally":
        return { friends: weakest(friends), enemies: [] };
      case "pair":
        return { friends: weakest(friends, 2), enemies: [] };
      case "allies":
        return { friends, enemies: [] };
      case "weak":
        return { friends: [], enemies: weakest(enemies) };
      case "two":
        return { friends: [], enemies: this.anyOf(enemies, 2) };
      case "three":
        return { friends: [], enemies: this.anyOf(enemies, 3) };
      case "all":
        return { friends: [], enemies };
      default:
        return { friends: [], enemies: enemies.slice(0, 1) };
    }
  }

  private anyOf(fighters: readonly Fighter[], count: number): Fighter[] {
    const left = [...fighters];
    // Drops random fighters until `count` remain, which keeps the rest in order. With no more than
    // `count` there, nothing is drawn.
    while (left.length > count) left.splice(Math.floor(this.random() * left.length), 1);
    return left;
  }

  private support(friend: Fighter, power: number): void {
    const { gift } = this;
    // For these two the power becomes shield points instead of a cure. Return is held as well, in
    // percent, but the client is told of the shield alone.
    if (gift.effect === Effect.Shield || gift.effect === Effect.Return) {
      if (gift.effect === Effect.Return) friend.hold(gift.effect, gift.value, gift.rounds);
      this.leave(friend, { ...gift, effect: Effect.Shield, value: Math.round(power) });
      return;
    }
    this.heal(friend, power);
    // A plain cure is already done and told; leaving it too would hold it as a lasting effect.
    if (gift.effect !== Effect.Heal) this.leave(friend, gift);
  }

  private heal(friend: Fighter, amount: number): void {
    const healed = friend.heal(amount / this.wrath);
    this.fighter.statistics.healed += healed;
    this.tell(friend, Effect.Heal, healed);
  }

  /** Returns the damage. */
  private strike(enemy: Fighter, power: number): number {
    const { fighter, random, gift } = this;
    const aim = HIT + fighter.chance(Chance.Hit) - enemy.chance(Chance.Dodge) - fighter.held(Effect.HitDown) / 100;
    // With 0.95 to hit, a dodge of 0.4 and 30 percent HitDown, aim is 0.25, so the floor of 0.4
    // counts.
    if (random() >= Math.max(LEAST_HIT, aim)) {
      enemy.statistics.evaded++;
      this.lists.targetlist.push({ id: enemy.id, hit: false });
      this.charm(enemy, "dodge", enemy);
      return 0;
    }
    const cri = random() < CRIT + fighter.chance(Chance.Crit) - enemy.chance(Chance.CritResistance);
    const force = FORCE * this.wrath * power * (cri ? CRIT_DAMAGE : 1) * (1 - SPREAD + 2 * SPREAD * random());
    // Attack counts twice, in `power` and in this share. With attack and defence 1000, skill power
    // 10000, no other bonus and a middling draw, force is 1400 and the damage 700. Even the
    // weakest hit does 1.
    const full = Math.max(1, Math.round((force * fighter.attack) / (fighter.attack + enemy.defence)));
    const shield = enemy.hurt(full);
    const damage = full - shield;
    enemy.gainFury(FURY_FOR_PAIN);
    this.lists.targetlist.push({ id: enemy.id, hit: true, cri, damage, shield });
    fighter.statistics.damage += damage;
    enemy.statistics.taken += damage;
    if (cri) {
      fighter.statistics.crits++;
      enemy.statistics.critsTaken++;
    }
    // Comes before the check for death, so an enemy that falls still returns its part. Effects and
    // incanters come after it, as the dead get neither.
    this.giveBack(enemy, damage);
    if (!enemy.isAlive) return damage;
    if (gift.effect > Effect.Return && gift.effect !== Effect.Drain && !kindEffects.includes(gift.effect))
      this.leave(enemy, gift);
    this.charm(fighter, cri ? "crit" : "strike", enemy);
    this.charm(enemy, "hurt", enemy);
    return damage;
  }

  /** Nobody dies of an own strike. */
  private giveBack(enemy: Fighter, damage: number): void {
    const { fighter } = this;
    // With 400 damage and 30 percent, 120 would return, but a fighter with 100 health loses 99.
    // Its own shield isn't asked.
    const returned = Math.min(fighter.hp - 1, Math.round((damage * enemy.held(Effect.Return)) / 100));
    if (returned <= 0) return;
    fighter.hp -= returned;
    fighter.statistics.taken += returned;
    enemy.statistics.damage += returned;
    this.tell(enemy, Effect.Return, returned);
  }

  /** Some strikes do the fighter or all friends good. */
  private feedOn(damage: number): void {
    const { fighter, friends, gift } = this;
    // Taken after the strikes, so health lost to returned damage counts as missing.
    const hurt = friends.filter(({ hp, strength }) => hp < strength.maxhp);
    if (gift.effect === Effect.Heal) for (const friend of hurt) this.heal(friend, damage * SHARED);
    if (kindEffects.includes(gift.effect)) this.leave(fighter, gift);
    if (gift.effect !== Effect.Drain || !hurt.includes(fighter)) return;
    // Not divided by `wrath`, unlike the cures that pass through `heal`.
    const drained = fighter.heal((damage * gift.value) / 100);
    fighter.statistics.healed += drained;
    this.tell(fighter, Effect.Drain, drained);
  }

  /** An incanter of `owner` may act at its moment. */
  private charm(owner: Fighter, moment: string, target: Fighter): void {
    const { event = 0, chance = 0 } = owner.strength.charm ?? {};
    const data = row("buff_battle_event", event);
    // The moment is compared first, so an incanter that isn't due uses up no draw.
    if (data?.moment !== moment || this.random() >= chance) return;
    // A shield's value is a percentage of the target's full health here: 10 on 5000 makes 500
    // points.
    const share = data.effect === Effect.Shield ? target.strength.maxhp / 100 : 1;
    this.leave(target, { ...data, value: Math.round(data.value * share), event });
  }

  private leave(target: Fighter, { effect, value, rounds, event }: Gain): void {
    if (effect === Effect.Stun) {
      // For a stun the value is its chance in percent. What is held is just a 1, which `beginTurn`
      // looks for.
      if (target.held(Effect.Calm) || this.random() * 100 >= value) return;
      target.hold(effect, 1, rounds);
    } else if (effect === Effect.FuryUp) target.gainFury(value);
    else if (effect === Effect.FuryDown || effect === Effect.FuryStolen) target.gainFury(-value);
    else target.hold(effect, value, rounds);
    if (effect === Effect.FuryStolen) this.fighter.gainFury(value);
    this.tell(target, effect, effect === Effect.Stun ? 1 : value, event);
  }

  private tell({ id }: Fighter, type: number, param: number, event?: number): void {
    this.lists.effectlist.push({ id, effectinfo: { type, param, buffeventlist: event ? [event] : [] } });
  }
}
