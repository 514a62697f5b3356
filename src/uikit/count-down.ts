import { type Label, UIEvent } from "#engine";
import { Dates } from "#framework";

class CountDown {
  private end = 0;
  private done: (() => void) | undefined;
  private write: (seconds: number) => string = Dates.Format1;
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly label: Label) {
    label.on(UIEvent.AddedToStage, this.start, this);
    label.on(UIEvent.RemovedFromStage, this.stop, this);
  }

  set(end: number, done: (() => void) | undefined, write: (seconds: number) => string): void {
    Object.assign(this, { end, write, done: this.leftUntil(end) > 0 ? done : undefined });
    this.start();
  }

  private leftUntil(end: number): number {
    return Math.max(0, Math.ceil(end - Dates.GetServerTime()));
  }

  private start(): void {
    this.stop();
    // more often than it changes, so that no second is left out
    if (this.label.onStage) this.timer = setInterval(() => this.tick(), 200);
    this.tick();
  }

  private stop(): void {
    clearInterval(this.timer);
  }

  private tick(): void {
    const left = this.leftUntil(this.end);
    this.label.text = this.write(left);
    if (left > 0) return;
    this.stop();
    const { done } = this;
    this.done = undefined;
    done?.();
  }
}

const countDowns = new WeakMap<Label, CountDown>();

/**
 * A label tells the time that is left until `end`, in seconds of the server's clock; `done` is called when it runs out.
 * It rests while the label is off the stage. Each call replaces the last one, so rows and redrawn panels may repeat it.
 */
export function countDown(
  label: Label,
  end: number,
  done?: () => void,
  write: (seconds: number) => string = Dates.Format1,
): void {
  const running = countDowns.get(label) ?? new CountDown(label);
  countDowns.set(label, running);
  running.set(end, done, write);
}
