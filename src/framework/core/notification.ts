/** One event on the bus. */
export class Notification<T = any> {
  static CurrentToken = 0;

  /** Rises with every notification of the run. */
  readonly Token = Notification.CurrentToken++;

  constructor(
    readonly Name: string,
    readonly Body: T,
  ) {}
}
