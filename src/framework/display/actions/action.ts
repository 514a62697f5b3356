import { attempt, Emitter, registered, typeListOf } from "#engine";
import { ObjectState } from "../../core/object-state";
import { startUpdates, stopUpdates } from "../../core/updates";
import { EventFlow } from "./event-flow";

type Heard = (event: EventFlow) => void;

/**
 * Display work that takes time: it runs from `Execute` to `Finish` or `Cancel` and announces its end. One that fails is
 * cancelled, so that nobody waits for it.
 */
@registered("fw.display.Action", "fw.display.IAction")
export class Action {
  /** The action after this one in a queue waits for its end, if it waits itself. */
  WaitingToCompleted = true;
  cancelOrFinish: "" | "Finish" | "Cancel" = "";
  private state = ObjectState.Initial;
  private readonly events = new Emitter();

  get State(): ObjectState {
    return this.state;
  }

  Execute(): void {
    this.state = ObjectState.Ready;
    const isStarted = attempt(() => this.OnExecute());
    // the work may be over already
    if (this.State !== ObjectState.Ready) return;
    if (isStarted) startUpdates(this, this.update);
    else this.Cancel();
  }

  Prepare(): void {
    this.state = ObjectState.Loading;
    this.OnPrepare();
  }

  doPrepareReady(): void {
    this.state = ObjectState.Ready;
    this.events.emit(EventFlow.ActionReady, new EventFlow(EventFlow.ActionReady, this));
  }

  Finish(): void {
    this.cancelOrFinish = "Finish";
    attempt(() => this.OnFinish());
    this.end(false);
  }

  Cancel(): void {
    this.cancelOrFinish = "Cancel";
    attempt(() => this.OnCancel());
    this.end(true);
  }

  private update(time: number): void {
    if (!attempt(() => this.OnUpdate(time))) this.Cancel();
  }

  private end(isCanceled: boolean): void {
    this.state = ObjectState.Disabled;
    stopUpdates(this, this.update);
    this.events.emit(EventFlow.ActionCompleted, new EventFlow(EventFlow.ActionCompleted, this, isCanceled));
  }

  OnExecute(): void {}
  OnPrepare(): void {}
  OnFinish(): void {}
  OnCancel(): void {}

  /** Runs on every tick in classes that declare "fw.core.IUpdates". */
  OnUpdate(_time: number): boolean {
    return false;
  }

  AddActionListener(type: string, callback: Heard, owner?: unknown): void {
    this.events.on(type, callback, owner);
  }

  RemoveActionListener(type: string, callback: Heard, owner?: unknown): void {
    this.events.off(type, callback, owner);
  }

  AddActionCompletedListener(callback: Heard, owner?: unknown): void {
    this.events.on(EventFlow.ActionCompleted, callback, owner);
  }

  /** Hears the next end only. */
  once(callback: Heard, owner?: unknown): void {
    this.events.once(EventFlow.ActionCompleted, callback, owner);
  }

  RemoveActionCompletedListener(callback: Heard, owner?: unknown): void {
    this.events.off(EventFlow.ActionCompleted, callback, owner);
  }

  GetTypes(): string[] {
    return typeListOf(this);
  }
}
