import { Emitter, registered } from "#engine";
import { ObjectState } from "../../core/object-state";
import { List } from "../../data/list";
import type { Action } from "./action";
import { EventFlow } from "./event-flow";

type Heard = (event: EventFlow) => void;

/**
 * A queue of actions. Two neighbours run one after the other only when both wait (`WaitingToCompleted`); otherwise they
 * start together. An action may end inside its own `Execute`.
 */
@registered("fw.display.Process", "fw.display.IProcess")
export class Process {
  /** Not yet started. */
  private readonly nodes = new List<Action>();
  /** Started and not yet over. */
  private readonly afterNodes = new List<Action>();
  private readonly events = new Emitter();
  private isAdvancing = false;
  /** The queue was started and hasn't announced its end since. */
  private owesEnd = false;

  get Count(): number {
    return this.nodes.Count;
  }

  Add(action: Action | null | undefined): void {
    if (action) this.nodes.Add(action);
  }

  Remove(action: Action): boolean {
    return this.nodes.Remove(action);
  }

  RemoveAt(index: number): boolean {
    return this.nodes.RemoveAt(index);
  }

  Peek(): Action | undefined {
    return this.nodes.ItemAt(0);
  }

  Start(): void {
    this.owesEnd = true;
    this.advance();
  }

  /** Cancels what runs and forgets the rest, without announcing an end. */
  Stop(): void {
    this.owesEnd = false;
    this.nodes.Clear();
    for (const action of this.take(this.afterNodes)) if (action.State === ObjectState.Ready) action.Cancel();
  }

  /** Cancels the actions that haven't started, and on request those that run. */
  Clear(alsoRunning = false): void {
    const dropped = this.take(this.nodes);
    if (alsoRunning) {
      this.owesEnd = false;
      dropped.push(...this.take(this.afterNodes));
    }
    for (const action of dropped) action.Cancel();
  }

  Prepare(): void {
    for (const action of [...this.nodes.Enumerator]) {
      action.AddActionListener(EventFlow.ActionReady, this.onActionReady, this);
      action.Prepare();
    }
  }

  private onActionReady({ Source }: EventFlow): void {
    (Source as Action).RemoveActionListener(EventFlow.ActionReady, this.onActionReady, this);
    if (this.nodes.Enumerator.every((action) => action.State === ObjectState.Ready)) this.tell(EventFlow.ProcessReady);
  }

  /** Starts batch after batch until something keeps running. Called from within itself it leaves the work to the loop. */
  private advance(): void {
    if (this.isAdvancing) return;
    this.isAdvancing = true;
    try {
      while (!this.afterNodes.Count && this.nodes.Count) this.startBatch();
    } finally {
      this.isAdvancing = false;
    }
    if (!this.owesEnd || this.afterNodes.Count) return;
    this.owesEnd = false;
    this.tell(EventFlow.ProcessCompleted);
  }

  private startBatch(): void {
    for (let action = this.Peek(); action; ) {
      this.nodes.RemoveAt(0);
      this.afterNodes.Add(action);
      action.AddActionCompletedListener(this.onActionCompleted, this);
      action.Execute();
      const next = this.Peek();
      if (action.WaitingToCompleted && next?.WaitingToCompleted) return;
      action = next;
    }
  }

  private onActionCompleted({ Source }: EventFlow): void {
    const action = Source as Action;
    action.RemoveActionCompletedListener(this.onActionCompleted, this);
    this.afterNodes.Remove(action);
    if (!this.afterNodes.Count) this.advance();
  }

  /** Empties a list whose actions the queue no longer listens to. */
  private take(list: List<Action>): Action[] {
    const actions = [...list.Enumerator];
    list.Clear();
    for (const action of actions) action.RemoveActionCompletedListener(this.onActionCompleted, this);
    return actions;
  }

  private tell(type: string): void {
    this.events.emit(type, new EventFlow(type, this));
  }

  AddPrepareReadyListener(callback: Heard, owner?: unknown): void {
    this.events.on(EventFlow.ProcessReady, callback, owner);
  }

  RemovePrepareReadyListener(callback: Heard, owner?: unknown): void {
    this.events.off(EventFlow.ProcessReady, callback, owner);
  }

  AddProcessCompletedListener(callback: Heard, owner?: unknown): void {
    this.events.on(EventFlow.ProcessCompleted, callback, owner);
  }

  AddProcessOnceCompletedListener(callback: Heard, owner?: unknown): void {
    this.events.once(EventFlow.ProcessCompleted, callback, owner);
  }

  RemoveProcessCompletedListener(callback: Heard, owner?: unknown): void {
    this.events.off(EventFlow.ProcessCompleted, callback, owner);
  }
}
