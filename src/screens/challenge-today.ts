import type { DropDescriptor } from "#rules";

/** What a mode has for the player today, as the challenge hub tells it. */
export interface Today {
  /** "今天还有3次" */
  left: string;
  isDone?: boolean;
  /** The floor, step or visit that comes next. */
  next?: string;
  /** What that brings; there is room for three. */
  gives?: readonly DropDescriptor[];
}

const modes = new Map<string, () => Today | undefined>();

/** A mode tells of itself, by the class of its panel. Nothing as long as the server hasn't told how far the player is. */
export function tellsToday(panelClass: string, today: () => Today | undefined): void {
  modes.set(panelClass, today);
}

export const todayIn = (panelClass: string): Today | undefined => modes.get(panelClass)?.();
