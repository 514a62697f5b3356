import type { GRenderBase } from "#framework";

/** The item there, or the nearest one before it that may be chosen. */
export function validIndex(renders: readonly GRenderBase[], index: number): number {
  if (index >= renders.length) return Math.max(0, renders.length - 1);
  let valid = Math.max(0, index);
  while (valid > 0 && !renders[valid].SelectEnabled()) valid--;
  return valid;
}
