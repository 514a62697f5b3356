import type { StageStrategyUnit } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { isElite } from "#rules/stages/stage-id";
import type { Player } from "../game/player";
import { row } from "../game/tables";
import type { World } from "../game/world";
import { recordOf } from "../own/record";
import { everybody, personByUid } from "../people/people";
import { fightOut } from "./duels";
import { Fight } from "./fight";
import { LiveFight } from "./live-fight";
import { type FightRecord, leaderOf } from "./record";
import { opponents, teamOf } from "./teams";

// How others have passed a stage. Their fights are fought when somebody wants to see them.

const MOST = 4;
/** They are so far above the opponents' level, as they are not the best-kept players. */
const LEAD = 1.3;
const SEEDS = 12;

const stageOf = (id: number) => (isElite(id) ? row("stage_special_data", id) : row("stage_data", id));

/** For each stage those who are little stronger than it asks for: there is most to learn from them. */
export function strategiesFor({ world, uid: own }: Player): (stageId: number) => StageStrategyUnit[] {
  const people = everybody(world)
    .filter(({ uid }) => uid !== own)
    .map((person) => ({ uid: person.uid, name: recordOf(person).name, level: recordOf(person).level }))
    .sort((a, b) => a.level - b.level);
  return (stageId) => {
    const needed = (stageOf(stageId)?.npcLevel ?? 0) * LEAD;
    const first = people.findIndex(({ level }) => level >= needed);
    const some = first < 0 ? [] : people.slice(first, first + MOST);
    return some.map((one) => ({ ...one, battleid: `stage_${stageId}_${one.uid}` }));
  };
}

/** Two people's fight, the same one each time. */
export function bout(world: World, battleid: string): FightRecord | undefined {
  const [, ...uids] = /^bout_(\d+)_(\d+)$/.exec(battleid) ?? [];
  const [guest, host] = uids.map((uid) => personByUid(world, uid));
  if (!guest || !host) return undefined;
  return fightOut(guest, host, Number(host.uid), battleid, 7);
}

/** The first fight that goes well, the same one each time. */
export function strategy(world: World, battleid: string): FightRecord | undefined {
  const [, stageId, uid] = /^stage_(\d+)_(.+)$/.exec(battleid) ?? [];
  const [stage, person] = [stageOf(Number(stageId)), uid && personByUid(world, uid)];
  if (!stage || !person) return undefined;
  const team = teamOf(person);
  const challenge = { team: opponents(stage), leader: { uid: stageId, level: stage.npcLevel } };
  const name = { battleid, battletype: isElite(Number(stageId)) ? FightType.EliteStage : FightType.Stage };
  let record: FightRecord | undefined;
  for (let seed = 1; seed <= SEEDS && !record?.score; seed++) {
    record = new LiveFight(new Fight(team, challenge.team, seed), challenge, leaderOf(person), name).finish()
      .battleinfo;
  }
  return record;
}
