import type { Game as GameHub } from "../../src/runtime";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";
import { enterLand, joinLand } from "./land";

declare const Game: typeof GameHub;

/** What a frame takes on a crowded guild map, 60 marches and 40 beasts near the own hall, at rest and under a quick finger. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await joinLand(tab);
    await enterLand(tab);
    await tab.waitForTimeout(3000);
    const atRest = await scriptOfFrame(tab);
    await tab.evaluate(swipe);
    return [
      { name: "guild map at rest: script of a frame", value: atRest, limit: 4 },
      { name: "guild map dragged: script of a frame", value: await scriptOfFrame(tab), limit: 4 },
    ];
  });

export default bench;

/** Runs in the page: a finger that draws large circles, half a screen a second. */
function swipe(): void {
  const { touches } = Game.Config.getRootContainer();
  let step = 0;
  touches.down(7, 360, 700);
  const next = () => {
    step++;
    touches.move(7, 360 + 900 * Math.sin(step / 60), 700 + 900 * Math.cos(step / 60) - 900);
    requestAnimationFrame(next);
  };
  next();
}
