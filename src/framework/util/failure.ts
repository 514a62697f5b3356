/** Tells the page's own error handling of a failure that must not stop what goes on around it. */
export function reportFailure(error: unknown): void {
  if (typeof globalThis.reportError === "function") globalThis.reportError(error);
  else console.error(error);
}
