/*
 * Checks fights by their records, after these have been encoded and decoded like any message. Some
 * tests look at many seeded fights together, for their length, their winners and the variety of
 * what they show; one plays single skills with fixed chances. The last group replays the records
 * step by step and compares the hit points and the statistics with what the actions tell. All of
 * it is repeatable, because every fight gets its seed from the test.
 */
import { beforeAll, describe, expect, test } from "vitest";
import type { BattleInfo, TacticInfo } from "#protocol";
import { messageType } from "#protocol";
import { refreshTables, rows } from "../game/tables";
import { opponentTeam as team } from "../testing/teams";
import { Effect } from "./effects";
import { Fight, type Team } from "./fight";
import { Fighter } from "./fighter";
import { recordOfFight } from "./record";
import { Turn } from "./turn";

beforeAll(refreshTables);

/** As the client gets it. */
function fight(attackers: Team, defenders: Team, seed: number): BattleInfo {
  const name = { battleid: "1", battletype: 1 };
  const fight = new Fight(attackers, defenders, seed);
  fight.finish();
  const record = recordOfFight(fight, { uid: "1" }, { uid: "10101" }, name);
  const type = messageType("BattleInfo");
  // The round trip leaves only what the message type can carry, so a field that gets lost on the
  // way fails here too.
  return type.decode(type.encode(record).finish());
}

test("the same seed brings the same fight, another one doesn't", () => {
  // The teams are equal in all three, so only the seed can make the third one differ.
  const [first, again, other] = [5, 5, 6].map((seed) => JSON.stringify(fight(team(1), team(2), seed)));
  expect(again).toBe(first);
  expect(other).not.toBe(first);
});

test("equal teams need about eight rounds, and show all that the battle scene can", () => {
  const fights = Array.from({ length: 200 }, (_, n) => fight(team(n), team(n + 31), n));
  const rounds = fights.map(({ actionlist }) => actionlist.at(-1)?.nowround ?? 0).toSorted((a, b) => a - b);
  // Of 200 sorted lengths, number 100 is the median. Number 180 says that about nine fights in ten
  // are over within 14 rounds.
  expect([7, 8, 9]).toContain(rounds[100]);
  expect(rounds[180]).toBeLessThanOrEqual(14);
  const actions = fights.flatMap(({ actionlist }) => actionlist);
  const effects = actions.flatMap(({ starteffectlist, effectlist, deadeffectlist }) =>
    [...starteffectlist, ...effectlist, ...deadeffectlist].map(({ effectinfo }) => effectinfo),
  );
  // An effect of 0 would show something that does nothing. Only healing and draining may come to
  // 0.
  expect(
    effects.filter((effect) => effect?.param === 0 && ![Effect.Heal, Effect.Drain].includes(effect.type as 2)),
  ).toEqual([]);
  // Passive effects carry their stat on top of 10000, so 10003 is cut down to 10000 and all of
  // them count as one type. Each type in `Effect` must then turn up somewhere in the 200 fights,
  // and no other may.
  const types = new Set(effects.map((effect) => Math.min(effect?.type ?? 0, Effect.Passive)));
  expect([...types].toSorted((a, b) => a - b)).toEqual(Object.values(Effect).toSorted((a, b) => a - b));
  const events = new Set(effects.flatMap((effect) => effect?.buffeventlist ?? []));
  expect([...events].toSorted()).toEqual(rows("buff_battle_event").map(({ id }) => id));
});

test("the stronger team wins, whoever attacks", () => {
  for (let n = 0; n < 40; n++) {
    // A score above 0 is a victory of the attackers, so the strong team must win from either side.
    expect(fight(team(n, 16000), team(n), n).score, `team ${n}`).toBeGreaterThan(0);
    expect(fight(team(n), team(n, 16000), n).score, `team ${n}`).toBe(0);
  }
});

// The columns hold attack and defence of the one who strikes, the same of the enemy, and then the
// fury of both. A skill that leaves fury alone ends at 70 and 50, so 25 shows a loss of 25 and 95
// a gain of 25.
test.each<[string, number, own: number[], enemy: number[], fury: number[]]>([
  ["收伞 guards who strikes", 303001, [100, 120], [100, 100], [70, 50]],
  ["一声呦 emboldens him", 314001, [115, 100], [100, 100], [70, 50]],
  ["一锤 breaks the other's guard", 306001, [100, 100], [100, 80], [70, 50]],
  ["摇铃 frightens the other", 309001, [100, 100], [80, 100], [70, 50]],
  ["啄铃 calms the other", 305001, [100, 100], [100, 100], [70, 25]],
  ["拨算盘 heats who strikes", 327001, [100, 100], [100, 100], [95, 50]],
])("%s", (_name, skill, own, enemy, fury) => {
  // Attack and defence start at 100, so the expected values read as percentages. Both skills are
  // the same one, so it is played whichever the turn picks.
  const strength = {
    attack: 100,
    defence: 100,
    maxhp: 10_000,
    speed: 1,
    skill,
    furySkill: skill,
    chances: {},
    look: {},
  };
  const [fighter, other] = ["own", "enemy"].map((id) => new Fighter(id, strength));
  // Chance is fixed at 0.5, which leaves nothing random in the result.
  new Turn(fighter, [fighter], [other], () => 0.5, 1, 1).play();
  expect([fighter, other].map(({ attack, defence }) => [attack, defence].map(Math.round))).toEqual([own, enemy]);
  expect([fighter.fury, other.fury]).toEqual(fury);
});

