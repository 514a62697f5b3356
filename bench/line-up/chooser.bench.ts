import type { SpiritData } from "../../src/rules";
import type { Game as GameHub } from "../../src/runtime";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

const SPIRITS = 300;
/** A hard throw of the list, for as long as the frames are counted. */
const THROW = { way: 10_000, ms: 4000 };

/** Runs in the page: the player owns so many that each row of the chooser is drawn for another spirit. */
async function openChooser(count: number): Promise<void> {
  const chooser = Game.Module.GetModule("game.ui.spiritsSystem.spiritList.SpiritListPanel");
  chooser.Load();
  while (!chooser.onStage) await new Promise(requestAnimationFrame);
  const items = chooser.list.items.items as SpiritData[];
  chooser.list.items = Array.from({ length: count }, (_, place) => ({ ...items[place % items.length] }));
}

function throwList({ way, ms }: typeof THROW): void {
  Game.Module.GetModule("game.ui.spiritsSystem.spiritList.SpiritListPanel").scroller.scrollTo(0, way, ms);
}

const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await tab.evaluate(openChooser, SPIRITS);
    await tab.waitForTimeout(2000);
    const atRest = await scriptOfFrame(tab);
    await tab.evaluate(throwList, THROW);
    const flying = await scriptOfFrame(tab);
    return [
      { name: `chooser with ${SPIRITS} spirits: script of a frame at rest`, value: atRest, limit: 4 },
      { name: `chooser with ${SPIRITS} spirits: script of a frame while it flies past`, value: flying, limit: 8 },
    ];
  });

export default bench;
