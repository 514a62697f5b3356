import { classByName } from "#engine";
import type { ObjectState } from "./object-state";

// Shared objects of the rooms above, looked up when they are called: the framework loads without them.

export interface BusySpinner {
  readonly State: ObjectState;
  playLoading(delay?: number): unknown;
  stopLoading(): unknown;
}

interface SceneCurtain {
  readonly State: ObjectState;
  Load(): void;
  Release(): void;
}

/** The one object of a class, if the class is there. */
export function shared<T>(name: string): T | undefined {
  return (classByName(name) as { Ins?: T } | undefined)?.Ins;
}

export const busySpinner = () => shared<BusySpinner>("game.ui.loading.Loading");
export const sceneCurtain = () => shared<SceneCurtain>("game.ui.loading.LoadingScene");