describe("a record", () => {
  const sum = (values: number[]) => values.reduce((a, b) => a + b, 0);
  const records = () => Array.from({ length: 60 }, (_, n) => fight(team(n), team(n + 30), n));

  test("can be played back: everybody in it stands on the stage, and the hit points add up", () => {
    const played = new Set<number>();
    for (const { attackTac, defendTac, actionlist, score } of records()) {
      const sides = [attackTac, defendTac] as TacticInfo[];
      // Five slots for each side, the attackers' first; a reserve's id later replaces that of the
      // fallen one.
      const slots = sides.flatMap(({ spiritslist }) => spiritslist.map(({ id }) => id));
      const hp = new Map(sides.flatMap(({ spiritslist }) => spiritslist.map((unit) => [unit.id, unit.hp])));
      // Reserves are included, since they can be healed once they have come in.
      const full = new Map(
        sides.flatMap((side) => [...side.spiritslist, ...side.reserverspiritslist].map(({ id, maxhp }) => [id, maxhp])),
      );
      // Whoever is touched must stand in a slot at that moment and may not rise above full life.
      // Falling below 0 is allowed.
      const change = (id: string, points: number) => {
        expect(slots).toContain(id);
        hp.set(id, (hp.get(id) ?? 0) + points);
        expect(hp.get(id)).toBeLessThanOrEqual(full.get(id) ?? 0);
      };
      for (const action of actionlist) {
        const { attackid, skillid, targetlist, effectlist, deadspiritslist, allspiritslist } = action;
        // The opening action carries only its start effects and names nobody who strikes.
        if (action.starteffectlist.length === 0) expect(hp.get(attackid)).toBeGreaterThan(0);
        // Checked for all targets before any damage is taken off, as a strike may only go to the
        // living.
        for (const { id } of targetlist) expect(hp.get(id)).toBeGreaterThan(0);
        played.add(skillid);
        for (const { id, damage } of targetlist) change(id, -damage);
        for (const { id, effectinfo } of effectlist) {
          const { type, param } = effectinfo ?? { type: 0, param: 0 };
          // Healing and draining raise the one named, while returned damage falls on the attacker.
          // The others change no hit points and are passed with 0 just to check that their bearer
          // is on the stage.
          if (type === Effect.Heal || type === Effect.Drain) change(id, param);
          else if (type === Effect.Return) change(attackid, -param);
          else change(id, 0);
        }
        const fallen = targetlist.map(({ id }) => id).filter((id) => (hp.get(id) ?? 0) <= 0);
        expect(deadspiritslist.map(({ id }) => id)).toEqual(fallen);
        for (const { id, reserverpos } of deadspiritslist) {
          // -1 means that no reserve was left, and the fallen one keeps the slot.
          if (reserverpos < 0) continue;
          const slot = slots.indexOf(id);
          // Slots 0 to 4 belong to the attackers and 5 to 9 to the defenders, so slot 7 gives side
          // 1.
          const reserve = sides[Math.floor(slot / 5)].reserverspiritslist[reserverpos];
          slots[slot] = reserve.id;
          hp.set(reserve.id, reserve.hp);
        }
        for (const { id } of action.deadeffectlist) expect(hp.get(id)).toBeGreaterThan(0);
        // The replayed state must match the one sent with the action, slot by slot, after the
        // reserves have come in.
        expect(allspiritslist.map((unit) => [unit.id, unit.hp])).toEqual(slots.map((id) => [id, hp.get(id)]));
      }
      const standing = [0, 5].map((first) => slots.slice(first, first + 5).some((id) => (hp.get(id) ?? 0) > 0));
      // With the usual limits, lasting through the rounds wins nothing, so a score above 0 needs
      // all defenders to have fallen.
      expect(score > 0).toBe(!standing[1]);
    }
    const skills = rows("npc_data").flatMap(({ NormalSkill, FurySkill }) => [NormalSkill, FurySkill]);
    // Lists the skills that none of the 60 fights has played, so a failure names them.
    expect(skills.filter((id) => !played.has(id))).toEqual([]);
  });

  test("counts for each fighter what the whole fight did", () => {
    for (const { attackTac, defendTac, actionlist } of records()) {
      const fighters = [attackTac, defendTac].flatMap((side) => [
        ...(side?.spiritslist ?? []),
        ...(side?.reserverspiritslist ?? []),
      ]);
      // Adds up each of the five statistics over everybody, reserves included.
      const counted = [0, 1, 2, 3, 4].map((i) => sum(fighters.map(({ statproperty }) => Number(statproperty[i]))));
      const targets = actionlist.flatMap(({ targetlist }) => targetlist);
      const effects = actionlist.flatMap(({ effectlist }) => effectlist.map(({ effectinfo }) => effectinfo));
      const total = (...types: number[]) =>
        sum(effects.map((effect) => (effect && types.includes(effect.type) ? effect.param : 0)));
      // Returned damage is told as an effect and not as a target's damage, so it has to be added.
      const damage = sum(targets.map((target) => target.damage)) + total(Effect.Return);
      const healed = total(Effect.Heal, Effect.Drain);
      const crits = targets.filter(({ cri }) => cri).length;
      // Damage stands here twice: over both sides together, what is dealt equals what is taken.
      expect(counted).toEqual([damage, damage, healed, crits, targets.filter(({ hit }) => !hit).length]);
    }
  });
});
