import { classByName } from "#engine";
import { platform } from "./platform";

/** Sends a line to the exception log of the login web server. */
export function reportException(text: string): void {
  const api = classByName("PlatformCommon");
  if (api) api.log(platform, text);
  else console.warn(text);
}
