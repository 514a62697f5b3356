import { Clock, typeListOf } from "#engine";

/** Classes that declare "fw.core.IUpdates" get `OnUpdate` on every tick while they are active. */
export interface Updating {
  OnUpdate(time: number): boolean;
}

export function startUpdates(target: Updating): void {
  if (typeListOf(target).includes("fw.core.IUpdates")) Clock.onTick(target.OnUpdate, target);
}

export function stopUpdates(target: Updating): void {
  Clock.offTick(target.OnUpdate, target);
}
