import { registered } from "#engine";
import { Component, skinned } from "#framework";
import { Spin } from "#uikit";

const DIGIT = 90;
/** Where the strip shows 0 in the middle. */
const TOP = 44;

/** A reel with the digits from 0 to 9. */
@registered("game.ui.activity.luckyCat.LuckyCatNumber")
export class LuckyCatNumber extends skinned(Component, "lucky_cat_digit") {
  readonly spin = new Spin(this, {
    places: 10,
    speed: 0.05,
    runUp: 2000,
    draw: (at, haste) => {
      this.strip.y = this.streaks.y = TOP - at * DIGIT;
      this.streaks.alpha = haste;
      this.strip.alpha = 1 - 0.8 * haste;
    },
  });
}
