import type { BattleAction, MessageFields, TableRow } from "#protocol";
import { row } from "../game/tables";
import { Effect } from "./effects";
import { Chance, type Fighter, FURY } from "./fighter";

const HIT = 0.95;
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
const TIMING = [1, 1, 1.1, 1.25, 1.4, 1.6];
/** From this round on all blows grow heavier, so that no fight drags on. */
const LATE = 5;
const WRATH = 0.25;

type Lists = { [K in "targetlist" | "effectlist"]: NonNullable<MessageFields<BattleAction>[K]> };

/** One fighter's turn, written down as it happens. The living of both sides stand in the order in which they are met. */
export class Turn {
  private readonly lists: Lists = { targetlist: [], effectlist: [] };
  private readonly skillId: number;
  private readonly skill: TableRow<"skill_data">;
  /** Of `skill.BuffValue`, in percent. */
  private readonly strength: number;

  constructor(
    private readonly fighter: Fighter,
    private readonly friends: readonly Fighter[],
    private readonly enemies: readonly Fighter[],
    private readonly random: () => number,
    private readonly round: number,
    private readonly grade: number,
  ) {
    const { skill, furySkill } = fighter.strength;
    this.skillId = fighter.isFurious ? furySkill : skill;
    const data = row("skill_data", this.skillId);
    if (!data) throw new Error(`no skill ${this.skillId}`);
    this.skill = data;
    this.strength = data.BuffValue / 100;
  }

  play(): MessageFields<BattleAction> {
    const { fighter, skill, skillId, grade } = this;
    const isFury = fighter.isFurious;
    fighter.gainFury(isFury ? -FURY : FURY_FOR_STRIKING);
    const power = ((isFury ? TIMING[grade] : 1) * fighter.attack * skill.Power) / 10000;
    const { friends, enemies } = this.targets();
    for (const friend of friends) this.support(friend, power);
    const damage = enemies.reduce((sum, enemy) => sum + this.strike(enemy, power), 0);
    if (damage > 0) this.feedOn(damage);
    return { attackid: fighter.id, skillid: skillId, skillparam: isFury ? grade : 0, ...this.lists };
  }

  private targets(): { friends: readonly Fighter[]; enemies: readonly Fighter[] } {
    const { friends, enemies } = this;
    const weakest = (fighters: readonly Fighter[]) => fighters.toSorted((a, b) => a.hp - b.hp).slice(0, 1);
    switch (this.skill.Aim) {
      case "self":
        return { friends: [this.fighter], enemies: [] };
      case "ally":
        return { friends: weakest(friends), enemies: [] };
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
    while (left.length > count) left.splice(Math.floor(this.random() * left.length), 1);
    return left;
  }

  private support(friend: Fighter, power: number): void {
    const { strength } = this;
    const { Buff, Rounds } = this.skill;
    if (Buff === Effect.Shield || Buff === Effect.Return) {
      const shield = Math.round(power);
      friend.hold(Effect.Shield, shield, Rounds);
      if (Buff === Effect.Return) friend.hold(Buff, strength, Rounds);
      this.tell(friend, Effect.Shield, shield);
      return;
    }
    this.heal(friend, power);
    if (Buff === Effect.Heal) return;
    if (Buff === Effect.FuryUp) friend.gainFury(strength);
    else friend.hold(Buff, strength, Rounds);
    this.tell(friend, Buff, strength);
  }

  private heal(friend: Fighter, amount: number): void {
    const healed = friend.heal(amount);
    this.fighter.statistics.healed += healed;
    this.tell(friend, Effect.Heal, healed);
  }

  /** Returns the damage. */
  private strike(enemy: Fighter, power: number): number {
    const { fighter, random } = this;
    const aim = HIT + fighter.chance(Chance.Hit) - enemy.chance(Chance.Dodge) - fighter.held(Effect.HitDown) / 100;
    if (random() >= aim) {
      enemy.statistics.evaded++;
      this.lists.targetlist.push({ id: enemy.id, hit: false });
      return 0;
    }
    const cri = random() < CRIT + fighter.chance(Chance.Crit) - enemy.chance(Chance.CritResistance);
    const wrath = 1 + WRATH * Math.max(0, this.round - LATE);
    const force = FORCE * wrath * power * (cri ? CRIT_DAMAGE : 1) * (1 - SPREAD + 2 * SPREAD * random());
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
    this.giveBack(enemy, damage);
    if (enemy.isAlive) this.weaken(enemy);
    return damage;
  }

  /** Nobody dies of an own strike. */
  private giveBack(enemy: Fighter, damage: number): void {
    const { fighter } = this;
    const returned = Math.min(fighter.hp - 1, Math.round((damage * enemy.held(Effect.Return)) / 100));
    if (returned <= 0) return;
    fighter.hp -= returned;
    fighter.statistics.taken += returned;
    enemy.statistics.damage += returned;
    this.tell(enemy, Effect.Return, returned);
  }

  private weaken(enemy: Fighter): void {
    const { strength } = this;
    const { Buff, Rounds } = this.skill;
    if (Buff === Effect.Stun) {
      if (this.random() * 100 >= strength) return;
      enemy.hold(Buff, 1, Rounds);
      this.tell(enemy, Buff, 1);
    } else if (Buff === Effect.FuryDown) {
      enemy.gainFury(-strength);
      this.tell(enemy, Buff, strength);
    } else if (Buff === Effect.DefenceDown || Buff === Effect.AttackDown || Buff === Effect.HitDown) {
      enemy.hold(Buff, strength, Rounds);
      this.tell(enemy, Buff, strength);
    }
  }

  /** Some strikes give life to the fighter or to all friends. */
  private feedOn(damage: number): void {
    const { fighter, friends, skill, strength } = this;
    if (skill.Buff === Effect.Heal) for (const friend of friends) this.heal(friend, damage * SHARED);
    if (skill.Buff !== Effect.Drain) return;
    const drained = fighter.heal((damage * strength) / 100);
    fighter.statistics.healed += drained;
    this.tell(fighter, Effect.Drain, drained);
  }

  private tell({ id }: Fighter, type: number, param: number): void {
    this.lists.effectlist.push({ id, effectinfo: { type, param } });
  }
}
