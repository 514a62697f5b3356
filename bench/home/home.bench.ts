import { tap } from "../../tests/play";
import { onPhone, workOfFrame } from "../phone";
import type { Bench } from "../run";

/** What a frame takes on the home screen, with the spirit awake and all the street in motion. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await tap(tab, "wolf");
    await tab.waitForTimeout(4000);
    return [{ name: "home screen: work of a frame", value: await workOfFrame(tab), limit: 4 }];
  });

export default bench;
