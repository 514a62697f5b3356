import type { ValueKey } from "#framework";

/** Set on a mode's panel: it begins with its first kind. */
export const InitState: ValueKey<boolean> = { id: 21 };
