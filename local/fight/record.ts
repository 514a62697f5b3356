import type { BattleInfo, BattleSpirits, MessageFields, TacticInfo } from "#protocol";
import type { Player } from "../game/player";
import { guardiansOf } from "../own/guardians";
import { card } from "../people/people";
import type { Fight, Side } from "./fight";
import { FIRST_FURY, type Fighter } from "./fighter";

/** Who leads a side: a player, or a stage with its id. */
export type Leader = Pick<MessageFields<TacticInfo>, "uid" | "name" | "head" | "headframe" | "level" | "guardianid">;

export function leaderOf(player: Player): Leader {
  const { uid, name, level, head, headframe } = card(player);
  return { uid, name, level, head, headframe, guardianid: guardiansOf(player).fighting };
}

/** A fight as the client plays it, as far as it has come. */
export function recordOfFight(
  fight: Fight,
  attacker: Leader,
  defender: Leader,
  name: { battleid: string; battletype: number; isauto?: boolean },
) {
  return {
    isauto: true,
    ...name,
    attackTac: sideRecord(fight.attackers, attacker),
    defendTac: sideRecord(fight.defenders, defender),
    actionlist: fight.actions,
    score: fight.isOver ? fight.score : 0,
    maxround: fight.limits.rounds,
  } satisfies MessageFields<BattleInfo>;
}

export type FightRecord = ReturnType<typeof recordOfFight>;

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
