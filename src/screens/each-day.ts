import { type BaseControl, Dates } from "#framework";

const LOOK_MS = 1000;
/** Seconds: ours and the server's clock may differ a little. */
const AFTER_MIDNIGHT = 2;

/** Asks for what each day brings anew, such as tries, gifts and limits: now, and at each midnight while the panel is open. */
export function askEachDay(panel: BaseControl, ask: () => void): void {
  ask.call(panel);
  atMidnight(panel, ask);
}

/** Does it at each midnight of the server while the panel is open, or as soon as a device wakes that slept over it. */
export function atMidnight(panel: BaseControl, act: () => void): void {
  const dayAt = (delay: number) => Dates.GetLocalDay(Dates.GetServerTime() - delay);
  let day = dayAt(0);
  panel.every(LOOK_MS, () => {
    if (dayAt(AFTER_MIDNIGHT) <= day) return;
    day = dayAt(0);
    act.call(panel);
  });
}
