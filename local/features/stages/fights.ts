/*
 * Starts fights, tells them to the client and keeps them for a second look. A fight is computed
 * whole when it begins, and for a stage the reward is settled at the same moment. Later requests
 * only move a counter through the stored actions. The records belong to the world and can be seen
 * by battle id, while the watched fight belongs to one player and is replaced by the next one.
 */
import { DropType } from "#rules/drop-type";
import { isElite } from "#rules/stages/stage-id";
import { Fight } from "../../fight/fight";
import { type FightRecord, type Leader, recordOfFight } from "../../fight/record";
import { opponents, teamOf } from "../../fight/teams";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import type { World } from "../../game/world";
import { guardiansOf } from "../../own/guardians";
import { type Settlement, settle } from "../../own/stage-rewards";
import { ELITE, NORMAL, nextStage, stageRow, stagesOf, todayOf } from "../../own/stages";
import { gain, pay, thing } from "../../own/things";
import { card, personByUid } from "../../people/people";

const STAGE = 1;
const ELITE_STAGE = 2;
const DUEL = 7;
const TUTORIAL = 12;

const NOT_OPEN = 3;
const NOT_FOUND = 14;
const OVER = 104;
const NO_FIGHTS_LEFT = 602;
const STAGE_LOCKED = 1000003;

const BEGIN = 1;
const GO_ON = 2;
const SWITCH_AUTO = 5;
const SKIP = 6;

/** Fights that can be seen again. */
const MOST_RECORDS = 50;
/**
 * Keyed weakly, so the records of a world can go when the world does.
 */
const records = new WeakMap<World, Map<string, FightRecord>>();

/** The fight that a player watches, and how far. It is settled when it begins: nothing that happens then changes it. */
const watched = new WeakMap<Player, { record: FightRecord; shown: number; settlement?: Settlement }>();

function recordsOf(world: World): Map<string, FightRecord> {
  if (!records.has(world)) records.set(world, new Map());
  return records.get(world) as Map<string, FightRecord>;
}

function leader(person: Player): Leader {
  const { uid, name, level, head, headframe } = card(person);
  return { uid, name, level, head, headframe, guardianid: guardiansOf(person).fighting };
}

function fight(player: Player, battletype: number, other: ReturnType<typeof opponents>, defender: Leader): FightRecord {
  const team = teamOf(player);
  // Somebody has to stand in the front row, or no fight is computed or stored.
  if (!team.front.some(Boolean)) refuse(4);
  const all = recordsOf(player.world);
  const seed = Math.floor(Math.random() * 2 ** 32);
  const battleid = `${player.uid}_${seed}`;
  const record = recordOfFight(new Fight(team, other, seed), leader(player), defender, { battleid, battletype });
  all.set(battleid, record);
  // A map keeps the order of insertion, so its first key is the oldest fight: the 51st record
  // pushes out the first.
  if (all.size > MOST_RECORDS) all.delete(all.keys().next().value as string);
  return record;
}

/** Only a won fight costs stamina. */
function fightStage(player: Player, type: number, id: number): void {
  const stage = stageRow(id);
  const line = type === ELITE_STAGE ? ELITE : NORMAL;
  const { stars } = stagesOf(player);
  // The kind of fight asked for has to match the stage id, since the checks that follow use the
  // line taken from the kind.
  if (isElite(id) !== (line === ELITE)) refuse(2);
  // A stage that already has stars may be fought again. A new one has to be the next of its line,
  // and the stage it requires, if there is one, must have stars.
  if (!(id in stars) && (nextStage(player, line) !== id || !(stage.reqStage === 0 || stage.reqStage in stars)))
    refuse(STAGE_LOCKED);
  // A count of -1 means no daily limit. With a count of 3, the fourth fight of the day is refused.
  if (stage.dayAtkCount !== -1 && (todayOf(player).times[id] ?? 0) >= stage.dayAtkCount) refuse(NO_FIGHTS_LEFT);
  const stamina = [thing(DropType.Currency, 1, stage.vitality)];
  pay(player, stamina);
  const record = fight(player, type, opponents(stage), { uid: String(id), level: stage.npcLevel });
  const star = record.score ?? 0;
  // The very list that was paid is given back, so a defeat costs nothing in the end.
  if (!star) gain(player, stamina);
  // Without a star there is no settlement, and the end of the fight is then told with an empty
  // one.
  watched.set(player, { record, shown: 0, settlement: star ? settle(player, id, star, stage.exp) : undefined });
}

function begin(player: Player, type: number, target: string): void {
  if (type === STAGE || type === ELITE_STAGE) fightStage(player, type, Number(target));
  else if (type === TUTORIAL) {
    // The target is ignored: the opponents come from the first row of the stage table.
    const record = fight(player, type, opponents(rows("stage_data")[0]), { uid: "0" });
    watched.set(player, { record, shown: 0 });
  } else if (type === DUEL) {
    const rival = personByUid(player.world, target) ?? refuse(NOT_FOUND);
    watched.set(player, { record: fight(player, type, teamOf(rival), leader(rival)), shown: 0 });
  } else refuse(NOT_OPEN);
}

export default {
  on: {
    DceBattleStart(player, { targetID, type }) {
      const result = attempt(() => begin(player, type, targetID));
      // After a refusal an earlier fight may still be watched, and its record must not pass for
      // the new one.
      const record = result ? undefined : watched.get(player)?.record;
      // duels travel whole; the others are told action by action
      const battleinfo = record && (type === DUEL ? record : { ...record, actionlist: [], score: 0 });
      player.send("DseBattleStart", { targetID, result, battleinfo });
    },
    DceBattleOpt(player, { battleid, opt_type, param }) {
      const fight = watched.get(player);
      if (opt_type === SWITCH_AUTO) {
        // fights run by themselves
        player.send("DseBattleOpt", { opt_type, param: 1 });
        return;
      }
      // A fight that was replaced in the meantime has another id and counts as over.
      if (!fight || fight.record.battleid !== battleid) {
        player.send("DseBattleOpt", { opt_type, res: OVER });
        return;
      }
      const { record, settlement } = fight;
      // What the player has not seen yet. Skipping sends these actions at once, in place of the
      // full list in the record.
      const rest = record.actionlist.slice(fight.shown);
      const end = { isover: true, battleinfo: record, BattleSettle: settlement ?? {} };
      if (opt_type === BEGIN) player.send("DseBattleOpt", { opt_type });
      else if (opt_type === SKIP)
        player.send("DseBattleOpt", { opt_type, ...end, battleinfo: { ...record, actionlist: rest } });
      else if (opt_type !== GO_ON) player.send("DseBattleOpt", { opt_type, param, res: 2 });
      else if (rest.length > 0) {
        // Moves on by one action per request. With three actions, the fourth request brings the
        // end, and so does any further one, because the counter then stays.
        fight.shown++;
        player.send("DseBattleOpt", { opt_type, action: rest.slice(0, 1) });
      } else {
        // The last action is sent once more together with the result.
        player.send("DseBattleOpt", { opt_type, ...end, action: record.actionlist.slice(-1) });
      }
    },
    DceBattleReview(player, { battleid }) {
      // Looks among the world's records, so fights of other players can be seen too, as long as
      // they are among the latest fifty.
      const battleinfo = recordsOf(player.world).get(battleid);
      player.send("DseBattleReview", { res: battleinfo ? 0 : OVER, battleid });
      if (battleinfo) player.send("DseBattleStart", { result: 0, isreview: true, battleinfo });
    },
  },
} satisfies Feature;
