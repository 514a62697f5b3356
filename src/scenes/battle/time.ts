import { Clock, type EaseFunction, Tween, type TweenOptions, type TweenValues } from "#engine";

/**
 * The time of a fight. Whatever waits or moves here goes by the ticks that drive the figures too, so nothing runs ahead
 * on a slow phone. `cut` ends it for good: what moved stands still, and what was waited for never comes, so that the
 * functions which waited are forgotten.
 */
export class FightTime {
  private stands = false;
  private isOver = false;
  private readonly running = new Set<Tween>();

  /** Settles when `start` has its callback called, unless time was cut before. */
  until(start: (done: () => void) => void): Promise<void> {
    return new Promise((resolve) => {
      if (this.stands) return;
      start(() => {
        if (!this.stands) resolve();
      });
    });
  }

  wait(ms: number): Promise<void> {
    return this.play({}, (tween) => tween.wait(ms));
  }

  /** So much of a second of life takes the time of a whole one, for `ms` of life. */
  slow(rate: number, ms: number): Promise<void> {
    const usual = Clock.rate;
    Clock.rate = usual * rate;
    // within the tick: whoever waits for it may be forgotten by then
    const giveBack = () => {
      Clock.rate = usual;
    };
    return this.play({}, (tween) => tween.wait(ms * rate).call(giveBack));
  }

  move<T extends object>(target: T, values: TweenValues<T>, ms: number, ease?: EaseFunction): Promise<void> {
    return this.play(target, (tween) => tween.to(values, ms, ease));
  }

  /** As `move`, through several steps. */
  play<T extends object>(target: T, steps: (tween: Tween<T>) => void, options?: TweenOptions<T>): Promise<void> {
    return this.until((done) => {
      const tween = Tween.of(target, options);
      this.running.add(tween);
      steps(tween);
      tween.call(() => {
        this.running.delete(tween);
        done();
      });
    });
  }

  cut(): void {
    this.isOver = true;
    this.stop();
  }

  /**
   * Ends only what is under way. Whoever was about to go on just now finds that time stands still, and is forgotten like
   * the others; it flows again when this settles.
   */
  async restart(): Promise<void> {
    this.stop();
    await new Promise<void>((resolve) => Tween.of({}).wait(1).call(resolve));
    this.stands = this.isOver;
  }

  private stop(): void {
    this.stands = true;
    for (const tween of this.running) tween.stop();
    this.running.clear();
  }
}
