/*
 * Starts fights, steps through them and shows them again. A start builds the challenge and a
 * seeded fight, and remembers it as the player's current one. Some types are finished at once and
 * sent whole, while the others wait for further requests that must name the current fight.
 * Finished records are kept in the world, where reviewing and sharing find them.
 */
import { BattleOpt, BattleRefusal, FightType } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import {
  awakenChallenge,
  type Challenge,
  duel,
  type Outcome,
  stageChallenge,
  tutorialFight,
} from "../fight/challenges";
import { Fight } from "../fight/fight";
import { LiveFight } from "../fight/live-fight";
import { type FightRecord, leaderOf } from "../fight/record";
import { keepRecord, recordsOf } from "../fight/records";
import { bout, strategy } from "../fight/strategies";
import { teamOf } from "../fight/teams";
import { arena, awakenGround, oneOfThreeBeasts, practiceGround, towerFloor, worldBeast } from "../fight/ventures";
import type { Feature } from "../game/feature";
import { kept, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { announce, SHARED_FIGHT } from "../people/chat-room";
import { reportVisit } from "../people/mailbox";

/** They travel whole, the others action by action. */
const TOLD_AT_ONCE = [FightType.Arena, FightType.Duel, FightType.WorldBoss, FightType.Championship];

/** Which fights there are, by their types. */
const challenges: Record<number, ((player: Player, target: string) => Challenge) | undefined> = {
  // The target comes as a string, but stages are looked up by number.
  [FightType.Stage]: (player, id) => stageChallenge(player, Number(id)),
  [FightType.EliteStage]: (player, id) => stageChallenge(player, Number(id)),
  [FightType.Tower]: towerFloor,
  [FightType.Ground]: practiceGround,
  [FightType.Arena]: arena,
  [FightType.AwakenGround]: awakenGround,
  [FightType.Duel]: duel,
  [FightType.WorldBoss]: worldBeast,
  [FightType.Awaken]: (player, id) => awakenChallenge(player, Number(id)),
  [FightType.Championship]: duel,
  [FightType.Tutorial]: tutorialFight,
  [FightType.ThreeBeasts]: oneOfThreeBeasts,
};

/**
 * Belongs to the player and not to one fight, so a choice made in one fight holds for the next.
 */
const habitsOf = kept("fights", () => ({ isAuto: false }));
/**
 * One fight per player: a new start replaces the one before. The entry doesn't keep a player
 * object alive.
 */
const fights = new WeakMap<Player, LiveFight>();

/**
 * Refuses a team with nobody in front, then a type without a challenge. As this happens before the
 * caller stores anything, a refused start leaves the earlier fight in place.
 */
function begin(player: Player, battletype: number, target: string): LiveFight {
  const team = teamOf(player);
  if (!team.front.some(Boolean)) refuse(Refusal.ConditionMissing);
  const open = () => (challenges[battletype] ?? refuse(Refusal.NotOpen))(player, target);
  // Opened once here, so that a refusal comes before the fight is built, and once more by settle.
  // A tower floor that was swept in between is thus judged by how things stand at the end.
  const challenge = open();
  // whatever was swept or spent during the fight isn't paid for once more
  const settle: Challenge["settle"] = (fight) => open().settle?.(fight) ?? {};
  // A whole number from 0 to 2^32 - 1. It drives the fight and also ends its id, after the
  // player's uid.
  const seed = Math.floor(Math.random() * 2 ** 32);
  const name = { battleid: `${player.uid}_${seed}`, battletype };
  const fight = new Fight(team, challenge.team, seed, challenge.limits);
  return new LiveFight(fight, { ...challenge, settle }, leaderOf(player), name);
}

export default {
  fills: {
    DseBattleOpt: {
      id: [BattleOpt.FuryDue],
      param: [BattleOpt.Auto],
      action: [BattleOpt.Next],
      transparam: [BattleOpt.Next],
      isover: [BattleOpt.Next],
      battleinfo: [BattleOpt.Next, BattleOpt.Skip],
      BattleSettle: [BattleOpt.Next, BattleOpt.Skip],
      satifycon: [BattleOpt.Next, BattleOpt.Skip],
      damage: [BattleOpt.Next, BattleOpt.Skip],
    },
  },
  on: {
    DceBattleStart(player, { targetID, type }) {
      let battleinfo: FightRecord | undefined;
      let worldbossinfo: Outcome["worldbossinfo"];
      const result = attempt(() => {
        const fight = begin(player, type, targetID);
        fights.set(player, fight);
        battleinfo = fight.record(habitsOf(player).isAuto);
        // Any other type stops here with the opening record and goes on through DceBattleOpt.
        if (!TOLD_AT_ONCE.includes(type)) return;
        ({ battleinfo, worldbossinfo } = fight.finish());
        keepRecord(player.world, battleinfo);
        // A duel tells its host, if the world knows the uid. A championship fight also uses duel
        // but sends no such report.
        const host = type === FightType.Duel && player.world.byUid(targetID);
        if (host) reportVisit(host, player, fight.id);
      });
      player.send("DseBattleStart", { targetID, result, battleinfo, worldbossinfo });
    },
    DceBattleOpt(player, request) {
      const { battleid, opt_type, param } = request;
      const habits = habitsOf(player);
      // Handled before the fight is looked up, so the habit can be changed when no fight is open.
      if (opt_type === BattleOpt.Auto) {
        habits.isAuto = param === 1;
        player.send("DseBattleOpt", { opt_type, param });
        return;
      }
      const fight = fights.get(player);
      // Requests for a fight that a newer one has replaced end here too.
      if (fight?.id !== battleid) {
        player.send("DseBattleOpt", { opt_type, res: BattleRefusal.Over });
        return;
      }
      const answer = fight.answer(request, habits.isAuto);
      // Once the record is kept, the fight can be reviewed and shared.
      if (answer.battleinfo) keepRecord(player.world, fight.record());
      player.send("DseBattleOpt", { opt_type, ...answer });
    },
    DceBattleReview(player, { battleid }) {
      const battleinfo =
        recordsOf(player.world).get(battleid) ?? strategy(player.world, battleid) ?? bout(player.world, battleid);
      // The result goes out first. The record then follows as a start marked isreview, and only if
      // one was found.
      player.send("DseBattleReview", { res: battleinfo ? 0 : BattleRefusal.Over, battleid });
      if (battleinfo) player.send("DseBattleStart", { isreview: true, battleinfo });
    },
    DceBattleShare(player) {
      const res = attempt(() => {
        const { battleid = "", attackTac, defendTac } = fights.get(player)?.record() ?? {};
        // Only a fight whose record is kept can be shared, so one still under way is refused.
        if (!recordsOf(player.world).has(battleid)) refuse(Refusal.ConditionMissing);
        announce(player, SHARED_FIGHT, [attackTac?.name ?? "", defendTac?.name ?? "", battleid]);
      });
      player.send("DseBattleShare", { res });
    },
  },
} satisfies Feature;
