import { classByName } from "#engine";
import { type Platform, platform } from "./platform";

/** Tells the page's own error handling of a failure that must not stop what goes on around it. */
export function reportFailure(error: unknown): void {
  if (typeof globalThis.reportError === "function") globalThis.reportError(error);
  else console.error(error);
}

/** Sends a line to the exception log of the login web server. */
export function reportException(text: string): void {
  const api = classByName("PlatformCommon") as unknown as { log(edition: Platform, text: string): void } | undefined;
  if (api) api.log(platform, text);
  else console.warn(text);
}
