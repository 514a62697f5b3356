/*
 * Registers, for each reminder id, a function that works out the time left until it is due. A
 * single value that is missing or empty becomes NaN and makes the whole result NaN, while a told
 * "0" counts as zero.
 */
import { Dates } from "#framework";
import { CfgHead } from "#protocol";
import { SingleValue } from "#protocol/requests/player";
import { Game, remindIn } from "#runtime";
import { getCurStudyData } from "./institute";
import { getUserSingleData } from "./player/single-data";
import { getLinePowerTime, getPowerRecTime } from "./stages/power-buy";

// What the phone reminds the player of while the app is away, by the ids of `push_message_data`.

const single = (key: SingleValue) => Number(getUserSingleData(key) || Number.NaN);

remindIn(2, getPowerRecTime);
remindIn(3, getLinePowerTime);
remindIn(4, () => {
  const mostDice = Game.ConfigData.getValue(CfgHead.patrol_base, 1)?.PatrolTotal ?? 0;
  // Dice still missing times the time for one: 7 of 10 at 600 each give 1800.
  return (mostDice - single(SingleValue.PatrolDice)) * single(SingleValue.PatrolDieTime);
});
remindIn(5, () => (getCurStudyData()?.finishtime ?? 0) - Dates.GetServerTime());
remindIn(7, () => single(SingleValue.MapReminder) - Dates.GetServerTime());
