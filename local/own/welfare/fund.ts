/*
 * Hands out the rewards of the gathering fund, by the number of those who joined or by the
 * player's level. The number is computed, not stored: day 10 gives 40 + 3 * 20 = 100, or 101 when
 * the player has the fund, and every seventh day it starts from 40 again.
 */
import type { TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { recordOf } from "../record";
import { gift, type Thing } from "../things";
import { fundsOf } from "./bought";
import type { WelfarePage } from "./page";

/** The town joins bit by bit. */
const joined = (player: Player) => 40 + (player.world.day() % 7) * 20 + (fundsOf(player).hasFund ? 1 : 0);

function mayTake(player: Player, { id, type, parameter }: TableRow<"spirits_mass_reward">): boolean {
  const { fund: taken, hasFund } = fundsOf(player);
  // Type 3 compares its parameter with the level, the others with the number of those who joined.
  // Type 1 is open without the fund.
  const reached = type === 3 ? recordOf(player).level : joined(player);
  return !taken.includes(id) && (type === 1 || hasFund) && reached >= parameter;
}

function claim(player: Player, id: number): Thing[] {
  const reward = row("spirits_mass_reward", id) ?? refuse(Refusal.Invalid);
  // mayTake is false for taken rewards too, so this check comes first to give them their own
  // refusal.
  if (fundsOf(player).fund.includes(id)) refuse(Refusal.AlreadyTaken);
  if (!mayTake(player, reward)) refuse(Refusal.ConditionMissing);
  fundsOf(player).fund.push(id);
  return gift(reward.gift);
}

const waits = (wanted: number) => (player: Player) =>
  rows("spirits_mass_reward").some((reward) => reward.type === wanted && mayTake(player, reward));

export const fund: WelfarePage = {
  state: (player) => ({
    spiritsgathercount: joined(player),
    spiritsgatherrecord: fundsOf(player).fund,
    ispurchase: fundsOf(player).hasFund,
  }),
  on: { [DailyActivityOpt.ClaimFund]: claim },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRITSGATHER]: waits(1),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRITSGATHER1]: waits(2),
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRITSGATHER2]: waits(3),
  },
};
