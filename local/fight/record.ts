import type { BattleAction, BattleInfo, BattleSpirits, MessageFields, TacticInfo } from "#protocol";
import type { Player } from "../game/player";
import { guardiansOf } from "../own/guardians";
import { card } from "../people/people";
import { type Fight, MOST_ROUNDS, type Side } from "./fight";
import { FIRST_FURY, type Fighter } from "./fighter";

/** Who leads a side: a player, or a stage with its id. */
export type Leader = Pick<MessageFields<TacticInfo>, "uid" | "name" | "head" | "headframe" | "level" | "guardianid">;

export function leaderOf(player: Player): Leader {
  const { uid, name, level, head, headframe } = card(player);
  return { uid, name, level, head, headframe, guardianid: guardiansOf(player).fighting };
}

export type FightRecord = MessageFields<BattleInfo> & {
  actionlist: MessageFields<BattleAction>[];
  score: number;
};

/** Fights a fight to its end and writes it down as the client plays it. */
export function recordOfFight(
  fight: Fight,
  attacker: Leader,
  defender: Leader,
  name: { battleid: string; battletype: number },
): FightRecord {
  const actionlist = [...fight.actions()];
  return {
    ...name,
    attackTac: sideRecord(fight.attackers, attacker),
    defendTac: sideRecord(fight.defenders, defender),
    actionlist,
    score: fight.score,
    isauto: true,
    maxround: MOST_ROUNDS,
  };
}

function sideRecord({ power, line, reserves }: Side, leader: Leader): MessageFields<TacticInfo> {
  const spiritslist = line.map((fighter) => (fighter ? fighterRecord(fighter) : { id: "0" }));
  return { ...leader, power, spiritslist, reserverspiritslist: reserves.map(fighterRecord) };
}

/** As the fighter came, with what it has done since. */
function fighterRecord({ id, strength, statistics }: Fighter): MessageFields<BattleSpirits> {
  const { look, maxhp, speed } = strength;
  const statproperty = Object.values(statistics).map(String);
  return { ...look, id, hp: maxhp, maxhp, speed, furypoint: FIRST_FURY, statproperty };
}
