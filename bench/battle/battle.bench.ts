import type { Game as GameHub } from "../../src/runtime";
import type { Field } from "../../src/scenes/battle/field";
import { untilScreen } from "../../tests/play";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

/** The first of the neighbours whom the local server brings along: a team as strong as the player's own. */
const RIVAL = "2900000001";
const DUEL = 7;

/** What a frame takes in the thick of a fight: ten figures, 60 flying numbers, five effects. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await tab.evaluate(([type, rival]) => Game.Scene().openBattle(Number(type), rival), [String(DUEL), RIVAL]);
    await untilScreen(tab, "battle");
    await tab.waitForTimeout(3000);
    await tab.evaluate(crowd);
    await tab.waitForTimeout(1000);
    return [{ name: "fight, crowded: script of a frame", value: await scriptOfFrame(tab), limit: 3 }];
  });

export default bench;

/** Runs in the page: whatever has flown away comes anew. */
function crowd(): void {
  const { field } = Game.Scene().getCurScene() as unknown as { field: Field };
  const { units, time } = field;
  const flying = { numbers: 0, effects: 0 };
  setInterval(() => {
    for (const unit of units.slice(0, 5)) unit.stepOut(time);
    for (; flying.numbers < 60; flying.numbers++) {
      const spot = field.at(units[flying.numbers % 10], "chest", 20 * (flying.numbers % 7));
      field.damage(spot, 1234).then(() => flying.numbers--);
    }
    for (; flying.effects < 5; flying.effects++) {
      const spot = field.at(units[2 * flying.effects]);
      field.effect("battle_effect_activeskill_baodian", spot).ended.then(() => flying.effects--);
    }
  }, 30);
}
