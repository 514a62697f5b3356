/*
 * Finishes fights the player has already mastered without playing them, and sends back one
 * settlement for each. Practice grounds go to their own function; story stages are checked here
 * for stars, daily fights and stamina before anything is paid. The settlements are made last, so a
 * refusal by one of these checks costs nothing.
 */
import type { DceBattleSweep } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { Refusal } from "#protocol/requests/common";
import { Privilege } from "#protocol/requests/options";
import { StageRefusal } from "#protocol/requests/stages";
import { Currency, DropType } from "#rules/drop-type";
import { isElite } from "#rules/stages/stage-id";
import { sweepGround } from "../../fight/ventures";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { privilege, row } from "../../game/tables";
import { recordOf, vipLevel } from "../../own/record";
import { type Settlement, settle } from "../../own/stage-rewards";
import { stageRow, stagesOf, todayOf } from "../../own/stages";
import { did } from "../../own/tally";
import { pay, thing } from "../../own/things";

const STORY_STAGES = [FightType.Stage, FightType.EliteStage];
/** The practice grounds, and the older ladder. */
const GROUNDS = [4, 6];
/**
 * The most sweeps of a story stage in one request.
 */
const MOST = 5;

function sweep(player: Player, { targetID, type, times }: DceBattleSweep): Settlement[] {
  const id = Number(targetID);
  // Leaves before the checks below, which concern story stages alone.
  if (GROUNDS.includes(type)) return sweepGround(player, type, id, times);
  if (!STORY_STAGES.includes(type)) refuse(Refusal.NotOpen);
  if (times < 1 || times > MOST) refuse(Refusal.Invalid);
  const stage = stageRow(id);
  const star = stagesOf(player).stars[id] ?? 0;
  // No star or one star is too few, three are enough, and two need the privilege of the player's
  // VIP level.
  if (star < 2 || (star === 2 && !privilege(Privilege.TwoStarSweep, vipLevel(recordOf(player)))))
    refuse(StageRefusal.TooFewStars);
  const fought = todayOf(player).times[id] ?? 0;
  // A limit of -1 means none. The whole request must fit: with a limit of 3 and 2 fights done, one
  // more passes, while two are refused rather than cut to one.
  if (stage.dayAtkCount !== -1 && fought + times > stage.dayAtkCount) refuse(Refusal.NoFightsLeft);
  // Paid in one sum for all rounds, so 5 sweeps at 6 stamina cost 30.
  pay(player, [thing(DropType.Currency, Currency.Stamina, stage.vitality * times)]);
  // Elite stages give their usual exp, the others a separate sweep value, or 0 where the row is
  // missing.
  const exp = isElite(id) ? stage.exp : (row("stage_data", id)?.expSweep ?? 0);
  did(player, "swept", times);
  return Array.from({ length: times }, () => settle(player, id, star, exp));
}

export default {
  fills: {
    DseBattleSweep: { BattleSettle: "always" },
  },
  on: {
    DceBattleSweep(player, request) {
      const { targetID, type, itemtype, itemid, targetcount } = request;
      // Declared outside the attempt so that the message has an empty list to carry when the sweep
      // is refused.
      let BattleSettle: Settlement[] = [];
      const res = attempt(() => {
        BattleSettle = sweep(player, request);
      });
      player.send("DseBattleSweep", { res, targetID, type, BattleSettle, itemtype, itemid, targetcount });
    },
  },
} satisfies Feature;
