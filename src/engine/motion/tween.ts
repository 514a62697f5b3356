import { Clock, TICK } from "../clock";
import { reportFailure } from "../failure";
import { Ease, type EaseFunction } from "./ease";

export interface TweenOptions<T> {
  /** Begins anew after the last step, with the values that the first pass began with. */
  loop?: boolean;
  /** Stops the target's other tweens first. */
  override?: boolean;
  /** After each change of the properties. */
  onChange?: (target: T) => void;
}

export type TweenValues<T> = { [K in keyof T]?: T[K] extends number | undefined ? number : never };

type Values = Record<string, unknown>;

interface Step {
  ms: number;
  ease: EaseFunction;
  values?: Values;
  action?: () => void;
}

let running: Tween<object>[] = [];

/**
 * Moves numeric properties of any object through a chain of steps. It starts by itself with the next tick,
 * runs beside the target's other tweens, and ends quietly once its target is destroyed.
 */
export class Tween<T extends object = any> {
  private readonly steps: Step[] = [];
  private index = 0;
  /** Milliseconds into the current step. */
  private time = 0;
  /** Values at the beginning of the current step, once it has begun. */
  private from: Values | null = null;
  /** What the first pass found, for the next one of a loop. */
  private readonly initial: Values = {};
  private paused = false;
  private stopped = false;

  private constructor(
    readonly target: T,
    private readonly options: TweenOptions<T>,
  ) {}

  static of<T extends object>(target: T, options: TweenOptions<T> = {}): Tween<T> {
    if (options.override) Tween.stopAll(target);
    const tween = new Tween(target, options);
    Clock.onTick(Tween.update);
    running.push(tween as unknown as Tween<object>);
    return tween;
  }

  static stopAll(target: object): void {
    for (const tween of running) if (tween.target === target) tween.stop();
  }

  /** Whether a tween of this target still runs. */
  static isMoving(target: object): boolean {
    return running.some((tween) => tween.target === target && !tween.ended);
  }

  to(values: TweenValues<T>, ms: number, ease: EaseFunction = Ease.linear): this {
    return this.add({ ms, ease, values });
  }

  wait(ms: number): this {
    return this.add({ ms });
  }

  set(values: Partial<T>): this {
    return this.add({ values });
  }

  call(action: () => void, owner?: unknown): this {
    return this.add({ action: owner ? action.bind(owner) : action });
  }

  stop(): void {
    this.stopped = true;
  }

  /** Takes all steps that are left at once. */
  complete(): void {
    if (!this.options.loop) this.advance(Number.POSITIVE_INFINITY);
  }

  pause(): void {
    this.paused = true;
  }

  resume(): void {
    this.paused = false;
  }

  private get ended(): boolean {
    return this.stopped || (this.target as { destroyed?: boolean }).destroyed === true;
  }

  private static update(): void {
    // Tweens that callbacks start now begin with the next tick.
    const count = running.length;
    for (let i = 0; i < count; i++) {
      const tween = running[i];
      try {
        if (!tween.paused) tween.advance(TICK);
      } catch (error) {
        tween.stop();
        reportFailure(error);
      }
    }
    if (running.some((tween) => tween.ended)) running = running.filter((tween) => !tween.ended);
    if (running.length === 0) Clock.offTick(Tween.update);
  }

  private add(step: Partial<Step>): this {
    this.steps.push({ ms: 0, ease: Ease.linear, ...step });
    return this;
  }

  private advance(ms: number): void {
    this.time += ms;
    while (!this.ended) {
      const step = this.steps[this.index];
      if (!step) {
        if (!this.options.loop) {
          this.stop();
          return;
        }
        this.rewind();
        // A pass without length takes one tick.
        if (this.steps.every((other) => other.ms <= 0)) return;
        continue;
      }
      if (this.time < step.ms) {
        if (step.values) this.move(step.values, step.ease(this.time / step.ms));
        return;
      }
      this.time -= Math.max(step.ms, 0);
      this.finish(step);
    }
  }

  private move(values: Values, way: number): void {
    this.from ??= this.begin(values);
    const target = this.target as Values;
    for (const name in values) {
      const start = this.from[name] as number;
      const end = values[name] as number;
      // An unset constraint has no place to come from.
      target[name] = Number.isFinite(start) ? start + (end - start) * way : end;
    }
    this.options.onChange?.(this.target);
  }

  /** The step is over before its callback runs, which may do anything to this tween. */
  private finish(step: Step): void {
    if (step.values) {
      this.begin(step.values);
      Object.assign(this.target, step.values);
    }
    this.from = null;
    this.index++;
    if (step.values) this.options.onChange?.(this.target);
    step.action?.();
  }

  private begin(values: Values): Values {
    const from: Values = {};
    for (const name in values) {
      from[name] = (this.target as Values)[name];
      if (!(name in this.initial)) this.initial[name] = from[name];
    }
    return from;
  }

  private rewind(): void {
    this.index = 0;
    Object.assign(this.target, this.initial);
  }
}
