/** What actions and queues tell. */
export class EventFlow {
  static readonly ActionCompleted = "ActionCompleted";
  static readonly ProcessCompleted = "ProcessCompleted";
  static readonly ActionReady = "ActionReady";
  static readonly ProcessReady = "ProcessReady";

  constructor(
    readonly type: string,
    readonly Source: unknown,
    /** The action ended by `Cancel`. */
    readonly IsCanceled = false,
  ) {}
}
