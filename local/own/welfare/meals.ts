/*
 * Serves meals at set hours, each once a day. servedNow picks the meal for the page's dot and for
 * `eat`, and today's list of eaten ids decides whether it can still be had.
 */
import type { TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { DailyActivityOpt, WelfareRefusal } from "#protocol/requests/welfare";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { did } from "../tally";
import { gift, type Thing } from "../things";
import type { WelfarePage } from "./page";

const today = keptToday("meals", () => ({ eaten: [] as number[] }));

/** The meal that is on the table, if any. */
function servedNow(player: Player): TableRow<"food_supply_data"> | undefined {
  // The player's clock counts seconds, Date milliseconds. Hours are those of the time zone in
  // which the process runs.
  const time = new Date(player.now() * 1000);
  // Minutes since midnight, so 12:30 is 750. Both ends of a meal belong to it.
  const now = time.getHours() * 60 + time.getMinutes();
  const minutes = ([hour, minute]: number[]) => 60 * hour + minute;
  const served = rows("food_supply_data").filter(
    ({ startTime, endTime }) => now >= minutes(startTime) && now <= minutes(endTime),
  );
  const { eaten } = today(player);
  // Where meals overlap, one not yet eaten goes first. Otherwise an eaten one is returned, so that
  // `eat` can answer MealEaten instead of TooSoon.
  return served.find(({ id }) => !eaten.includes(id)) ?? served[0];
}

function eat(player: Player): Thing[] {
  const meal = servedNow(player) ?? refuse(Refusal.TooSoon);
  const { eaten } = today(player);
  if (eaten.includes(meal.id)) refuse(WelfareRefusal.MealEaten);
  eaten.push(meal.id);
  did(player, "meals");
  return gift(meal.gift);
}

export const meals: WelfarePage = {
  state: (player) => ({
    foodsupplyid: rows("food_supply_data").map(({ id }) => (today(player).eaten.includes(id) ? 1 : 0)),
  }),
  on: { [DailyActivityOpt.Eat]: eat },
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_DAILY_VITALITY_SUPPLY]: (player) => {
      const meal = servedNow(player);
      return !!meal && !today(player).eaten.includes(meal.id);
    },
  },
};
