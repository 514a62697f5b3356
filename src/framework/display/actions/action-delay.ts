/*
 * Ends itself once the set time has passed since `OnExecute`, which the base class runs before it
 * subscribes to ticks.
 */
import { Clock, registered } from "#engine";
import { Action } from "./action";

@registered("game.common.actions.ActionDealy", "fw.core.IUpdates")
export class ActionDealy extends Action {
  private delay = 1000;
  private isStopped = false;
  private startTime = 0;

  setDelayTime(ms: number): void {
    this.delay = ms;
  }

  /** Holds the end back; the time runs on. */
  setStop(isStopped: boolean): void {
    this.isStopped = isStopped;
  }

  override OnExecute(): void {
    this.startTime = Clock.now();
  }

  override OnUpdate(_time: number): boolean {
    // A hold released after the time is up ends the action on the next tick, as `startTime` isn't
    // moved.
    if (!this.isStopped && Clock.now() >= this.startTime + this.delay) this.Finish();
    return false;
  }
}
