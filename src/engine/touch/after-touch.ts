import { attempt } from "../failure";

let running = 0;
let waiting: (() => void)[] = [];

/** Runs `action` at once, or when the touch that is being dispatched has reached all its listeners. */
export function afterTouch(action: () => void): void {
  if (running) waiting.push(action);
  else action();
}

export function duringTouch(dispatch: () => void): void {
  running++;
  try {
    dispatch();
  } finally {
    if (--running === 0) {
      const actions = waiting;
      waiting = [];
      for (const action of actions) attempt(action);
    }
  }
}
