import { Clock, typeListOf } from "#engine";

/** Classes that declare "fw.core.IUpdates" get `OnUpdate` on every tick while they are active. */
export interface Updating {
  OnUpdate(time: number): boolean;
}

/** `update` stands in for the call of `OnUpdate`. */
export function startUpdates(target: Updating, update: (time: number) => void = target.OnUpdate): void {
  if (typeListOf(target).includes("fw.core.IUpdates")) Clock.onTick(update, target);
}

export function stopUpdates(target: Updating, update: (time: number) => void = target.OnUpdate): void {
  Clock.offTick(update, target);
}
