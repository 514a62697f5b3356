import { type BaseControl, Dates } from "#framework";

/** Ours and the server's clock may differ a little. */
const AFTER_MIDNIGHT = 2000;

/** Asks for what each day brings anew, such as tries, gifts and limits: now, and at each midnight while the panel is open. */
export function askEachDay(panel: BaseControl, ask: () => void): void {
  ask.call(panel);
  atMidnight(panel, ask);
}

/** Does it at each midnight of the server while the panel is open. */
export function atMidnight(panel: BaseControl, act: () => void): void {
  const now = Dates.GetServerDateLocal();
  const left = new Date(now).setHours(24, 0, 0, 0) - now.getTime();
  panel.after(left + AFTER_MIDNIGHT, () => {
    act.call(panel);
    atMidnight(panel, act);
  });
}
