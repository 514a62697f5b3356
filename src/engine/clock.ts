import { type Listener, Listeners } from "./events";

/** Milliseconds from one tick to the next. Motions advance by it, so they stand still while the clock does. */
export const TICK = 1000 / 60;
/** After a stall at most this many ticks are made up for. */
const MAX_TICKS = 6;
/** A display of 60 pictures a second is never quite even; without slack some pictures would get no tick or two. */
const SLACK = TICK / 4;

const listeners = new Listeners();
let start = performance.now();
let last = 0;
let due = 0;
let ticks = 0;
let paused = false;

/**
 * The engine's time. Ticks come 60 times a second whatever the display's rate, frames 30 times a second; both
 * reach objects that are not displayed. `now` is wall-clock time and runs on while the clock is paused.
 */
export const Clock = {
  /** How many times faster than life the ticks come. Wall-clock time and the page's timers don't follow. */
  rate: 1,

  /** Milliseconds since the start. */
  now(): number {
    return performance.now() - start;
  },

  get paused(): boolean {
    return paused;
  },

  onTick(fn: (ms: number) => void, owner?: unknown): void {
    listeners.add("tick", fn, owner, false);
  },

  offTick(fn: (ms: number) => void, owner?: unknown): void {
    listeners.remove("tick", fn, owner);
  },

  onFrame(fn: (ms: number) => void, owner?: unknown): void {
    listeners.add("frame", fn, owner, false);
  },

  offFrame(fn: (ms: number) => void, owner?: unknown): void {
    listeners.remove("frame", fn, owner);
  },

  /** Calls once at the next frame, when everything changed until now is laid out. */
  nextFrame(fn: Listener, owner?: unknown): void {
    listeners.add("frame", fn, owner, true);
  },

  /** Ticks and frames stop until `resume`; time that passes meanwhile is not made up for. */
  pause(): void {
    paused = true;
  },

  resume(): void {
    if (!paused) return;
    paused = false;
    last = Clock.now();
  },

  /** Runs what is due. Called by the engine once a picture. */
  advance(): void {
    const now = Clock.now();
    if (paused) return;
    due += (now - last) * Clock.rate;
    last = now;
    let count = Math.floor((due + SLACK) / TICK);
    due -= count * TICK;
    count = Math.min(count, MAX_TICKS * Math.max(1, Clock.rate));
    for (; count > 0 && !paused; count--) {
      listeners.dispatch("tick", undefined, [now]);
      if (ticks++ % 2 === 0) listeners.dispatch("frame", undefined, [now]);
    }
  },

  /** Starts anew at 0, for tests. */
  reset(): void {
    start = performance.now();
    last = due = ticks = 0;
    Clock.rate = 1;
    paused = false;
  },
};
