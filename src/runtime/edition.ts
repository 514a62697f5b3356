import { classByName } from "#engine";
import { type Platform, platform } from "#framework";

/** What the runtime asks of the current edition beside the framework's wishes. */
interface Edition extends Platform {
  /** Starts a payment. */
  pay?(rechargeId: string, count: number, amount: number, channelId: string): unknown;
  /** Ends the program; only mini-game runtimes can. */
  exit?(): void;
}

interface WebApi {
  log(edition: Platform, text: string): void;
}

export const edition = (): Edition => platform;

/** Leaves the game: a mini-game ends, elsewhere the page starts anew. */
export function Release(): void {
  const { exit } = edition();
  if (exit && [2, 4].includes(platform.platformType)) exit.call(platform);
  else globalThis.location?.reload();
}

/** Sends a line to the exception log of the login web server. */
export function reportException(text: string): void {
  const api = classByName("PlatformCommon") as unknown as WebApi | undefined;
  if (api) api.log(platform, text);
  else console.warn(text);
}
