/*
 * Draws the price labels of the two draw buttons and the luck marks from the last answer and the
 * settings.
 */
import type { Button, Image } from "#engine";
import { text } from "#runtime";
import { fallSettings, lastFall, luckEnd } from "./event";

type Parts = Record<"summon1" | "summon10", Button> & Record<"chanceup1" | "chanceup10", Image>;

/** What one draw and ten cost, and whether luck helps. */
export function showPrices({ summon1, summon10, chanceup1, chanceup10 }: Parts): void {
  const fall = lastFall();
  const { oneCost, tenCost } = fallSettings();
  const { freetimes = 0 } = fall;
  // Free draws change only the single button: icon and label switch together while freetimes is
  // above 0, and ten always show their cost.
  summon1.icon = freetimes > 0 ? "assets/icon/items/summon_lantern.png" : "assets/icon/currency/icon_gouyu.png";
  summon1.label = freetimes > 0 ? text("activity.fallFree", freetimes) : text("activity.fallOne", oneCost);
  summon10.label = text("activity.fallTen", tenCost);
  chanceup1.visible = chanceup10.visible = luckEnd(fall) > 0;
}
