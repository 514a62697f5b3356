import type { DceBattleOpt, DseBattleOpt, MessageFields } from "#protocol";
import { BattleRefusal, BattleReview } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import { awakenChallenge, type Challenge, duel, stageChallenge, tutorialFight } from "../fight/challenges";
import { Fight } from "../fight/fight";
import { type FightRecord, leaderOf, recordOfFight } from "../fight/record";
import { teamOf } from "../fight/teams";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import type { World } from "../game/world";
import type { Settlement } from "../own/stage-rewards";

const DUEL = 7;

/** Which fights there are, by their types. */
const challenges: Record<number, ((player: Player, target: string) => Challenge) | undefined> = {
  1: (player, id) => stageChallenge(player, Number(id)),
  2: (player, id) => stageChallenge(player, Number(id)),
  [DUEL]: duel,
  10: (player, id) => awakenChallenge(player, Number(id)),
  12: tutorialFight,
};

/** The fight that a player watches, and how far. It runs by itself and is settled when it begins. */
interface Watched {
  record: FightRecord;
  settlement?: Settlement;
  shown: number;
}
const watched = new WeakMap<Player, Watched>();

/** The last fights, to be seen again. */
const MOST_RECORDS = 50;
const records = new WeakMap<World, Map<string, FightRecord>>();

function recordsOf(world: World): Map<string, FightRecord> {
  const known = records.get(world) ?? new Map();
  records.set(world, known);
  return known;
}

function fight(player: Player, battletype: number, target: string): void {
  const team = teamOf(player);
  if (!team.front.some(Boolean)) refuse(Refusal.ConditionMissing);
  const challenge = (challenges[battletype] ?? refuse(Refusal.NotOpen))(player, target);
  const seed = Math.floor(Math.random() * 2 ** 32);
  const battleid = `${player.uid}_${seed}`;
  const sides = [leaderOf(player), challenge.leader] as const;
  const record = recordOfFight(new Fight(team, challenge.team, seed), ...sides, { battleid, battletype });
  watched.set(player, { record, settlement: challenge.settle?.(record.score), shown: 0 });
  const all = recordsOf(player.world).set(battleid, record);
  if (all.size > MOST_RECORDS) all.delete([...all.keys()][0]);
}

function answer(player: Player, { battleid, opt_type }: DceBattleOpt): MessageFields<DseBattleOpt> {
  // there is no other way to fight yet
  if (opt_type === BattleReview.SwitchAuto) return { param: 1 };
  const fight = watched.get(player);
  if (fight?.record.battleid !== battleid) return { res: BattleRefusal.Over };
  const { record, settlement: BattleSettle = {} } = fight;
  const rest = record.actionlist.slice(fight.shown);
  if (opt_type === BattleReview.Begin) return {};
  if (opt_type === BattleReview.Skip)
    return { isover: true, battleinfo: { ...record, actionlist: rest }, BattleSettle };
  if (opt_type !== BattleReview.GoOn) return { res: 2 };
  if (rest.length === 0) {
    return { isover: true, action: record.actionlist.slice(-1), battleinfo: record, BattleSettle };
  }
  fight.shown++;
  return { action: rest.slice(0, 1) };
}

export default {
  on: {
    DceBattleStart(player, { targetID, type }) {
      const result = attempt(() => fight(player, type, targetID));
      const record = result ? null : watched.get(player)?.record;
      // duels travel whole, the others action by action
      const battleinfo = record && type !== DUEL ? { ...record, actionlist: [], score: 0 } : record;
      player.send("DseBattleStart", { targetID, result, battleinfo });
    },
    DceBattleOpt: (player, request) =>
      player.send("DseBattleOpt", { opt_type: request.opt_type, ...answer(player, request) }),
    DceBattleReview(player, { battleid }) {
      const battleinfo = recordsOf(player.world).get(battleid);
      player.send("DseBattleReview", { res: battleinfo ? 0 : BattleRefusal.Over, battleid });
      if (battleinfo) player.send("DseBattleStart", { isreview: true, battleinfo });
    },
  },
} satisfies Feature;
