import type { BaseControl } from "#framework";
import { untilShown } from "#runtime";

/** Brings motion and answer together: what the answer tells is shown when both are there. Whoever leaves before is told at once. */
export class Suspense<T> {
  /** The answer isn't there yet. After a new login it won't come any more; one that is there is shown to its end. */
  isWaiting = false;
  private show: (() => void) | undefined;
  private isReady = false;

  constructor(
    private readonly panel: Pick<BaseControl, "own">,
    private readonly land: (answer: T) => void,
  ) {}

  begin(): void {
    this.isWaiting = true;
    this.show = undefined;
    this.isReady = false;
  }

  /** The motion has run for long enough. */
  ready(): void {
    this.isReady = true;
    this.meet();
  }

  answered(answer: T): void {
    this.isWaiting = false;
    const shown = untilShown();
    let land: (() => void) | undefined;
    const end = this.panel.own(() => shown(land));
    this.show = () => {
      land = () => this.land(answer);
      end();
    };
    this.meet();
  }

  private meet(): void {
    const { show } = this;
    if (!this.isReady || !show) return;
    this.show = undefined;
    this.isReady = false;
    show();
  }
}
