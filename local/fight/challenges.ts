import type { MessageFields, WorldBossResultData } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { StageLine } from "#protocol/requests/stages";
import { Currency, DropType } from "#rules/drop-type";
import { isElite } from "#rules/stages/stage-id";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { rows } from "../game/tables";
import { awakenOf, awakenToday, openStage } from "../own/awaken";
import { type Settlement, settle } from "../own/stage-rewards";
import { nextStage, stageRow, stagesOf, todayOf } from "../own/stages";
import { did } from "../own/tally";
import { demand, gain, gift, pay, thing } from "../own/things";
import { personByUid } from "../people/people";
import type { Fight, Limits, Team } from "./fight";
import { type Leader, leaderOf } from "./record";
import { opponents, teamOf } from "./teams";

/** A fight that a player may have: against whom, and what comes of it. */
export interface Challenge {
  team: Team;
  leader: Leader;
  limits?: Limits;
  /** Takes what the fight costs and gives what it brings, once it has been fought to its end. */
  settle?(fight: Fight): Outcome;
}

/** As the last message of the fight tells it. */
export interface Outcome {
  BattleSettle?: Settlement;
  /** The tower's condition was met. */
  satifycon?: boolean;
  damage?: number;
  /** It travels with the fight. */
  worldbossinfo?: MessageFields<WorldBossResultData>;
}

/** Only a won fight costs stamina. */
export function stageChallenge(player: Player, id: number): Challenge {
  const stage = stageRow(id);
  const { stars } = stagesOf(player);
  const isNext = nextStage(player, isElite(id) ? StageLine.Elite : StageLine.Normal) === id;
  if (!(id in stars) && !(isNext && (stage.reqStage === 0 || stage.reqStage in stars))) refuse(Refusal.StageLocked);
  if (stage.dayAtkCount !== -1 && (todayOf(player).times[id] ?? 0) >= stage.dayAtkCount) refuse(Refusal.NoFightsLeft);
  const stamina = [thing(DropType.Currency, Currency.Stamina, stage.vitality)];
  demand(player, stamina);
  return {
    team: opponents(stage),
    leader: { uid: String(id), level: stage.npcLevel },
    settle({ score }) {
      if (score === 0) return {};
      pay(player, stamina);
      return { BattleSettle: settle(player, id, score, stage.exp) };
    },
  };
}

export function awakenChallenge(player: Player, id: number): Challenge {
  const { giftid, ...stage } = openStage(player, id);
  return {
    team: opponents(stage),
    leader: { uid: String(id), level: stage.npcLevel },
    settle({ score: star }) {
      did(player, "awakenFights");
      if (star === 0) return {};
      awakenToday(player).tries++;
      const { stars } = awakenOf(player);
      const firstpass = !(id in stars);
      stars[id] = Math.max(stars[id] ?? 0, star);
      const drops = firstpass ? gain(player, gift(giftid)) : [];
      return { BattleSettle: { star, gold: 0, exp: 0, firstpass, droplist: { drops } } };
    },
  };
}

export function duel(player: Player, uid: string): Challenge {
  const rival = personByUid(player.world, uid) ?? refuse(Refusal.UnknownPlayer);
  return { team: teamOf(rival), leader: leaderOf(rival) };
}

/** The first fight of all, which brings nothing but itself. One spirit fights it alone. */
export const tutorialFight = (): Challenge => ({
  team: opponents({ ...rows("stage_data")[0], npcRate: 4000 }),
  leader: { uid: "0" },
});
