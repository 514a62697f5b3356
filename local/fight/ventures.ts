import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { recordOf } from "../own/record";
import { raised, researchBonus } from "../own/research";
import type { Settlement } from "../own/stage-rewards";
import { demand, gain, gift, merged, pay, type Thing, thing, times } from "../own/things";
import { beastsToday, venturesOf } from "../own/ventures";
import { personByUid } from "../people/people";
import { type Challenge, duel } from "./challenges";
import type { Fight } from "./fight";
import { opponents } from "./teams";

const FULL_STRENGTH = 10000;
const BEASTS = 300_000;
/** The three beasts let nobody come near for longer; the one that comes for all is shown as a whole, so it is short. */
const LONG = { rounds: 8, isWonByLasting: true };
const SHORT = { rounds: 4, isWonByLasting: true };
const ARENA_TICKET = [thing(DropType.Item, 1035)];

function reward(player: Player, star: number, gold: number, things: Thing[], firstpass = false): Settlement {
  gain(player, [thing(DropType.Gold, 0, gold)]);
  return { star, gold, exp: 0, firstpass, droplist: { drops: gain(player, merged(things)) } };
}

/** A floor asks for more than a victory: speed, or that enough life is left. */
export function towerFloor(player: Player, target: string): Challenge {
  const floor = row("tower_stage_data", target) ?? refuse(Refusal.Invalid);
  const ventures = venturesOf(player);
  if (floor.id > ventures.floor + 1) refuse(Refusal.StageLocked);
  return {
    team: opponents({ ...floor, npcRate: FULL_STRENGTH }),
    leader: { uid: target, name: floor.showLevel_l, level: floor.npcLevel },
    settle(fight) {
      const { score } = fight;
      if (score === 0) return {};
      const satifycon = [true, fight.round <= floor.coefficient, fight.lifeLeft * 10000 > floor.coefficient][
        floor.conditionsType - 1
      ];
      const isFirst = satifycon && floor.id > ventures.floor;
      if (isFirst) ventures.floor = floor.id;
      const things = isFirst ? [...gift(floor.firstGift), ...gift(floor.gift)] : [];
      return { satifycon, BattleSettle: reward(player, score, floor.gold, things, isFirst) };
    },
  };
}

/** Steps of a ground open one after the other. */
function ground(
  player: Player,
  kind: number,
  id: number,
  stage: { name_l: string; npcList: number[]; npcLevel: number },
) {
  const { steps } = venturesOf(player);
  const step = id % 100;
  const passed = steps[kind] ?? 0;
  if (step > passed + 1) refuse(Refusal.StageLocked);
  const challenge = {
    team: opponents({ ...stage, npcRate: FULL_STRENGTH }),
    leader: { uid: String(id), name: stage.name_l, level: stage.npcLevel },
  };
  const settle = ({ score }: Fight, things: Thing[]) => {
    if (score > 0) steps[kind] = Math.max(passed, step);
    return score > 0 ? { BattleSettle: reward(player, score, 0, times(things, step), step > passed) } : {};
  };
  return { challenge, settle };
}

export function practiceGround(player: Player, target: string): Challenge {
  const stage = row("dungeons_data", target) ?? refuse(Refusal.Invalid);
  const { challenge, settle } = ground(player, stage.sort, stage.id, stage);
  const stamina = [thing(DropType.Currency, 1, stage.costSpirit)];
  demand(player, stamina);
  return {
    ...challenge,
    settle(fight) {
      if (fight.score > 0) pay(player, stamina);
      const things = stage.PreviewItem.map((item, i) => thing(stage.PreviewType[i], item));
      return settle(fight, things);
    },
  };
}

export function awakenGround(player: Player, target: string): Challenge {
  const stage = row("awaken_data", target) ?? refuse(Refusal.Invalid);
  const { challenge, settle } = ground(player, 10 + stage.type, stage.id, stage);
  const things = stage.showItemId.map((item) => thing(DropType.Item, item));
  return { ...challenge, settle: (fight) => settle(fight, things) };
}

/** A beast that nobody fells alone: what counts is the damage. */
function beast(player: Player, number: number, uid: string) {
  const name = row("npc_data", BEASTS + number)?.Name_l ?? refuse(Refusal.Invalid);
  const npcLevel = recordOf(player).level + 10;
  const npcList = [0, 0, BEASTS + number, 0, 0];
  return { team: opponents({ npcList, npcLevel, npcRate: FULL_STRENGTH }), leader: { uid, name, level: npcLevel } };
}

export function oneOfThreeBeasts(player: Player, target: string): Challenge {
  const number = Number(target);
  const today = beastsToday(player);
  const { freeNumbers = 0 } = row("three_boss_base_data", 1) ?? {};
  if (![1, 2, 3].includes(number)) refuse(Refusal.Invalid);
  if (today.fights >= freeNumbers) refuse(Refusal.NoFightsLeft);
  return {
    ...beast(player, number, target),
    limits: LONG,
    settle(fight) {
      const damage = raised(player, fight.damage, "beasts");
      today.fights++;
      today.damage[number] += damage;
      const gold = Math.round(damage / 20);
      return { damage, BattleSettle: reward(player, fight.score, gold, [thing(DropType.Item, 1203)]) };
    },
  };
}

export function worldBeast(player: Player): Challenge {
  return {
    ...beast(player, 4, "0"),
    limits: SHORT,
    settle({ damage: origindamage }) {
      const today = beastsToday(player);
      const buffvalue = today.inspiration + researchBonus(player, "beasts");
      const finaldamage = Math.round(origindamage * (1 + buffvalue / 10000));
      today.damage[0] += finaldamage;
      return { worldbossinfo: { origindamage, buffvalue, finaldamage } };
    },
  };
}

/** Against a player, or one of those who always wait there. The winner takes the better rank. */
export function arena(player: Player, uid: string): Challenge {
  const ventures = venturesOf(player);
  const robot = personByUid(player.world, uid) ? undefined : row("arena_stage_data", uid);
  demand(player, ARENA_TICKET);
  const rival = robot ? npcRival(uid, robot.npcList, robot.level) : duel(player, uid);
  const rank = robot ? robot.id + 1 : ventures.arenaRank;
  return {
    ...rival,
    settle({ score }) {
      pay(player, ARENA_TICKET);
      if (score === 0) return {};
      ventures.arenaRank = Math.min(ventures.arenaRank, rank);
      const { winscore = 0 } = row("arena_base_data", 1) ?? {};
      gain(player, [thing(DropType.Currency, 6, raised(player, winscore, "arenaPoints"))]);
      return {};
    },
  };
}

export function championship(player: Player, uid: string): Challenge {
  const npc = row("champtionships_npc", uid);
  const { npcList = [] } = row("arena_stage_data", npc?.id ?? 0) ?? {};
  return npc ? npcRival(uid, npcList, npc.level, npc.name_l) : duel(player, uid);
}

const npcRival = (uid: string, npcList: number[], level: number, name = ""): Challenge => ({
  team: opponents({ npcList, npcLevel: level, npcRate: FULL_STRENGTH }),
  leader: { uid, name: name || row("npc_data", npcList[0])?.Name_l, level },
});
