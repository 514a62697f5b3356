import { tap } from "../../tests/play";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";

/** What a frame takes on the home screen, with the spirit awake and all the street in motion. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await tap(tab, "wolf");
    await tab.waitForTimeout(4000);
    return [{ name: "home screen: script of a frame", value: await scriptOfFrame(tab), limit: 1.5 }];
  });

export default bench;
