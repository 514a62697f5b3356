/*
 * Gives one gift for each level listed in `level_reward_data`, once the player has reached it. The
 * ids of the rows are the levels themselves, and `taken` stores them.
 */
import { Refusal } from "#protocol/requests/common";
import { DailyActivityOpt } from "#protocol/requests/welfare";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { kept, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { recordOf } from "../record";
import { gift, type Thing } from "../things";
import type { WelfarePage } from "./page";

/** Whoever has been here for long still has the last one to take. */
const levelsOf = kept("level-rewards", (player) => ({
  taken: player.isBeginner ? [] : [...reachedLevels(player).slice(0, -1)],
}));

/**
 * In the order of the table, on which the first state of `taken` relies: with rows 10, 20 and 30,
 * a player of level 25 who isn't a beginner starts with 10 taken and 20 left to claim.
 */
const reachedLevels = (player: Player) =>
  rows("level_reward_data").flatMap(({ id }) => (id <= recordOf(player).level ? [id] : []));

function claim(player: Player, level: number): Thing[] {
  const reward = row("level_reward_data", level) ?? refuse(Refusal.Invalid);
  const { taken } = levelsOf(player);
  if (taken.includes(level)) refuse(Refusal.AlreadyTaken);
  if (recordOf(player).level < level) refuse(Refusal.LevelTooLow);
  taken.push(level);
  return gift(reward.giftID);
}

export const levelGifts: WelfarePage = {
  state: (player) => ({ levelreward: levelsOf(player).taken }),
  on: { [DailyActivityOpt.ClaimLevel]: claim },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_LEVELREWARD]: (player) =>
      reachedLevels(player).some((level) => !levelsOf(player).taken.includes(level)),
  },
};
