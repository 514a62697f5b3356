/** Tells the page's own error handling of a failure that must not stop what goes on around it. */
export function reportFailure(error: unknown): void {
  if (typeof globalThis.reportError === "function") globalThis.reportError(error);
  else console.error(error);
}

/** Runs what may fail alone: a failure is reported and the caller goes on. False tells of one. */
export function attempt(action: () => void): boolean {
  try {
    action();
    return true;
  } catch (error) {
    reportFailure(error);
    return false;
  }
}
