import type { Game as GameHub } from "../../src/runtime";
import type { Field } from "../../src/scenes/battle/field";
import { untilScreen } from "../../tests/play";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

/** The first of the neighbours whom the local server brings along: a team as strong as the player's own. */
const RIVAL = "2900000001";
const DUEL = 7;

/** Script time of a frame in the thick of a fight: ten figures, 60 flying numbers, five effects. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await tab.evaluate(([type, rival]) => Game.Scene().openBattle(Number(type), rival), [String(DUEL), RIVAL]);
    await untilScreen(tab, "battle");
    await tab.waitForTimeout(3000);
    await tab.evaluate(crowd);
    await tab.waitForTimeout(1000);
    return [{ name: "fight, crowded: script of a frame", value: await scriptOfFrame(tab), limit: 5 }];
  });

export default bench;

/** Runs in the page: whatever has flown away comes anew. */
function crowd(): void {
  const { field } = Game.Scene().getCurScene() as unknown as { field: Field };
  const again = (show: (i: number) => Promise<void>, count: number) => {
    for (let i = 0; i < count; i++) {
      const next = (): Promise<void> => show(i).then(next);
      next();
    }
  };
  const { units, time } = field;
  again((i) => field.damage(field.at(units[i % 10], "chest", 20 * (i % 7)), 1234 + i), 60);
  again((i) => field.effect("battle_effect_activeskill_baodian", field.at(units[2 * i])).ended, 5);
  again((i) => Promise.all([units[i].stepOut(time), time.wait(50)]).then(() => {}), 5);
}
