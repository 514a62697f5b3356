/**
 * Where a game's motion and the server's answer meet. The motion begins with the tap and never stands still to wait;
 * `land` runs once the motion may end and the answer is there, whichever comes last.
 */
export class Suspense<T> {
  /** The answer isn't there yet. After a new login it won't come any more; one that is there is shown to its end. */
  isWaiting = false;
  private answer: T | undefined;
  private isReady = false;

  constructor(private readonly land: (answer: T) => void) {}

  begin(): void {
    this.isWaiting = true;
    this.answer = undefined;
    this.isReady = false;
  }

  /** The motion has run for long enough. */
  ready(): void {
    this.isReady = true;
    this.meet();
  }

  answered(answer: T): void {
    this.isWaiting = false;
    this.answer = answer;
    this.meet();
  }

  private meet(): void {
    const { answer } = this;
    if (!this.isReady || answer === undefined) return;
    this.answer = undefined;
    this.isReady = false;
    this.land(answer);
  }
}
