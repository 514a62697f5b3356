import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { Game } from "#runtime";
import { foundTown, leaveTown, type Place, panelsByFeature, Visit } from "./testing/played-town";

// What a request changes may be told before its answer or after it: whoever taps the same reads the same in the end.

const TAPS = 10;
/** All motion has come to its end. */
const LONG = 5000;
// one that is cut off on a busy machine would go on in the next ones
vi.setConfig({ testTimeout: 900_000 });

beforeAll(foundTown);
afterAll(leaveTown);

/** Opens panels, taps this and that, or the same as last time, and tells what can be read after each tap. */
async function play(names: string[], isStateLate: boolean, taps: (Place | null)[], rest = 1400): Promise<string[][]> {
  const visit = new Visit(isStateLate);
  await visit.logIn();
  const read: string[][] = [];
  for (const name of names) {
    const panel = Game.Module.GetModule(name as "game.ui.bagSystem.BagMain");
    for (let count = 0; count <= TAPS; count++) {
      const step = read.length;
      if (step === taps.length) taps.push((panel.onStage && visit.choose()) || null);
      const place = taps[step];
      if (place) visit.tap(place);
      else panel.Load();
      await visit.pass(rest);
      read.push([`${name} ${JSON.stringify(taps.slice(step - count, step + 1))}`, ...visit.read()]);
      // some open only with what their openers give them
      if (!count && !panel.onStage) break;
    }
    visit.closeAll();
  }
  visit.end();
  return read;
}

test.each(panelsByFeature())("%s reads the same whatever comes first", async (_feature, names) => {
  const taps: (Place | null)[] = [];
  let [late, early] = [await play(names, true, taps), await play(names, false, taps)];
  // something may still be moving, and the rules remember what was chosen the first time
  if (String(late) !== String(early)) late = await play(names, true, taps, LONG);
  if (String(late) !== String(early)) early = await play(names, false, taps, LONG);
  const step = late.findIndex((texts, i) => String(texts) !== String(early[i]));
  expect(late[step]).toEqual(early[step]);
});
