/*
 * Lays three meals on the table by the server's clock and lets the player eat the one in the
 * middle. tableAt picks them, and draw sets pictures, button, bubble and light from that choice.
 * Redrawing comes from new data and from a timer, both through refresh, which isEating holds back
 * once a meal has been granted. The end of the eating animation calls draw directly, as the flag
 * is still up then.
 */
import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { DailyActivityOpt, WelfareRefusal } from "#protocol/requests/welfare";
import { floatError, floatText, Game, text } from "#runtime";
import { EffectPlayer, playSound, TabPage } from "#uikit";
import { atMidnight } from "../each-day";
import { claim, welfare, whenGranted } from "./daily-activity";
import { type Clock, isServed, tableAt } from "./meals";

type Meal = TableRow<"food_supply_data">;

/** Three meals a day bring back strength. The one in the middle is on the table now, or comes next. */
@registered("game.ui.fuLiCenter.FoodBuJiPanel")
export class FoodBuJiPanel extends skinned(TabPage, "ui_welfare_power_recovery") {
  private effect: EffectPlayer | undefined;
  /** From the first bite on. The table is laid anew when the tab is opened again. */
  private isEating = false;

  override OnLoad(): void {
    super.OnLoad();
    this.isEating = false;
    this.effect = undefined;
    this.onTap(this.nowFood, this.eat);
    this.onTap(this.btnEat, this.eat);
    whenGranted(this, DailyActivityOpt.Eat, this.eaten);
    this.tween(this.rays, { loop: true }).to({ angle: 360 }, 60_000);
    this.drawOn(this.refresh, MsgHead.DseDailyActivityData);
    // a meal comes to the table while somebody waits for it
    this.every(10_000, this.refresh);
    atMidnight(this, () => {
      this.isEating = false;
    });
  }

  private get meals(): readonly Meal[] {
    return Game.ConfigData.getTableArray(CfgHead.food_supply_data);
  }

  private get now(): Clock {
    const date = Dates.GetServerDate();
    return [date.getHours(), date.getMinutes()];
  }

  private isEaten(meal: Meal): boolean {
    // The server tells the meals by their place in the table, with 1 for eaten. The place is found
    // by identity, so the meal must be the table's own object and no copy.
    return welfare().foodsupplyid[this.meals.indexOf(meal)] === 1;
  }

  private refresh(): void {
    if (!this.isEating) this.draw();
  }

  private draw(): void {
    const { last, now, next } = tableAt(this.meals, this.now, (meal) => this.isEaten(meal));
    const serve = (picture: typeof this.nowFood, time: typeof this.nowTime, meal: Meal) => {
      picture.source = `assets/ui/power_recovery/${meal.showImage}${this.isEaten(meal) ? "_over" : ""}.png`;
      time.text = meal.showLabel;
    };
    serve(this.lastFood, this.lastTime, last);
    serve(this.nowFood, this.nowTime, now);
    serve(this.nextFood, this.nextTime, next);
    const isHere = isServed(now, this.now);
    const isEaten = isHere && this.isEaten(now);
    // At most one of canEat and isEaten holds. When neither does, no meal is served yet, which is
    // the third case for label and bubble.
    const canEat = isHere && !isEaten;
    this.btnEat.enabled = canEat;
    this.btnEat.label = text(`fuliCenter.${canEat ? "eat" : isEaten ? "full" : "notYet"}`);
    // With meals at 12, 18 and 21, the bubble at 13:00 says 12:00 while the first can still be
    // eaten and 18:00 after it. After the last meal, next is the first again.
    const [hour] = (isEaten ? next : now).startTime;
    this.bubbleText.text = text(`fuliCenter.${canEat ? "eatNow" : isEaten ? "eaten" : "eatLater"}`, `${hour}:00`);
    // Made when a meal can first be eaten, and from then on just shown or hidden.
    if (canEat && !this.effect) {
      this.effect = new EffectPlayer(this, this.glowGroup, "ui_effect_foodlight");
      this.effect.playLoop("normal");
    }
    if (this.effect) this.effect.visible = canEat;
    this.rays.visible = canEat;
  }

  private eat(): void {
    const { now } = tableAt(this.meals, this.now, (meal) => this.isEaten(meal));
    // The middle meal may be one still to come, so being served is asked as well. A meal already
    // eaten is refused here without a request; one that is too early is still sent, and the answer
    // decides.
    if (isServed(now, this.now) && this.isEaten(now)) floatError(WelfareRefusal.MealEaten);
    else claim(DailyActivityOpt.Eat);
  }

  private eaten(): void {
    floatText(text("fuliCenter.foodBuJiPanel1"));
    playSound("food_supply.mp3");
    this.isEating = true;
    this.nowFood.visible = false;
    if (this.effect) this.effect.visible = false;
    // The animations count from 1 and the places from 0: the meal at place 0 plays food1.
    const meal = this.meals.findIndex((one) => isServed(one, this.now));
    const guest = new EffectPlayer(this, this.effectGroup, "eatfood");
    // The picture stays hidden until the animation ends. It must be made visible again here, since
    // draw changes its source but not its visibility.
    guest.playOnce(`food${meal + 1}`, () => {
      guest.Release();
      this.nowFood.visible = true;
      this.draw();
    });
  }
}
