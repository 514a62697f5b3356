import { Clock, type EaseFunction, Tween, type TweenOptions, type TweenValues } from "#engine";

/**
 * The time of a fight. Whatever waits or moves here goes by the ticks that drive the figures too, so nothing runs ahead
 * on a slow phone. `cut` ends it all at once: what moved stands still, and what was waited for never comes, so that the
 * functions which waited are forgotten.
 */
export class FightTime {
  private era = 0;
  private readonly running = new Set<Tween>();

  /** Settles when `start` has its callback called, unless time was cut before. */
  until(start: (done: () => void) => void): Promise<void> {
    const { era } = this;
    return new Promise((resolve) => {
      start(() => {
        if (era === this.era) resolve();
      });
    });
  }

  wait(ms: number): Promise<void> {
    return this.play({}, (tween) => tween.wait(ms));
  }

  /** So much of a second of life takes the time of a whole one, for `ms` of life. */
  async slow(rate: number, ms: number): Promise<void> {
    const usual = Clock.rate;
    Clock.rate = usual * rate;
    await this.wait(ms * rate);
    Clock.rate = usual;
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
    this.era++;
    for (const tween of this.running) tween.stop();
    this.running.clear();
  }
}
